// The shelf with the maker's other apps: its catalogue, its order, and what a press does.
#include <algorithm>

#include "app/toolkit/await.h"
#include "app/whole_app.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/controls.h"
#include "localization/languages.h"
#include "parents/parental_gate_math.h"
#include "parents/shelf_canvas_controller.h"
#include "parents/shelf_item.h"
#include "parents/shelf_locals.h"
#include "parents/shelf_scene.h"
#include "temporary_folder.h"
#include "toolkit/scene/scene_transition.h"
#include "workshop/shelves.h"

namespace parents {
namespace {

using namespace engine;
using workshop::AppStoreHandler;

class MoreApps : public WholeApp {
 protected:
  MoreApps() {
    SetDataFolder(folder_ / "data");
    Device().store = "android";
    Device().installedApps = {};
    LoadData<ShelfConfig>("settings/ShelfConfig")->ShelfURL = FileUrl(folder_ / "server/");
    Offer("en", "1",
          R"({"bundleId": "a", "title": "A", "url": "u", "icon": "a-icon.png", "banner": "a.png", "score": 3},
      {"bundleId": "b", "title": "B", "url": "u", "icon": "b-icon.png", "banner": "b.png", "score": 2}, null,
      {"bundleId": "c", "title": "C", "url": "u", "icon": "c-icon.png", "banner": "c.png", "score": 1})");
    for (const char* picture : {"badge", "a", "b", "c", "a-icon", "b-icon", "c-icon"})
      Put(std::string(picture) + ".png", kPng);
  }

  void Put(const std::string& name, const std::string& bytes) {
    ReplaceFile(folder_ / ("server/android/" + name), bytes);
  }
  void Offer(const std::string& language, const std::string& hash, const std::string& apps) {
    Put("apps." + language + ".json", R"({"badge": "badge.png", "apps": [)" + apps + "]}");
    Put("metadata." + language + ".json",
        R"({"md5": ")" + hash + R"(", "root": ".", "data": "apps.)" + language + R"(.json"})");
  }
  void Load() {
    Open("templates/empty");
    if (!*ShelfData::_instance) MakeObject("shelf").Add<ShelfData>();
    StepUntil([] { return *ShelfData::isAllShelfItemsDownloaded && *ShelfData::badgeSprite; });
  }
  std::string Order() {
    std::string order;
    for (const auto& app : ShelfData::ShelfRotationLogic()) order += app->bundleId;
    return order;
  }
  int Score(const std::string& app) { return preferences::Int("score_" + app); }

  const std::string kPng = EncodePng({2, 2, std::vector<std::uint8_t>(16, 255)});

