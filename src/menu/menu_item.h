// A card of the menu: a video, a story or a game. It shows whether its content is on the device, is being fetched, or
// has been played to its end, and a tap fetches or opens it. End screens recommend other items with the same cards.
//
//   const auto card = Copy(*LoadAsset<Template>("templates/MenuItem"), row).Get<MenuItem>();
//   card->Init(isAtAnEnd, "new-games", "ants", ItemType::Game, 2);
//   card->LoadCover();                                // when it comes into view
//
// The way of a tap: MenuItemInputHandler, OnClickAction, the download service, MenuItemUtils.
#pragma once

#include "menu/loading_screen_controller.h"
#include "menu/menu_item_input_handler.h"
#include "menu/multi_download_icon.h"
#include "menu/players/center_icon.h"

namespace menu {

class MenuItem : public engine::Component {
 public:
  enum class MenuItemState { ToDownload, Downloading, RecentlyCompleted, Completed, ToPlay, None };

  static inline engine::PerRun<bool> s_touchBlocked{
      false};  // cards and tabs take no taps; the sixth press on a card ends that
  static void BlockTouchOnMenuItems(bool status) { *s_touchBlocked = status; }
  static bool IsSomethingOpening();

  void Fields(engine::FieldList& f) override;
  void OnDestroyed() override;

  // Without a category it is a recommendation, and loads its cover by itself.
  void Init(bool preOrLastItemInCategory, std::string category, std::string episode, catalogue::ItemType itemType,
            int gameIndex);
  void DefineMenuItemState(bool withAnimation);  // looks anew, and shows what it has found
  void OnClickAction(bool isMainIconClicked);    // false: on the download badge, which fetches without opening

  engine::Task<> LoadCover() { return _uiHandler->LoadCover(_itemPresenceToken.Token()); }
  void SetDefaultItemCover() { _uiHandler->SetDefaultCover(); }
  void SetupInitScale(float value) { _uiHandler->SetupInitScale(value); }
  void SetVerticalScroll(engine::Ref<engine::ScrollView> view) { inputHandler->verticalScrollRect = view; }
  void SetHorizontalScroll(engine::Ref<engine::ScrollView> view) { inputHandler->horizontalScrollRect = view; }

  void UpdateProgress(float progress);  // of its pack, from 0 to 1
  void UpdateDownloadProgressUI();

  MenuItemState CurrentState() const { return _currentState; }
  bool IsOnDevice() const;
  bool IsNewContent() const { return MenuItemUtils::IsNewContent(_menuItemData); }
  bool IsCompleted() const { return MenuItemUtils::IsCompleted(_menuItemData); }
  bool IsJustCompleted() const { return MenuItemUtils::IsJustCompleted(_menuItemData); }  // true once
  bool IsRecommended() const { return _menuItemData.IsRecommended; }
  bool IsDownloading();  // follows the progress from then on
  bool IsDownloadingAnimationActive() const { return _currentState == MenuItemState::Downloading; }
  const std::string& GetItemCategory() const { return _menuItemData.Category; }
  catalogue::ItemType GetItemType() const { return _menuItemData.ItemType; }
  const std::string& ItemKey() const { return itemKey_; }
  bool IsCancellationRequested() const { return !isReady_ || _itemPresenceToken.IsCancelled(); }

  // Opens an item from a scene that has no card of it.
  static void LoadVideoPack(const std::string& episode);
  static void LoadStoryPack(const std::string& episode);
  static void LoadGamePack(const std::string& episode, int gameIndex);
  static void ReloadGamePack(const catalogue::MenuItemData& game);  // once more

 private:
  void UpdateMenuItemUI(MenuItemState state);
  void OnDownloaded();
  engine::Task<> BlockItemTouch();
  void ProcessClick(bool isMainIconClicked);
  // The loading screen is the one that this tap has shown, or none.
  void AddItemBundlesToLoad(bool isMainIconClicked, engine::Ref<LoadingScreenController> screen);
  void OnDownloadInterrupted();
  void OnSuccessorWanted();
  engine::Task<> OnDownloadRetryProcessed();

  engine::Ref<engine::SceneObject> _newEpisodeBadge;
  engine::Ref<CenterIcon> _centerIcon;
  engine::Ref<MultiDownloadIcon> _multiDownloadIcon;
  engine::Ref<MenuItemInputHandler> inputHandler;
  engine::Ref<MenuItemUIHandler> _uiHandler;

  catalogue::MenuItemData _menuItemData;
  std::string itemKey_;
  MenuItemState _currentState = MenuItemState::None;
  bool isReady_ = false;                    // Init has been called
  engine::CancelSource _itemPresenceToken;  // for what may go on longer than this card

  bool _isOnDevice = false;  // as of the last look
  bool _touchItemBlocked = false, _onDownloadInterrupted = false;
  MenuItemUtils::Shown _downloadAnimationCompletionSource;
};

}  // namespace menu
