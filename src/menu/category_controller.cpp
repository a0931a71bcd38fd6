#include "menu/category_controller.h"

#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "localization/localization_helper.h"
#include "menu/page_controller.h"

namespace menu {

using namespace engine;
using namespace catalogue;

static const Registered<CategoryController> kCategoryController("menu/CategoryController");

constexpr int kCardsInAFrame = 2;

void CategoryController::Fields(FieldList& f) {
  f("categoryTitleLocalize", _categoryTitleLocalize)("categoryTitle", _categoryTitle)("content", _content);
  f("videoMenuItemTemplate", _videoMenuItemTemplate)("storyMenuItemTemplate", _storyMenuItemTemplate);
  f("gameMenuItemTemplate", _gameMenuItemTemplate)("horizontalScrollbar", _horizonatalScrollbar);
  f("horizontalScrollRect", _horizontalScrollRect)("backgroundInputHandler", _backgroundInputHandler);
}

void CategoryController::OnDestroyed() {
  PageController::SaveHorizontalScrollPosition(pageType, category, _horizonatalScrollbar->Value());
}

void CategoryController::SetupData(int childCount, Ref<ScrollView> verticalScrollRect) {
  _childCount = childCount;
  _verticalScrollRect = verticalScrollRect;
}

void CategoryController::SetupCategory(const std::string& key, PageType type) {
  pageType = type;
  category = key;
  SetupCategoryTitle(key);
  _backgroundInputHandler->verticalScrollRect = _verticalScrollRect;
  _backgroundInputHandler->horizontalScrollRect = _horizontalScrollRect;
}

void CategoryController::SetupCategoryTitle(const std::string& categoryKey) {
  using namespace localization::LocalizationHelper;
  LocalizeText(_categoryTitleLocalize, GetCategoryTitleTerm(categoryKey).term, "");
}

// ---- cards

Task<> CategoryController::InstantiateVideoCategoryItems(EpisodesCategory data, PageType type) {
  SetupCategory(data.key, type);
  std::vector<Item> items;
  for (const auto& episode : Sorted<std::string>(data.episodes, VideosData::IsNewContent, VideosData::IsCompleted))
    items.push_back({episode});
  co_await InstantiateCategoryItems(std::move(items), _videoMenuItemTemplate, ItemType::Video);
}

Task<> CategoryController::InstantiateStoryCategoryItems(EpisodesCategory data, PageType type) {
  SetupCategory(data.key, type);
  std::vector<Item> items;
  for (const auto& episode : Sorted<std::string>(data.episodes, StoriesData::IsNewContent, StoriesData::IsCompleted))
    items.push_back({episode});
  co_await InstantiateCategoryItems(std::move(items), _storyMenuItemTemplate, ItemType::Story);
}

Task<> CategoryController::InstantiateGameCategoryItems(GamesCategory data, PageType type) {
  SetupCategory(data.key, type);
  const auto isNew = [](const GameData& game) { return GamesData::IsNewContent(game.episode, game.gameIndex); };
  const auto isCompleted = [](const GameData& game) { return GamesData::IsCompleted(game.episode, game.gameIndex); };
  std::vector<Item> items;
  for (const GameData& game : Sorted<GameData>(data.games, isNew, isCompleted))
    items.push_back({game.episode, game.gameIndex});
  co_await InstantiateCategoryItems(std::move(items), _gameMenuItemTemplate, ItemType::Game);
}

Task<> CategoryController::InstantiateCategoryItems(std::vector<Item> items, std::shared_ptr<const Template> original,
                                                    ItemType itemType) {
  const std::size_t count = items.size();
  for (std::size_t i = 0; i < count; ++i) {
    const Ref<MenuItem> card = Copy(*original, _content->Object()).Get<MenuItem>();
    card->Init(count - i < 3, category, items[i].episode, itemType, items[i].gameIndex);
    card->SetHorizontalScroll(_horizontalScrollRect);
    card->SetVerticalScroll(_verticalScrollRect);
    childItems.push_back(card);
    if (i % kCardsInAFrame == 0) co_await NextFrame();
    if (i + 1 == count) OnLastChildrenInstantiated();
  }
  SetHorizontalScrollPosition();
}

void CategoryController::SetHorizontalScrollPosition() {
  LayOutNow(_content->Object());
  _horizontalScrollRect->SetHorizontalPlace(PageController::GetHorizontalScrollPosition(pageType, category));
}

void CategoryController::UpdateChildStatus() {
  for (const auto& card : childItems) card->DefineMenuItemState(true);
}

void CategoryController::UpdateChildOrder() {
  if (std::exchange(_orderUpdated, true)) return;
  for (const auto& card : childItems)
    if (card->IsNewContent()) card->Object().ToFirstSibling();
  for (const auto& card : childItems)
    if (card->IsCompleted()) card->Object().ToLastSibling();
}

// ---- covers

Task<> CategoryController::LoadItemsCoverOfCategory() {
  const CancelToken wanted = covers_.Token();
  co_await Until([this] { return static_cast<int>(childItems.size()) == _childCount; }, wanted);
  for (std::size_t i = 0; i < childItems.size() && !wanted.IsCancelled(); ++i) co_await childItems[i]->LoadCover();
}

void CategoryController::UnloadItemsCoverOfCategory() {
  covers_.Cancel();
  covers_.Renew();
  for (const auto& card : childItems) card->SetDefaultItemCover();
}

}  // namespace menu
