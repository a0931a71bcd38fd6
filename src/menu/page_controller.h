// A page of the main menu: a column of rows with cards, one for each category of the catalogue. It grows over some
// frames when it is shown for the first time, behind the menu's fader; later it only looks at its cards again.
#pragma once

#include <string>
#include <vector>

#include "menu/category_controller.h"

namespace menu {

class PageController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<PageController>> ActivePage;  // the one shown last; none without a menu

  void Fields(engine::FieldList& f) override;
  void OnDestroyed() override;

  void InitPage(catalogue::PageType pageType);  // once; it is hidden from then on
  engine::Task<> ActivatePage();
  void DeactivatePage();

  void UpdateChildCardStatus();  // downloads or progress may have changed
  engine::Ref<CategoryController> GetCategory(const std::string& categoryKey) const;  // none when there is no such row
  catalogue::PageType Type() const { return pageType; }
  engine::Completion<bool> Built() const { return instantiationTaskCompletionSource; }  // its last row is full
  const engine::Ref<engine::ScrollView>& GetScroll() const { return _verticalScrollRect; }
  const engine::Ref<engine::Rectangle>& GetCategoryContent() const { return _content; }

  // ---- where each page and row was scrolled to, from one menu to the next within a run
  static std::string GetPageKey(catalogue::PageType pageType);
  static std::string GetPageScrollPrefsKey(catalogue::PageType pageType);
  static std::string GetCategoryScrollPrefsKey(catalogue::PageType pageType, const std::string& category);
  static void SaveVerticalScrollPosition(catalogue::PageType pageType, float value);
  static float GetVerticalScrollPosition(catalogue::PageType pageType);  // 1, the top, when nothing is kept
  static void SaveHorizontalScrollPosition(catalogue::PageType pageType, const std::string& category, float value);
  static float GetHorizontalScrollPosition(catalogue::PageType pageType, const std::string& category);  // 0, the start
  static void DeleteScrollPositions();

 private:
  template <class Category>
  engine::Task<> InstantiateCategoriesAsync(std::vector<Category> categories);
  void UpdateCurrentMenuItems();
  void InstantiateCategory(const catalogue::EpisodesCategory& data, bool isLast);
  void InstantiateCategory(const catalogue::GamesCategory& data, bool isLast);
  CategoryController& AddRow(const engine::Template& row, std::size_t childCount, bool isLast);
  void OnLastRowIsFull() { instantiationTaskCompletionSource.Set(true); }
  void SetPageScrollPosition();
  engine::Task<> OnPageActivationComplete();
  void LoadItemsCover();
  void SetDefaultCovers();

  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Rectangle> _content;
  engine::Ref<engine::ScrollBar> _verticalScrollbar;  // 0: bottom, 1: top
  engine::Ref<engine::ScrollView> _verticalScrollRect;
  std::shared_ptr<const engine::Template> _categoryControllerTemplate, _gamesCategoryControllerTemplate;

  catalogue::PageType pageType = catalogue::PageType::None;
  std::vector<engine::Ref<CategoryController>> childCategories;
  bool instantiated = false;
  engine::Completion<bool> instantiationTaskCompletionSource;
};

namespace ScrollRectCentering {
void CenterCategory(const std::string& categoryKey);  // brings a row of the shown page into view
}

}  // namespace menu
