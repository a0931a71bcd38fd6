// Memory at a friend's house: six cards show three friends.
#pragma once

#include <functional>

#include "engine/scene/audio.h"
#include "engine/screen/animator.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/particle_sprite.h"
#include "minigame/kit/memory_cards.h"

namespace friendsday::game2 {
using namespace minigame;

class FriendsDayGame2Part2 : public MemoryCards<> {
 public:
  FriendsDayGame2Part2();
  void Fields(FieldList& f) override;
  void StartNext(Callback<> onComplete);

  void Turned(Ref<Card>) override { PlaySoundEffect(turnOverSoundEffect); }
  Task<> Right(Ref<Card> one, Ref<Card> other) override;
  Task<> Wrong(Ref<Card> one, Ref<Card> other) override;
  void ShowHint() override;

  Ref<SceneObject> _shelf;  // the board with the cards
  Ref<Actor> _mainCharacter;
  Ref<Animator> _sign;
  std::vector<Ref<SceneObject>> friends;       // they stand behind the board when it leaves
  std::vector<Ref<ParticleSprite>> particles;  // for the two cards of a pair
  ClipPtr intro, roundTask, roundCompliment, turnAround, fun, shelfAppearSound, turnOverSoundEffect;
  ClipPtr rightSoundEffect, wrongSoundEffect, finalSoundEffect;

 private:
  void ShuffleCards();
  Task<> Introduction();
  Task<> Finale();
  Callback<> _onComplete;
};

}  // namespace friendsday::game2
