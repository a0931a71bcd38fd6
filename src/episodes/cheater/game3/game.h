// Tulma races against Fennaly. A tap makes her jump over the hurdles, up to the carrots; five of them bring the finish.
//
// The runners and the hurdles hang on "bariers", which slides to the left as fast as Tulma runs: she stays where she is on
// the screen, and Fennaly drifts forth and back. When the track stops at the finish, Tulma runs on.
#pragma once

#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/idle_hint.h"

namespace cheater::game3 {
using namespace minigame;

class CheaterGame3 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnUpdate() override;

  // World units a second. The background, which is farther away, counts in units of its canvas and 60 frames a second.
  float barierSpeed = 2, fennalySpeed = 2, bgSpeed = 2;
  int totalCarrotsToCollect = 5;
  float startingToSpeedUpPercent = 0.5f;  // of the bar: so long Fennaly may sprint

  Ref<Actor> tulma, fennaly;  // the first child of tulma is where the hint taps
  std::vector<Ref<Rectangle>> bgs;
  Ref<SceneObject> bgCanvas;
  Ref<Image> progressBar;
  Ref<Rectangle> progressBarParent;
  ClipPtr intro, task, jumpSound, runSound, targetCarrotSound, tulma_happySound;
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;
  IdleHint hint;

 private:
  void AnimateCarrots(Ref<SceneObject> item);
  void HandleEvent(const FigurePlay& play, const FigureEvent& event);
  Task<> Fly();

  void RunCharacters();
  void MoveBg();
  void MoveBarier();
  void PlaceFinish();
  void RecycleHurdles();

  void JumpWhenTapped();
  void OnCompleteJump(const FigurePlay& jump);
  Task<> OnCarrotEat(FigurePlayRef run);
  Task<> OnActionJump(Ref<Actor> runner, float seconds);  // busy for so long
  void Meet(Ref<SceneObject> hurdle);
  void Catch(Ref<SceneObject> hurdle);
  Task<> EndAnimation();

  std::vector<Ref<SceneObject>> bariers;  // the hurdles
  Ref<SceneObject> track_, finish_;
  float barierSize = 0, distanceBtwBariers = 0, ground_ = 0;
  int carrots_ = 0;
  bool gameStarted = false, gameEnded = false, stopMoveBg = false;
  bool isDopingActive = false;  // a carrot was caught: its boost comes after the jump, or runs
};

}  // namespace cheater::game3
