/*
 * Shows a wanted thing in a thought bubble and lets the figure react to what the child does. Moves
 * run on track 0 and fall back to the idle loop. Two flags steer them: _isTouchBlocked is set from
 * outside and silences taps and the look at the bubble, while _isBusy keeps the tap and wrong
 * reactions from interrupting each other. The right reaction asks neither flag and replaces
 * whatever is playing.
 */
#include "episodes/episode37/game1/thinking_character.h"

#include "minigame/game_audio_manager.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/pulse.h"

namespace episode37::game1 {
using namespace minigame;

static const Registered<ThinkingCharacter> kThinkingCharacter("episode37.game1/ThinkingCharacter");

// ---- the bubble

void ThinkingCharacter::OnCreated() {
  _bubble->SetScale(0);
  _bubbleSpriteRenderer->SetAlpha(0);
}

Task<> ThinkingCharacter::PlayBubbleAnimation(Iteration iteration) {
  // Ends what an earlier showing or HideBubble may still be doing to the same objects.
  KillTweens(_bubble);
  KillTweens(_bubbleSpriteRenderer);
  _bubble->SetScale(0);
  _bubbleSpriteRenderer->SetPicture(iteration.CorrectSprite);
  // Growing and the delay below run side by side. By default the picture starts to fade in at 0.4
  // s and is full at 0.7 s, while the figure looks up at 0.5 s.
  ScaleTo(_bubble, 1, _scaleDuration).Then([this] {
    Pulse(_bubble, 1.05f, 1);
    FadeTo(_bubbleSpriteRenderer, 1, _fadeDuration);
  });
  PlaySoundEffect(_audio->BubbleAndItemsAppearSFX);
  co_await Seconds(_settings->BubbleReactionDelay);
  if (_isTouchBlocked) co_return;  // a quick child has found it already
  Move(_settings->BubbleReactionKey);
  PlaySoundEffect(_audio->BubbleWatchReactionSFX);
}

void ThinkingCharacter::HideBubble() {
  KillTweens(_bubble);
  KillTweens(_bubbleSpriteRenderer);
  // The reverse of showing: first the picture goes, then the bubble. Both steps use
  // _scaleDuration, 0.8 s together by default.
  FadeTo(_bubbleSpriteRenderer, 0, _scaleDuration).Then([this] { ScaleTo(_bubble, 0, _scaleDuration); });
}

// ---- reactions

void ThinkingCharacter::Move(const std::string& name) {
  _skeletonAnimation->Play(0, name);
  _skeletonAnimation->Queue(0, _settings->IdleAnimationKey, kLoop);
}

void ThinkingCharacter::PlayCorrectReaction(ItemType type) {
  PlaySoundEffect(_audio->GetRightReactionAudio(type));
  Move(_settings->GetCorrectAnimationKey(type));
}

void ThinkingCharacter::WearItem(ItemType type) {
  // Does not stop at the first match, so several entries for one type are all put on; without an
  // entry nothing changes.
  for (const auto& settings : _slotSettings)
    if (settings.ItemType == type)
      for (const auto& one : settings.Attachments) _skeletonAnimation->SetPart(one.SlotName, one.AttachmentName);
}

void ThinkingCharacter::PlayWrongReaction() { React(_audio->WrongItemReactionSFX, _settings->WrongItemReactionKey); }
void ThinkingCharacter::PlayTapAnimation() { React(AnyOf(_audio->OnTapReactionSFX), _settings->OnTapReactionKey); }

Task<> ThinkingCharacter::React(ClipPtr clip, std::string move) {
  // A call that comes during a move is dropped with its sound, not kept for later. The strings are
  // taken by value because the name is needed for the whole coroutine.
  if (_isBusy) co_return;
  _isBusy = true;
  PlaySoundEffect(clip);
  Move(move);
  co_await Seconds(Figure::Seconds(move));
  _isBusy = false;
}

void ThinkingCharacter::OnPointerDown(Pointer&) {
  if (!_isTouchBlocked) PlayTapAnimation();
}

void ThinkingCharacter::Fields(FieldList& f) {
  f("_skeletonAnimation", _skeletonAnimation)("_bubble", _bubble)("_bubbleSpriteRenderer", _bubbleSpriteRenderer);
  f("_scaleDuration", _scaleDuration)("_fadeDuration", _fadeDuration)("_slotSettings", _slotSettings);
  f("_settings", _settings)("_audio", _audio);
}

}  // namespace episode37::game1
