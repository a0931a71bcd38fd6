#include "episodes/littering/game2/lorry.h"

#include "minigame/extensions.h"
#include "minigame/kit/fade_all.h"
#include "toolkit/device/screen_utils.h"

namespace littering::game2 {

static const Registered<LitteringGame2Mini2> kMini2("littering.game2/LitteringGame2Mini2");

LitteringGame2Mini2::LitteringGame2Mini2() {
  rules = {.fit = Fit::PartOfName,
           .snaps = {0.12f},
           .refuses = {0.15f},
           .heldOrder = 200,
           .homeOrder = 25,
           .wobble = {.addsUp = true},
           .hand = {.whileHeld = true}};
}

void LitteringGame2Mini2::OnStart() {
  SetOpacity(bg, 0, true);
  SetOpacity(slot, 0, true);
  driver->fadedOut = true;  // so he takes no taps until he comes
  shelf->SetPosition(Vec2{ShelfPlace(false), 0});
}

Task<> LitteringGame2Mini2::Play() {
  co_await Seconds(1);
  FadeAll(bg, 1, 0.5f);
  FadeTo(driver, 1, 0.5f);
  co_await Seconds(1);
  EnableSlot(true);
  co_await Seconds(0.5f);
  co_await EnableShelf(true);
  co_await AllPlaced();

  EnableSlot(false);
  PlaySoundEffect(sounds->FinalSoundEffect);
  const float half = sounds->FinalSoundEffect->Seconds() / 2;
  co_await Seconds(half);
  EnableShelf(false);
  AnimateRig(driver, {"fun", "idle"}, 1, kLoop);
  co_await Seconds(half);
}

// At the right edge of the screen, however wide that is.
float LitteringGame2Mini2::ShelfPlace(bool shown) const {
  const float width = shelf->Get<Sprite>()->Size().x;
  return EngineUtils::ScreenUtils::ScreenWidth(0.5f) + (shown ? -0.47f : 0.5f) * width;
}
Tween LitteringGame2Mini2::EnableShelf(bool enable) {
  PlaySoundEffect(sounds->ShelfAppearSound);
  return MoveXTo(shelf, ShelfPlace(enable), 0.5f);
}

// The pieces that lie on it stay.
void LitteringGame2Mini2::EnableSlot(bool enable) {
  FadeTo(slot->Get<Sprite>(), enable ? 1 : 0, 0.5f);
  for (const Slot& spot : slots) FadeTo(spot->Get<Sprite>(), enable ? 1 : 0, 0.5f);
}

// In the hand it lies already as it will on the lorry.
void LitteringGame2Mini2::Taken(Piece piece) {
  DragToPlace::Taken(piece);
  for (const Slot& spot : slots)
    if (Judge(piece, spot) == Verdict::Right) TurnTo(piece, spot->Angle(), 0.15f);
}

Task<> LitteringGame2Mini2::Settle(Piece piece, Slot spot) {
  piece->SetParent(slot);
  SetOrderInLayer(piece, spot->Get<Sprite>()->order, false);
  return DragToPlace::Settle(piece, spot);
}

void LitteringGame2Mini2::Fields(FieldList& f) {
  DragToPlace::Fields(f);
  f("driver", driver).Child("bg", bg).Child("slot", slot).Child("items", shelf);
}

}  // namespace littering::game2
