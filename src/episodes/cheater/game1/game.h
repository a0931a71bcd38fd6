// A cannon shoots coloured balls into the holes of their colours. A finger that stays down aims, and lifting it shoots: a
// ball aimed at its own hole rolls there along its road, any other flies straight on.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/idle_hint.h"

namespace cheater::game1 {
using namespace minigame;

// Everything that has a colour is named by it: "red", "yellow", "purple", "blue".
class CheaterGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  void OnUpdate() override;

  Ref<SceneObject> gun;           // its child "gun" holds one ball of each colour, with a child "face"
  Ref<SceneObject> pointsParent;  // one child for each colour, with "light", "road" and "hole", and there "hole-cover"
  Ref<SceneObject> staticBallsParent;  // the rack
  std::vector<Ref<Sprite>> trajectorySprites;
  Ref<Actor> fennaly;  // glad of every ball that comes home
  ClipPtr intro, outro, gunLoadSound, gunShootSound;
  std::vector<ClipPtr> compliments, try_agains;
  std::shared_ptr<CommonGameSounds> _commonSounds = CommonGameSounds::Usual();
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;
  IdleHint hint;

 private:
  using Ball = Ref<SceneObject>;
  Task<> PrepareBallInGun();  // or the end, when there is none
  void FadeIn();
  void FadeOut();

  void Shoot(Vec2 finger);
  bool IsAimedAtItsHole(Vec2 finger) const;
  void Leave(Ball ball, float turnSeconds);  // the cannon, rolling
  Task<> MoveToTarget(Ball ball);
  Task<> ShootBall(Ball ball);
  void Fly();
  void Drop(Ball ball, Ref<SceneObject> hole);

  void Arrived(Ref<SceneObject> hole, float seconds = 0);  // a ball of its own colour, which fills it so much later
  Task<> FinalAction();
  void ShowHint();

  Ball activeBall;  // the one in the cannon, none while it is loaded
  Ball flying_;     // a free shot that may still meet a hole
  Vec2 speed_;
  bool gameStarted = false, isAiming_ = false;
};

}  // namespace cheater::game1
