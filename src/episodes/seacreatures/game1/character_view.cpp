#include "episodes/seacreatures/game1/character_view.h"

#include "minigame/extensions.h"
#include "minigame/kit/any_of.h"

namespace seacreatures::game1 {

static const Registered<CharacterView> kCharacterView("seacreatures.game1/CharacterView");

constexpr const char *ItemsAttachmentName = "items", *SilhouettePostfix = "-silhouette";
constexpr float kFadeSeconds = 0.4f;  // in which a thing goes, at the end of the joy about it

void CharacterView::Fields(FieldList& f) {
  f("TapZone", TapZone)("_rigAnimation", _rigAnimation)("_boxCollider2D", _boxCollider2D);
  f("_characterAnimationSettings", _characterAnimationSettings);
  f("RightSounds", RightSounds)("TapSounds", TapSounds)("WrongSound", WrongSound);
}

void CharacterView::OnPointerDown(Pointer&) {
  PlaySoundEffect(AnyOf(TapSounds));
  PlayAnimationSequenceAsync(_characterAnimationSettings.TapAnimation);
}

// ---- what it holds

void CharacterView::SetupItem(const std::string& itemName, bool isSilhouette) {
  const std::string ending = isSilhouette ? SilhouettePostfix : "";
  _rigAnimation->SetPart(ItemsAttachmentName + ending, itemName + ending);
}

void CharacterView::ClearItem() {
  _rigAnimation->ClearSlot(ItemsAttachmentName);
  _rigAnimation->ClearSlot(std::string(ItemsAttachmentName) + SilhouettePostfix);
  SetItemAlpha(1);
}

// Through a thing that fades its shadow is not to be seen.
void CharacterView::SetItemAlpha(float alpha) {
  _rigAnimation->SetSlotAlpha(ItemsAttachmentName, alpha);
  _rigAnimation->SetSlotAlpha(std::string(ItemsAttachmentName) + SilhouettePostfix, alpha < 1 ? 0.0f : 1.0f);
}

// ---- how it feels

Task<> CharacterView::PlayAnimationSequenceAsync(std::string primaryAnimation) {
  _rigAnimation->Play(0, primaryAnimation);
  _rigAnimation->Queue(0, _characterAnimationSettings.IdleAnimation, kLoop);
  co_await Seconds(SkeletalAnimationDuration(_rigAnimation, primaryAnimation));
}

Task<> CharacterView::PlayWrongAsync() {
  PlaySoundEffect(WrongSound);
  return PlayAnimationSequenceAsync(_characterAnimationSettings.WrongAnimation);
}

Task<> CharacterView::PlayRightAsync(bool isLastIteration) {
  _boxCollider2D->SetOn(false);
  PlaySoundEffect(AnyOf(RightSounds));
  const std::string joy = AnyOf(_characterAnimationSettings.RightAnimations);
  _rigAnimation->Play(0, joy);
  const float seconds = SkeletalAnimationDuration(_rigAnimation, joy);
  if (!isLastIteration)
    TweenPart([this](float part) { SetItemAlpha(1 - part); }, kFadeSeconds).Delay(seconds - kFadeSeconds);
  co_await Seconds(seconds);
  if (!isLastIteration) ClearItem();
  co_await NextFrame();
  _boxCollider2D->SetOn(true);
}

void CharacterView::PlayFinalAsync() {
  _boxCollider2D->SetOn(false);
  _rigAnimation->Play(0, _characterAnimationSettings.FinalAnimation, kLoop);
}

}  // namespace seacreatures::game1
