// Pexo shoots at the goal. An arrow swings over the ball, and the child taps when it stands right. Three goals win.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/screen/animator.h"
#include "engine/screen/figure_actor.h"
#include "episodes/time/game2/arrow.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/tap_hero.h"

namespace sport_time::game2 {
using namespace minigame;

struct Goal {  // what is heard after the first, the second and the third
  void Fields(FieldList& f) { f("compliment", compliment)("starSound", starSound); }
  ClipPtr compliment, starSound;
};

// Stands above the ball of the panel.
class TimeGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnPointerDown(Pointer& finger) override;

  // On the field. The ball has a flight for each kick: "right", "strong" and "weak", and "ready" brings it back.
  Ref<Actor> _skeletonPexo;
  Ref<TapHero> tappable;
  Ref<Animator> flight;
  std::vector<Ref<Actor>> fans;
  std::vector<Ref<SceneObject>> _progressPanelStars;
  std::vector<Ref<Sprite>> hiddenByPanel;  // that has a goal and a ball of its own

  // The panel in front of it.
  Ref<SceneObject> _gameScreen, _gates, _ball, _arrow, _arrowMain;
  Ref<Sprite> _blackoutPanel;
  float _arrowMinValue = 40, _arrowMiddleValue = 0, _arrowMaxValue = -50;

  float _pauseAfterKick = 2;
  std::vector<Goal> goals;
  ClipPtr _intro, _task, _wrongNarratorSound, _fun_pexo, _sad_pexo, _kickBall, _fans, _ballAppear, _ballInTarget;
  ClipPtr _rightSound, _wrongSound, _appearSoundEffect;

 private:
  Task<> NextIteration(bool isNext);
  Task<> AppearGamePanel();
  Task<> HideGamePanel();
  Tween Darken(bool isDark);
  Tween Appear(Ref<SceneObject> thing, float scale);
  Tween Disappear(Ref<SceneObject> thing, float scale);
  Task<> RightKick();
  Task<> WrongKick(bool strong);
  void ProgressPanelAction();
  Task<> FinishGame();

  TimeGame2Arrow _timeGame2Arrow;
  IdleHint hint_{9};
  int _currentIteration = 0;
  bool _wasFailKick = false;
  bool canKick_ = false;
};

}  // namespace sport_time::game2
