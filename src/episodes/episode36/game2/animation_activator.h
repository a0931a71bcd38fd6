// Moves somebody who is being dressed: glad about the right thing, a little sad about a wrong one, and whoever is
// forgotten for a while waves. With gloves or a jumpsuit on they move in their own ways.
#pragma once

#include <string>

#include "engine/scene/tasks.h"
#include "engine/screen/figure_actor.h"

namespace episode36::game2 {
using namespace engine;

class GameController;

enum class CharacterType { Pexo, Ravina };

// One move, and what becomes of it in gloves, in a jumpsuit, and in both.
struct Reaction {
  std::string plain, gloves, jumpSuit, glovesSuit;
  void Fields(FieldList& f, const std::string& name);  // "_tap", "_tapGloves", "_tapJumpSuit", "_tapGlovesSuit"
};

class AnimationActivator : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnUpdate() override;

  Task<> PlaySkinAnimation(std::string animationName, Callback<> actionOnComplete);  // puts something on
  void PlayRight();
  void PlayWrong();
  void PlayTap();
  float TapDuration() const { return Figure::Seconds(_tap.plain); }

  void ResetTimer();  // of the attention that it wants
  void StopAttention() { _stopAttention = true; }
  void StarAttention() { _isAttentionAlert = _stopAttention = false; }

 private:
  Task<> PlayAttention();
  void SetBool(const std::string& animationName);
  const std::string* Variant(const Reaction& reaction) const;  // none: it does not move
  float Play(const Reaction& reaction);                        // answers how long it takes

  Ref<Actor> _skeletonAnimation;
  Ref<GameController> _gameController;
  CharacterType _characterType = CharacterType::Pexo;
  Reaction _idle, _wrong, _right, _attention, _tap;
  bool _isDefaultOn = true;                           // moves also while it wears neither gloves nor jumpsuit
  float _timerToShowAttention = 0, _timerReset = 12;  // seconds

  int _trackSkinCounter = 0;
  bool _isGlovesOn = false, _isJumpSuit = false;
  bool _isAttentionAlert = false, _stopAttention = false;
};

}  // namespace episode36::game2

template <>
struct engine::EnumNames<episode36::game2::CharacterType> {
  static constexpr const char* kNames[] = {"Pexo", "Ravina"};
};
