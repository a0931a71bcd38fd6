#include "menu/main_menu_controller.h"

#include <cmath>

#include "catalogue/games_data.h"
#include "catalogue/item_icon_loader.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "localization/localization_helper.h"
#include "menu/players/story_page.h"
#include "menu/ui_buttons.h"
#include "minigame/multi_touch_manager.h"
#include "parents/downloaded_content_menu.h"
#include "parents/parental_gate_math.h"
#include "parents/shelf_canvas_controller.h"
#include "toolkit/scene/constants.h"
#include "toolkit/scene/scene_transition.h"

namespace menu {

using namespace engine;
using namespace toolkit::Constants;
using namespace catalogue;
namespace DownloadedContentMenu = parents::DownloadedContentMenu;
using delivery::EpisodeBundleDownloadService;
using engagement::AnalyticsSetup;
using parents::ShelfCanvasController;

static const Registered<MainMenuController> kMainMenuController("menu/MainMenuController");

void MainMenuController::Fields(FieldList& f) {
  f("pageFadeDuration", _pageFadeDuration)("topRowManagerPhoneTemplate", topRowManagerPhoneTemplate);
  f("topRowManagerTabletTemplate", topRowManagerTabletTemplate)("pageVideosPhoneTemplate", pageVideosPhoneTemplate);
  f("pageGamesPhoneTemplate", pageGamesPhoneTemplate)("pageVideosTabletTemplate", pageVideosTabletTemplate);
  f("pageGamesTabletTemplate", pageGamesTabletTemplate)("topPanelParent", _topPanelParent)("pageParent", pageParent);
  f("view", _view);
}

// ---- the shape of the screen

static int Hundredths(float ratio) { return static_cast<int>(std::nearbyint(ratio * 100)); }  // halves go to even ones

float MainMenuController::ScreenShape() {
  const Vec2 screen = ScreenSize();
  return static_cast<float>(Hundredths(screen.x / screen.y)) / 100;
}

bool MainMenuController::IsTablet() {
  if (*s_isTablet < 0) *s_isTablet = Hundredths(ScreenShape()) < Hundredths(16.f / 9);
  return *s_isTablet == 1;
}

// ---- start

void MainMenuController::OnCreated() {
  *Instance = this;
  _mainMenuContentManager = Object().Add<MainMenuContentManager>();
  _view.SetupAppLocalization();
}

void MainMenuController::OnStart() { Start(); }

Task<> MainMenuController::Start() {
  SubscribeToSceneChange();
  minigame::MultiTouchManager::EnableMultiTouches(true);
  localization::LocalizationHelper::SubscribeToLanguageSelector();
  InitializeUI();
  co_await _mainMenuContentManager->SetupThematicContent(_view);
  ResetData();
  co_await UnloadUnusedResources();
  SendAnalyticsEvents();
}

void MainMenuController::InitializeUI() {
  SetupTemplates();
  CheckNewScrollPositions();
  SetupButtons();
  HandleInitPage();
}

void MainMenuController::SetupTemplates() {
  const auto& original = IsTablet() ? topRowManagerTabletTemplate : topRowManagerPhoneTemplate;
  topRowManager = Copy(*original, _topPanelParent).Get<TopRowManager>();
}

void MainMenuController::CheckNewScrollPositions() {  // what the last run has left
  if (std::exchange(*AppDataHandler::IsNewScrollValues, false)) PageController::DeleteScrollPositions();
}

void MainMenuController::SetupButtons() {
  for (const auto& tab : topRowManager->GetPageButtons())
    tab->ClickAction = {this, [this, tab] { OnPageButtonPressed(tab); }};
  topRowManager->GetParentsButton()->ClickAction = {this, &MainMenuController::ForParentsButtonPressed};
  ShelfCanvasController::OnShelfButtonClicked->Add(this, &MainMenuController::OnShelfButtonClicked);
  ShelfCanvasController::OnShelfParentalGateOpened->Add({this, &AnalyticsSetup::SendEventOnShelfParentalGateOpened});
  ShelfCanvasController::OnShelfParentalGatePassed->Add({this, &AnalyticsSetup::SendEventOnShelfParentalGatePassed});
}

void MainMenuController::ResetData() {
  DisableItemSceneLaunch();
  *MenuItem::s_touchBlocked = false;
  MenuItemUtils::SetPackSceneLoadingStatus(false);
  StoryPageDataProcessor::ResetProgress();
}

Task<> MainMenuController::UnloadUnusedResources() {
  const auto downloads = *EpisodeBundleDownloadService::Instance;
  if (!downloads) co_return;
  DownloadedContentMenu::ClearDownloadedContentData();
  co_await downloads->UnloadAllBundlesAsync();
}

Task<> MainMenuController::SendAnalyticsEvents() {
  co_await NextFrame();
  AnalyticsSetup::SendEventFinishedGames(std::to_string(GamesData::GetCompletedGamesCount()));
  AnalyticsSetup::SendEventCompletedVideos(std::to_string(VideosData::GetCompletedVideosCount()));
  AnalyticsSetup::SendEventWatchedVideos(std::to_string(VideosData::GetWatchedVideosCount()));
  AnalyticsSetup::SendEventCompletedEpisodes(std::to_string(StoriesData::GetCompletedStoriesCount()));
  AnalyticsSetup::SendEventWatchedEpisodes(std::to_string(StoriesData::GetWatchedStoriesCount()));
}

void MainMenuController::OnDestroyed() { minigame::MultiTouchManager::EnableMultiTouches(false); }

// ---- pages

Task<> MainMenuController::HandleInitPage() {
  const PageType page = *s_currentPage == PageType::None ? PageType::Games : *s_currentPage;
  for (const auto& tab : topRowManager->GetPageButtons())
    tab->pageType == page ? tab->SetPressed(0) : tab->SetNormal(0);
  co_await SetActivePage(page);
}

Task<> MainMenuController::SetActivePage(PageType newPageType) {
  touchBlocked = true;
  co_await _view.Fade(1, _pageFadeDuration * 0.5f);
  if (*s_currentPage != PageType::None && *s_currentPage != newPageType) {
    GetPage(*s_currentPage)->DeactivatePage();
    HandleIconsUnload(*s_currentPage, newPageType);
  }
  *s_currentPage = newPageType;
  if (const auto page = GetPage(newPageType)) page->ActivatePage();
}

Task<> MainMenuController::UnfadeScene() {
  co_await _view.Fade(0, _pageFadeDuration * 0.5f);
  touchBlocked = false;
}

Ref<PageController> MainMenuController::GetPage(PageType pageType) {
  for (const auto& page : pages)
    if (page->Type() == pageType) return page;
  const auto page = InstantiatePage(pageType);
  if (page) pages.push_back(page);
  return page;
}

Ref<PageController> MainMenuController::InstantiatePage(PageType pageType) {
  if (pageType == PageType::None) {
    LogError("Unsupported page type");
    return nullptr;
  }
  const bool isGames = pageType == PageType::Games;
  const auto& original = IsTablet() ? (isGames ? pageGamesTabletTemplate : pageVideosTabletTemplate)
                                    : (isGames ? pageGamesPhoneTemplate : pageVideosPhoneTemplate);
  const auto page = Copy(*original, pageParent).Get<PageController>();
  page->InitPage(pageType);
  return page;
}

void MainMenuController::HandleIconsUnload(PageType oldPage, PageType newPage) {
  const auto icons = *ItemIconLoader::Instance;
  if (!icons) return;
  if (oldPage == PageType::Games) icons->UnloadGamesIcons();
  else if (newPage == PageType::Games) icons->UnloadEpisodeIcons();  // videos and stories show the same ones
}

// ---- taps

bool MainMenuController::IsTouchBlocked() const { return touchBlocked || *MenuItem::s_touchBlocked; }

void MainMenuController::PlayClickSound() {
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
}

void MainMenuController::DisableItemSceneLaunch() {
  if (const auto downloads = *EpisodeBundleDownloadService::Instance) downloads->DisableSceneLaunch();
}

Task<> MainMenuController::OnPageButtonPressed(Ref<PageButton> tab) {
  if (IsTouchBlocked()) co_return;
  DisableItemSceneLaunch();
  if (tab->pageType == *s_currentPage) co_return;
  PlayClickSound();
  if (*s_currentPage != PageType::None) topRowManager->SetButtonNormal(*s_currentPage, _pageFadeDuration);
  tab->SetPressed(_pageFadeDuration);
  co_await SetActivePage(tab->pageType);
}

void MainMenuController::ForParentsButtonPressed() {
  if (IsTouchBlocked()) return;
  DisableItemSceneLaunch();
  touchBlocked = *MenuItem::s_touchBlocked = true;  // a finger may lie on a card already
  PlayClickSound();
  const Callback<> refused(this, &MainMenuController::FreeTouches);
  if (const auto downloads = *EpisodeBundleDownloadService::Instance)
    DownloadedContentMenu::UpdateDownloadedContent(downloads);
  const auto gate = *parents::ParentalGateMath::instance;
  if (!gate) return refused();
  gate->Show({this, &MainMenuController::OpenParentsArea}, refused, true);
}

Task<> MainMenuController::OpenParentsArea() {
  co_await toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(s_forParentsScene, 1);
  FreeTouches();  // it could not be opened
}

void MainMenuController::FreeTouches() { touchBlocked = *MenuItem::s_touchBlocked = false; }

void MainMenuController::OnShelfButtonClicked() {
  if (!IsTouchBlocked()) AnalyticsSetup::SendEventOnShelfIconClicked();
  DisableItemSceneLaunch();  // or a film that is about to open would come over it
}

// ---- when it is left: whichever menu of the run it is

void MainMenuController::SubscribeToSceneChange() {
  if (std::exchange(*s_subscribedToSceneChange, true)) return;
  World::Now().onSceneChanged.Add({nullptr, &OnSceneChanged});
  parents::ShelfItem::OnGetNowButtonClicked->Add({nullptr, &AnalyticsSetup::SendEventOnGetNowButtonPressed});
}

void MainMenuController::OnSceneChanged(const std::string& previous, const std::string& next) {
  if (previous != s_mainMenu) return;
  Log("Scene changed on main menu");
  const auto icons = *ItemIconLoader::Instance;
  if (next == s_mainMenu || !icons) return;
  if (next == s_forParentsScene) return icons->UnloadGamesIcons();
  DownloadedContentMenu::ClearDownloadedContentData();
  icons->UnloadAllMenuIcons();
}

}  // namespace menu
