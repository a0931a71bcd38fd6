/*
 * Fills the panel with things and handles their way to an ant. UpdateItemsPanel takes wishes from
 * the shared queue while there are free places, and ShowNext makes a thing for each and connects
 * its events. ItemView adds sounds, events and the matching rule to the default drag handler. Once
 * a thing is in its slot, OnSetItemInSlotDone removes it, frees its place and raises
 * OnTaskCompleted.
 */
#include "episodes/ants/game3/items_controller.h"

#include <algorithm>

namespace ants::game3 {

static const Registered<ItemView> kItemView("ants.game3/ItemView");
static const Registered<ItemsController> kItemsController("ants.game3/ItemsController");

// ---- the panel

void ItemsController::Fields(FieldList& f) {
  f("_itemsSettings", _itemsSettings)("ItemTemplate", ItemTemplate)("Pivots", Pivots);
}

Task<> ItemsController::UpdateItemsPanel(std::shared_ptr<ItemsQueue> itemsQueue) {
  while (!itemsQueue->empty() && !_freePositions.empty()) {
    const ItemDataRef next = itemsQueue->front();
    // Taken off before the wait, so that another call running meanwhile cannot show the same wish
    // twice.
    itemsQueue->pop_front();
    co_await ShowNext(next);
  }
}

Task<> ItemsController::ShowNext(ItemDataRef itemData) {
  const Ref<ItemView> item = Copy(ItemTemplate->Object(), Object()).Get<ItemView>();
  _items.push_back(item);
  const Ref<SceneObject> place = _freePositions.front();
  _freePositions.erase(_freePositions.begin());
  item->Init(itemData, place);
  // The thing starts off its place: with an offset of 3 and a place at height -4 it begins at -1.
  item->Object().SetPosition(place->Position() + Vec3{0, _itemsSettings->ItemOffsetY, 0});
  item->ShowAsync(place->Position(), _itemsSettings->ShowDuration);
  item->OnStartDrag.Add({this, [this] { OnStartDrag(); }});
  item->OnRelease.Add({this, [this] { OnRelease(); }});
  item->OnSetItemInSlotDone.Add(this, &ItemsController::OnSetItemInSlotDone);
  // Only the delay is awaited, not the flight. With 0.2 and 0.5 seconds, the next thing sets out
  // while this one is still flying.
  co_await Seconds(_itemsSettings->DelayBetweenItems);
}

void ItemsController::OnSetItemInSlotDone(Ref<DragSystem::DefaultDragHandler> handler, Ref<DragSystem::BaseSlot>) {
  const Ref<ItemView> item = handler->Object().Get<ItemView>();
  // Removed before the event, so that GetItemByType no longer finds a thing that is given away.
  std::erase(_items, item);
  _freePositions.push_back(item->Pivot);
  Destroy(item->Object());  // the ant carries it now
  // This comes last, because the listener refills the panel and needs the place in the free list.
  OnTaskCompleted();
}

Ref<ItemView> ItemsController::GetItemByType(ItemDataRef itemData) const {
  // Pointers are compared, so only the very same ItemData matches, not an equal one. If a thing
  // lies there twice, the one laid first is found.
  const auto found = std::ranges::find_if(_items, [&](const auto& item) { return item->ItemData == itemData; });
  return found == _items.end() ? nullptr : *found;
}

// ---- an item

void ItemView::Fields(FieldList& f) {
  DefaultDragHandler::Fields(f);
  f("_gameSounds", _gameSounds);
}

void ItemView::Init(ItemDataRef itemData, Ref<SceneObject> pivot) {
  ItemData = itemData;
  Pivot = pivot;
  Object().Get<Sprite>()->SetPicture(itemData->Sprite);
}

Task<> ItemView::ShowAsync(Vec3 toPosition, float duration) {
  const auto collider = Object().Get<BoxCollider>();
  collider->SetOn(false);
  const auto& sounds = _gameSounds->ItemsAppear;
  // ItemsAppear needs at least one clip, as at() throws on an empty list.
  PlaySoundEffect(sounds.at(static_cast<std::size_t>(RandomInt(0, static_cast<int>(sounds.size()) - 1))));
  co_await MoveTo(Object(), toPosition, duration);
  collider->SetOn(true);
}

Task<> ItemView::DragHoldHandler() {
  // The default hold starts first and is handed back for the caller to await; the sound and the
  // event do not wait for its end.
  const Task<> hold = DefaultDragHandler::DragHoldHandler();
  PlaySoundEffect(_gameSounds->GrabItem);
  OnStartDrag();
  return hold;
}

Task<> ItemView::PlayDragHoldTween(CancelToken token) {
  // Jumps to the held size at once, then returns to 1 in half the set duration.
  Object().SetScale(HandlerSettings().DragHoldScale);
  co_await ScaleTo(Object(), 1, HandlerSettings().DragHoldScaleDuration / 2).With(token).OrCancelled();
}

void ItemView::DragReleaseHandler() {
  PlaySoundEffect(_gameSounds->ReleaseItem);
  OnRelease();
}

bool ItemView::IsCanSetInSlot(Ref<DragSystem::BaseSlot> slot) {
  const auto ant = slot->Object().Get<AntView>();
  // Beyond the default rule, the slot must be an ant, want this very ItemData and not have its
  // thing yet.
  return DefaultDragHandler::IsCanSetInSlot(slot) && ant && ant->ItemData == ItemData && !ant->IsCompleted;
}

Task<> ItemView::SetInSlot(Ref<DragSystem::BaseSlot> slot) {
  PlaySoundEffect(_gameSounds->RightItem);
  return DefaultDragHandler::SetInSlot(slot);
}

Task<> ItemView::PlayWrongTween(bool dragActiveAfterTween) {
  PlaySoundEffect(_gameSounds->WrongItem);
  return DefaultDragHandler::PlayWrongTween(dragActiveAfterTween);
}

}  // namespace ants::game3
