// A row of a menu page: cards of one category under its title. New ones come first, finished ones last. It makes its
// cards over several frames, tells when the last one is there, and then goes back to where the child had scrolled it.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "catalogue/app_data_handler.h"
#include "catalogue/page_type.h"
#include "engine/scene/scene_file.h"
#include "localization/localize.h"
#include "menu/background_input_handler.h"
#include "menu/menu_item.h"

namespace menu {

// A copy, the new ones first and the completed ones last; otherwise in the same order.
template <class Item>
std::vector<Item> Sorted(std::vector<Item> items, const std::function<bool(const Item&)>& isNewContent,
                         const std::function<bool(const Item&)>& isCompleted) {
  const auto place = [&](const Item& item) { return std::pair(!isNewContent(item), isCompleted(item)); };
  std::ranges::stable_sort(items, {}, place);
  return items;
}

class CategoryController : public engine::Component {
 public:
  engine::Event<> OnLastChildrenInstantiated;  // once

  void Fields(engine::FieldList& f) override;
  void OnStart() override { SetupUISettings(); }
  void OnDestroyed() override;

  void SetupData(int childCount, engine::Ref<engine::ScrollView> verticalScrollRect);  // first; the page's own view
  engine::Task<> InstantiateVideoCategoryItems(catalogue::EpisodesCategory category, catalogue::PageType pageType);
  engine::Task<> InstantiateStoryCategoryItems(catalogue::EpisodesCategory category, catalogue::PageType pageType);
  engine::Task<> InstantiateGameCategoryItems(catalogue::GamesCategory category, catalogue::PageType pageType);

  void UpdateChildStatus();
  void UpdateChildOrder();                    // by what has changed since the row was made; once in its life
  engine::Task<> LoadItemsCoverOfCategory();  // one after the other, until they are unloaded
  void UnloadItemsCoverOfCategory();

  const std::string& GetKey() const { return category; }
  const std::vector<engine::Ref<MenuItem>>& Items() const { return childItems; }  // as they were made

 private:
  struct Item {
    std::string episode;
    int gameIndex = -1;
  };
  void SetupCategory(const std::string& key, catalogue::PageType pageType);
  void SetupCategoryTitle(const std::string& categoryKey);
  void SetupUISettings() { _categoryTitle->colour = engine::kWhite; }
  engine::Task<> InstantiateCategoryItems(std::vector<Item> items, std::shared_ptr<const engine::Template> original,
                                          catalogue::ItemType itemType);
  void SetHorizontalScrollPosition();

  engine::Ref<localization::Localize> _categoryTitleLocalize;
  engine::Ref<engine::Label> _categoryTitle;
  std::shared_ptr<const engine::Template> _videoMenuItemTemplate, _storyMenuItemTemplate, _gameMenuItemTemplate;
  engine::Ref<engine::Rectangle> _content;
  engine::Ref<engine::ScrollBar> _horizonatalScrollbar;  // 0: start, 1: end
  engine::Ref<engine::ScrollView> _horizontalScrollRect, _verticalScrollRect;
  engine::Ref<BackgroundInputHandler> _backgroundInputHandler;

  catalogue::PageType pageType = catalogue::PageType::None;
  std::string category;
  int _childCount = 0;
  std::vector<engine::Ref<MenuItem>> childItems;
  bool _orderUpdated = false;
  engine::CancelSource covers_;  // while they are wanted
};

}  // namespace menu
