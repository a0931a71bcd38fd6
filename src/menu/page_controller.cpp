#include "menu/page_controller.h"

#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/base/log.h"
#include "engine/machine/store.h"
#include "menu/custom_pointer_down.h"
#include "menu/main_menu_controller.h"
#include "toolkit/scene/deep_link.h"

namespace menu {

using namespace engine;
using namespace catalogue;

static const Registered<PageController> kPageController("menu/PageController");

constexpr int kRowsInAFrame = 5;
constexpr float kWidePhoneSide = 36;  // so much more room on both sides, where cameras and round corners are
constexpr const char* kScrollPosition = "-scroll-position";

void PageController::Fields(FieldList& f) {
  f("canvas", _canvas)("content", _content)("verticalScrollbar", _verticalScrollbar);
  f("verticalScrollRect", _verticalScrollRect)("categoryControllerTemplate", _categoryControllerTemplate);
  f("gamesCategoryControllerTemplate", _gamesCategoryControllerTemplate);
}

void PageController::InitPage(PageType type) {
  pageType = type;
  _canvas->SetOn(false);
  delivery::EpisodeBundleDownloadService::OnTilesOutdated->Add(this, &PageController::UpdateCurrentMenuItems);
  if (MainMenuController::ScreenShape() > 1.78f) _content->SetSizeDelta({-2 * kWidePhoneSide, 0});
}

void PageController::OnDestroyed() { SaveVerticalScrollPosition(pageType, _verticalScrollbar->Value()); }

Task<> PageController::ActivatePage() {
  *ActivePage = this;
  _canvas->SetOn(true);
  if (instantiated) {
    UpdateChildCardStatus();
    co_await NextFrame();
    OnPageActivationComplete();
    co_return;
  }
  switch (pageType) {
    case PageType::Videos: co_await InstantiateCategoriesAsync(*VideosData::CategoriesData); break;
    case PageType::Stories: co_await InstantiateCategoriesAsync(*StoriesData::CategoriesData); break;
    case PageType::Games: co_await InstantiateCategoriesAsync(*GamesData::CategoriesData); break;
    case PageType::None: break;
  }
  instantiated = true;
  co_await instantiationTaskCompletionSource;
  SetPageScrollPosition();
  OnPageActivationComplete();
}

void PageController::DeactivatePage() {
  SetDefaultCovers();
  _canvas->SetOn(false);
}

Task<> PageController::OnPageActivationComplete() {
  if (const auto ground = _verticalScrollRect->Object().Get<CustomPointerDown>())
    ground->ScrollChange(_verticalScrollbar->Value());
  co_await Milliseconds(100);
  (*MainMenuController::Instance)->UnfadeScene();
  LoadItemsCover();
}

// ---- rows

template <class Category>
Task<> PageController::InstantiateCategoriesAsync(std::vector<Category> categories) {
  if (categories.empty()) OnLastRowIsFull();  // or the menu would wait for it behind its fader
  for (std::size_t i = 0; i < categories.size(); ++i) {
    InstantiateCategory(categories[i], i + 1 == categories.size());
    if (i % kRowsInAFrame == 0) co_await NextFrame();
  }
}

void PageController::InstantiateCategory(const EpisodesCategory& data, bool isLast) {
  CategoryController& row = AddRow(*_categoryControllerTemplate, data.episodes.size(), isLast);
  if (pageType == PageType::Videos) row.InstantiateVideoCategoryItems(data, pageType);
  else row.InstantiateStoryCategoryItems(data, pageType);
}

void PageController::InstantiateCategory(const GamesCategory& data, bool isLast) {
  AddRow(*_gamesCategoryControllerTemplate, data.games.size(), isLast).InstantiateGameCategoryItems(data, pageType);
}

CategoryController& PageController::AddRow(const Template& original, std::size_t childCount, bool isLast) {
  CategoryController& row = *Copy(original, _content->Object()).Get<CategoryController>();
  row.SetupData(static_cast<int>(childCount), _verticalScrollRect);
  childCategories.push_back(row);
  if (isLast && childCount == 0) OnLastRowIsFull();
  if (isLast) row.OnLastChildrenInstantiated.Add(this, &PageController::OnLastRowIsFull);
  return row;
}

void PageController::UpdateCurrentMenuItems() {
  if (ActivePage->Get() == this) UpdateChildCardStatus();
}

void PageController::UpdateChildCardStatus() {
  for (const auto& row : childCategories) {
    row->UpdateChildStatus();
    row->UpdateChildOrder();
  }
}

void PageController::LoadItemsCover() {
  for (const auto& row : childCategories) row->LoadItemsCoverOfCategory();
}

void PageController::SetDefaultCovers() {
  for (const auto& row : childCategories) row->UnloadItemsCoverOfCategory();
}

Ref<CategoryController> PageController::GetCategory(const std::string& categoryKey) const {
  for (const auto& row : childCategories)
    if (row->GetKey() == categoryKey) return row;
  return nullptr;
}

// ---- scrolling

void PageController::SetPageScrollPosition() {
  LayOutNow(_content->Object());
  if (std::exchange(*toolkit::ProcessDeepLinkMngr::s_isDeeplinkActivated, false))
    ScrollRectCentering::CenterCategory("games_popular");
  else _verticalScrollRect->SetVerticalPlace(GetVerticalScrollPosition(pageType));  // its bar follows
}

void ScrollRectCentering::CenterCategory(const std::string& categoryKey) {
  const Ref<PageController> page = *PageController::ActivePage;
  const auto row = page ? page->GetCategory(categoryKey) : nullptr;
  if (!row) return;
  const Rectangle& content = *page->GetCategoryContent();
  const ScrollView& scroll = *page->GetScroll();
  LayOutNow(content.Object());
  const Rectangle& view = scroll.viewport ? *scroll.viewport : *scroll.Object().Get<Rectangle>();
  const float above = scroll.Object().FromWorld(row->Object().Position().XY()).y -
                      scroll.Object().FromWorld(view.Object().Position().XY()).y;
  page->GetCategoryContent()->SetAnchoredPlace(content.AnchoredPlace() - Vec2{0, above});
}

std::string PageController::GetPageKey(PageType pageType) {
  switch (pageType) {
    case PageType::Videos: return "videos";
    case PageType::Games: return "games";
    case PageType::Stories: return "stories";
    case PageType::None: break;
  }
  return "";
}

std::string PageController::GetPageScrollPrefsKey(PageType pageType) { return GetPageKey(pageType) + kScrollPosition; }
std::string PageController::GetCategoryScrollPrefsKey(PageType pageType, const std::string& category) {
  return GetPageKey(pageType) + "-" + category + kScrollPosition;
}

void PageController::SaveVerticalScrollPosition(PageType pageType, float value) {
  preferences::SetFloat(GetPageScrollPrefsKey(pageType), value);
}
float PageController::GetVerticalScrollPosition(PageType pageType) {
  const std::string key = GetPageScrollPrefsKey(pageType);
  if (!preferences::Has(key)) return 1;
  Log("GETTING POSITION");
  return preferences::Float(key, 1);
}
void PageController::SaveHorizontalScrollPosition(PageType pageType, const std::string& category, float value) {
  preferences::SetFloat(GetCategoryScrollPrefsKey(pageType, category), value);
}
float PageController::GetHorizontalScrollPosition(PageType pageType, const std::string& category) {
  return preferences::Float(GetCategoryScrollPrefsKey(pageType, category), 0);
}

void PageController::DeleteScrollPositions() {
  const auto drop = [](PageType pageType, const auto& categories) {
    preferences::Delete(GetPageScrollPrefsKey(pageType));
    for (const auto& category : categories) preferences::Delete(GetCategoryScrollPrefsKey(pageType, category.key));
  };
  drop(PageType::Videos, *VideosData::CategoriesData);
  drop(PageType::Games, *GamesData::CategoriesData);
  drop(PageType::Stories, *StoriesData::CategoriesData);
}

}  // namespace menu
