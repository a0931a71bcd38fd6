#include "episodes/seacreatures/game1/iteration_controller.h"

#include "engine/scene/camera.h"

namespace seacreatures::game1 {

static const Registered<ItemView> kItemView("seacreatures.game1/ItemView");
static const Registered<IterationController> kIterationController("seacreatures.game1/IterationController");

constexpr float s_voiceDelay = 1.3f;  // seconds from a prompt to the things
constexpr float kHideSeconds = 0.5f;

// ---- the round

void IterationController::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("_shelfController", _shelfController)("_characterView", _characterView)("_hintManager", _hintManager);
  f("_items", _items)("ShelfInSound", ShelfInSound)("ShelfOutSound", ShelfOutSound);
}

Task<> IterationController::StartIteration(Iteration iteration, ClipPtr prompt, bool isLastIteration) {
  iteration_ = iteration;
  isLastIteration_ = isLastIteration;
  isRoundOver_ = false;
  const Vec2 corner = Camera::Main()->ToWorld(ScreenSize());
  for (std::size_t i = 0; i < _items.size(); ++i)
    _items[i]->Init(iteration.GameItems.at(i), _characterView->Object(), corner);
  StartHint();
  _characterView->SetupItem(iteration.GetRightItem().RigAttachmentName, true);
  if (!prompt) {
    co_await ShowShelf();
  } else {
    co_await _characterView->PlayOutAsync();
    PlayVoiceOver(prompt);
    co_await Seconds(s_voiceDelay);
  }
  Run(_shelfController->LoadScaleInItems({_items.begin(), _items.end()}, true));
}

Task<> IterationController::ShowShelf() {
  PlaySoundEffect(ShelfInSound);
  return _shelfController->ShowShelf();
}

Task<> IterationController::HideShelf() {
  PlaySoundEffect(ShelfOutSound);
  return _shelfController->HideShelf();
}

void IterationController::StartHint() {
  for (const auto& item : _items)
    if (item->GameItem.IsTargetItem) _hintManager->ChooseToShowDragHint(item->Object(), _characterView->TapZone);
}

void IterationController::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement>) {
  if (!touchedObject && !isRoundOver_) StartHint();
}

Task<> IterationController::PlayRightPlacement() {
  isRoundOver_ = true;
  _hintManager->StopHint();
  _characterView->SetupItem(iteration_.GetRightItem().RigAttachmentName, false);
  for (const auto& item : _items) item->GameItem.IsTargetItem ? item->Hide(true) : TakeAway(item);
  co_await _characterView->PlayRightAsync(isLastIteration_);
  OnIterationComplete();
}

// One that still flies home gets there first, unless the next round needs it before.
void IterationController::TakeAway(Ref<ItemView> item) {
  item->Object().Get<BoxCollider>()->SetOn(false);
  if (!item->isReturning) return item->Hide(false);
  Run(_shelfController->WaitForReturnToBackRoutineComplete(item, [this, item] {
    if (!isRoundOver_) return;
    _shelfController->RemoveItemFromShelf(item);
    item->Hide(false);
  }));
}

// ---- a thing on the shelf

// Without a slot of its own a wrong thing is refused everywhere.
void ItemView::Init(seacreatures::GameItem gameItem, Ref<SceneObject> slot, Vec2 defaultPosition) {
  GameItem = gameItem;
  KillTweens(Object());
  isReturning = false;  // its flight home is over, wherever it was
  Object().Get<Sprite>()->SetPicture(gameItem.Sprite);
  Object().SetScale(initScale);
  Object().SetAngle(0);
  Object().SetPosition(defaultPosition + Object().Get<Sprite>()->Bounds().Size());  // out of sight
  SetAsNotInstalled();
  Object().SetActive(true);
  Object().Get<BoxCollider>()->SetOn(true);
  slotObjects.clear();
  if (gameItem.IsTargetItem) slotObjects.push_back(slot);
}

void ItemView::Hide(bool instant) {
  if (instant) return Object().SetActive(false);
  KillTweens(Object());
  ScaleTo(Object(), 0, kHideSeconds).Ease(Ease::InBack);
}

}  // namespace seacreatures::game1
