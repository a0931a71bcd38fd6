#include "episodes/scout_beaver/game4/skewer.h"

#include "minigame/actions_utils.h"
#include "minigame/kit/side_shelf.h"

namespace scout_beaver::game4 {
namespace {

const Registered<ScoutBeaverGame4Mini2> kSkewer("scout_beaver.game4/ScoutBeaverGame4Mini2");

constexpr int kPlacesOnShelf = 4;

}  // namespace

ScoutBeaverGame4Mini2::ScoutBeaverGame4Mini2() {
  rules = {.snaps = {0.1f, Span::Slot},
           .takes = {0.5f, Span::Slot},
           .heldScale = 1,
           .homeOrder = 40,
           .home = {.seconds = 0.5f},
           .hand = {.anyPiece = true, .moves = 1.5f}};
}

void ScoutBeaverGame4Mini2::Fields(FieldList& f) {
  f("objects", pieces)("slots", slots)("shelf", shelf)("stick", stick)("_gameController", _gameController);
  f("_time", hint.period)("shelfAppearSound", shelfAppearSound)("roundIntro", roundIntro)("roundOutro", roundOutro)(
      "roundTask", roundTask);
}

void ScoutBeaverGame4Mini2::OnStart() {
  isOpen = false;
  shelf->SetPosition(Vec2{SideShelf::Place(shelf, false), 0});
  for (const Piece& piece : pieces) piece->SetActive(false);
  std::vector<Ref<Sprite>> appear{stick};
  for (const Slot& slot : slots) appear.push_back(slot->Get<Sprite>());
  for (const auto& picture : appear) {
    picture->SetAlpha(0);
    FadeTo(picture, 1, 0.3f);
  }
  Introduction();
}

Task<> ScoutBeaverGame4Mini2::Introduction() {
  co_await PlayVoiceOver(roundIntro);
  EnableShelf(true);
  PlayVoiceOver(roundTask);
  StartHintForOnePiece();
}

Task<> ScoutBeaverGame4Mini2::EnableShelf(bool enable) {
  co_await Seconds(0.5f);
  PlaySoundEffect(shelfAppearSound);
  MoveXTo(shelf, SideShelf::Place(shelf, enable), 0.5f);
  co_await Seconds(1);
  if (!enable) co_return;
  for (const Piece& piece : pieces) {
    piece->SetPosition(Vec2{shelf->Position().x, -8});
    piece->SetActive(true);
  }
  AlignObjectsOnShelf();
}

Task<> ScoutBeaverGame4Mini2::AlignObjectsOnShelf() {
  isOpen = false;
  const float height = shelf->Get<Sprite>()->Size().y;
  int placed = 0;
  for (const Piece& piece : std::vector(pieces)) {
    if (IsPlaced(piece) || placed == kPlacesOnShelf) continue;
    piece->SetScale(SideShelf::ScaleOf(piece, shelf));
    const Vec2 place{shelf->Position().x, height * (0.345f - 0.23f * static_cast<float>(placed++))};
    HomeOf(piece).place = Vec3(place, 0);  // at once: one that was put wrongly may still be on its way
    HomeOf(piece).scale = piece->Scale();
    KillTweens(piece);
    const float seconds = ActionsUtils::GetAnimationBetweenObjects(Vec3(place, 0), piece->Position(), 4);
    MoveTo(piece, place, seconds);
    co_await Seconds(seconds / 2);
  }
  isOpen = true;
  if (placed > 0) co_return;

  _gameController->Celebrate();
  co_await PlayVoiceOver(roundOutro);
  EnableShelf(false);
  _gameController->HandleGameCompleted();
}

void ScoutBeaverGame4Mini2::Taken(Piece piece) {
  DragToPlace::Taken(piece);
  hint.Stop();
  for (const Slot& slot : slots)
    if (slot->name == piece->name) TurnTo(piece, slot->Angle(), 0.1f);
}

Task<> ScoutBeaverGame4Mini2::Settle(Piece piece, Slot slot) {
  isOpen = false;
  ScaleTo(piece, 1, 0.1f);
  co_await MoveTo(piece, slot->Position(), 0.1f).Ease(Ease::InSine);
  PlaySoundEffect(sounds->ObjectPutSoundEffect);
  SetOrderOfAll(piece, slot->Get<Sprite>()->order);
  piece->SetParent(slot->Parent());
  slot->SetActive(false);
  AlignObjectsOnShelf();
  StartHintForOnePiece();
}

}  // namespace scout_beaver::game4
