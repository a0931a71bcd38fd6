#include "episodes/imagination/game1/shelf.h"

#include "minigame/game_audio_manager.h"
#include "toolkit/device/screen_utils.h"

namespace imagination::game1 {
namespace {

const Registered<ImaginationGame1Item> kItem("imagination.game1/ImaginationGame1Item");
const Registered<ImaginationGame1Shelf> kShelf("imagination.game1/ImaginationGame1Shelf");

float RightEdge() { return EngineUtils::ScreenUtils::GetScreenInWorldPoint(1, 0.5f).x; }

}  // namespace

void ImaginationGame1Item::Fields(FieldList& f) {
  f("_sprite", _sprite)("_scaleInShelf", _scaleInShelf)("_positionInSheet", _positionInSheet);
}

void ImaginationGame1Item::OnCreated() {
  Object().SetScale(0);
  _sprite->SetAlpha(0);
}

Tween ImaginationGame1Item::AppearItemInShelf() {
  ScaleTo(Object(), _scaleInShelf, 0.25f).Ease(Ease::OutBack);
  return FadeTo(_sprite, 1, 0.25f).Then([this] { hasAppeared_ = true; });
}

void ImaginationGame1Item::ApplySlotRotationAndScale() {
  KillTweens(Object());
  ScaleTo(Object(), _positionInSheet->Scale(), 0.25f);
  TurnTo(Object(), 0, 0.25f);
}

void ImaginationGame1Shelf::Fields(FieldList& f) {
  f("_spriteRenderer", _spriteRenderer)("_appearItem", _appearItem);
  f("_iteration1ListItems", items[0])("_iteration2ListItems", items[1])("_iteration3ListItems", items[2]);
}

// A long phone has round ends: there it stands a little further in.
void ImaginationGame1Shelf::OnStart() {
  const float width = _spriteRenderer->Bounds().Size().x;
  Object().SetPosition(Vec2{RightEdge() - (EngineUtils::ScreenUtils::IsLongPhone() ? width : width / 2), 0});
}

Task<> ImaginationGame1Shelf::AppearItemsInShelf(int iterationNumber) {
  for (const auto& item : Items(GetActualIterationList(iterationNumber))) {
    item->Get<ImaginationGame1Item>()->AppearItemInShelf();
    PlaySoundEffect(_appearItem);
    co_await Seconds(0.25f);
  }
}

void ImaginationGame1Shelf::HideAnimal(int iterationNumber) {
  for (const auto& item : GetActualIterationList(iterationNumber)) item->SetActive(false);
}

void ImaginationGame1Shelf::HideShelf() {
  MoveTo(Object(), Vec2{RightEdge() + 2.5f * _spriteRenderer->Bounds().Size().x, 0}, 1).Ease(Ease::InOutBack);
}

auto ImaginationGame1Shelf::GetActualIterationList(int iterationNumber) const -> const Items& {
  return items.at(static_cast<std::size_t>(iterationNumber - 1));
}

}  // namespace imagination::game1
