/*
 * Tests the version check at start-up: a local service names the lowest build allowed and the
 * latest one, and the app then goes on, offers an update or insists on it. Begin() makes a new
 * world for each case, opens a scene with the UpdateAppScope and starts a component that awaits
 * the check. From then on hasGoneOn tells that the wait is over, and Popup() that the user is
 * being asked. The service's address and a limit of one second are written into a copied content
 * folder beforehand, because the app reads them from there. An answer has to be set before
 * Begin(), which sends the question.
 */
#include "app/delivery/content_server.h"
#include "app/gate.h"
#include "engine/run.h"
#include "shell/update_app_popup_view.h"
#include "shell/update_app_service.h"
#include "toolkit/scene/escape_button_click_handler.h"

using namespace engine;
using namespace shell;

namespace {

struct Start : Component {
  // The flag is set only when the awaited check returns, so it stays false for as long as the
  // popup is waiting for an answer.
  Task<> Check() {
    co_await UpdateAppScope::Instance()->ValidateAppVersionAsync();
    hasGoneOn = true;
  }
  bool hasGoneOn = false;
};

class UpdateApp : public DeliveryTest {
 protected:
  LocalServer service;
  std::string answer;  // none: it never answers
  std::string asked;
  Ref<Start> start;

  UpdateApp() {
    service.Post("/check", [this](const httplib::Request& question, httplib::Response& reply) {
      asked = question.get_header_value("Content-Type") + " " + question.body;
      // Longer than the one second that update.json allows, so to the app an empty answer is a
      // service that does not respond.
      if (answer.empty()) std::this_thread::sleep_for(std::chrono::milliseconds(1500));
      reply.set_content(answer, "application/json");
    });
    const std::string url = service.Start() + "/check";
    for (const char* used : {"templates", "pictures"})
      std::filesystem::copy(std::string("content/") + used, folder / "content/" + used,
                            std::filesystem::copy_options::recursive);
    ReplaceFile(folder / "content/settings/ui-sounds.json", "{}");  // no clicks
    // Written here because the address is known only once the server has started.
    ReplaceFile(
        folder / "content/settings/update.json",
        R"({"_url": ")" + url + R"(", "_requestTimeoutSeconds": 1, "_updatePopupTemplate": "templates/UpdatePopup",
                    "_updateDataLinks": [{"_storePlatform": "GooglePlay", "_storeUrl": "market://details?id=app.test"}]})");
    ReplaceFile(folder / "content/scenes/start.json",
                R"({"objects": [{"name": "u", "shell/UpdateAppScope": {"_updateAppData": "settings/update"}}]})");
  }
  ~UpdateApp() override { service.Stop(); }
  // Builds travel as quoted text, so a case can also send one that is not a number, such as "x".
  void Check(const std::string& minimum, const std::string& latest) {
    answer = R"({"minimum_required": {"display": "1", "build": ")" + minimum + R"("}, "latest": {"build": ")" + latest +
             "\"}}";
    Begin();
  }
  // The new world takes the place of the old one, and the popup and the Start of the case before
  // go with it. The scene has to be open before Check(), which looks for the UpdateAppScope in it.
  void Begin() {
    world.emplace();
    Go("start");
    start = MakeObject("start").Add<Start>();
    start->Check();
  }
  Ref<UpdateAppPopupView> Popup() { return FirstInScene<UpdateAppPopupView>(); }
  SceneObject& Button(const char* name) { return *Popup()->Object().Child(std::string("panel/buttons/") + name); }
  // Calls the handler directly, so neither the popup's place on screen nor anything lying over it
  // matters.
  void Press(const char* name) { Button(name).Get<engine::Button>()->onClick(); }
};

TEST_F(UpdateApp, AnOldBuildIsToldSo) {
  struct Case {
    const char *minimum, *latest;
    bool goesOn, isForced;
  };
  // The running build counts as 7. A minimum of 7 with 8 as the latest is an offer; a minimum of 8
  // is an order, even when the latest is given as 1. An unreadable minimum lets the app go on,
  // although 8 would be newer.
  for (const Case& one : std::initializer_list<Case>{{"6", "7", true, false},
                                                     {"7", "7", true, false},
                                                     {"7", "8", false, false},
                                                     {"8", "8", false, true},
                                                     {"8", "1", false, true},
                                                     {"x", "8", true, false}}) {
    SCOPED_TRACE(std::string(one.minimum) + ", " + one.latest);
    Check(one.minimum, one.latest);
    WaitUntil([&] { return start->hasGoneOn || Popup(); });
    EXPECT_EQ(start->hasGoneOn, one.goesOn);
    if (one.goesOn) continue;
    EXPECT_EQ(Button("close").IsActive(), one.isForced);
    EXPECT_EQ(Button("later").IsActive(), !one.isForced);
  }
  EXPECT_EQ(asked, R"(application/json {"platform":"android","app_id":"app.test"})");
}

TEST_F(UpdateApp, AServiceInTroubleHoldsNobodyUp) {
  // In turn: no answer in time, no JSON, an object without builds, and a newer build without a
  // minimum. None of them may bring up the popup.
  for (const char* bad : {"", "Not found", "{}", R"({"latest": {"build": "9"}})"}) {
    answer = bad;
    Begin();
    WaitUntil([&] { return start->hasGoneOn; });
    EXPECT_FALSE(Popup());
  }
}

TEST_F(UpdateApp, AVersionThatIsNotAllowedAnyMoreIsLeftInNoWay) {
  for (const bool byKey : {false, true}) {
    Check("8", "8");
    WaitUntil([&] { return static_cast<bool>(Popup()); });
    Wait(0.3);
    byKey ? (*toolkit::EscapeButtonClickHandler::OnBackButtonClicked)() : Press("close");
    Wait(1);
    EXPECT_TRUE(Popup()) << byKey;
    EXPECT_FALSE(start->hasGoneOn) << byKey;
  }
}

TEST_F(UpdateApp, OnlyAGrownUpGetsToTheStore) {
  Check("7", "8");
  Gate& gate = MakeObject("gate").Add<Gate>();
  *parents::ParentalGateMath::instance = gate;
  WaitUntil([&] { return static_cast<bool>(Popup()); });
  Wait(0.3);
  // Empties the record so that only what the presses below cause is compared.
  ClearDeviceRecord();
  Press("now");
  gate.onFail();
  EXPECT_TRUE(DeviceRecord().empty());
  Press("now");
  gate.onSuccess();
  EXPECT_EQ(DeviceRecord(), (std::vector<DeviceCall>{{"OpenLink", {"market://details?id=app.test"}}}));
  // Going to the store does not answer the popup: the start is still waiting behind it.
  EXPECT_FALSE(start->hasGoneOn);

  gate.isPopupShown = true;
  (*toolkit::EscapeButtonClickHandler::OnBackButtonClicked)();
  Wait(0.5);
  EXPECT_FALSE(start->hasGoneOn) << "the key was meant for the gate";
  // With the gate closed, the same key counts as "later" and lets the start go on.
  gate.isPopupShown = false;
  (*toolkit::EscapeButtonClickHandler::OnBackButtonClicked)();
  Press("later");  // a second answer changes nothing
  Wait(0.3);
  EXPECT_TRUE(start->hasGoneOn);
  EXPECT_FALSE(Popup());
}

}  // namespace
