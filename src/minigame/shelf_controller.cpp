#include "minigame/shelf_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "minigame/common_audio_controller.h"

namespace minigame::CommonDragAndDropSystem {
namespace {

const Registered<CommonShelfController> kShelf("minigame/CommonShelfController");

constexpr float kCameraHole = 1.05685f;  // what long phones lose at the edge

double InHundredths(double value) { return std::rint(value * 100) / 100; }

float HeightOf(const Ref<CommonDraggableElement>& item) {
  return item && item->spriteRenderer ? item->spriteRenderer->Bounds().Size().y : 0;
}

}  // namespace

void CommonShelfController::Fields(FieldList& f) {
  f("isLogsEnabled", isLogsEnabled)("itemFliesSound", itemFliesSound)("shelf", shelf)("shelfPlacement", shelfPlacement);
  f("shelfAppearance", shelfAppearance)("appearanceDuration", appearanceDuration)("itemPlacement", itemPlacement);
  f("minSpacing", minSpacing)("borderDeviceResolutions", borderDeviceResolutions)("shelfCutFactor", shelfCutFactor);
  f("scalingToFit", scalingToFit)("maxCountTriedToArrange", maxCountTriedToArrange);
  f("delayBeforeItemsShowUp", delayBeforeItemsShowUp)("itemsSpawnDelay", itemsSpawnDelay);
  f("itemAllignment", itemAllignment)("rollInShelfSettings", rollInShelfSettings);
  f("scaleInShelfSettings", scaleInShelfSettings);
}

// ---- the shelf

void CommonShelfController::OnCreated() {
  if (!shelf) shelf = Object().Get<Sprite>();
  AllignShelf();
}

void CommonShelfController::AllignShelf() {
  const Vec2 size = shelf->Bounds().Size();
  shelfWidth = workableWidth = size.x;
  shelfHeight = size.y;
  if (shelfPlacement == ShelfPlacement::AlignToCenter) {
    Object().SetPosition(Vec3());
    paddingLeft = 0;
  } else {
    AllignToRight();
  }
  Tell(std::to_string(shelfHeight) + " shelf height,shelf workable width: " + std::to_string(workableWidth) + "/" +
       std::to_string(shelfWidth));
}

void CommonShelfController::AllignToRight() {
  const Vec2 screen = ScreenSize();
  const double ratio = InHundredths(screen.x / screen.y);
  const float least = borderDeviceResolutions.phonesMinimumRelativeWidth / 1080;
  const bool isTablet = ratio < InHundredths(least);
  const bool isLongPhone = ratio > std::rint(borderDeviceResolutions.phonesMaximumRelativeWidth / 1080);  // above 2
  Tell(isTablet ? "SHELF: DEVICE IS TABLET" : isLongPhone ? "SHELF: DEVICE IS LONG PHONE" : "SHELF: DEVICE IS PHONE");
  if (isTablet) Log(std::to_string(screen.x / screen.y - least));
  const float cut = isTablet      ? shelfCutFactor.forTablets
                    : isLongPhone ? shelfCutFactor.forLongPhones
                                  : shelfCutFactor.forPhones;
  const float unseen = isLongPhone ? kCameraHole : cut * shelfWidth;
  paddingLeft = -unseen / 2;
  workableWidth = shelfWidth - unseen;
  const float edge = shelfHeight * screen.x / screen.y / 2;
  shelfPosition_ = {cut * shelfWidth + edge - shelfWidth / 2, 0, 0};
  hidePosition_ = {shelfWidth + edge, 0, 0};
  Object().SetPosition(shelfAppearance == ShelfAppearance::AnimateFromRight ? hidePosition_ : shelfPosition_);
}

Task<> CommonShelfController::ShowShelf() {
  if (shelfAppearance == ShelfAppearance::AnimateFromRight)
    co_await MoveXTo(Object(), shelfPosition_.x, appearanceDuration);
}
Task<> CommonShelfController::HideShelf() {
  if (shelfAppearance == ShelfAppearance::AnimateFromRight)
    co_await MoveXTo(Object(), hidePosition_.x, appearanceDuration);
}

// ---- items come

Routine CommonShelfController::LoadRollInItems(Items items, bool shuffleItems) {
  ResetShelf();
  shelfType = ShelfType::ItemsRollIn;
  SetupItemScale(items);
  PlaceItemsUnderShelf(items);
  if (shuffleItems) Shuffle(items);
  shelfChilds = std::move(items);
  co_await Seconds(delayBeforeItemsShowUp);
  PlaceElementsOnShelf(maxCountTriedToArrange, itemsSpawnDelay, false);
}

Routine CommonShelfController::LoadScaleInItems(Items items, bool shuffleItems) {
  ResetShelf();
  shelfType = ShelfType::ItemsScaleIn;
  SetupItemScale(items);
  PlaceItemsUnderShelf(items);
  if (shuffleItems) Shuffle(items);
  shelfChilds = std::move(items);
  for (const auto& item : shelfChilds) item->Fade(0, 0);
  PlaceElementsOnShelf(static_cast<int>(shelfChilds.size()), 0, true);
  co_await Seconds(delayBeforeItemsShowUp);
  co_await ScaleIn();
  co_await Seconds(1);
}

Routine CommonShelfController::ScaleIn() {
  constexpr float kSeconds = 0.5f;
  const bool oneByOne = scaleInShelfSettings.useDelayBetweenItems;
  if (!oneByOne) PlaySound();
  const Items items = shelfChilds;
  for (const auto& item : items) {
    if (!Has(item)) continue;
    item->Fade(1, 0);
    item->Object().SetScale(0);
    item->Scale(item->initScale, kSeconds, Ease::OutBack);
    if (!oneByOne) continue;
    PlaySound();
    co_await Seconds(itemsSpawnDelay);
  }
}

void CommonShelfController::SetupItemScale(const Items& items) {
  if (!scalingToFit.useFitScaling) return;
  for (const auto& item : items) {
    const float width = item->spriteRenderer->Bounds().Size().x;
    const float factor = workableWidth * scalingToFit.fitFactor / width;
    Tell(item->Object().name + " " + std::to_string(width) + " " + std::to_string(workableWidth) + " scaleFactor " +
         std::to_string(factor));
    item->Object().SetScale(item->Object().Scale() * factor);
    item->initScale = item->Object().Scale().x;
  }
}

void CommonShelfController::PlaceItemsUnderShelf(const Items& items) {
  for (const auto& item : items) {
    totalBusyHeightFromTop = shelfHeight;
    PlaceObjectOnShelf(item, 0);
  }
}

// ---- items stand

void CommonShelfController::PlaceElementsOnShelf(int maxCount, float delayBetweenItems, bool immediately) {
  int count = std::min(static_cast<int>(shelfChilds.size()), maxCount);
  float sum = 0;
  for (int i = 0; i < count; ++i) sum += HeightOf(shelfChilds[i]);
  // One always comes, however large it is.
  while (count > 1 && shelfHeight < sum + minSpacing * static_cast<float>(count + 1))
    sum -= HeightOf(shelfChilds[--count]);
  suitableChilds = count;
  Tell("SUITABLE CHILD IS " + std::to_string(count));

  if (itemPlacement == ItemPlacement::UsingFixedSpacing) {
    spacing = minSpacing;
    paddingTop = (shelfHeight - sum - spacing * static_cast<float>(count - 1)) / 2;
  } else {
    spacing = paddingTop = (shelfHeight - sum) / static_cast<float>(count + 1);
  }
  placing_.Stop();  // the new places count
  placing_ = Run(UpdateItemsPositionOnShelf(count, delayBetweenItems, immediately));
}

Routine CommonShelfController::UpdateItemsPositionOnShelf(int count, float delay, bool immediately) {
  totalBusyHeightFromTop = 0;
  const bool rolls = shelfType == ShelfType::ItemsRollIn;
  if (rolls && delay == 0) PlaySound();
  const Items items(shelfChilds.begin(), shelfChilds.begin() + count);
  for (const auto& item : items) {
    if (rolls) Tell("PLAYING SHELF SOUND");
    if (rolls && delay > 0) PlaySound();
    PlaceObjectOnShelf(item, immediately && !rolls ? 0 : rollInShelfSettings.moveDuration);
    co_await Seconds(delay);
  }
}

void CommonShelfController::PlaceObjectOnShelf(Ref<CommonDraggableElement> item, float duration) {
  if (!item) return;
  const float height = HeightOf(item), gap = totalBusyHeightFromTop == 0 ? 0 : spacing;
  const Vec3 middle = Object().Position();
  const float top = middle.y + shelf->Size().y / 2;
  const Vec3 target{middle.x + paddingLeft, top - height / 2 - paddingTop - totalBusyHeightFromTop - gap, 0};
  totalBusyHeightFromTop += gap + height;

  // One that is in its slot by now stays there, and one in the child's hand comes when it is let go.
  if (item->IsInstalled()) return;
  item->SetInitPosition(target);
  const auto move = [=, this] {
    if (item && !item->IsInstalled() && !item->IsDragged())
      item->MoveItem(item->GetInitPosition(), duration, rollInShelfSettings.moveEase);
  };
  if (!item->isReturning) return move();
  Tell(item->Object().name + " Wait for return complete and updated pos");
  Run(WaitForReturnToBackRoutineComplete(item, move));
}

Routine CommonShelfController::WaitForReturnToBackRoutineComplete(Ref<CommonDraggableElement> item, Callback<> action) {
  while (item && item->isReturning) co_await EndOfFrame();
  action();
}

// ---- items go

void CommonShelfController::RemoveItemFromShelf(Ref<CommonDraggableElement> element) {
  std::erase(shelfChilds, element);
  Run(UpdateItemsWhenNoneReturns());
}

Routine CommonShelfController::UpdateItemsWhenNoneReturns() {
  while (std::ranges::any_of(shelfChilds, [](const auto& item) { return item && item->isReturning; }))
    co_await EndOfFrame();
  UpdateItems();
}

void CommonShelfController::UpdateItems() {
  if (shelfType == ShelfType::ItemsRollIn || itemAllignment == ItemAllignment::AllignToCenter)
    PlaceElementsOnShelf(maxCountTriedToArrange, 0, false);
}

void CommonShelfController::ResetShelf() {
  placing_.Stop();
  shelfChilds.clear();
  spacing = totalBusyHeightFromTop = paddingTop = 0;
}

std::vector<Ref<SceneObject>> CommonShelfController::GetHeighestShelfItem() const {
  if (shelfChilds.empty() || !shelfChilds.front()) return {};
  return {shelfChilds.front()->Object()};
}

bool CommonShelfController::Has(Ref<CommonDraggableElement> item) const {
  return item && std::ranges::find(shelfChilds, item) != shelfChilds.end();
}

void CommonShelfController::PlaySound() const {
  if (itemFliesSound) CommonAudioController::PlaySound(itemFliesSound);
}

void CommonShelfController::Tell(const std::string& line) const {
  if (isLogsEnabled) Log(line);
}

}  // namespace minigame::CommonDragAndDropSystem
