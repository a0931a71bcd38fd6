/*
 * Lets a character react to what the child drags or taps. Setup comes first, as it creates the
 * SkinChanger and the RigAnimator that the reactions use. ShowBubble then opens an iteration, and
 * the first right piece closes it: from there on further pieces, right or wrong, are ignored until
 * the next bubble. Each reaction goes through RigAnimator, which returns to idle by itself unless
 * a newer move takes over.
 */
#include "episodes/christmas/game2/character.h"

#include <utility>

#include "engine/base/log.h"
#include "episodes/christmas/game2/game.h"

namespace christmas::game2 {

static const Registered<CharacterInput> kCharacterInput("christmas.game2/CharacterInput");
static const Registered<CharacterController> kCharacterController("christmas.game2/CharacterController");

void CharacterController::Fields(FieldList& f) {
  f("_rig", _rig)("_settings", _settings)("_characterSFX", _characterSFX)("_bubble", _bubble);
  f("_inputHandler", _inputHandler)("_rightItems", _rightItems);
}

void CharacterController::Setup(Ref<GameController> gameController, std::shared_ptr<GameSettings> gameSettings) {
  gameController_ = gameController;
  gameSettings_ = std::move(gameSettings);
  skinChanger_.emplace(_rig, _settings);
  rigAnimator_ = Object().Add<RigAnimator>();
  rigAnimator_->Setup(_rig);
  _bubble->partSeconds = gameSettings_->BubbleShowDuration / 4;  // three parts, then the picture
  _bubble->hideSeconds = gameSettings_->BubbleHideDuration / 2;  // the picture, then the parts
  _inputHandler->ActionOnPointerDown.Add(this, &CharacterController::OnTap);
}

void CharacterController::ShowBubble(int iterationIndex, Callback<> onItemAppear) {
  // Both lists need an entry for this iteration, since at() throws when the index is out of range.
  const float scale = gameSettings_->ItemScaleValueInBubble.at(static_cast<std::size_t>(iterationIndex));
  _bubble->Show(GetRightItem(iterationIndex)->spriteRenderer->picture, scale, std::move(onItemAppear));
  isItemRegistered_ = false;
}

Task<> CharacterController::OnRightClothDragged(ClothType clothType) {
  // The flag is read and set in one step, so a second right piece in the same iteration ends here
  // without sound or clothes.
  if (std::exchange(isItemRegistered_, true)) co_return;
  gameController_->PlaySound(clothType == ClothType::Hat ? _characterSFX->RightHatReactionSFX
                                                         : _characterSFX->RightClothReactionSFX);
  skinChanger_->WearCloth(clothType);
  // The bubble is not awaited and fades while the happy move plays; the task itself ends with the
  // move.
  HideBubble();
  co_await rigAnimator_->PlayAnimation(RigAnimator::GetRightClothAnimation(clothType));
}

void CharacterController::OnWrongClothDragged() {
  // A wrong move that is still playing is not started again, so several wrong drops in a row give
  // one reaction.
  if (isItemRegistered_ || rigAnimator_->CurrentAnimation() == AnimationType::Wrong) return;
  gameController_->PlaySound(_characterSFX->WrongItemReactionSFX);
  rigAnimator_->PlayAnimation(AnimationType::Wrong);
}

void CharacterController::OnTap() {
  if (rigAnimator_->IsAnimationPlaying()) return;
  gameController_->PlaySound(_characterSFX->GetTapReactionSFX());
  rigAnimator_->PlayAnimation(AnimationType::Tap);
}

void CharacterInput::OnPointerDown(Pointer&) {
  if (!_touchBlocked) ActionOnPointerDown();
}

// ---- moves

void RigAnimator::Setup(Ref<Actor> rig) {
  rig_ = rig;
  PlayAnimation(AnimationType::Idle, kLoop);
}

Task<> RigAnimator::PlayAnimation(AnimationType type, bool loop) {
  currentAnimation_ = type;
  // Cancel ends the wait of the move before, which then returns without touching isAnimatorBusy_,
  // as the flag now belongs to this move. Renew provides a fresh token for the wait below.
  replaced_.Cancel();
  replaced_.Renew();
  if (type != AnimationType::Idle) isAnimatorBusy_ = true;
  const std::string& name = CharacterSettings::GetAnimationKey(type);
  rig_->Play(0, name, loop);
  if (!isAnimatorBusy_) co_return;
  if (co_await Milliseconds(1000 * Figure::Seconds(name), replaced_.Token()).OrCancelled()) co_return;
  // Cleared before idle is asked for: with the flag still set, that call would wait for the length
  // of idle and then start it again.
  isAnimatorBusy_ = false;
  PlayAnimation(AnimationType::Idle, kLoop);
}

// ---- clothes

SkinChanger::SkinChanger(Ref<Actor> rig, std::shared_ptr<CharacterSettings> settings)
    : rig_(rig), settings_(std::move(settings)) {
  using enum ClothType;
  skinBasic_ = Together("Basic", {BaseShirt, BasePants});
  // The set leaves out BaseShirt, which is how the shirt takes its place. Hat is listed because
  // WearCloth replaces the whole combined skin, and a hat put on earlier would be lost.
  skinAddShirt_ = Together("ShirtAdded", {BasePants, Hat, Shirt});
  skinAddPants_ = Together("PantsAdded", {Hat, Shirt, Pants});
  combinedSkin_ = skinBasic_;
  ApplySkin(combinedSkin_);
}

// Shirt and pants start from a prepared set, other pieces are added to what is worn. The order
// matters: a shirt put on before the hat would bring the hat along.
void SkinChanger::WearCloth(ClothType type) {
  if (type == ClothType::Shirt) combinedSkin_ = skinAddShirt_;
  if (type == ClothType::Pants) combinedSkin_ = skinAddPants_;
  AddSkinPart(combinedSkin_, type);
  ApplySkin(combinedSkin_);
}

FigureSkin SkinChanger::Together(const char* name, std::initializer_list<ClothType> types) const {
  FigureSkin skin{name, {}};
  for (const ClothType type : types) AddSkinPart(skin, type);
  return skin;
}

void SkinChanger::AddSkinPart(FigureSkin& skin, ClothType type) const {
  const std::string& name = settings_->GetSkinName(type);
  // A part the figure does not have is logged and left out, and the rest of the skin is still
  // worn.
  if (const FigureSkin* part = rig_->FindSkin(name)) skin.Add(*part);
  else LogError("Nobody can wear \"" + name + "\"");
}

void SkinChanger::ApplySkin(const FigureSkin& skin) {
  rig_->SetSkin(skin);
  rig_->ResetSlots();
}

}  // namespace christmas::game2
