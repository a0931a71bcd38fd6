#include "parents/shelf_scene.h"

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "parents/parental_gate_math.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/device/screen_utils.h"
#include "toolkit/scene/escape_button_click_handler.h"
#include "toolkit/scene/scene_transition.h"

namespace parents {

using namespace engine;
using namespace EngineUtils::DeviceInfo;
using toolkit::EscapeButtonClickHandler;
using toolkit::SceneTransition;
using ItemType = ShelfItem::ItemType;

static const Registered<ShelfSceneController> kShelfSceneController("parents/ShelfSceneController");
static const Registered<ShelfScene> kShelfScene("parents/ShelfScene");

// ---- the design

void ShelfSceneController::Fields(FieldList& f) {
  f("iphoneLandscapeDesign", iphoneLandscapeDesign)("notIphoneLandscapeDesign", notIphoneLandscapeDesign);
}

void ShelfSceneController::OnCreated() {
  const bool isPhoneOnItsSide = !IsIpad() && IsDeviceLandscape();
  iphoneLandscapeDesign->SetActive(isPhoneOnItsSide);
  notIphoneLandscapeDesign->SetActive(!isPhoneOnItsSide);
}

// ---- the shelf

void ShelfScene::Fields(FieldList& f) {
  f("smallAppTemplate", smallAppTemplate)("bigAppTemplate", bigAppTemplate)("allGames", allGames)("closeBtn", closeBtn);
  f("bigBannerIpad", bigBannerIpad)("bigBannerIphone", bigBannerIphone)("clickSound", clickSound);
  f.Does("OnCloseButtonPresses", &ShelfScene::OnCloseButtonPresses);
}

void ShelfScene::OnStart() {
  shelfItems = *ShelfData::apps;
  LayOut();
  ShowApps();
  EscapeButtonClickHandler::Subscribe({this, &ShelfScene::OnCloseButtonPresses});
}

void ShelfScene::OnDisabled() { EscapeButtonClickHandler::Unsubscribe({this, &ShelfScene::OnCloseButtonPresses}); }

static void SetGrid(Grid& grid, int columns, Vec2 cell, Vec2 spacing, float left) {
  grid.columns = columns;
  grid.cell = cell;
  grid.spacing = spacing;
  grid.padding = {.left = left};
  AskForLayout(grid.Object());
}

// A phone that lies on its side has a canvas of its own, whose grid is right as it is.
void ShelfScene::LayOut() {
  const bool isForPhonesOnTheirSide = Object().Parent()->name == "Canvas_landscape_iphone";
  const bool isUprightPhone = !isForPhonesOnTheirSide && !IsIpad() && !IsDeviceLandscape();
  shelfItem = isUprightPhone ? bigAppTemplate : smallAppTemplate;
  bigBanner = isForPhonesOnTheirSide || isUprightPhone ? bigBannerIphone : bigBannerIpad;
  for (const auto& banner : {bigBannerIpad, bigBannerIphone})
    if (banner) banner->Object().SetActive(banner == bigBanner);
  if (isUprightPhone) {
    closeBtn->SetSize(closeBtn->Size() * 2);
    SetGrid(*allGames, 1, {920, 338}, {24, 40}, 80);
  } else if (!isForPhonesOnTheirSide) {
    SetGrid(*allGames, 2, {507, 210}, {24, 13}, 25);
  }
}

// The first one is in front whether it is installed or not; the others only while they are not.
void ShelfScene::ShowApps() {
  Log("shelfItems.count: " + std::to_string(shelfItems.size()));
  bool isFirst = true;
  for (const ShelfItemRef& app : shelfItems) {
    if (!isFirst && toolkit::MyNativeBindings::CanOpenApplication(app->bundleId)) continue;
    LoadImageAndSetupWithTexture(*app, isFirst ? ItemType::BigBanner : ItemType::SmallBanner);
    isFirst = false;
  }
}

void ShelfScene::LoadImageAndSetupWithTexture(const ShelfItemInfo& app, ItemType itemType) {
  const bool isInFront = itemType == ItemType::BigBanner;
  const PictureRef picture = ShelfData::LoadPicture(isInFront ? app.banner : app.icon);
  if (isInFront && !picture) bigBanner->Object().SetActive(false);
  if (!picture) return;
  const Ref<ShelfItem> item = isInFront ? bigBanner : Copy(shelfItem, allGames->Object()).Get<ShelfItem>();
  item->Object().SetActive(true);
  item->SetItemInfo(picture, app);
  item->SetItemType(itemType);
  item->OnItemClick.Add(this, &ShelfScene::OnItemClick);
}

// ---- opening

void ShelfScene::OnItemClick(bool canOpenApp, std::string bundleId, std::string url) {
  const auto say = [](bool is) { return is ? "True" : "False"; };
  Log(std::string("== ShelfScene == OnItemClick == _isFirstClick: [") + say(_isFirstClick) + "]  canOpenApp: [" +
      say(canOpenApp) + "]  bundleId: [" + bundleId + "]  url: [" + url + "]");
  if (!_isFirstClick) return OpenAppAndroid(canOpenApp, bundleId, url);
  const auto gate = ParentalGateMathUtils::ParentalGate::GetInstance(false);
  if (!gate) return;  // nobody can be asked
  gate->Show({this,
              [=, this] {
                OpenAppAndroid(canOpenApp, bundleId, url);
                _isFirstClick = false;
              }},
             {this, [] { Log("ShelfScene OnParentalGateFailed"); }}, true);
}

void ShelfScene::OpenAppAndroid(bool canOpenApp, const std::string& bundleId, const std::string& url) {
  if (!canOpenApp && url.empty()) return;
  ShelfData::OnNotInstalledAppHasOpened(bundleId);
  if (canOpenApp) LaunchApp(bundleId);
  else toolkit::MyNativeBindings::OpenURL("market://details?id=" + bundleId);
}

// ---- closing

void ShelfScene::OnCloseButtonPresses() {
  if (const auto gate = *ParentalGateMath::instance; gate && gate->isPopupShown)
    return;  // the back key closes that one
  if (SceneTransition::IsRunning()) return;
  if (!shelfItems.empty()) ShelfData::OnCloseForParents(shelfItems.front()->bundleId);
  if (clickSound) WorldSounds().Play(clickSound, SoundKind::Interface, {.survivesScene = true});
  SceneTransition& transition = SceneTransition::_instance();
  transition.LoadSceneWithTransition(transition.previouSceneName, false, 1);
}

}  // namespace parents
