#include "workshop/menu_scrollview.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/camera.h"
#include "toolkit/device/screen_utils.h"
#include "toolkit/sound/sound_effect.h"

using engine::Rectangle;
using engine::SceneObject;
using engine::Vec2;

namespace workshop {
namespace {

constexpr float kCentreReach = 1 - 0.915f;  // of the screen's height: an item this near counts as centred
constexpr float kLongestFirstMove = 0.2f;   // of the screen's width: a drag that begins with more is ignored
constexpr float kCalmFling = 0.2f;          // of half the screen's height: such a fling stays at the nearest item
constexpr std::size_t kKeptMoves = 4;
constexpr double kSlowestFlingSeconds = 0.5;              // a finger that took longer does not fling
constexpr float kFlingSeconds = 0.5f, kLongestFling = 3;  // how far the strip would roll on; at most so many items
constexpr float kSnapSeconds = 1, kUprightSecondsForItem = 0.6f;
constexpr int kMiddleOrder = 2000, kOrderStep = 10;
constexpr float kShownReach = 1.5f;  // of the screen's height, to both sides

Vec2 ScreenInWorld() { return EngineUtils::ScreenUtils::ScreenSize(); }

}  // namespace

// ---- building

void MenuScrollview::CreateScrollView(std::vector<Item> listOfMenuItems, float spaceBtwObjects) {
  audioSourceManager = *toolkit::AudioManager::audioController;
  scrollShortAC = engine::LoadClip("sounds/mm_scroll_short");
  scrollLongAC = engine::LoadClip("sounds/mm_scroll_long");
  this->spaceBtwObjects = spaceBtwObjects;

  SceneObject& main = engine::MakeObject("ScrollView_main", Object());
  main.Add<Rectangle>().FillParent();
  main.Add<engine::CanvasGroup>();
  main.Add<engine::Image>().colour = {0, 0, 0, 0};  // catches the fingers between the items
  scrollRect = engine::MakeObject("ScrollView_rect", main).Add<Rectangle>();

  auto& canvas = *Object().Get<engine::Canvas>();
  canvas.throughCamera = true;
  canvas.order = 100;
  canvas.referenceSize = {1080, 1080};
  canvas.match = IsHorizontal() ? 1 : 0;

  scrollItems = std::move(listOfMenuItems);
  if (!scrollItems.empty()) LayOutItems();
}

void MenuScrollview::LayOutItems() {
  float place = 0;
  for (std::size_t i = 0; i < scrollItems.size(); ++i) {
    SceneObject& item = *scrollItems[i];
    item.SetParent(scrollRect->Object(), engine::Keep::Local);
    item.name = std::to_string(i + 1);
    auto& area = *item.Get<Rectangle>();
    area.SetAnchoredPlace(OnlyAlong(place));
    place += (Along(area.Size()) + spaceBtwObjects) * (IsHorizontal() ? 1 : -1);  // a column goes down

    item.GetOrAdd<engine::CanvasGroup>();
    auto& canvas = item.GetOrAdd<engine::Canvas>();
    canvas.throughCamera = true;
    canvas.ownOrder = true;
    canvas.order = 100;
    item.GetOrAdd<engine::CanvasRaycaster>();
  }
  nearestObjectInCenter = scrollItems.front();
  distanceBtwContents = spaceBtwObjects + scrollItems.front()->Get<Rectangle>()->Size().x;
}

// ---- fingers. The first one has the strip to itself.

void MenuScrollview::OnPointerDown(engine::Pointer& pointer) {
  if (!touchEnabled || finger_ >= 0) return;
  finger_ = pointer.id;
  startTouchPos = pointer.place;
  prevPosition = FingerAlong(pointer);
  if (const Item item = OnTappedScrollView(pointer.hit, false)) {
    touchReleased = false;
    OnInnerItemPressed(pointer.hit);
    OnItemPressed(item);
  }
}

void MenuScrollview::OnDrag(engine::Pointer& pointer) {
  if (!touchEnabled || pointer.id != finger_) return;
  const float finger = FingerAlong(pointer);
  if (isMoving) {
    if (!touchReleased) {
      OnInnerItemReleased(pointer.hit);
      OnItemReleased(OnTappedScrollView(pointer.hit, false));
      touchReleased = true;
    }
    Follow(finger);
  } else if (Distance(pointer.place, startTouchPos) < kLongestFirstMove * engine::ScreenSize().x) {
    BeginMoving(finger);
  }
  prevPosition = finger;
}

void MenuScrollview::OnPointerUp(engine::Pointer& pointer) {
  if (pointer.id != finger_) return;
  finger_ = -1;
  if (!touchEnabled) return;
  if (isMoving) return ReleaseStrip();
  if (touchReleased) {
    OnTappedScrollView(pointer.hit, true);
    return;
  }
  const Item item = OnTappedScrollView(pointer.hit, false);
  OnItemReleased(item);
  OnInnerItemReleased(pointer.hit);
  OnItemClicked(item);
  OnInnerItemClicked(pointer.hit);
  touchReleased = true;
}

void MenuScrollview::OnDisabled() {
  if (isMoving && nearestObjectInCenter) MoveToMenuItem(nearestObjectInCenter, false, 0);  // never rests in between
  finger_ = -1;
  isMoving = false;
  touchReleased = true;
}

MenuScrollview::Item MenuScrollview::OnTappedScrollView(Item touchedObject, bool moveToAnother) {
  Item item = touchedObject;
  while (item && std::ranges::find(scrollItems, item) == scrollItems.end()) item = item->Parent();
  if (!item) return nullptr;
  if (item == nearestObjectInCenter && item->Position().XY().Length() < kCentreReach * ScreenInWorld().y) return item;
  if (moveToAnother) MoveToMenuItemOnTap(item);
  return nullptr;
}

// ---- dragging and letting go

void MenuScrollview::BeginMoving(float finger) {
  KillTweens(Strip().Object());  // or it would slip from under the finger
  isMoving = true;
  touchMoves_.clear();
  _touchMovePreviousTimestamp = engine::World::Now().UnscaledTime();
  scrollingDelta = finger - Along(Strip().AnchoredPlace());
}

void MenuScrollview::Follow(float finger) {
  Strip().SetAnchoredPlace(OnlyAlong(finger - scrollingDelta));
  RecordMove(finger - prevPosition);
}

void MenuScrollview::RecordMove(float way) {
  const double now = engine::World::Now().UnscaledTime();
  touchMoves_.push_back({way, static_cast<float>(now - _touchMovePreviousTimestamp)});
  if (touchMoves_.size() > kKeptMoves) touchMoves_.pop_front();
  _touchMovePreviousTimestamp = now;
}

float MenuScrollview::Velocity() const {
  float way = 0, seconds = 0;
  for (const TouchMove& move : touchMoves_) way += move.way, seconds += move.seconds;
  return seconds <= 0 || seconds >= kSlowestFlingSeconds ? 0 : way / seconds;
}

void MenuScrollview::ReleaseStrip() {
  RecordMove(0);  // a finger that rested before it left does not fling
  isMoving = false;
  const float fling = std::min(kLongestFling * distanceBtwContents, Velocity() * kFlingSeconds);
  const float worldForUnit = Strip().OnCanvas()->Scale() * ScreenInWorld().y / engine::ScreenSize().y;
  const float rolled = fling * worldForUnit;
  const bool isCalm = std::fabs(rolled) < kCalmFling * ScreenInWorld().y / 2;
  if (const Item nearest = NearestTo(isCalm ? 0 : -rolled)) SnapTo(nearest);
}

MenuScrollview::Item MenuScrollview::NearestTo(float worldPlace) const {
  Item nearest;
  float least = 9999;
  for (const Item& item : Strip().Object().Children()) {
    const float distance = std::fabs(Along(item->Position().XY()) - worldPlace);
    if (distance < least) least = distance, nearest = item;
  }
  return nearest;
}

void MenuScrollview::SnapTo(Item item) {
  const float way = Along(item->Position().XY());
  const bool isNear = Along(ScreenInWorld()) > std::fabs(way);
  if (audioSourceManager) toolkit::SoundEffect::PlaySound(audioSourceManager, isNear ? scrollShortAC : scrollLongAC);
  KillTweens(Strip().Object());
  nearestObjectInCenter = item;
  MoveBy(Strip().Object(), OnlyAlong(-way), kSnapSeconds).Ease(GetEase());
}

// ---- by code

void MenuScrollview::ScrollToItem(Item menuItem, bool withAnimation, float speedMove) {
  if (menuItem) MoveToMenuItem(menuItem, withAnimation, speedMove);
}

void MenuScrollview::MoveToMenuItemOnTap(Item menuItem) { SnapTo(menuItem); }

void MenuScrollview::MoveToMenuItem(Item menuItem, bool withAnimation, float moveSpeed) {
  nearestObjectInCenter = menuItem;
  const float place = Along(menuItem->Get<Rectangle>()->AnchoredPlace());
  const Vec2 now = Strip().AnchoredPlace(), target = IsHorizontal() ? Vec2{-place, now.y} : Vec2{now.x, -place};
  KillTweens(Strip().Object());
  if (!withAnimation) return Strip().SetAnchoredPlace(target);
  const float items = place / distanceBtwContents;
  MoveAnchoredTo(Strip().Object(), target,
                 IsHorizontal() ? items * moveSpeed : std::fabs(items) * kUprightSecondsForItem)
      .Ease(GetEase());
}

int MenuScrollview::CenterIndex() const {
  const auto items = Strip().Object().Children();
  const auto found = std::ranges::find_if(
      items, [&](const Item& item) { return nearestObjectInCenter && item->name == nearestObjectInCenter->name; });
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

MenuScrollview::Item MenuScrollview::GetObjectRelativeToCenter(int relativeIndex) const {
  const int center = CenterIndex(), wanted = center + relativeIndex;
  if (center < 0) return nearestObjectInCenter;
  return wanted >= 0 && wanted < Strip().Object().ChildCount() ? Strip().Object().Child(wanted) : nullptr;
}

MenuScrollview::Item MenuScrollview::GetNextObjectToCenter() const {
  const int center = CenterIndex();
  return center < 0 ? nearestObjectInCenter : Strip().Object().Child((center + 1) % Strip().Object().ChildCount());
}

MenuScrollview::Item MenuScrollview::GetPreviousObjectToCenter() const {
  const int center = CenterIndex(), count = Strip().Object().ChildCount();
  return center < 0 ? nearestObjectInCenter : Strip().Object().Child((center + count - 1) % count);
}

// ---- every frame

void MenuScrollview::OnUpdate() {
  if (!IsHorizontal() || scrollItems.size() < 2) return;
  const auto items = Strip().Object().Children();
  SortAroundTheMiddle(items);
  BalanceEnds(items);
  HideFarOnes(items);
}

void MenuScrollview::SortAroundTheMiddle(const std::vector<Item>& items) const {
  int left = 0, right = 0;
  for (const Item& item : items)
    item->Get<engine::Canvas>()->order =
        item->Position().x < 0 ? kMiddleOrder + kOrderStep * ++left : kMiddleOrder - kOrderStep * ++right;
}

// As many items to the right as to the left, or one more. One changes its side each frame.
void MenuScrollview::BalanceEnds(const std::vector<Item>& items) const {
  const auto left = std::ranges::count_if(items, [](const Item& item) { return item->Position().x < 0; });
  const auto right = std::ssize(items) - left;
  if (right == left || right == left + 1) return;
  auto &first = *items.front()->Get<Rectangle>(), &last = *items.back()->Get<Rectangle>();
  if (left < right) {
    last.SetAnchoredPlace(first.AnchoredPlace() - Vec2{first.Size().x + spaceBtwObjects, 0});
    last.Object().ToFirstSibling();
  } else {
    first.SetAnchoredPlace(last.AnchoredPlace() + Vec2{last.Size().x + spaceBtwObjects, 0});
    first.Object().ToLastSibling();
  }
}

void MenuScrollview::HideFarOnes(const std::vector<Item>& items) const {
  const float reach = kShownReach * ScreenInWorld().y;
  for (const Item& item : items)
    item->Get<engine::CanvasGroup>()->alpha = std::fabs(item->Position().x) < reach ? 1 : 0;
}

// ---- measures

Vec2 MenuScrollview::OnlyAlong(float length) const { return IsHorizontal() ? Vec2{length, 0} : Vec2{0, length}; }

float MenuScrollview::FingerAlong(const engine::Pointer& pointer) const {
  return Along(pointer.place) / Strip().OnCanvas()->Scale();
}

Vec2 MenuScrollview::GetScreenInWorldPoint(float x, float y) const {
  return engine::Camera::Main()->ToWorld(engine::ScreenSize() * Vec2{x, y});
}

}  // namespace workshop
