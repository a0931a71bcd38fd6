// From the start of the app into a game and back, as a child does it.
#include <atomic>

#include "catalogue/games_data.h"
#include "engagement/analytics_sender.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "engine/scene/audio.h"
#include "engine/scene/scene_file.h"
#include "local_server.h"
#include "localization/languages.h"
#include "localization/languages_selector.h"
#include "menu/localization_pop_up.h"
#include "menu/main_menu_controller.h"
#include "menu/thematic_content.h"
#include "menu/thematic_pop_up.h"
#include "menu/ui_buttons.h"
#include "minigame/game_event_manager.h"
#include "parents/parental_gate_math.h"
#include "shell/quit_game_popup.h"
#include "shell/update_app_data.h"
#include "toolkit/scene/deep_link.h"
#include "toolkit/storage/app_preferences.h"
#include "whole_app.h"

using namespace engine;
using namespace catalogue;
using namespace menu;

// Adds nothing to WholeApp but a name, under which gtest groups the tests that start at the intro
// scene.
class WayThroughTheApp : public WholeApp {};

TEST_F(WayThroughTheApp, LeadsIntoAGameAndBack) {
  Open("scenes/IntroScene");
  WaitForMenu();
  Picture("menu");
  // Taking the first card of the row, whichever it is, keeps the test independent of the order of
  // the catalogue.
  const Ref<MenuItem> card = (*PageController::ActivePage)->GetCategory("games_popular")->Items().front();
  const std::string key = card->ItemKey();
  Tap(card->Object());
  // Scenes of games are told by the beginning of their name, so it does not matter which game the
  // card stands for.
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
  Wait(3);
  Picture("game");
  (*UIButtons::Instance)->ClickLeft();
  WaitForMenu();
  Picture("menu-again");
  // The page is kept in a static, so it outlives the menu scene that was left for the game. Coming
  // back must find the games page there.
  EXPECT_EQ(*MainMenuController::s_currentPage, PageType::Games);
}

TEST_F(WayThroughTheApp, BeginsWithWhatIsThereForTheWholeRun) {
  LocalServer service;
  // Atomic, so that the handler may count on another thread than the one that runs the test.
  std::atomic<int> asked = 0;
  service.Post(".*", [&](const auto&, auto&) { ++asked; });
  // The address has to be in place before the intro scene opens, because the question goes out
  // while the app starts. By the time the menu is ready it must have arrived exactly once: neither
  // left out nor repeated when the menu follows the intro.
  LoadData<shell::UpdateAppData>("settings/update-app")->_url = service.Start() + "/version";
  Open("scenes/IntroScene");
  WaitForMenu();
  EXPECT_EQ(asked, 1) << "whether this version may still be used";
  EXPECT_TRUE(*engagement::AnalyticsSender::Instance);
  // The link arrives while the app is already running, and the flag is read a second later.
  toolkit::ProcessDeepLinkMngr::LinkOpened("app://open?main");
  Wait(1);
  EXPECT_TRUE(*toolkit::ProcessDeepLinkMngr::s_isDeeplinkActivated);
}

TEST_F(WayThroughTheApp, TheBackKeyAsksInTheMenuUnlessSomethingElseIsAsked) {
  Open("scenes/IntroScene");
  WaitForMenu();
  const auto quit = *shell::QuitGamePopup::Instance;
  // The gate is reached as a parent reaches it, by a tap on the button in the top row. The season
  // and the language are copied from their templates instead, so they can be asked for at will.
  const auto gate = [this] { Tap((*MainMenuController::Instance)->TopRow()->GetParentsButton()->Object()); };
  const auto season = [] { Copy(*LoadAsset<Template>("templates/ThematicPopUp")).Get<ThematicPopUp>()->ShowPopup(); };
  const auto language = [] {
    Copy(*LoadAsset<Template>("templates/LanguageOffer")).Get<LocalizationPopUpController>()->Show();
  };
  // Each row opens something, waits, presses back once and says whether the quit question is up
  // afterwards. With the quit question itself open, back closes it, hence false. The language
  // offer differs by time: at 0.2 s, still on its way, it keeps the question from coming, but
  // after a full second back does bring it up.
  const struct {
    const char* asked;
    std::function<void()> ask;
    float before;  // it takes half a second until it is up
    bool asksWhetherToLeave;
  } cases[] = {{"nothing", [] {}, 0, true},        {"whether to leave", [&] { quit->ShowPopup(); }, 1, false},
               {"the gate's sum", gate, 1, false}, {"the season, on its way", season, 0.2f, false},
               {"the season", season, 1, false},   {"the language, on its way", language, 0.2f, false},
               {"the language", language, 1, true}};
  for (const auto& c : cases) {
    c.ask();
    Wait(c.before);
    PressBack();
    // Together with the wait at the end of the loop this keeps two presses more than 0.6 s apart,
    // so the press of the next row is heard too.
    Wait(1);
    EXPECT_EQ(quit->IsPopupShowed(), c.asksWhetherToLeave) << c.asked;
    // Clears away whatever the row left open, since the next row counts on a menu where nothing is
    // asked.
    for (const auto& panel : toolkit::ModalPanel::Asking()) panel->Close();
    Wait(1);
    EXPECT_TRUE(toolkit::ModalPanel::Asking().empty()) << c.asked;
    EXPECT_FALSE((*parents::ParentalGateMath::instance)->isPopupShown) << c.asked;
  }
}