 private:
  TemporaryFolder folder_;
};

TEST_F(MoreApps, TheCatalogueIsFetchedInTheAppsLanguage) {
  Device().appIdentifier = "c";
  EXPECT_FALSE(ShelfData::HasShelfHash());
  localization::Languages::SetCurrent("French");  // there is none: English
  Load();
  EXPECT_TRUE(ShelfData::HasShelfHash());
  EXPECT_EQ(Order(), "ab") << "the app itself is not offered";
  EXPECT_EQ(ShelfData::GetCurrentAppStoreUrl(), "u");

  Offer("de", "2", R"({"bundleId": "d", "title": "D", "icon": "a-icon.png", "banner": "a.png"},
    {"bundleId": "e", "icon": "../../x", "banner": "b.png"}, {"bundleId": "f", "icon": "a.png", "banner": "a.png", "countries": ["CA"]},
    {"bundleId": "g", "icon": "a.png", "banner": "a.png", "countries": ["CA", "US"]})");
  localization::Languages::SetCurrent("German");
  (*ShelfData::_instance)->LocalizeMoreApps();
  StepUntil([] { return *ShelfData::isAllShelfItemsDownloaded; });
  EXPECT_EQ(Order(), "dg");

  const auto address = [](const char* code) { return (*ShelfData::_instance)->GetShelfUrl(code); };
  for (const auto& [code, file] :
       {std::pair{"zh-HK", "zh-Hant"}, {"zh-CN", "zh-Hans"}, {"he", "iw"}, {"tl", "fil"}, {"pt-BR", "pt-BR"}})
    EXPECT_TRUE(address(code).ends_with(std::string("/android/metadata.") + file + ".json")) << address(code);
}

TEST_F(MoreApps, WhatCantBeReadShowsNoShelf) {
  for (const char* metadata :
       {"7", "{}", "<html>", R"({"md5": "1", "root": "file:///etc", "data": "file:///etc/passwd"})"}) {
    SCOPED_TRACE(metadata);
    Put("metadata.en.json", metadata);
    Open("templates/empty");
    if (*ShelfData::_instance) (*ShelfData::_instance)->LocalizeMoreApps();
    else MakeObject("shelf").Add<ShelfData>();
    StepUntilNobodyAsks();
    EXPECT_TRUE(ShelfData::apps->empty());
    EXPECT_FALSE(ShelfData::HasShelfHash());
  }
}

TEST_F(MoreApps, WhatTheServerGotWrongCostsNoMoreThanThat) {
  Put("a.png", std::string(5 << 20, 'x'));  // too large for a picture, and left out
  Put("b.png", "<html>");                   // no picture at all
  ExpectError("This is no PNG picture");
  WriteData("shelf/apps.en.json", "[[[");
  preferences::SetText("shelf-hash", "1");
  Open("templates/empty");
  ShelfData& shelf = MakeObject("shelf").Add<ShelfData>();
  StepUntil([] { return !HasData("shelf/apps.en.json"); });  // can't be read: fetched anew the next time
  shelf.LocalizeMoreApps();
  StepUntil([] { return *ShelfData::isAllShelfItemsDownloaded && *ShelfData::badgeSprite; });
  EXPECT_FALSE(HasData("shelf/a.png"));
  EXPECT_FALSE(HasData("shelf/b.png")) << "so that it is fetched again";
  EXPECT_TRUE(HasData("shelf/c.png"));
  WriteData("shelf/c.png", "damaged since");
  EXPECT_FALSE(ShelfData::LoadPicture("c.png"));
  EXPECT_FALSE(HasData("shelf/c.png"));
}

TEST_F(MoreApps, OpenedAndPassedOverAppsSink) {
  Load();
  EXPECT_EQ(Order(), "abc");
  EXPECT_EQ(Score("a"), 995);
  EXPECT_EQ(Score("c"), 985);
  ShelfData::OnCloseForParents("a");  // nothing was opened
  EXPECT_EQ(Score("a"), 993);
  EXPECT_EQ(Score("b"), 991);
  ShelfData::OnCloseForParents("a");
  EXPECT_EQ(Order(), "bac");
  ShelfData::OnNotInstalledAppHasOpened("b");
  EXPECT_EQ(Score("b"), 986);
  EXPECT_EQ(Score("a"), 994);
  ShelfData::OnCloseForParents("a");
  EXPECT_EQ(Score("a"), 994) << "something was opened";
  EXPECT_EQ(Order(), "acb");

  Device().installedApps = {"a"};  // the scores begin anew
  EXPECT_EQ(Order(), "bca");
  EXPECT_EQ(Score("b"), 995);
  EXPECT_LT(Score("a"), -9999);
}

TEST_F(MoreApps, TheMenusIconComesWhenTheCatalogueIsThere) {
  Open("templates/empty");
  MakeObject("camera").Add<Camera>();
  MakeObject("events").Add<EventSystem>();
  SceneObject& canvas = MakeObject("canvas");
  canvas.Add<Canvas>();
  canvas.Add<CanvasRaycaster>();
  auto& icon = *Copy(*LoadAsset<Template>("templates/parents/ShelfIcon"), canvas).Get<ShelfCanvasController>();
  Wait(1);
  EXPECT_TRUE(icon.isHidden);
  MakeObject("shelf").Add<ShelfData>();
  StepUntil([&] { return !icon.isHidden; });
  Wait(0.6f);
  EXPECT_EQ(Get<Rectangle>("ShelfIcon/button").AnchoredPlace(), Vec2());
  icon.HideShelf();
  Wait(0.6f);
  icon.ShowShelfSilently();
  Wait(1.2f);
  EXPECT_FALSE(icon.isHidden);

  Names told;
  ShelfCanvasController::OnShelfButtonClicked->Add([&] { told.push_back("clicked"); });
  ShelfCanvasController::OnShelfParentalGateOpened->Add([&] { told.push_back("opened"); });
  ShelfCanvasController::OnShelfParentalGatePassed->Add([&] { told.push_back("passed"); });
  Tap("ShelfIcon/button");
  EXPECT_EQ(told, (Names{"clicked", "opened", "passed"}));
  WaitUntil([this] { return world.ActiveScene() == "ShelfScene"; });
}

class ShelfSceneTest : public MoreApps {
 protected:
  void Enter() {
    Load();
    ShelfData::ShelfRotationLogic();
    Open("scenes/TestScene");
    if (!*ParentalGateMath::instance) Copy(*LoadAsset<Template>("templates/ParentalGate"));
    toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition("ShelfScene", 1);
    WaitUntil([this] { return world.ActiveScene() == "ShelfScene"; });
    Wait(1);
  }
  std::string Shown() {
    std::string shown;
    for (const auto& root : world.Roots())
      for (const auto& item : root->GetBelow<ShelfItem>())
        shown += item->Object().Child("title")->Get<Label>()->GetText() + ":" +
                 item->Object().Child("get/Text")->Get<Label>()->GetText() + " ";
    return shown;
  }
  SceneObject& GetButton(const std::string& app) {  // each shape of the screen has a shelf of its own
    for (const auto& root : world.Roots())
      for (const auto& item : root->GetBelow<ShelfItem>())
        if (item->Object().Child("title")->Get<Label>()->GetText() == app) return *item->Object().Child("get");
    throw std::runtime_error("there is no " + app + " on the shelf");
  }
  void Solve() {
    Wait(0.8f);
    TypeAnswer();
    Wait(1.2f);
  }
  int Opened() {
    return static_cast<int>(
        std::ranges::count_if(DeviceRecord(), [](const DeviceCall& call) { return call.kind == "OpenLink"; }));
  }
};

TEST_F(ShelfSceneTest, AsksOnceInAVisitAndRemembersWhatWasOpened) {
  ClearDeviceRecord();
  Device().installedApps = {"b"};
  Enter();
  EXPECT_EQ(Shown(), "A:Get now C:Get now ");
  std::vector<std::pair<std::string, int>> pressed;
  ShelfItem::OnGetNowButtonClicked->Add([&](std::string app, int place) { pressed.push_back({app, place}); });
  Tap(GetButton("C"));
  Wait(0.8f);
  Tap("popup/close");
  Wait(1);
  EXPECT_EQ(Opened(), 0);
  Tap(GetButton("C"));
  Solve();
  EXPECT_EQ(Opened(), 1);
  EXPECT_EQ(DeviceRecord().back().arguments.front(), "market://details?id=c");
  Tap(GetButton("A"));
  Tap(GetButton("A"));  // too soon after the first one
  Wait(0.2f);
  EXPECT_EQ(Opened(), 2) << "nobody is asked twice";
  EXPECT_EQ(pressed, (std::vector<std::pair<std::string, int>>{{"c", 2}, {"c", 2}, {"a", 1}}));
  for (const char* canvas : {"Canvas_landscape_iphone", "Canvas_landscape_portrail"})
    if (Object(canvas).IsActive()) Tap(canvas + std::string("/shelf/close"));
  WaitUntil([this] { return world.ActiveScene() == "TestScene"; });
}

TEST_F(ShelfSceneTest, FitsEveryScreen) {
  for (const auto& [screen, columns] :
       {std::pair{Vec2{1920, 1080}, 1}, {Vec2{1440, 1080}, 2}, {Vec2{1080, 1920}, 1}, {Vec2{1080, 1440}, 2}}) {
    SetScreenSize(screen);
    Enter();
    EXPECT_EQ(Shown(), "A:Get now B:Get now C:Get now ");
    for (const auto& root : world.Roots())
      for (const auto& item : root->GetBelow<ShelfItem>())
        if (const auto grid = item->Object().Parent()->Get<Grid>())
          EXPECT_EQ(grid->columns, columns) << screen.x << " " << screen.y;
  }
  localization::Languages::SetCurrent("Arabic");
  Enter();
  for (const auto& root : world.Roots())
    for (const auto& item : root->GetBelow<ShelfItem>()) {
      const auto end = [&](const char* part) {
        const auto area = item->Object().Child(part)->Get<Rectangle>();
        return area->ToScreen(area->Local().max).x;
      };
      EXPECT_NEAR(end("get"), end("title"), 0.1f) << "where lines begin that are read from the right";
    }
}

TEST_F(MoreApps, ThePlainShelfShowsAllAndOpensNone) {
  Load();
  MakeObject("events").Add<EventSystem>();
  Device().installedApps = {"b"};
  ClearDeviceRecord();
  const Template shelf{"shelf", "", Json::Parse(R"({"objects": [
    {"name": "plain", "Canvas": {}, "CanvasRaycaster": {}, "workshop/ShelfForParents": {"smallBannerTemplate": "tile",
     "bigBannerTemplate": "banner", "allGames": "list", "loadingLayer": "loading"}},
    {"name": "plain/banner", "at": [-400, 0], "copy": "templates/parents/ShelfBanner"},
    {"name": "plain/tile", "copy": "templates/parents/ShelfTile"},
    {"name": "plain/list", "at": [400, 0], "Rectangle": {}, "Column": {}}, {"name": "plain/loading"}]})")};
  Copy(shelf);
  Wait(0.1f);
  EXPECT_FALSE(Object("plain/loading").IsActive());
  EXPECT_EQ(Object("plain/list").ChildCount(), 2);
  Tap("plain/banner/get");
  EXPECT_TRUE(std::ranges::none_of(DeviceRecord(), [](const DeviceCall& call) { return call.kind == "OpenLink"; }));
}

TEST_F(MoreApps, ButtonsSpeakTheAppsLanguage) {
  for (const auto& [language, open, get, featured] : {std::tuple{"German", "Öffnen", "Erhalten", "Angesagt"},
                                                      {"English (United Kingdom)", "Open", "Get now", "Featured"}}) {
    localization::Languages::SetCurrent(language);
    EXPECT_EQ(ShelfLocals::GetDefaultLanguageOpen(), open);
    EXPECT_EQ(ShelfLocals::GetDefaultLanguageGetNow(), get);
    EXPECT_EQ(ShelfLocals::GetDefaultLanguageFeatured(), featured);
  }
}

TEST_F(MoreApps, StorePagesThatCloseTellWhoStillListens) {
  int first = 0, second = 0;
  auto one = std::make_unique<AppStoreHandler>();
  AppStoreHandler other;
  one->OnCloseAppStore.Add([&] { ++first; });
  other.OnCloseAppStore.Add([&] { ++second; });
  const auto receiver = FindByName("AppStoreHandler")->Get<workshop::ReceiverAnswerFromAppStore>();
  receiver->AppStoreClosed("");
  one.reset();
  receiver->AppStoreClosed("");
  EXPECT_EQ(first, 1);
  EXPECT_EQ(second, 2);

  // A page that stands upright: afterwards the screen lies as before.
  const Rotations before = AllowedRotations();
  int opened = 0;
  other.OnOpenAppStore.Add([&] { ++opened; });
  other.SetPortraitModeAsync();
  Wait(0.3f);
  EXPECT_EQ(opened, 1);
  EXPECT_FALSE(AllowedRotations().landscapeLeft);
  receiver->AppStoreClosed("");
  EXPECT_EQ(second, 2);
  Wait(0.3f);
  EXPECT_EQ(second, 3);
  EXPECT_EQ(AllowedRotations().landscapeLeft, before.landscapeLeft);

  workshop::ShelfWithStorePages shelf;
  shelf.defaultStoreId = 7;
  for (const auto& [url, id] : {std::pair("https://apps.example.com/app/id42", 42),
                                std::pair("https://idea.example.com/id9?x", 9), std::pair("https://example.com/", 7)})
    EXPECT_EQ(shelf.GetIdFromUrl(url), id) << url;
}

}  // namespace
}  // namespace parents
