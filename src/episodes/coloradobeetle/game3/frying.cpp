#include "episodes/coloradobeetle/game3/frying.h"

#include <algorithm>

#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"

namespace coloradobeetle::game3 {
namespace {

const Registered<ColoradoBeetleGame3Mini3> kMini3("coloradobeetle.game3/ColoradoBeetleGame3Mini3");

constexpr Colour kInOil{0.99215686f, 0.9411765f, 0.7921569f, 1};
const std::string kInstalled = "object-installed";

bool IsOnPlate(const Ref<SceneObject>& piece) { return piece->tag != kInstalled; }

}  // namespace

void ColoradoBeetleGame3Mini3::Launch(Ref<ColoradoBeetleGame3> gameController) {
  ColoradoBeetleGame3Stage::Launch(gameController);
  Shuffle(slots);
  oilLoopSound->loop = true;
  oilLoopSound->volume = 0;
  oilLoopSound->Play();
  OnButtonSwitcherPressed();
}

Task<> ColoradoBeetleGame3Mini3::OnButtonSwitcherPressed() {
  EnableTouch(false);
  buttonToSwitchOn->Play("button-animation");
  buttonToSwitchOn->Object().Parent()->Get<Animator>()->Play("oil-boiled");
  PlaySoundEffect(timerSound);
  co_await PlayVoiceOver(round_1_outro);
  for (int step = 1; step <= 10; ++step) {
    oilLoopSound->volume = static_cast<float>(step) / 10;
    co_await Seconds(0.1f);
  }
  co_await PlayVoiceOver(round_2_intro);
  EnableTouch(true);
  MoveXTo(plate, plateX, 0.5f).Ease(Ease::InSine);
  MoveXTo(potatoPieceParent, piecesX, 0.5f).Ease(Ease::InSine);
  ChooseToShowHint();
  PlayVoiceOver(round_2_task);
}

void ColoradoBeetleGame3Mini3::OnPointerDown(Pointer& finger) {
  const auto piece = finger.pressHit;
  if (!piece || piece->Parent() != potatoPieceParent || !IsOnPlate(piece)) return;
  hint.Stop();
  Fry(piece);
}

Task<> ColoradoBeetleGame3Mini3::Fry(Ref<SceneObject> piece) {
  const auto place = slots[counterOfPieces++];
  const bool isLast = counterOfPieces == slots.size();
  const auto raw = piece->Get<Sprite>();
  const auto half = piece->Child("1")->Get<Sprite>(), done = piece->Child("2")->Get<Sprite>();
  piece->tag = kInstalled;
  SetColliderEnabled(piece, false);
  raw->order = 100;
  PlaySoundEffect(AnyOf(putChipIntoSounds));
  ScaleTo(piece, piece->Scale() * 0.75f, 0.25f);
  MoveTo(piece, place->Position().XY(), 0.25f);
  co_await Seconds(0.25f);

  for (const auto& picture : {raw, half, done}) picture->order = fryerSlot->order - 1;
  TintTo(raw, kInOil, 0.2f);
  ChooseToShowHint();
  co_await Seconds(1.5f);
  FadeTo(half, 1, 0.5f);
  FadeTo(raw, 0, 0.5f);
  co_await Seconds(2);
  FadeTo(half, 0, 0.5f);
  FadeTo(done, 1, 0.5f);
  co_await Seconds(0.5f);
  co_await Seconds(1);
  if (isLast) Finish();
}

Task<> ColoradoBeetleGame3Mini3::Finish() {
  for (int step = 9; step >= 0; --step) {
    oilLoopSound->volume = static_cast<float>(step) / 10;
    co_await Seconds(0.1f);
  }
  hint.Stop();
  StopAllVoiceOver();
  mainCamera->Play("game-4-view");
  End();
}

void ColoradoBeetleGame3Mini3::ChooseToShowHint() {
  std::vector<Ref<SceneObject>> left;
  std::ranges::copy_if(potatoPieceParent->Children(), std::back_inserter(left), IsOnPlate);
  if (left.empty()) return hint.Stop();
  hint.Start([piece = AnyOf(left)] { HintController::ShowHint(piece, piece, 0.35f, 0.5f); });
}

void ColoradoBeetleGame3Mini3::Fields(FieldList& f) {
  f("buttonToSwitchOn", buttonToSwitchOn)("potatoPieceParent", potatoPieceParent)("plate", plate)("plateX", plateX);
  f("piecesX", piecesX)("fryerSlot", fryerSlot)("slots", slots)("mainCamera", mainCamera);
  f("oilLoopSound", oilLoopSound)("round_1_outro", round_1_outro)("round_2_intro", round_2_intro);
  f("round_2_task", round_2_task)("timerSound", timerSound)("putChipIntoSounds", putChipIntoSounds);
}

}  // namespace coloradobeetle::game3