TEST_F(WayThroughTheApp, SaysThatThereIsNoNetworkAndGoesOn) {
  Open("scenes/IntroScene");
  WaitForMenu();
  // Taken away only when the menu is up, so the start itself still has its network and just the
  // fetching of a game fails.
  Device().network = Network::None;
  Ref<MenuItem> toFetch;
  for (const auto& card : (*PageController::ActivePage)->GetCategory("games_sort")->Items())
    if (!toFetch && !card->IsOnDevice()) toFetch = card;
  // An assertion that ends the test, because the next line dereferences the card.
  ASSERT_TRUE(toFetch);
  Tap(toFetch->Object());
  Wait(0.5f);
  // Has to hold before going on: the tap below needs the alert's button to be there.
  ASSERT_TRUE(ShownAlert());
  Picture("no-network");
  Tap("alerts/popup/window/buttons/positive");
  Wait(0.5f);
  EXPECT_FALSE(ShownAlert());
  // Takes the override back. The game opened next shows that the refused download left the menu
  // usable.
  Device().network.reset();
  Tap((*PageController::ActivePage)->GetCategory("games_popular")->Items().front()->Object());
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
}

TEST_F(WayThroughTheApp, DressesUpForTheSeason) {
  using menu::ThematicPopUp;
  *ThematicPopUp::s_shown = false;
  Open("scenes/IntroScene");
  WaitForMenu();
  // Remembered before the season is accepted, to compare with later.
  const Colour usual = Get<Image>("background").colour;
  // The pop-up comes some time after the menu, so its instance may still be null and is checked
  // before it is asked anything.
  WaitUntil([] { return *ThematicPopUp::Instance && (*ThematicPopUp::Instance)->IsPopupShowed(); });
  Wait(1);
  Picture("season-asks");
  Tap("WinterPopUp/panel/accept");
  Wait(1);
  WaitForMenu();
  Picture("season");
  EXPECT_EQ(Get<Image>("background").colour, Season()->ThemeColor);
  // Without this the check above would prove nothing: were the usual colour the season's own, it
  // would match with no dressing up at all.
  EXPECT_NE(usual, Season()->ThemeColor);
  EXPECT_TRUE(Exists("garland"));
  // Or the next start would ask again.
  EXPECT_TRUE(ThematicPopUp::IsPopUpHasBeenShownAtLeastOnce(Season()->ThematicPopUpKey));
}

// The first thing that a child does in the app, quicker than the season.
TEST_F(WayThroughTheApp, TheSeasonAsksWhenSomebodyIsThereToAnswer) {
  // Unlike WaitForMenu this adds no second at the end. That second could be enough for the season
  // to ask, and the child here must be quicker.
  const auto waitForCards = [this] {
    WaitUntil([] { return *PageController::ActivePage && !(*MainMenuController::Instance)->IsTouchBlocked(); });
  };
  *ThematicPopUp::s_shown = false;
  Open("scenes/IntroScene");
  waitForCards();
  // Looks for a game that has yet to be fetched, since fetching brings up the loading screen. One
  // tap is enough, hence the break.
  for (const auto& card : (*PageController::ActivePage)->GetCategory("games_sort")->Items())
    if (!card->IsOnDevice()) {
      Tap(card->Object());
      break;
    }
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
  // The flag must stay false as long as nobody could see the question. Were it set under the
  // loading screen, the family would count as asked.
  EXPECT_FALSE(*ThematicPopUp::s_shown) << "the loading screen covered it";
  Wait(1);
  EXPECT_EQ(Music(), 1);
  (*UIButtons::Instance)->ClickLeft();
  WaitUntil([this] { return world.ActiveScene() == "MainMenu"; });
  waitForCards();
  // The finger goes down before the pop-up appears and is lifted after it, so the tap that opens
  // the game straddles the moment when the season asks.
  const int finger = Press((*PageController::ActivePage)->GetCategory("games_popular")->Items().front()->Object());
  WaitUntil([] { return *ThematicPopUp::s_shown; });
  Lift(finger);
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
  Wait(1);
  // The pop-up lowers the music while it is up. Here it vanishes along with the menu without being
  // answered, and the game must still play at full volume.
  EXPECT_EQ(Music(), 1) << "who had lowered it went with the menu";
}

