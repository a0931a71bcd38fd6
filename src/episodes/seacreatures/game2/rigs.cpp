#include "episodes/seacreatures/game2/rigs.h"

#include <algorithm>

#include "minigame/kit/first_of.h"

namespace seacreatures::game2 {

static const Registered<ItemsRigsController> kItemsRigsController("seacreatures.game2/ItemsRigsController");
static const Registered<CharacterHandsController> kCharacterHandsController(
    "seacreatures.game2/CharacterHandsController");

// ---- the animals

void ItemsRigsController::Fields(FieldList& f) {
  f("_itemRigs", _itemRigs)("_rigsSettings", _rigsSettings)("PlaceSounds", PlaceSounds);
}

Task<> ItemsRigsController::ActivateItemRig(std::string rigName) {
  const Ref<Actor> rig = CurrentRig = Named(_itemRigs, rigName);
  co_await Seconds(_rigsSettings.SoundDelay);
  const auto sound = std::ranges::find(PlaceSounds, rigName, &ItemPlaceSound::ItemName);
  if (sound != PlaceSounds.end()) PlaySoundEffect(sound->AudioClip);
  co_await Seconds(_rigsSettings.AppearDelay);
  rig->Object().SetActive(true);
  rig->Play(0, _rigsSettings.OutAnimation);
  rig->Queue(0, _rigsSettings.ActionAnimation);
  rig->Queue(0, _rigsSettings.IdleAnimation, kLoop);
}

Task<> ItemsRigsController::LookAt(Vec2 position, float duration) {
  std::vector<Ref<Actor>> others = _itemRigs;
  std::erase_if(others, [&](const auto& rig) { return rig == CurrentRig || !rig->Object().IsActive(); });
  for (const auto& rig : others)  // the eyes hold their pupils back
    for (const auto& pupil : {_rigsSettings.PupilsLeft, _rigsSettings.PupilsRight})
      rig->SetBonePosition(pupil, position - rig->Object().Position().XY());
  co_await Seconds(duration);
  for (const auto& rig : others)
    for (const auto& pupil : {_rigsSettings.PupilsLeft, _rigsSettings.PupilsRight}) rig->ResetBone(pupil);
}

// ---- the friend

void CharacterHandsController::Fields(FieldList& f) {
  f("_characterHands", _characterHands)("character", character)("_itemsRigsController", _itemsRigsController);
}

Task<> CharacterHandsController::ShowHands(std::string rigName) {
  const Ref<Actor> hands = Named(_characterHands, rigName);
  const float seconds = Figure::Seconds(hands->plays);
  _itemsRigsController->LookAt(hands->Object().Position().XY(), seconds);
  character->SetActive(false);
  hands->Object().SetActive(true);
  co_await Seconds(seconds);
  hands->Object().SetActive(false);
  character->SetActive(true);
}

}  // namespace seacreatures::game2
