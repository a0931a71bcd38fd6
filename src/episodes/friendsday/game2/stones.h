// Pexo crosses the river: he jumps from stone to stone, whichever the child taps next. Behind it a friend is waiting.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "engine/screen/figure_actor.h"
#include "episodes/friendsday/game2/cards.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace friendsday::game2 {

// Stands above the stones.
class FriendsDayGame2 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  bool IsRight(Ref<SceneObject> stone) override { return stone == things.at(_round); }
  void Right(Ref<SceneObject> stone) override;
  void Wrong(Ref<SceneObject> stone) override;

  Ref<FriendsDayGame2Part2> _part2;
  Ref<Actor> _mainCharacter;
  std::vector<Ref<Animator>> _wavesList;  // around each stone
  Ref<SceneObject> _finalGround;
  Ref<Sprite> fade;  // over everything, while the places change
  std::vector<ClipPtr> intros;
  ClipPtr roundTask, roundCompliment, jump, fun, rightSoundEffect, wrongSoundEffect;

 private:
  void NextRound();
  Task<> JumpOnStone(std::size_t number);
  Task<> JumpOutOfStone(std::size_t number);
  Task<> Bob(Ref<SceneObject> stone, Ref<Animator> wave, std::string splash);
  Task<> Finale();
  FigurePlayRef Play(const std::string& move, const std::string& then);

  std::size_t _round = 0;
  bool jumpsLeft_ = true;
};

}  // namespace friendsday::game2
