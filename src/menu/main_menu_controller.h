// Runs the scene "MainMenu": three pages of cards behind tabs, and the way to the parents' area. The scene is loaded
// anew each time the child comes back; what is static here lasts for the whole run and brings back the page that was
// left.
#pragma once

#include <string>
#include <vector>

#include "menu/main_menu_content_manager.h"
#include "menu/page_controller.h"
#include "menu/top_row_manager.h"

namespace menu {

class MainMenuController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<MainMenuController>> Instance;
  static inline engine::PerRun<catalogue::PageType> s_currentPage{catalogue::PageType::None};  // the one shown last

  static float ScreenShape();  // width by height, to two decimals
  static bool IsTablet();      // narrower than 16:9; as at the first question, for the whole run

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override;

  engine::Task<> SetActivePage(catalogue::PageType newPageType);
  engine::Task<> UnfadeScene();  // called by the page once it is ready
  void BlockTouch(bool status) { touchBlocked = status; }
  bool IsTouchBlocked() const;
  void PlayClickSound();
  const engine::Ref<TopRowManager>& TopRow() const { return topRowManager; }

 private:
  engine::Task<> Start();
  void InitializeUI();
  void SetupTemplates();
  void CheckNewScrollPositions();
  void SetupButtons();
  engine::Task<> HandleInitPage();
  engine::Ref<PageController> GetPage(catalogue::PageType pageType);
  engine::Ref<PageController> InstantiatePage(catalogue::PageType pageType);
  void HandleIconsUnload(catalogue::PageType oldPage, catalogue::PageType newPage);
  engine::Task<> OnPageButtonPressed(engine::Ref<PageButton> tab);
  void ForParentsButtonPressed();
  engine::Task<> OpenParentsArea();
  void FreeTouches();
  void DisableItemSceneLaunch();
  void OnShelfButtonClicked();
  void ResetData();
  engine::Task<> UnloadUnusedResources();
  engine::Task<> SendAnalyticsEvents();
  static void SubscribeToSceneChange();
  static void OnSceneChanged(const std::string& previous, const std::string& next);

  static inline engine::PerRun<bool> s_subscribedToSceneChange{false};
  static inline engine::PerRun<int> s_isTablet{-1};  // not known yet

  float _pageFadeDuration = 0.25f;  // half of it for the old page, half for the new one
  std::shared_ptr<const engine::Template> topRowManagerPhoneTemplate, topRowManagerTabletTemplate;
  std::shared_ptr<const engine::Template> pageVideosPhoneTemplate, pageGamesPhoneTemplate, pageVideosTabletTemplate,
      pageGamesTabletTemplate;
  engine::Ref<engine::SceneObject> _topPanelParent, pageParent;
  MainMenuView _view;

  std::vector<engine::Ref<PageController>> pages;  // those that have been shown
  engine::Ref<TopRowManager> topRowManager;
  engine::Ref<MainMenuContentManager> _mainMenuContentManager;
  bool touchBlocked = false;
};

}  // namespace menu
