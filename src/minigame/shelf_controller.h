// A shelf at the right edge of the screen that offers draggable elements in a column. What does not fit waits below it
// and comes up when there is room:
//
//   Run(shelf->LoadRollInItems(items, true));
//   shelf->RemoveItemFromShelf(item);      // from the game's CustomActionWhenObjectPutInPlace
//
// Its picture is as high as the screen. All lengths are world units.
#pragma once

#include <vector>

#include "minigame/draggable_element.h"

namespace minigame::CommonDragAndDropSystem {

enum class ShelfType { ItemsScaleIn, ItemsRollIn };
enum class ShelfPlacement { AlignToRight, AlignToCenter };
enum class ShelfAppearance { InitiallyPlaced, AnimateFromRight };
enum class ItemPlacement {
  UsingMinSpacing,    // equal gaps, also above and below
  UsingFixedSpacing,  // a block in the middle
};
enum class ItemAllignment {
  AllignToCenter,
  None,  // a gap stays a gap when items were scaled in
};

struct BorderDeviceResolutions {  // widths of screens that are 1080 high
  float phonesMinimumRelativeWidth = 1674, phonesMaximumRelativeWidth = 2052;
  void Fields(FieldList& f) {
    f("phonesMinimumRelativeWidth", phonesMinimumRelativeWidth);
    f("phonesMaximumRelativeWidth", phonesMaximumRelativeWidth);
  }
};
struct ShelfCutFactor {  // how much of the shelf lies beyond the edge of the screen
  float forTablets = 0.3f, forPhones = 0.3f, forLongPhones = 0;
  void Fields(FieldList& f) { f("forTablets", forTablets)("forPhones", forPhones)("forLongPhones", forLongPhones); }
};
struct ScalingToFit {
  bool useFitScaling = false;
  float fitFactor = 0.85f;  // of the visible width
  void Fields(FieldList& f) { f("useFitScaling", useFitScaling)("fitFactor", fitFactor); }
};
struct RollInShelfSettings {
  engine::Ease moveEase = Ease::OutBack;
  float moveDuration = 0.5f;
  void Fields(FieldList& f) { f("moveEase", moveEase)("moveDuration", moveDuration); }
};
struct ScalingInShelfSettings {
  bool useDelayBetweenItems = false;
  void Fields(FieldList& f) { f("useDelayBetweenItems", useDelayBetweenItems); }
};

class CommonShelfController : public Component {
 public:
  using Items = std::vector<Ref<CommonDraggableElement>>;
  void Fields(FieldList& f) override;
  void OnCreated() override;

  Task<> ShowShelf();  // slides in, if it is one that does
  Task<> HideShelf();

  Routine LoadRollInItems(Items items, bool shuffleItems);
  Routine LoadScaleInItems(Items items, bool shuffleItems);
  void RemoveItemFromShelf(Ref<CommonDraggableElement> element);  // the others close up, once none is on its way home
  void UpdateItems();
  void ResetShelf();

  std::vector<Ref<SceneObject>> GetHeighestShelfItem() const;  // one or none
  Routine WaitForReturnToBackRoutineComplete(Ref<CommonDraggableElement> item, Callback<> action);
  const Items& GetShelfChildList() const { return shelfChilds; }
  float GetVisibleWidth() const { return workableWidth; }
  float GetShelfWidth() const { return shelfWidth; }
  void SetMinSpacing(float value) { minSpacing = value; }
  void SetMaxCountTriedToArrange(int count) { maxCountTriedToArrange = count; }

  bool isLogsEnabled = true;
  ClipPtr itemFliesSound;
  Ref<Sprite> shelf;                              // none: its own
  ShelfType shelfType = ShelfType::ItemsScaleIn;  // as the last items came
  ShelfPlacement shelfPlacement = ShelfPlacement::AlignToRight;
  ShelfAppearance shelfAppearance = ShelfAppearance::InitiallyPlaced;
  float appearanceDuration = 1;
  ItemPlacement itemPlacement = ItemPlacement::UsingMinSpacing;
  float minSpacing = 0.5f;
  BorderDeviceResolutions borderDeviceResolutions;
  ShelfCutFactor shelfCutFactor;
  ScalingToFit scalingToFit;
  int maxCountTriedToArrange = 4;
  float delayBeforeItemsShowUp = 0.5f, itemsSpawnDelay = 0.5f;
  ItemAllignment itemAllignment = ItemAllignment::AllignToCenter;
  RollInShelfSettings rollInShelfSettings;
  ScalingInShelfSettings scaleInShelfSettings;

  // ---- as it is now
  int suitableChilds = 0;  // how many fit
  Items shelfChilds;       // from the top; those that wait come last
  float paddingLeft = 0, paddingTop = 0, spacing = 0;
  float totalBusyHeightFromTop = 0;
  float shelfHeight = 0, shelfWidth = 0, workableWidth = 0;

 private:
  void AllignShelf();
  void AllignToRight();
  void SetupItemScale(const Items& items);
  void PlaceItemsUnderShelf(const Items& items);
  void PlaceElementsOnShelf(int maxCount, float delayBetweenItems, bool immediately);
  Routine UpdateItemsPositionOnShelf(int count, float delay, bool immediately);
  Routine UpdateItemsWhenNoneReturns();
  Routine ScaleIn();
  void PlaceObjectOnShelf(Ref<CommonDraggableElement> item, float duration);
  bool Has(Ref<CommonDraggableElement> item) const;
  void PlaySound() const;
  void Tell(const std::string& line) const;

  Vec3 shelfPosition_, hidePosition_;
  Task<> placing_;
};

}  // namespace minigame::CommonDragAndDropSystem

namespace engine {
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::ShelfPlacement> {
  static constexpr const char* kNames[] = {"AlignToRight", "AlignToCenter"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::ShelfAppearance> {
  static constexpr const char* kNames[] = {"InitiallyPlaced", "AnimateFromRight"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::ItemPlacement> {
  static constexpr const char* kNames[] = {"UsingMinSpacing", "UsingFixedSpacing"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::ItemAllignment> {
  static constexpr const char* kNames[] = {"AllignToCenter", "None"};
};
}  // namespace engine
