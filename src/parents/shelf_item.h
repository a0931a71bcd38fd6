// One of the maker's other apps on the shelf: its picture, two texts, and a button that opens it or its store page.
#pragma once

#include <string>

#include "engine/scene/audio.h"
#include "engine/screen/controls.h"
#include "parents/shelf_data.h"

namespace parents {

class ShelfItem : public engine::Component {
 public:
  static inline engine::PerRun<engine::Event<std::string, int>> OnGetNowButtonClicked;  // which app, and its place

  enum class ItemType { BigBanner, SmallBanner };
  void Fields(engine::FieldList& f) override;
  void SetItemInfo(const engine::PictureRef& itemIcon, const ShelfItemInfo& appInfo);
  void SetItemType(ItemType type) { itemType = type; }
  void OnGetNowButtonPressed();

  engine::Event<bool, std::string, std::string> OnItemClick;  // is it installed, its id, its address

 private:
  void TrackShelfClick(const std::string& bundleId, bool isInstalled);
  engine::Routine LockButton();

  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> title, description;
  engine::Ref<engine::Label> featuredText;        // only in front
  engine::Ref<engine::SceneObject> getNowButton;  // its label is its child "Text"
  engine::ClipPtr clickSound;
  std::string bundleId, url;
  bool canOpenApp = false, canPressButton = true;
  ItemType itemType = ItemType::SmallBanner;
};

}  // namespace parents

template <>
struct engine::EnumNames<parents::ShelfItem::ItemType> {
  static constexpr const char* kNames[] = {"BigBanner", "SmallBanner"};
};
