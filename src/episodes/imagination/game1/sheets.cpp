#include "episodes/imagination/game1/sheets.h"

#include "minigame/game_audio_manager.h"
#include "toolkit/device/screen_utils.h"

namespace imagination::game1 {
namespace {

const Registered<ImaginationGame1SheetController> kSheet("imagination.game1/ImaginationGame1SheetController");
const Registered<ImaginationGame1RigController> kRig("imagination.game1/ImaginationGame1RigController");
const Registered<ImaginationGame1FinishSheet> kFinish("imagination.game1/ImaginationGame1FinishSheet");

}  // namespace

// ---- the unfinished pictures

void ImaginationGame1SheetController::Fields(FieldList& f) {
  f("_sheetSprite", _sheetSprite)("_sprite1", drawings[0])("_sprite2", drawings[1])("_sprite3", drawings[2]);
  f("_appearSound", _appearSound)("_disappearItem", _disappearItem);
}

void ImaginationGame1SheetController::OnStart() {
  for (const auto& drawing : drawings) drawing->SetAlpha(0);
}

void ImaginationGame1SheetController::ShowSheet(int iteration) {
  PlaySoundEffect(_appearSound);
  FadeTo(GetCurrentSprite(iteration), 1, 1.5f).Ease(Ease::OutCubic);
}

void ImaginationGame1SheetController::HideAnimalOnSheet(int iteration) {
  FadeTo(GetCurrentSprite(iteration), 0, 1).Ease(Ease::OutCubic);
}

void ImaginationGame1SheetController::HideSheet() {
  FadeTo(_sheetSprite, 0, 1).Ease(Ease::OutCubic);
  PlaySoundEffect(_disappearItem);
}

// ---- the animals

void ImaginationGame1RigController::SetIdleAnimation() {
  _skeleton->Play(0, "idle", kLoop);
  PlaySoundEffect(_idle);
}

void ImaginationGame1RigController::SetActionAnimaton() {
  _skeleton->Play(0, "action");
  PlaySoundEffect(_action);
}

void ImaginationGame1FinishSheet::Fields(FieldList& f) {
  f("_sheetSprite", _sheetSprite)("_rig1", rigs[0])("_rig2", rigs[1])("_rig3", rigs[2]);
  f("_rig1AudioSource", sources[0])("_rig2AudioSource", sources[1])("_rig3AudioSource", sources[2]);
}

void ImaginationGame1FinishSheet::AppearFinishRigs() {
  _sheetSprite->Object().SetActive(true);
  for (const auto& rig : rigs) rig->Object().SetActive(true);
  const Vec2 middle = EngineUtils::ScreenUtils::GetScreenInWorldPoint(0.5f, 0.5f).XY();
  MoveTo(Object(), middle, 1.5f).Ease(Ease::InOutBack).Then([this] {
    for (const auto& rig : rigs) rig->Play(0, "idle", kLoop);
    for (const auto& source : sources) source->Play();
  });
}

}  // namespace imagination::game1
