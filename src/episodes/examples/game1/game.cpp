// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#include "episodes/examples/game1/game.h"

#include <algorithm>

#include "engine/base/log.h"

namespace Examples::Example1 {

static const Registered<GameSlot> kSlot("examples.game1/GameSlot");
static const Registered<GameItem> kItem("examples.game1/GameItem");
static const Registered<Game> kGame("examples.game1/Game");

void GameSlot::Fields(FieldList& f) {
  BaseSlot::Fields(f);
  f("ShapeType", ShapeType);
}

void GameItem::Fields(FieldList& f) {
  DefaultDragHandler::Fields(f);
  f("ShapeType", ShapeType);
}

// A slot that is no GameSlot passes the shape test and is left to the base class. A square over a
// triangle slot is refused here, and the base class is not asked.
bool GameItem::IsCanSetInSlot(Ref<BaseSlot> baseSlot) {
  const auto* slot = dynamic_cast<GameSlot*>(baseSlot.Get());
  return !(slot && slot->ShapeType != ShapeType) && DefaultDragHandler::IsCanSetInSlot(baseSlot);
}

Task<> GameItem::SetInSlot(Ref<BaseSlot> baseSlot) {
  // Noted before the base class begins its work, because CheckWin may be called as soon as the
  // piece starts to go in, and IsWin reads Item.
  if (auto* slot = dynamic_cast<GameSlot*>(baseSlot.Get())) slot->Item = this;
  co_await DefaultDragHandler::SetInSlot(baseSlot);
}

void GameItemsFactory::Fields(FieldList& f) {
  f("ItemsParent", ItemsParent)("SquareTemplate", SquareTemplate)("TriangleTemplate", TriangleTemplate);
  f("CircleTemplate", CircleTemplate);
}

void Game::Fields(FieldList& f) {
  ExampleGame::Fields(f);
  f("GameItemsFactory", GameItemsFactory)("slots", slots_)("hint", hint_);
}

void Game::StartGame() {
  items_ = {GameItemsFactory.CreateSquare(), GameItemsFactory.CreateTriangle(), GameItemsFactory.CreateCircle()};
  for (const auto& item : items_) {
    // Takes the first slot of the same shape. A piece without one keeps an empty TargetSlot and is
    // passed over by ShowHint.
    const auto slot = std::ranges::find(slots_, item->ShapeType, [](const auto& one) { return one->ShapeType; });
    if (slot != slots_.end()) item->TargetSlot = *slot;
    item->OnSetInSlotStarted.Add(this, &Game::CheckWin);

    // Taking hold of a piece stops the hint; the release below asks for it again, whether the drop
    // was right or wrong.
    item->DraggableItem->OnDragHold.Add([this] {
      PlaySoundEffect(sounds->GetSoundEffect);
      hint_->StopHint();
    });
    item->OnSetInWrongSlot.Add([this](Ref<BaseSlot>) {
      PlaySoundEffect(sounds->WrongSoundEffect);
      BeSad();
    });
    item->DraggableItem->OnDragRelease.Add(this, &Game::ShowHint);
  }
  ShowHint();
}

// Hints at the first piece, in the order square, triangle, circle, that has a target but no slot
// yet. Once the square is in, that is the triangle; when nothing is left, no hint is asked for.
void Game::ShowHint() {
  for (const auto& item : items_)
    if (!item->Slot && item->TargetSlot) return hint_->ChooseToShowDragHint(item->Object(), item->TargetSlot->Object());
}

// Called for each piece that starts to go into a slot. With three slots the first two calls end at
// the log line, and the third starts EndGame.
void Game::CheckWin(Ref<BaseSlot>) {
  PlaySoundEffect(sounds->RightSoundEffect);
  if (!IsWin()) return Log("Not all slots are filled correctly");
  Log("=== WIN ===");
  EndGame();
}

// Goes by the slots, not the pieces: one empty slot is enough to say no. An empty list of slots
// would count as won.
bool Game::IsWin() const {
  return std::ranges::all_of(slots_,
                             [](const auto& slot) { return slot->Item && slot->Item->ShapeType == slot->ShapeType; });
}

}  // namespace Examples::Example1
