#include "episodes/episode36/game2/animation_activator.h"

#include "episodes/episode36/game2/game.h"

namespace episode36::game2 {
namespace {

const Registered<AnimationActivator> kAnimationActivator("episode36.game2/AnimationActivator");

constexpr int _maxTrack = 10;  // of all reactions. Clothes lie on the tracks below
constexpr const char *s_gloves = "gloves", *s_jumpsuit = "jumpsuit";

}  // namespace

// ---- reactions

const std::string* AnimationActivator::Variant(const Reaction& reaction) const {
  if (_isGlovesOn) return _isJumpSuit ? &reaction.glovesSuit : &reaction.gloves;
  if (_isJumpSuit) return &reaction.jumpSuit;
  return _isDefaultOn ? &reaction.plain : nullptr;
}

float AnimationActivator::Play(const Reaction& reaction) {
  const std::string* move = Variant(reaction);
  if (!move) return 0;
  _skeletonAnimation->Play(_maxTrack, *move);
  _skeletonAnimation->Queue(_maxTrack, *Variant(_idle), kLoop);
  return Figure::Seconds(*move);
}

void AnimationActivator::PlayRight() {
  ResetTimer();
  _gameController->PlayRightSound(_characterType);
  Play(_right);
}
void AnimationActivator::PlayWrong() {
  ResetTimer();
  _gameController->PlayWrongSound(_characterType);
  Play(_wrong);
}
void AnimationActivator::PlayTap() {
  ResetTimer();
  _gameController->PlayTapSound(_characterType);
  Play(_tap);
}

// ---- clothes

Task<> AnimationActivator::PlaySkinAnimation(std::string animationName, Callback<> actionOnComplete) {
  co_await Seconds(0.5);
  SetBool(animationName);
  if (_trackSkinCounter < _maxTrack) ++_trackSkinCounter;
  _skeletonAnimation->Play(_trackSkinCounter, animationName);
  actionOnComplete();
}

void AnimationActivator::SetBool(const std::string& animationName) {
  _isGlovesOn |= animationName.find(s_gloves) != std::string::npos;
  _isJumpSuit |= animationName.find(s_jumpsuit) != std::string::npos;
}

// ---- attention

void AnimationActivator::OnUpdate() {
  if (_stopAttention) return;
  _timerToShowAttention -= World::Now().FrameSeconds();
  if (_timerToShowAttention < 0 && !_isAttentionAlert) PlayAttention();
}

Task<> AnimationActivator::PlayAttention() {
  _isAttentionAlert = true;
  _gameController->PlayAttentionSound(_characterType);
  const float seconds = Play(_attention);
  if (seconds == 0) co_return;  // it waits for the child's next move
  co_await Seconds(seconds);
  ResetTimer();
}

void AnimationActivator::ResetTimer() {
  _isAttentionAlert = false;
  _timerToShowAttention = _timerReset;
}

// ---- from the scene

void Reaction::Fields(FieldList& f, const std::string& name) {
  f(name.c_str(), plain)((name + "Gloves").c_str(), gloves);
  f((name + "JumpSuit").c_str(), jumpSuit)((name + "GlovesSuit").c_str(), glovesSuit);
}
void AnimationActivator::Fields(FieldList& f) {
  f("_skeletonAnimation", _skeletonAnimation)("_gameController", _gameController)("_characterType", _characterType);
  _idle.Fields(f, "_idle");
  _wrong.Fields(f, "_wrong");
  _right.Fields(f, "_right");
  _attention.Fields(f, "_attention");
  _tap.Fields(f, "_tap");
  f("_isDefaultOn", _isDefaultOn)("_timerToShowAttention", _timerToShowAttention)("_timerReset", _timerReset);
}

}  // namespace episode36::game2
