/*
 * Turns the touches of each frame into hold, move and release calls on the items under them. The
 * list of active touches is the shared state: a touch that begins on a free item adds an entry,
 * moves update its world place, and the end takes it out before the item hears of the release. The
 * scope joins settings, camera, input and raycaster, and items find it through the scene tree.
 */
#include "minigame/dragsystem/drag_input.h"

#include <algorithm>

#include "engine/scene/guard.h"
#include "engine/screen/controls.h"
#include "minigame/dragsystem/draggable_item.h"

namespace minigame::DragSystem {
namespace {

const Registered<DragSystemLifetimeScope> kScope("minigame/DragSystemLifetimeScope");
const Registered<DragActivator> kActivator("minigame/DragActivator");

bool ButtonIsSelected() {
  const auto system = EventSystem::Current();
  return system && system->Selected() && system->Selected()->Get<Button>();
}

}  // namespace

// ---- the fingers

void DragInput::Update() {
  if (!isDragEnabled_) return;
  const auto touches = Input::Now().Touches();
  for (const Touch& touch : touches)  // an error with one of them is not the others' fault
    Guarded(scope_, Hook::Update, [&] { CheckTouch(touch); });
}

void DragInput::CheckTouch(const Touch& touch) {
  switch (touch.phase) {
    case TouchPhase::Began: return TouchBeganHandler(touch);
    case TouchPhase::Moved:
    case TouchPhase::Stationary: return TouchMovedHandler(touch);
    case TouchPhase::Ended:
    case TouchPhase::Cancelled: return TouchEndedHandler(touch);
  }
}

// Without an event system no item can be taken at all. The checks that need no physics come first,
// and a finger that already has an entry is passed over, so that an id stands in the list once.
void DragInput::TouchBeganHandler(const Touch& touch) {
  const auto type = scope_.dragSettings->MultiTouchType;
  if (!EventSystem::Current() || ButtonIsSelected()) return;
  if (type == MultiTouchType::FirstTouchOnly && !activeTouches_.empty()) return;
  if (Find(touch.id)) return;

  const Vec2 place = ScreenToWorldPoint(touch.place);
  // Only the topmost collider counts: an item that is covered by something else is not taken
  // through it.
  const auto collider = TopmostColliderAt(place, scope_.raycaster.RaycastLayerMask());
  const auto item = collider ? collider->Object().Get<DraggableItem>() : nullptr;
  if (!item || !item->IsDragActive) return;
  // Comes after the item is found, so a finger on empty ground does not make the others let go. It
  // also empties the list, so under LastTouchOnly a second finger on the same item passes the next
  // check and takes it over, while under Multitouch it is ignored.
  if (type == MultiTouchType::LastTouchOnly) ReleaseAllTouches();
  if (std::ranges::find(activeTouches_, item, &DragInfo::DraggableItem) != activeTouches_.end()) return;

  // The entry must be there before the handler runs: a listener that forces a release at once has
  // to find it.
  activeTouches_.push_back({touch.id, item, place});
  item->DragHoldHandler(place);
}

void DragInput::TouchMovedHandler(const Touch& touch) {
  DragInfo* info = Find(touch.id);
  if (!info) return;
  info->TouchWorldPosition = ScreenToWorldPoint(touch.place);
  if (const auto item = info->DraggableItem) item->DragMoveHandler(info->TouchWorldPosition);
}

void DragInput::TouchEndedHandler(const Touch& touch) {
  if (touch.phase == TouchPhase::Ended) TouchMovedHandler(touch);  // also how far it went before it was lifted
  const DragInfo* found = Find(touch.id);
  if (!found || ButtonIsSelected()) return;
  // A copy, because the pointer leads into the vector that the next line changes. The item is told
  // last, when the finger no longer counts as holding it.
  const DragInfo info = *found;
  std::erase_if(activeTouches_, [&](const DragInfo& one) { return one.fingerId == touch.id; });
  Release(info);
}

Vec2 DragInput::ScreenToWorldPoint(Vec2 screenPosition) const {
  return (scope_.mainCamera ? scope_.mainCamera : Camera::Main())->ToWorld(screenPosition);
}

// The pointer is good only until an entry is added or erased. Null means that this finger holds
// nothing.
DragInfo* DragInput::Find(int fingerId) {
  const auto found = std::ranges::find(activeTouches_, fingerId, &DragInfo::fingerId);
  return found == activeTouches_.end() ? nullptr : &*found;
}

void DragInput::Release(const DragInfo& info) {
  if (info.DraggableItem) info.DraggableItem->DragReleaseHandler(info.TouchWorldPosition);
}

// ---- by order of the game

void DragInput::SetActiveDrag(bool isActive) {
  // While this is off, touches are not looked at. A finger that went down meanwhile has no entry,
  // so after switching on again it must be lifted and pressed anew to take an item.
  isDragEnabled_ = isActive;
  if (!isActive) ReleaseAllTouches();
}

void DragInput::ReleaseAllTouches() {
  // The loop runs over a copy, since a release handler may call ReleaseTouchForObject and erase
  // entries from the list itself.
  const auto all = activeTouches_;
  for (const DragInfo& info : all) Release(info);
  activeTouches_.clear();
}

void DragInput::ReleaseTouchForObject(Ref<DraggableItem> draggableItem, bool isInvokeReleaseHandler) {
  const auto all = activeTouches_;
  std::erase_if(activeTouches_, [&](const DragInfo& one) { return one.DraggableItem == draggableItem; });
  if (!isInvokeReleaseHandler) return;
  for (const DragInfo& info : all)
    if (info.DraggableItem == draggableItem) Release(info);
}

// ---- what belongs together

std::uint32_t DragRaycaster::RaycastLayerMask() const { return scope_.dragSettings->RaycastLayerMask; }

// The asking object's own collider may lie under the point too and would be reported as a hit, so
// it is taken out.
Colliders DragRaycaster::OverlapPointNonAlloc(Ref<SceneObject> own, Vec2 point) const {
  Colliders hits = CollidersAt(point, RaycastLayerMask());
  std::erase_if(hits, [&](const auto& hit) { return own == Ref(hit->Object()); });
  return hits;
}

// Looks above the object first, then through the roots beside it, where the first scope found
// wins. Null if there is none, so callers that use the result directly need a scope in the scene.
Ref<DragSystemLifetimeScope> DragSystemLifetimeScope::Of(const SceneObject& object) {
  if (const auto above = object.GetAbove<DragSystemLifetimeScope>()) return above;
  for (const auto& root : World::Now().RootsBeside(object))
    if (const auto all = root->GetBelow<DragSystemLifetimeScope>(true); !all.empty()) return all.front();
  return nullptr;
}

// The settings must not be null, as the input reads them at every new touch without a check. The
// camera may be: the main one then stands in.
DragSystemLifetimeScope& DragExtensions::RegisterDragSystem(SceneObject& on, Ref<Camera> mainCamera,
                                                            std::shared_ptr<DragSettings> dragSettings) {
  auto& scope = on.Add<DragSystemLifetimeScope>();
  scope.mainCamera = mainCamera;
  scope.dragSettings = std::move(dragSettings);
  return scope;
}

}  // namespace minigame::DragSystem