TEST_F(WayThroughTheApp, DressesUpAroundNobodyWhoPlaysAlready) {
  *ThematicPopUp::s_shown = false;
  Open("scenes/IntroScene");
  WaitForMenu();
  WaitUntil([] { return *ThematicPopUp::Instance && (*ThematicPopUp::Instance)->IsPopupShowed(); });
  Tap("WinterPopUp/panel/accept");
  // Only a fifth of a second, so that the card is tapped while the menu is still changing its
  // dress.
  Wait(0.2f);
  Tap((*PageController::ActivePage)->GetCategory("games_popular")->Items().front()->Object());
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
  // Leaves time for the dressing up to finish. If it then led back to the menu, the child would be
  // torn out of the game, which the next line would notice.
  Wait(3);
  EXPECT_TRUE(world.ActiveScene().starts_with("Game"));
}

// Plays three starts of the app in one test. A plain TEST is used because every Day is a fixture
// of its own: making one starts the app up to the menu, and End closes it and writes the
// preferences that the next one reads.
TEST(NextStart, KnowsWhatAFamilyHasDoneAndChosenTheDayBefore) {
  struct Day : WholeApp {
    Day() {
      Open("scenes/IntroScene");
      WaitForMenu();
    }
    // The fixture's base leaves this pure virtual, so without a body no Day could be made by hand.
    void TestBody() override {}
    // The game is not played through. Its finishing event is raised directly, which is what marks
    // the card as completed.
    void Play(const MenuItem& card) {
      Tap(card.Object());
      WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
      Wait(1);
      (*minigame::GameEventManager::OnFinishGame)();
      Wait(1);
    }
    // gtest calls TearDown only on fixtures that it creates itself, so here it is done by hand.
    // Flushing comes second, to include what is still stored while the scenes go.
    void End() {
      TearDown();
      preferences::Flush();
    }
  };
  // Reads the active page anew at each call, so the same lambda serves every day.
  const auto firstRow = [] { return (*PageController::ActivePage)->GetCategory("games_popular")->Items(); };
  std::string key;
  {
    // The braces matter: this day and its world are gone before the next one is made.
    Day yesterday;
    const Ref<MenuItem> card = firstRow().front();
    key = card->ItemKey();
    yesterday.Play(*card);
    localization::Languages::SetCurrent("German");
    (*localization::LanguagesSelector::s_onLanguageSelected)();  // as the parents' settings do
    toolkit::AppPreferences::SetFloat(toolkit::AppSection::Core, toolkit::AppStorageKey::MusicVolume, 0);
    yesterday.End();
  }
  {
    Day today;
    // The card that stood first yesterday has moved to the very end of its row.
    EXPECT_EQ(firstRow().back()->ItemKey(), key) << "what is finished makes room for other games";
    EXPECT_TRUE(firstRow().back()->IsCompleted());
    EXPECT_EQ(localization::Languages::Current().code, "de");
    EXPECT_EQ(WorldSounds().Volume(SoundKind::Music), 0);
    // The device's language has not changed overnight, so there is nothing to ask.
    EXPECT_TRUE(toolkit::ModalPanel::Asking().empty());
    today.End();
  }
  // Changed between two starts. The German that was chosen stays in force, but the app now offers
  // the choice once.
  SetDeviceLanguage("fr");
  Day tomorrow;
  EXPECT_EQ(localization::Languages::Current().code, "de");
  EXPECT_EQ(toolkit::ModalPanel::Asking().size(), 1u) << "in which language it should speak";
  // Before End, so that its flush writes the emptied preferences and no later test inherits this
  // family's choices.
  preferences::DeleteAll();
  tomorrow.End();
}
