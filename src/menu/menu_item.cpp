#include "menu/menu_item.h"

#include "delivery/alert_manager.h"
#include "delivery/bundle_download_service.h"
#include "delivery/bundle_pack.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engine/base/log.h"
#include "menu/ui_buttons.h"
#include "toolkit/device/internet_manager.h"
#include "toolkit/scene/scene_transition.h"

namespace menu {

using namespace engine;
using namespace catalogue;
using delivery::BundleDownloadService;
using delivery::EpisodeBundleDownloadService;
using State = MenuItem::MenuItemState;

static const Registered<MenuItem> kMenuItem("menu/MenuItem");

constexpr float kTapPause = 0.2f;  // seconds in which a second tap does not count
constexpr float kSecondsUntilARetryIsUnderWay = 2;

static EpisodeBundleDownloadService& Downloads() { return **EpisodeBundleDownloadService::Instance; }
static void PlayClick() {
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
}

void MenuItem::Fields(FieldList& f) {
  f("newEpisodeBadge", _newEpisodeBadge)("centerIcon", _centerIcon)("multiDownloadIcon", _multiDownloadIcon);
  f("inputHandler", inputHandler)("uiHandler", _uiHandler);
}

void MenuItem::Init(bool /*without effect*/, std::string category, std::string episode, ItemType itemType,
                    int gameIndex) {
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
  BundleDownloadService::OnSuccessorWanted->Add(this, &MenuItem::OnSuccessorWanted);
  _uiHandler->Setup(this, _menuItemData);
  _uiHandler->HandleItemSkin();
  DefineMenuItemState(false);
  if (inputHandler) inputHandler->Initialize(this, _uiHandler);
  if (isRecommended) LoadCover();
}

void MenuItem::OnDestroyed() { _itemPresenceToken.Cancel(); }

// ---- what it shows

void MenuItem::DefineMenuItemState(bool /*without effect*/) {
  if (!isReady_) return;
  _isOnDevice = IsOnDevice();
  const bool isDownloading = !_isOnDevice && IsDownloading();
  const bool isCompleted = IsCompleted(), isRecentlyCompleted = IsJustCompleted();
  if (_isOnDevice)
    return UpdateMenuItemUI(!isCompleted          ? State::ToPlay
                            : isRecentlyCompleted ? State::RecentlyCompleted
                                                  : State::Completed);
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

bool MenuItem::IsOnDevice() const { return MenuItemUtils::IsOnDevice(_menuItemData); }

bool MenuItem::IsDownloading() {
  const auto pack = Downloads().GetLoadingPack(_menuItemData);
  if (!pack) return false;
  pack->ActionOnProgressUpdated.Remove(this, &MenuItem::UpdateProgress);  // it may have been asked before
  pack->ActionOnProgressUpdated.Add(this, &MenuItem::UpdateProgress);
  return true;
}

// ---- taps

bool MenuItem::IsSomethingOpening() {
  return *s_touchBlocked || MenuItemUtils::IsPackSceneLoading() || toolkit::SceneTransition::IsRunning();
}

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
    case State::Downloading: PlayClick(); return Log("ALREADY DOWNLOADING OR IN QUEUE, state: Downloading");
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
    BeginLaunch(_menuItemData);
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
  const Ref<MenuItem> card = this;
  const Callback<float> progress(nullptr, [screen](float part) {
    if (screen) screen->UpdateProgress(part);
  });
  const Callback<> loaded(nullptr, [card, item = _menuItemData, launch = isMainIconClicked] {
    const auto shown = card ? card->_downloadAnimationCompletionSource : MenuItemUtils::Shown();
    MenuItemUtils::ActionWhenPackLoaded(item, shown, launch);
  });
  const Callback<> failed(nullptr, [card] { MenuItemUtils::ActionOnPackLoadFailed(card); });
  Downloads().LoadBundlePack(_menuItemData, progress, loaded, failed);
  IsDownloading();
}

// ---- progress

void MenuItem::UpdateDownloadProgressUI() { UpdateProgress(Downloads().GetPackProgress(itemKey_)); }

void MenuItem::UpdateProgress(float progress) {
  if (_isOnDevice || IsCancellationRequested() || _currentState == State::ToPlay) return;
  if (_currentState != State::Downloading && progress > 0) UpdateMenuItemUI(State::Downloading);
  _multiDownloadIcon->UpdateProgress(progress, _itemPresenceToken.Token());
}

void MenuItem::OnDownloadInterrupted() {
  if (!IsDownloading()) return;
  _onDownloadInterrupted = true;
  _multiDownloadIcon->RequestStopDownloadAnimation();
}

// What was tapped is on the device, but has to be fetched all the same: nobody should wait without a sign.
void MenuItem::OnSuccessorWanted() {
  if (!_isOnDevice || !IsDownloading()) return;
  _isOnDevice = false;
  _multiDownloadIcon->SetToDownloadState();
  UpdateMenuItemUI(State::Downloading);
  // Nobody fetches it any more once the child touches something else.
  delivery::Launch::Token().OnCancel({this, [this] { DefineMenuItemState(true); }});
}

Task<> MenuItem::OnDownloadRetryProcessed() {
  co_await Seconds(kSecondsUntilARetryIsUnderWay);
  if (!std::exchange(_onDownloadInterrupted, false)) co_return;
  if (!_isOnDevice && IsDownloading()) UpdateMenuItemUI(State::Downloading);
  else DefineMenuItemState(true);
}

// ---- without a card

static Callback<> OpenWhenLoaded(const MenuItemData& item) {
  return {nullptr, [=] { MenuItemUtils::ActionWhenPackLoaded(item, {}, true); }};
}
static const Callback<> kOnFailure{nullptr, [] { MenuItemUtils::ActionOnPackLoadFailed({}); }};

void MenuItem::LoadVideoPack(const std::string& episode) {
  Downloads().LoadVideoPack(episode, {}, OpenWhenLoaded({ItemType::Video, episode}), kOnFailure);
}
void MenuItem::LoadStoryPack(const std::string& episode) {
  Downloads().LoadStoryPack(episode, {}, OpenWhenLoaded({ItemType::Story, episode}), kOnFailure);
}
void MenuItem::LoadGamePack(const std::string& episode, int gameIndex) {
  Downloads().LoadGamePack(episode, gameIndex, {}, OpenWhenLoaded({ItemType::Game, episode, gameIndex}), kOnFailure);
}

void MenuItem::ReloadGamePack(const MenuItemData& game) {
  Downloads().ReloadCurrentGamePack(game, OpenWhenLoaded(game), kOnFailure);
}

}  // namespace menu
