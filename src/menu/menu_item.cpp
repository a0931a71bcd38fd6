#include "menu/menu_item.h"

#include "delivery/alert_manager.h"
#include "delivery/bundle_download_service.h"
#include "delivery/bundle_pack.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engine/log.h"
#include "menu/ui_buttons.h"
#include "toolkit/device/internet_manager.h"

namespace menu {

using namespace engine;
using namespace catalogue;
using delivery::BundleDownloadService;
using delivery::EpisodeBundleDownloadService;
using State = MenuItem::MenuItemState;

static const Registered<MenuItem> kMenuItem("menu/MenuItem");

constexpr float kTapPause = 0.2f;                // seconds in which a second tap does not count
constexpr float kSecondsUntilARetryIsUnderWay = 2;

static EpisodeBundleDownloadService& Downloads() { return **EpisodeBundleDownloadService::Instance; }
static void PlayClick() {
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
}

void MenuItem::Fields(FieldList& f) {
  f("newEpisodeBadge", _newEpisodeBadge)("centerIcon", _centerIcon)("multiDownloadIcon", _multiDownloadIcon);
  f("inputHandler", inputHandler)("uiHandler", _uiHandler);
}

void MenuItem::Init(bool, std::string category, std::string episode, ItemType itemType, int gameIndex) {
  const bool isRecommended = category.empty();
  _menuItemData = {itemType, std::move(episode), gameIndex, std::move(category), isRecommended};
  isReady_ = true;
  _centerIcon->Setup(_itemPresenceToken.Token());
  _multiDownloadIcon->Setup(_itemPresenceToken.Token(), {this, [this] {
                                                             if (!IsSomethingOpening()) OnClickAction(false);
                                                           }});
  itemKey_ = MenuItemUtils::GetItemKey(_menuItemData);
  BundleDownloadService::OnRetryDownloadProcessed->Add(this, &MenuItem::OnDownloadRetryProcessed);
  BundleDownloadService::OnDownloadInterrupted->Add(this, &MenuItem::OnDownloadInterrupted);
  _uiHandler->Setup(this, _menuItemData);
  _uiHandler->HandleItemSkin();
  DefineMenuItemState(false);
  if (inputHandler) inputHandler->Initialize(this, _uiHandler);
  if (isRecommended) LoadCover();
}

void MenuItem::OnDestroyed() {
  UnsubscribeFromPackProgressCallback();
  _itemPresenceToken.Cancel();
}

// ---- what it shows

void MenuItem::DefineMenuItemState(bool) {
  if (!isReady_) return;
  _isOnDevice = IsOnDevice();
  const bool isDownloading = !_isOnDevice && IsDownloading();
  const bool isCompleted = IsCompleted(), isRecentlyCompleted = IsJustCompleted();
  if (_isOnDevice)
    return UpdateMenuItemUI(!isCompleted          ? State::ToPlay
                            : isRecentlyCompleted ? State::RecentlyCompleted
                                                  : State::Completed);
  if (!isDownloading) UnsubscribeFromPackProgressCallback();
  _multiDownloadIcon->Enable(true);
  UpdateMenuItemUI(isDownloading ? State::Downloading : State::ToDownload);
}

void MenuItem::UpdateMenuItemUI(State state) {
  if (IsCancellationRequested()) return;
  _currentState = state;
  const bool isGame = GetItemType() == ItemType::Game;
  _newEpisodeBadge->SetActive(state != State::Completed && IsNewContent());
  _centerIcon->SetupCenterIcon(_isOnDevice, IsCompleted(), state == State::RecentlyCompleted, isGame, !isGame);
  switch (state) {
    case State::ToPlay: return _multiDownloadIcon->Enable(false);
    case State::ToDownload: return _multiDownloadIcon->SetToDownloadState();
    case State::Downloading:
      UpdateDownloadProgressUI();
      _multiDownloadIcon->StartDownloadAnimation();
      _multiDownloadIcon->OnDownloadCompleteAnimation = {this, &MenuItem::OnDownloaded};
      return;
    case State::RecentlyCompleted:
    case State::Completed: return _multiDownloadIcon->Enable(false);
    case State::None: return;
  }
}

void MenuItem::OnDownloaded() {
  _isOnDevice = IsOnDevice();
  UpdateMenuItemUI(IsCompleted() ? State::Completed : State::ToPlay);
}

bool MenuItem::IsOnDevice() const {
  return MenuItemUtils::IsOnDevice(_menuItemData.ItemType, _menuItemData.Episode, _menuItemData.GameIndex);
}

bool MenuItem::IsDownloading() {
  const auto pack =
      MenuItemUtils::GetLoadingPack(_menuItemData.ItemType, _menuItemData.Episode, _menuItemData.GameIndex);
  if (pack) SubscribeToPackProgressCallback(pack);
  return pack != nullptr;
}

// ---- taps

Task<> MenuItem::BlockItemTouch() {
  _touchItemBlocked = true;
  co_await Seconds(kTapPause);
  _touchItemBlocked = false;
}

void MenuItem::OnClickAction(bool isMainIconClicked) {
  if (_touchItemBlocked) return;
  BlockItemTouch();
  if (_multiDownloadIcon->IsDownloadAnimationRunning()) return;

  const State before = _currentState;
  if (before != State::Downloading) DefineMenuItemState(true);
  switch (_currentState) {
    case State::Downloading:
      PlayClick();
      return Log("ALREADY DOWNLOADING OR IN QUEUE, state: Downloading");
    case State::ToDownload:
      if (!toolkit::InternetManager::IsInternetWorking()) {
        PlayClick();
        return delivery::AlertManager::ShowNoInternetAlert({nullptr, [] { BlockTouchOnMenuItems(false); }});
      }
      return IsDownloading() ? PlayClick() : ProcessClick(isMainIconClicked);
    default:  // what has come since it was last looked at opens with the next tap
      return before == State::ToDownload ? PlayClick() : ProcessClick(isMainIconClicked);
  }
}

void MenuItem::ProcessClick(bool isMainIconClicked) {
  PlayClick();
  Ref<LoadingScreenController> screen;
  if (_currentState == State::ToDownload) {
    if (isMainIconClicked) screen = *LoadingScreenController::Instance;
    if (screen) screen->ShowLoadingScreen(GetItemType() != ItemType::Game);
    UpdateMenuItemUI(State::Downloading);
  }
  if (!_isOnDevice) _isOnDevice = IsOnDevice();
  if (_isOnDevice) {
    BeginLaunch(itemKey_);
    if (IsRecommended())
      engagement::AnalyticsSetup::SendEventRecommendedItemClicked(_menuItemData.Episode, _menuItemData.GameIndex,
                                                                  GetItemType());
  }
  AddItemBundlesToLoad(isMainIconClicked, screen);
}

void MenuItem::AddItemBundlesToLoad(bool isMainIconClicked, Ref<LoadingScreenController> screen) {
  _downloadAnimationCompletionSource.reset();
  if (!_isOnDevice || _currentState == State::Downloading) {
    Log("ADDING BUNDLES TO LOAD");
    if (screen) _downloadAnimationCompletionSource = screen->GetTaskCompletionSource();
  }
  // What follows a loaded pack does not depend on this card being there still.
  const auto whenLoaded = [card = Ref<MenuItem>(this), item = _menuItemData, launch = isMainIconClicked] {
    const auto shown = card ? card->_downloadAnimationCompletionSource : MenuItemUtils::Shown();
    switch (item.ItemType) {
      case ItemType::Video: MenuItemUtils::ActionWhenVideoPackLoaded(item.Episode, shown, launch); break;
      case ItemType::Story: MenuItemUtils::ActionWhenStoryPackLoaded(item.Episode, shown, launch); break;
      case ItemType::Game:
        if (item.IsRecommended)
          MenuItemUtils::ActionWhenGamePackLoadedFromReccomendedPanel(item.Episode, item.GameIndex, shown, launch);
        else
          MenuItemUtils::ActionWhenGamePackLoaded(item.Episode, item.GameIndex, shown, launch);
    }
  };
  // The screen follows the pack itself: this card may have seen its content on the device, or be gone.
  const Callback<float> progress(nullptr, [card = Ref<MenuItem>(this), screen](float part) {
    if (screen) screen->UpdateProgress(part);
    if (card) card->UpdateProgress(part);
  });
  const Callback<> loaded(nullptr, whenLoaded);
  const Callback<> failed(nullptr, [card = Ref<MenuItem>(this)] { MenuItemUtils::ActionOnPackLoadFailed(card); });
  switch (GetItemType()) {
    case ItemType::Video: Downloads().LoadVideoPack(_menuItemData.Episode, progress, loaded, failed); break;
    case ItemType::Story: Downloads().LoadStoryPack(_menuItemData.Episode, progress, loaded, failed); break;
    case ItemType::Game:
      Downloads().LoadGamePack(_menuItemData.Episode, _menuItemData.GameIndex, progress, loaded, failed, false);
  }
  _isSubscribedToProgressCallback = true;  // it travels with the request
}

// ---- progress

void MenuItem::SubscribeToPackProgressCallback(std::shared_ptr<delivery::BundlePack> pack) {
  if (_isSubscribedToProgressCallback || _loadingProgressPack) return;
  pack->ActionOnProgressUpdated.Add(this, &MenuItem::UpdateProgress);
  _loadingProgressPack = std::move(pack);
  _isSubscribedToProgressCallback = true;
}

void MenuItem::UnsubscribeFromPackProgressCallback() {
  if (!_isSubscribedToProgressCallback) return;
  if (_loadingProgressPack) _loadingProgressPack->ActionOnProgressUpdated.Remove(this, &MenuItem::UpdateProgress);
  _loadingProgressPack.reset();
  _isSubscribedToProgressCallback = false;
}

void MenuItem::UpdateDownloadProgressUI() { UpdateProgress(Downloads().GetPackProgress(itemKey_)); }

void MenuItem::UpdateProgress(float progress) {
  if (_isOnDevice || IsCancellationRequested() || _currentState == State::ToPlay) return;
  if (_currentState != State::Downloading && progress > 0) UpdateMenuItemUI(State::Downloading);
  if (progress == 1) UnsubscribeFromPackProgressCallback();
  _multiDownloadIcon->UpdateProgress(progress, _itemPresenceToken.Token());
}

void MenuItem::OnDownloadInterrupted() {
  if (!IsDownloading()) return;
  _onDownloadInterrupted = true;
  _multiDownloadIcon->RequestStopDownloadAnimation();
}

Task<> MenuItem::OnDownloadRetryProcessed() {
  co_await Seconds(kSecondsUntilARetryIsUnderWay);
  if (!std::exchange(_onDownloadInterrupted, false)) co_return;
  DefineMenuItemState(true);
}

// ---- without a card

static const Callback<> kOnFailure{nullptr, [] { MenuItemUtils::ActionOnPackLoadFailed({}); }};

void MenuItem::LoadStoryPack(const std::string& episode) {
  const Callback<> open{nullptr, [=] { MenuItemUtils::ActionWhenStoryPackLoaded(episode, {}, true); }};
  Downloads().LoadStoryPack(episode, {}, open, kOnFailure);
}

void MenuItem::LoadVideoPack(const std::string& episode) {
  const Callback<> open{nullptr, [=] { MenuItemUtils::ActionWhenVideoPackLoaded(episode, {}, true); }};
  Downloads().LoadVideoPack(episode, {}, open, kOnFailure);
}

static Callback<> OpenGame(const std::string& episode, int gameIndex) {
  return {nullptr, [=] { MenuItemUtils::ActionWhenGamePackLoaded(episode, gameIndex, {}, true); }};
}

void MenuItem::LoadGamePack(const std::string& episode, int gameIndex) {
  Downloads().LoadGamePack(episode, gameIndex, {}, OpenGame(episode, gameIndex), kOnFailure, false);
}

void MenuItem::ReloadGamePack(const std::string& episode, int gameIndex) {
  Downloads().ReloadCurrentGamePack(episode, gameIndex, {}, OpenGame(episode, gameIndex), kOnFailure, false);
}

}  // namespace menu
