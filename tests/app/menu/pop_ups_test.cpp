// The back key and what it closes, and the questions that the shell asks.
#include "app/whole_app.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "engine/scene/audio.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/input.h"
#include "localization/languages.h"
#include "localization/languages_selector.h"
#include "localization/localization_data.h"
#include "menu/end_screens/skip_pop_up.h"
#include "menu/localization_pop_up.h"
#include "menu/thematic_pop_up.h"
#include "menu/ui_buttons.h"
#include "shell/escape_button.h"
#include "shell/quit_game_popup.h"
#include "toolkit/scene/escape_button_click_handler.h"
#include "toolkit/scene/loading_layer.h"
#include "toolkit/scene/persistent_singleton.h"
#include "toolkit/scene/scene_transition.h"

namespace menu {
namespace {

using namespace engine;

// Starts each test in an empty scene holding just a camera and an event system. The tests copy
// templates into it, drive them by taps and the back key, and wait out the slides before they
// look.
class PopUpsTest : public WholeApp {
 protected:
  void SetUp() override {
    Open("templates/empty");
    MakeObject("camera").Add<Camera>();
    MakeObject("events").Add<EventSystem>();
  }
  // The tests find the copy again by paths such as "QuitGame/panel/accept", so two live copies of
  // one template would make those lookups ambiguous.
  SceneObject& Bring(const char* name) { return Copy(*LoadAsset<Template>(std::string("templates/") + name)); }
};

TEST_F(PopUpsTest, TheBackKeyIsPassedOnAtMostEvery600Milliseconds) {
  int presses = 0;
  MakeObject("back").Add<toolkit::EscapeButtonClickHandler>();
  toolkit::EscapeButtonClickHandler::Subscribe([&] { ++presses; });
  // Each wait counts from the press before it, passed on or not. 0.3 s is too early; 0.35 s more
  // makes 0.65 s and the press goes through. 0.5 s is too early again, yet that dropped press does
  // not restart the interval: 0.15 s later, 0.65 s after the last one passed on, the next goes
  // through.
  const struct {
    float after;
    bool fingersBlocked;
    int presses;
  } cases[] = {{0.3f, false, 0},  {0.35f, false, 1}, {0.5f, false, 1},
               {0.15f, false, 2}, {0.7f, true, 2},   {0, false, 3}};
  for (const auto& c : cases) {
    Get<EventSystem>("events").SetOn(!c.fingersBlocked);
    // The last case presses at once after the blocked one and is passed on, so a press dropped
    // while the event system is off uses up no interval.
    if (c.after > 0) Wait(c.after);
    PressBack();
    EXPECT_EQ(presses, c.presses) << "after " << c.after << " s";
  }
  // Longer than the 600 ms interval, so that only the scene change can be what holds back the next
  // press.
  Wait(0.7f);
  toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition("templates/hint", 1);
  PressBack();
  EXPECT_EQ(presses, 3) << "the scene is changing";
  WaitUntil([] { return !toolkit::SceneTransition::IsRunning(); });
}

TEST_F(PopUpsTest, TheMainMenuAsksBeforeTheAppIsLeft) {
  MakeObject("back").Add<toolkit::EscapeButtonClickHandler>();
  MakeObject("router").Add<shell::EscapeButton>();
  Bring("CornerButtons");
  auto& quit = *Bring("QuitGame").Get<shell::QuitGamePopup>();
  int left = 0;
  *shell::QuitGamePopup::OnAcceptClickHandler = [&] { ++left; };
  Wait(0.7f);
  PressBack();
  Wait(0.7f);
  // The key press is heard as a click but opens nothing, because the test runs in the empty scene.
  EXPECT_FALSE(quit.IsPopupShowed()) << "this is no menu";
  // Must stop the test here, since back() on an empty list is undefined.
  ASSERT_FALSE(WorldSounds().Plays().empty());
  EXPECT_EQ(WorldSounds().Plays().back().clip, "click");

  quit.ShowPopup();
  Wait(0.7f);
  EXPECT_TRUE(quit.IsPopupShowed());
  Picture("quit");
  PressBack();
  // Covers both the closing slide and the back key's 600 ms interval.
  Wait(0.7f);
  EXPECT_FALSE(quit.IsPopupShowed());
  quit.ShowPopup();
  Wait(0.7f);
  Tap("QuitGame/panel/decline");
  Wait(0.7f);
  EXPECT_FALSE(quit.IsPopupShowed());
  EXPECT_EQ(left, 0);
  quit.ShowPopup();
  Wait(0.7f);
  Tap("QuitGame/panel/accept");
  // Checked without a wait: the handler runs with the tap itself, while the seasonal pop-up
  // reports only once it has closed.
  EXPECT_EQ(left, 1);
}

TEST_F(PopUpsTest, AlertsSpeakTheAppsLanguageAndTakeOneAnswerEach) {
  MakeObject("back").Add<toolkit::EscapeButtonClickHandler>();
  int behind = 0;
  // Stands for whatever lies under the alert. It must still be at 0 at the end, although the "ru"
  // case presses the back key.
  toolkit::EscapeButtonClickHandler::Subscribe([&] { ++behind; });
  Bring("Alert");
  Wait(0.7f);
  EXPECT_FALSE(Object("Alert/popup").IsActive());
  const struct {
    const char *language, *button;  // "": the back key
    AlertAnswer answer;
    bool asks;  // with two buttons
  } cases[] = {{"de", "positive", AlertAnswer::Positive, true},
               {"ja", "negative", AlertAnswer::Negative, true},
               {"el", "positive", AlertAnswer::Positive, false},
               {"ru", "", AlertAnswer::Dismissed, true},
               {"ar", "positive", AlertAnswer::Positive, true}};
  std::vector<AlertAnswer> answers;
  // Both alerts of a case append to the same list, so its size tells how many answers were given
  // in all.
  const auto show = [&](bool asks) {
    using localization::Languages::Translate;
    ShowAlert({.title = Translate("no-internet-title-text"),
               .message = Translate("insufficient-storage-message-text"),
               .positive = Translate(asks ? "retry-text" : "ok-text"),
               .negative = asks ? Translate("ok-text") : "",
               .whenAnswered = [&](AlertAnswer answer) { answers.push_back(answer); }});
  };
  for (const auto& c : cases) {
    localization::Languages::SetCurrent(c.language);
    answers.clear();
    show(c.asks);
    show(false);  // waits for its turn
    Wait(0.5f);
    EXPECT_EQ(Get<Label>("Alert/popup/window/title").GetText(), ShownAlert()->title);
    // The waiting alert has one button, so a visible negative button also shows that the first
    // alert is the one on screen.
    EXPECT_EQ(Object("Alert/popup/window/buttons/negative").IsActive(), c.asks);
    Picture(std::string("alert-") + c.language);
    const std::string button = std::string("Alert/popup/window/buttons/") + c.button;
    *c.button ? Tap(button) : PressBack();
    // The second tap must neither answer the closing alert again nor reach the one that waits, so
    // the list still holds exactly one answer.
    if (*c.button) Tap(button);  // once more, while it closes
    EXPECT_EQ(answers, std::vector<AlertAnswer>{c.answer}) << c.language;
    // Time for the first alert to close and the waiting one to take its place.
    Wait(1);
    Tap("Alert/popup/window/buttons/positive");
    Wait(0.5f);
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_FALSE(Object("Alert/popup").IsActive());
  }
  EXPECT_EQ(behind, 0);
  localization::Languages::SetCurrent("English");
}

TEST_F(PopUpsTest, ASeasonAsksOnceInARunUntilItIsAnswered) {
  // The first case below still expects the pop-up to be shown, so an answer to an earlier season
  // does not count for this one.
  toolkit::ThematicMode::SaveChoice(true);  // to an earlier season
  int accepted = 0;
  const auto showSeason = [&]() -> ThematicPopUp& {
    *ThematicPopUp::s_shown = false;  // as in a new run
    *ThematicPopUp::OnAcceptButtonClicked = [&] { ++accepted; };
    auto& popUp = *Bring("ThematicPopUp").Get<ThematicPopUp>();
    popUp.Init();
    Wait(0.6f);
    return popUp;
  };
  // Closing and the back key leave the choice at -1, unanswered, so the next run asks again.
  // Declining stores 0, which is an answer, and the run after the loop stays silent.
  const struct {
    const char* button;  // "": the back key
    int choice, accepted;
  } cases[] = {{"close", -1, 0}, {"", -1, 0}, {"decline", 0, 0}};
  MakeObject("back").Add<toolkit::EscapeButtonClickHandler>();
  for (const auto& c : cases) {
    ThematicPopUp& popUp = showSeason();
    ASSERT_TRUE(popUp.IsPopupShowed()) << c.button;
    Picture("season");
    *c.button ? Tap("ThematicPopUp/panel/" + std::string(c.button)) : PressBack();
    Wait(0.6f);
    EXPECT_FALSE(popUp.IsPopupShowed());
    EXPECT_EQ(toolkit::ThematicMode::GetCachedChoice(), c.choice);
    Destroy(popUp.Object());
    // Lets the destroyed copy go before another of the same name is brought in and tapped by its
    // path.
    Wait(0);
  }
  ThematicPopUp& answered = showSeason();
  EXPECT_FALSE(answered.IsPopupShowed());
  Destroy(answered.Object());
  Wait(0);

  // With the stored 0 gone the season counts as unanswered, and the pop-up comes again.
  toolkit::ThematicMode::DeleteChoice();
  ThematicPopUp& popUp = showSeason();
  Tap("ThematicPopUp/panel/accept");
  // Accepting is reported after the pop-up has closed: still 0 right after the tap, 1 after 0.6 s.
  EXPECT_EQ(accepted, 0);
  Wait(0.6f);
  EXPECT_EQ(accepted, 1);
  EXPECT_TRUE(toolkit::ThematicMode::IsThematicModeEnabled());
  // Takes play ids to rise by one: back() is the last sound started, and the id before it belongs
  // to the panel's sound.
  EXPECT_FALSE(WorldSounds().IsPlaying(WorldSounds().Plays().back().id - 1)) << "the panel's sound ends with it";
  Destroy(popUp.Object());
}

// The offer speaks the device's language, whatever the app's is; the list begins at the current one.
TEST_F(PopUpsTest, LanguagesAreOfferedInTheirOwnWords) {
  using namespace localization;
  MakeObject("page").Add<Canvas>().order = 1;
  Object("page").Add<Rectangle>();
  // The codes are std::string so that "list-" + code joins text; with plain char pointers it would
  // not compile.
  for (const std::string code : {"de", "ar", "th", "ja"}) {
    Languages::SetCurrent(code);
    SceneObject& list = Copy(*LoadAsset<Template>("templates/LanguagesSelector"), Object("page"));
    Wait(0.1f);
    for (const auto& button : list.GetBelow<LanguageButton>())
      if (button->_activeState->IsActive()) {
        EXPECT_EQ(button->Language, Languages::Current().name);
        // The button's own origin in screen coordinates. A height within the screen means that the
        // list has opened at the current language, however far down it stands.
        const float place = button->Object().Get<Rectangle>()->ToScreen({}).y;
        EXPECT_TRUE(place > 0 && place < ScreenSize().y) << code;
      }
    Picture("list-" + code);
    Destroy(list);

    // The app is set to English while the device code is another, so a question found in that
    // language can only have followed the device.
    Languages::SetCurrent("English");
    *LocalizationData::s_deviceLanguageCode = code;
    SceneObject& offer = Bring("LanguageOffer");
    offer.Get<LocalizationPopUpController>()->Show();
    Wait(0.7f);
    std::string texts;
    for (const auto& label : offer.GetBelow<Label>()) texts += label->GetText() + "\n";
    EXPECT_NE(texts.find(Languages::Translate("language-offer/question", code)), std::string::npos) << texts;
    Picture("offer-" + code);
    Destroy(offer);
    Wait(0);
  }
}

TEST_F(PopUpsTest, SkippingAGameIsAskedOnceAndAnsweredOnce) {
  auto& skip = *Bring("SkipPopUp").Get<menu::SkipPopUp>();
  int yes = 0, no = 0;
  const auto show = [&] {
    skip.ShowPopup([&] { ++yes; }, [&] { ++no; });
    // True at once, before the slide has brought the pop-up in.
    EXPECT_TRUE(skip.IsBusyOrShown());
    Wait(0.6f);
    Picture("skip");
  };
  show();
  Tap("SkipPopUp/panel/accept");
  // Called directly, past the button, as a second answer to the same question; yes must stay at 1.
  skip.OnAcceptButtonClicked();  // while it slides out
  Wait(0.6f);
  show();
  // Closing from code is no answer: neither callback runs.
  skip.Close();
  Wait(0.6f);
  EXPECT_FALSE(skip.IsBusyOrShown());
  EXPECT_EQ(yes, 1);
  EXPECT_EQ(no, 0);
  show();
  Tap("SkipPopUp/panel/decline");
  Wait(0.6f);
  EXPECT_EQ(no, 1);
  // No callback for declining is given here, and accepting must work without it.
  skip.ShowPopup([&] { ++yes; }, {});
  Wait(0.45f);
  Tap("SkipPopUp/panel/accept");  // it has hardly arrived
  Wait(1);
  EXPECT_EQ(yes, 2);
  EXPECT_FALSE(skip.IsBusyOrShown());
}

TEST_F(PopUpsTest, CornerButtonsKeepTheirDistanceAndOnlyActWhileShown) {
  // Expected distance from the side by screen size. 2560 by 1000 still gives 39 while 2570 by 1000
  // gives 100; at the narrow end 2048 by 1536 gives 39 and 1000 by 760 gives 23.3.
  const std::tuple<Vec2, float> cases[] = {{{2340, 1080}, 39}, {{2560, 1000}, 39},   {{2570, 1000}, 100},
                                           {{2048, 1536}, 39}, {{1000, 760}, 23.3f}, {{1920, 1080}, 39}};
  for (const auto& [screen, xPos] : cases) {
    // Removed at once and not at a later frame, because the next copy has the same name and is
    // looked up without a wait.
    if (Exists("CornerButtons")) DestroyNow(Object("CornerButtons"));
    SetScreenSize(screen);
    Bring("CornerButtons");
    EXPECT_NEAR(Get<Rectangle>("CornerButtons/left").AnchoredPlace().x, xPos, 0.01f) << screen.x;
    EXPECT_NEAR(Get<Rectangle>("CornerButtons/right").AnchoredPlace().x, -xPos, 0.01f) << screen.x;
  }
  int home = 0;
  const auto buttons = *menu::UIButtons::Instance;
  buttons->SetupButtons([&] { ++home; }, {});
  buttons->ShowLeftButton();
  buttons->ShowRightButton();  // it has nothing to do, and stays away
  Wait(0.6f);
  // 160 is the height at which a hidden button rests; the left one returns to it below.
  EXPECT_EQ(Get<Rectangle>("CornerButtons/right").AnchoredPlace().y, 160);
  Tap("CornerButtons/left");
  EXPECT_EQ(home, 1);
  buttons->HideButtons();
  // Tapped before the slide out has run: hiding cuts off the action immediately, not when the
  // button is out of sight.
  Tap("CornerButtons/left");
  EXPECT_EQ(home, 1);
  Wait(0.6f);
  EXPECT_EQ(Get<Rectangle>("CornerButtons/left").AnchoredPlace().y, 160);
}

TEST_F(PopUpsTest, OneHideEndsAllShowsOfTheSpinner) {
  // Announced beforehand, because the next call asks for a spinner while no layer exists.
  ExpectError("Not found loader in scene");
  toolkit::LoadingLayer::ShowLoadingLayer();
  Bring("LoadingLayer");
  SceneObject& second = Bring("LoadingLayer");
  // Renamed so that the two copies can be told apart; the later one has to remove itself.
  second.name = "second";
  Wait(0.1f);
  EXPECT_FALSE(Exists("second"));
  SceneObject& spinner = Object("LoadingLayer/spinner");
  // The request made before the layer existed is not made up for later.
  EXPECT_FALSE(spinner.IsActive());
  toolkit::LoadingLayer::ShowLoadingLayer();
  toolkit::LoadingLayer::ShowLoadingLayer();
  EXPECT_TRUE(spinner.IsActive());
  // Shows are not counted: two of them are ended by one hide.
  toolkit::LoadingLayer::HideLoadingLayer();
  EXPECT_FALSE(spinner.IsActive());
}

class OnlyOne : public toolkit::PersistentSingleton<OnlyOne> {
 public:
  // Static, so it outlives the instance and can be read after its destruction; the test clears it
  // first.
  static inline std::string told;

 protected:
  void OnAwakened() override { told += "awakened "; }
  void OnStarted() override { told += "started "; }
  void OnInstanceDestroyed() override { told += "destroyed "; }
};

TEST_F(PopUpsTest, OfASingletonThereIsOneForTheWholeRun) {
  OnlyOne::told.clear();
  // No object was made for it, so asking for the instance creates one under a name built from the
  // type.
  const auto one = OnlyOne::Instance();
  EXPECT_EQ(one->Object().name, "__OnlyOne (Singleton)");
  SceneObject& other = MakeObject("other");
  other.Add<OnlyOne>();
  Wait(0.1f);
  // Only the surplus component goes; the object that carried it stays.
  EXPECT_FALSE(other.Get<OnlyOne>());
  world.LoadScene("templates/hint");
  Wait(0.1f);
  EXPECT_EQ(OnlyOne::Instance(), one);
  Destroy(one->Object());
  Wait(0.1f);
  // Once destroyed it is not created anew: asking again yields null.
  EXPECT_FALSE(OnlyOne::Instance());
  // Each word stands once, so the rejected second component ran none of these hooks.
  EXPECT_EQ(OnlyOne::told, "awakened started destroyed ");
}

}  // namespace
}  // namespace menu
