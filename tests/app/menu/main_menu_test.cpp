// The main menu as a child meets it: pages that grow, rows that scroll, tabs, and the way to the parents.
#include <gtest/gtest.h>

#include "app/gate.h"
#include "catalogue/games_data.h"
#include "catalogue/item_icon_loader.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/machine/content.h"
#include "engine/machine/store.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "menu/custom_pointer_down.h"
#include "menu/localization_pop_up.h"
#include "menu/main_menu_controller.h"
#include "menu/thematic_content.h"
#include "menu/thematic_pop_up.h"
#include "parents/shelf_canvas_controller.h"
#include "play_test.h"
#include "shell/quit_game_popup.h"
#include "toolkit/scene/deep_link.h"
#include "toolkit/scene/scene_transition.h"

using namespace catalogue;
using namespace menu;
using namespace engine;

namespace {

// Runs the main menu against a small made-up catalogue and checks what a child sees and can touch.
// The fixture puts one episode into the static catalogue tables, and a test may replace the game
// rows before it opens the menu. From then on the helpers reach the live page through static
// instances, so they look things up anew and go on working after a scene is loaded again. Fingers,
// scroll places and simulated time drive the menu, and the checks read the resulting objects and
// shared flags. The last test loads the shipped catalogue instead and looks for the content behind
// it.
class MainMenuTest : public minigame::PlayTest {
 protected:
  MainMenuTest() {
    ExpectError("[ItemIconLoader]");  // these items have no covers
    services_ = MakeObject("services");
    // The services have to outlive the scene loads within a test, so no scene change removes them
    // and TearDown must do it.
    Survive(services_);
    services_->Add<delivery::EpisodeBundleDownloadService>();
    services_->Add<catalogue::ItemIconLoader>();
    *catalogue::StoriesData::CategoriesData = {{"stories_all", "", {"ants"}}};
    *catalogue::VideosData::CategoriesData = {{"videos_all", "", {"ants"}}};
    // Five games in one row serve the tests that don't care about games; the others call SetGames
    // again before OpenMenu.
    SetGames({{"games_popular", 5}});
  }
  // The menu's scene is replaced first and given half a second to go, so the services are still
  // there while it closes. The base class comes last, after the services are destroyed.
  void TearDown() override {
    world.LoadScene("templates/empty");
    Wait(0.5f);
    Destroy(services_);
    PlayTest::TearDown();
  }

  // Rows of so many games each, all of one episode that needs no download.
  void SetGames(const std::vector<std::pair<std::string, int>>& rows, const std::string& newest = "") {
    // The constructor has already filled the table, so without this a second call would add its
    // rows to the first ones.
    catalogue::GamesData::CategoriesData->clear();
    for (const auto& [key, count] : rows) {
      catalogue::GamesData::CategoriesData->push_back({key, "", {}});
      // Games are numbered from 1, and each remembers the key of its row: a count of 3 gives ants
      // 1, 2 and 3.
      for (int i = 1; i <= count; ++i) catalogue::GamesData::CategoriesData->back().games.push_back({"ants", i, key});
    }
    *catalogue::AppDataHandler::BuiltInEpisodes = {"ants"};
    *catalogue::AppDataHandler::s_newestEpisode = newest;
  }

  MainMenuController& Menu() { return **MainMenuController::Instance; }
  PageController& Page() { return **PageController::ActivePage; }
  // The key must belong to the page that is open now, because the result is dereferenced
  // unchecked.
  CategoryController& Row(const std::string& key) { return *Page().GetCategory(key); }
  // The menu blocks touches while it opens. A test that tapped before the block is lifted would
  // see its taps ignored.
  void OpenMenu() {
    Open("scenes/MainMenu");
    WaitUntil([this] { return !Menu().IsTouchBlocked(); }, 5);
    Wait(0.2f);
  }
  // Reads the cards as children of their common parent, because their order there is the one on
  // the screen. It cuts a prefix of fixed length from each key, so "ants_game_2" becomes "2". This
  // suits only the episode "ants", needs at least one card, and is easy to read only up to nine
  // games.
  std::string Order(const CategoryController& row) {  // by the numbers of the games, as they are seen
    std::string order;
    for (const auto& card : row.Items().front()->Object().Parent()->Children())
      order += card->Get<MenuItem>()->ItemKey().substr(std::string("ants_game_").size());
    return order;
  }
  static Vec2 PlaceOf(const Ref<Rectangle>& content) { return content->AnchoredPlace(); }

  Ref<SceneObject> services_;
};

// Building the whole menu in one frame would make it stutter, so rows and cards are added in
// portions. The first row has five cards to show its own growth next to that of the twelve rows.
TEST_F(MainMenuTest, GrowsAFewRowsAndCardsAFrame) {
  std::vector<std::pair<std::string, int>> rows;
  for (int i = 0; i < 12; ++i) rows.emplace_back("row" + std::to_string(i), i == 0 ? 5 : 1);
  SetGames(rows);
  Open("scenes/MainMenu");
  // The page does not exist at once, hence the check of the instance before its content is asked
  // for. Waiting ends with the first row, so that the counting starts at the beginning of the
  // growth.
  WaitUntil([] {
    return *PageController::ActivePage &&
           !(*PageController::ActivePage)->GetCategoryContent()->Object().Children().empty();
  });
  std::vector<int> rowsSeen, cardsSeen;
  for (int frame = 0; frame < 4; ++frame) {
    // Both counts are taken before the step, so the first pair belongs to the frame in which the
    // waiting ended.
    rowsSeen.push_back(Page().GetCategoryContent()->Object().ChildCount());
    cardsSeen.push_back(static_cast<int>(Row("row0").Items().size()));
    world.Step();
  }
  // After the first row come five a frame: 1, 6, 11, and then only the one that is left of twelve.
  EXPECT_EQ(rowsSeen, (std::vector<int>{1, 6, 11, 12}));
  // After the first card come two a frame: 1, 3, 5, and the full row stays at 5.
  EXPECT_EQ(cardsSeen, (std::vector<int>{1, 3, 5, 5}));
}

TEST_F(MainMenuTest, ShowsNewGamesFirstAndFinishedOnesLast) {
  const std::function<bool(const char&)> isNew = [](const char& c) { return c == 'B'; };
  const std::function<bool(const char&)> isDone = [](const char& c) { return c == 'A' || c == 'D'; };
  // B is new and goes to the front, A and D are done and go to the end. Within each group the
  // given order is kept, so C stays before E and A before D.
  EXPECT_EQ(Sorted<char>({'A', 'B', 'C', 'D', 'E'}, isNew, isDone), (std::vector<char>{'B', 'C', 'E', 'A', 'D'}));

  // All four games belong to the newest episode, so they count as new, except that game 2 is
  // marked as completed before the menu is built.
  SetGames({{"games_popular", 4}}, "ants");
  catalogue::GamesData::MarkAsCompleted("ants", 2);
  OpenMenu();
  const std::string first = Order(Row("games_popular"));
  EXPECT_EQ(first.back(), '2');
  Page().UpdateChildCardStatus();
  const std::string refreshed = Order(Row("games_popular"));
  // Games 1, 3 and 4 are put in front in turn, which gives 1, then 31, then 431, with the finished
  // 2 behind them.
  EXPECT_EQ(refreshed, "4312");  // new ones come to the front one by one
  Page().UpdateChildCardStatus();
  // A further refresh with nothing changed must leave the cards alone, or they would jump about
  // each time.
  EXPECT_EQ(Order(Row("games_popular")), refreshed);
}

TEST_F(MainMenuTest, ComesBackAsItWasLeftWithinARun) {
  SetGames({{"games_popular", 12}, {"games_sort", 12}, {"games_move", 2}, {"games_dress", 2}});
  // Stored places of an earlier run must not count: the page is expected at its top and the row at
  // its beginning, not at 0.3.
  preferences::SetFloat("games-scroll-position", 0.3f);  // of an earlier run
  preferences::SetFloat("games-games_sort-scroll-position", 0.3f);
  OpenMenu();
  EXPECT_EQ(*MainMenuController::s_currentPage, catalogue::PageType::Games);
  // A function rather than a reference, because each loading of the menu makes a new row and the
  // old view is gone.
  const auto rowView = [this] { return Row("games_sort").Object().Child("cards")->Get<ScrollView>(); };
  // The page's scale runs from 1 at the top down to 0, while a row's begins with 0 at the left.
  EXPECT_FLOAT_EQ(Page().GetScroll()->ScrollPlace().y, 1);
  EXPECT_FLOAT_EQ(rowView()->ScrollPlace().x, 0);

  Page().GetScroll()->SetVerticalPlace(0.25f);
  rowView()->SetHorizontalPlace(0.5f);
  // Gives the views a moment to notice their new places before the scene that holds them is
  // replaced.
  Wait(0.1f);
  world.LoadScene("templates/empty");
  Wait(0.1f);
  OpenMenu();
  EXPECT_NEAR(Page().GetScroll()->ScrollPlace().y, 0.25f, 0.01f);
  EXPECT_NEAR(rowView()->ScrollPlace().x, 0.5f, 0.01f);

  *toolkit::ProcessDeepLinkMngr::s_isDeeplinkActivated = true;  // a link may ask for the popular games instead
  world.LoadScene("templates/empty");
  Wait(0.1f);
  OpenMenu();
  // With the link's flag set the page opens at the top although 0.25 was remembered. The menu also
  // clears the flag, so that the next opening is an ordinary one.
  EXPECT_FLOAT_EQ(Page().GetScroll()->ScrollPlace().y, 1);
  EXPECT_FALSE(*toolkit::ProcessDeepLinkMngr::s_isDeeplinkActivated);
}

// A row scrolls sideways inside a page that scrolls up and down, and one finger must move exactly
// one of them. The first movement decides which, even when the finger later strays.
TEST_F(MainMenuTest, DragsMoveTheRowOrThePage) {
  SetGames({{"games_popular", 12}, {"games_sort", 12}, {"games_move", 12}, {"games_dress", 12}});
  OpenMenu();
  const auto rowContent = Row("games_popular").Object().Child("cards/line")->Get<Rectangle>();
  const auto pageContent = Page().GetCategoryContent();
  const auto card = Row("games_popular").Items()[1]->Object().Get<Rectangle>();
  const Vec2 kCard = card->ToScreen(card->Local().Centre());
  // A start beside the cards, 20 above the upper edge of one, so that the same drags can be tried
  // with and without a card under the finger.
  const Vec2 kGround{ScreenSize().x * 0.78f, card->ToScreen(card->Local().max).y + 20};  // beside the row's title
  const struct {
    const char* what;
    // Both movements are offsets from the starting point, not from each other.
    Vec2 from, first, then;
    bool movesRow, movesPage;
  } cases[] = {
      {"sideways", kGround, {-30, 10}, {-200, 90}, true, false},
      {"up", kGround, {10, 30}, {-90, 200}, false, true},
      {"as much up as sideways", kGround, {-20, 20}, {-100, 100}, false, true},
      {"slowly sideways", kGround, {-11, 0}, {-100, 0}, true, false},
      {"a card sideways", kCard, {-30, 10}, {-200, 90}, true, false},
      {"a card slowly sideways", kCard, {-11, 0}, {-100, 0}, true, false},
      {"a card up", kCard, {10, 30}, {-90, 200}, false, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    // All cases share one menu, so both views go back to their beginning, and the wait lets them
    // come to rest before their places are noted.
    Page().GetScroll()->SetVerticalPlace(1);
    Row("games_popular").Object().Child("cards")->Get<ScrollView>()->SetHorizontalPlace(0);
    Wait(0.5f);
    const Vec2 row = PlaceOf(rowContent), page = PlaceOf(pageContent);
    const int finger = Input::Now().PutDown(c.from);
    Wait(0.05f);
    // One single step settles the direction: {-30, 10} is more sideways and goes to the row, while
    // {-20, 20} is a tie and goes to the page.
    Input::Now().MoveTo(finger, c.from + c.first);
    Wait(0.05f);
    for (int i = 1; i <= 6; ++i) {
      // The rest is covered in six even parts, a frame for each, and the last one ends exactly at
      // c.then.
      Input::Now().MoveTo(finger, c.from + Lerp(c.first, c.then, static_cast<float>(i) / 6));
      Wait(0);
    }
    const Vec2 rowHeld = PlaceOf(rowContent), pageHeld = PlaceOf(pageContent);
    EXPECT_EQ(rowHeld != row, c.movesRow);
    EXPECT_EQ(pageHeld != page, c.movesPage);
    // Content follows the finger only from the first movement on: in the case "sideways" the row
    // moves by -200 + 30 = -170, not by -200.
    if (c.movesRow) EXPECT_NEAR(rowHeld.x - row.x, c.then.x - c.first.x, 0.5f);
    if (c.movesPage) EXPECT_NEAR(pageHeld.y - page.y, c.then.y - c.first.y, 0.5f);
    Lift(finger);
    Wait(0.2f);
    // After lifting, the view that was dragged goes further the same way and the other one stays,
    // so each comparison must equal its flag.
    EXPECT_EQ(PlaceOf(rowContent).x < rowHeld.x, c.movesRow) << "it glides on";
    EXPECT_EQ(PlaceOf(pageContent).y > pageHeld.y, c.movesPage) << "it glides on";
    // Even when the row has taken the drag, the page must be able to scroll afterwards.
    EXPECT_TRUE(Page().GetScroll()->IsOn());
  }
}

// Lifting a finger opens a card only if the card is still under it. Here the card goes away in two
// ways: the row is pulled along by a second finger, and the page is changed.
TEST_F(MainMenuTest, ACardThatLeavesTheThumbOnItStaysShut) {
  SetGames({{"games_popular", 12}});
  OpenMenu();
  const auto& cards = Row("games_popular").Items();
  int thumb = Press(cards[0]->Object()), finger = Press(cards[2]->Object());
  const Vec2 from = cards[2]->Object().Get<Rectangle>()->ToScreen({});
  for (int i = 1; i <= 10; ++i) {
    // Ten steps of 40 pull the row 400 to the left, away from the thumb that rests on the first
    // card.
    Input::Now().MoveTo(finger, from - Vec2{40.0f * i, 0});
    Wait(0);
  }
  Lift(thumb);
  Lift(finger);
  EXPECT_FALSE(MenuItem::IsSomethingOpening());

  // The thumb stays down during the whole change of page and is lifted when its card is no longer
  // on the open page.
  thumb = Press(cards[3]->Object());
  Tap(Menu().TopRow()->GetPageButton(catalogue::PageType::Videos)->Object());
  WaitUntil([this] { return !Menu().IsTouchBlocked(); }, 2);
  Lift(thumb);
  EXPECT_FALSE(MenuItem::IsSomethingOpening());
}

TEST_F(MainMenuTest, TabsChangeThePage) {
  OpenMenu();
  const auto tab = [this](catalogue::PageType type) -> SceneObject& {
    return Menu().TopRow()->GetPageButton(type)->Object();
  };
  // An open tab is recognised by its background being almost opaque; the others have theirs faded
  // out.
  const auto isPressed = [&](catalogue::PageType type) {
    return tab(type).Child("back")->Get<Image>()->colour.a > 0.9f;
  };
  // Kept to compare with later, since ActivePage will point to other pages in between.
  const Ref<PageController> games = *PageController::ActivePage;
  Tap(tab(catalogue::PageType::Games));
  EXPECT_FALSE(Menu().IsTouchBlocked()) << "it is there already";

  Tap(tab(catalogue::PageType::Videos));
  EXPECT_TRUE(Menu().IsTouchBlocked());
  // Touches are blocked during the change, so this tap must be lost; the check for Videos below
  // would fail if it were carried out or kept for later.
  Tap(tab(catalogue::PageType::Stories));  // too early
  WaitUntil([this] { return !Menu().IsTouchBlocked(); }, 2);
  Wait(0.2f);
  EXPECT_EQ(*MainMenuController::s_currentPage, catalogue::PageType::Videos);
  EXPECT_TRUE(isPressed(catalogue::PageType::Videos) && !isPressed(catalogue::PageType::Games) &&
              !isPressed(catalogue::PageType::Stories));
  // The page that was left still exists, only its canvas is off, which is why it can come back as
  // the same object.
  EXPECT_FALSE(games->Object().Get<Canvas>()->IsOn());

  Tap(tab(catalogue::PageType::Games));
  WaitUntil([this] { return !Menu().IsTouchBlocked(); }, 2);
  EXPECT_EQ(*PageController::ActivePage, games) << "a page is built once";

  *MenuItem::s_touchBlocked = true;  // a game is about to open
  // With touches blocked on behalf of the cards the tabs must not react either, or the page would
  // change under a game that is opening.
  Tap(tab(catalogue::PageType::Stories));
  EXPECT_EQ(*MainMenuController::s_currentPage, catalogue::PageType::Games);
}

// One page has no rows at all, the other has a row without cards. Both must still finish their
// opening, otherwise the touches would stay blocked.
TEST_F(MainMenuTest, PagesWithoutCardsOpenToo) {
  catalogue::StoriesData::CategoriesData->clear();
  *catalogue::VideosData::CategoriesData = {{"videos_all", "", {}}};
  OpenMenu();
  for (const catalogue::PageType page : {catalogue::PageType::Stories, catalogue::PageType::Videos}) {
    Tap(Menu().TopRow()->GetPageButton(page)->Object());
    WaitUntil([this] { return !Menu().IsTouchBlocked(); }, 2);
    EXPECT_EQ(*MainMenuController::s_currentPage, page);
  }
}

TEST_F(MainMenuTest, OnlyGrownUpsReachTheParentsArea) {
  OpenMenu();
  SceneObject& button = Menu().TopRow()->GetParentsButton()->Object();
  Tap(button);  // there is nobody who could ask
  EXPECT_FALSE(Menu().IsTouchBlocked());

  // Takes the place of the real question to grown-ups: the test calls its two outcomes itself.
  auto& gate = services_->Add<Gate>();
  *parents::ParentalGateMath::instance = gate;
  Tap(button);
  // Touches are blocked as long as the question is open. A wrong answer must lift the block, or
  // the menu would be dead.
  EXPECT_TRUE(Menu().IsTouchBlocked());
  gate.onFail();
  EXPECT_FALSE(Menu().IsTouchBlocked());

  Tap(button);
  gate.onSuccess();
  WaitUntil([this] { return world.ActiveScene() == "ForParents"; }, 2);
  Destroy(toolkit::SceneTransition::_instance().Object());
}

// Its start does nothing, and a check for the shelf shows the icon at once, whatever its argument.
// A change of isHidden to false therefore tells that the menu has asked for the icon again.
struct ShelfIcon : parents::ShelfCanvasController {  // whose catalogue is always there
  void OnStart() override {}
  Task<> CheckForShelf(bool) override {
    isHidden = false;
    co_return;
  }
};

TEST_F(MainMenuTest, TheShelfIconStepsAsideAtTheLowerEnd) {
  SceneObject& icon = MakeObject("icon", services_);
  auto& shelf = icon.Add<ShelfIcon>();
  shelf.shelfButtonRectTransform = icon.Add<Rectangle>();
  shelf.isHidden = false;
  OpenMenu();
  *parents::ShelfCanvasController::instance = shelf;  // in place of the menu's own
  auto& ground = *Page().GetScroll()->Object().Get<CustomPointerDown>();
  // The order matters, as each value meets the state left by the one before. The icon goes at
  // 0.04, is still away at 0.08 and is back at 0.11.
  for (const auto& [value, isHidden] : {std::pair{0.5f, false}, {0.04f, true}, {0.08f, true}, {0.11f, false}}) {
    ground.ScrollChange(value);
    EXPECT_EQ(shelf.isHidden, isHidden) << value;
  }
  ground.ScrollChange(0);
  EXPECT_TRUE(shelf.isHidden);
  // The icon is hidden when the page changes, so the change itself has to bring it back.
  Tap(Menu().TopRow()->GetPageButton(catalogue::PageType::Videos)->Object());
  Wait(1);
  EXPECT_FALSE(shelf.isHidden) << "the next page has room for it";
  // Scrolling up may only undo a hiding that scrolling down has caused; here the flag was set from
  // elsewhere.
  shelf.isHidden = true;  // for another reason: it stays so
  ground.ScrollChange(0.5f);
  EXPECT_TRUE(shelf.isHidden);
}

TEST_F(MainMenuTest, KnowsTabletsByTheirShape) {
  const struct {
    Vec2 screen;
    bool isTablet;
    // The shapes decide, not the number of pixels: 1920 by 1080 is about 1.78 and a phone, 2560 by
    // 1600 is 1.6 and a tablet.
    float spacing, side;  // of the tabs
  } cases[] = {{{2340, 1080}, false, 37.9f, 99},
               {{1920, 1080}, false, 19.3f, 63},
               {{2560, 1600}, true, 18.68f, -52},
               {{2048, 1536}, true, 18.68f, -52},
               {{1280, 1024}, true, 13.23f, -84}};
  for (const auto& c : cases) {
    // A world of its own for each case keeps the objects of one screen size away from the next.
    World other;
    other.draws = false;
    // The size is set before the row is made, because the row lays itself out for the screen it
    // finds.
    SetScreenSize(c.screen);
    EXPECT_EQ(MainMenuController::IsTablet(), c.isTablet);
    SceneObject& canvas = MakeObject("canvas");
    canvas.Add<Canvas>();
    const auto row = Copy(*LoadAsset<Template>("templates/TopRow"), canvas).Get<TopRowManager>();
    other.Step();
    other.Step();
    const auto buttons = row->Object().Child("buttons")->Get<engine::Row>();
    EXPECT_FLOAT_EQ(buttons->spacing, c.spacing);
    EXPECT_FLOAT_EQ(buttons->padding.right, c.side);
    // A page type without a tab of its own yields the videos' button instead of nothing.
    EXPECT_EQ(row->GetPageButton(catalogue::PageType::None), row->GetPageButton(catalogue::PageType::Videos));
    row->GetPageButton(catalogue::PageType::Games)->ClickAction();  // nobody has given it anything to do
  }
}

// ---- the season

const Template kWinter{"winter", "", Json::Parse(R"({"objects": [{"name": "season", "menu/ThematicContentHandler": {
  "ThematicContent": {"ThemeColor": "#336699", "EndGameRigs": ["a", "b", "c"],
                      "ThematicPopUpAddress": "templates/ThematicPopUp"}}}]})")};

// Follows a season from its arrival to the changed colours. The question about it has to wait for
// a finished page and for other popups, and its answer decides whether the menu is dressed up.
TEST_F(MainMenuTest, DressesUpForTheSeasonOnceThatIsWanted) {
  using namespace toolkit;
  *ThematicPopUp::s_shown = false;
  ThematicMode::DisableThematicMode();  // the answer to an earlier season
  SceneObject& season = Copy(kWinter);
  // A new season must ask again, so its arrival wipes out the refusal given just before.
  EXPECT_FALSE(ThematicMode::HasChoice());
  Destroy(Copy(kWinter));  // there is one for the whole run
  EXPECT_EQ((*ThematicContentHandler::Instance)->Object().Path(), season.Path());

  // Looks the background up each time, as its colour is compared before and after the answer.
  const auto background = [this] { return Get<Image>("background").colour; };
  Open("scenes/MainMenu");
  const Colour usual = background();
  const double start = world.Time();
  const auto offer = Copy(*LoadAsset<Template>("templates/LanguageOffer")).Get<LocalizationPopUpController>();
  offer->Show();  // one question after the other
  Wait(3);
  EXPECT_FALSE(*ThematicPopUp::Instance);
  const auto leave = *shell::QuitGamePopup::Instance;
  // The second popup opens before the first one closes, so there is no gap in which the season's
  // question could slip in.
  leave->ShowPopup();
  offer->OnPopUpClosedWithoutChoice();
  Wait(3);
  EXPECT_FALSE(*ThematicPopUp::Instance);
  leave->Close();
  WaitUntil([] { return static_cast<bool>(*ThematicPopUp::Instance); }, 5);
  EXPECT_GE(world.Time() - start, 0.5);
  EXPECT_FALSE(leave->IsPopupShowed());
  // The question appears only after all rows and cards are there, so it doesn't compete with the
  // building of the page.
  EXPECT_TRUE(Page().Built().IsOver());
  // The popup exists some time before it can be answered, hence a second wait before the tap.
  WaitUntil([] { return (*ThematicPopUp::Instance)->IsPopupShowed(); }, 5);
  Tap("ThematicPopUp/panel/accept");
  WaitUntil([&] { return background() != usual; }, 5);
  EXPECT_EQ(background(), season.Get<ThematicContentHandler>()->ThematicContent->ThemeColor);
  EXPECT_TRUE(ThematicMode::IsThematicModeEnabled());

  std::string rigs;
  // Four requests for three rigs show that they are handed out in order and begin again with the
  // first.
  for (int game = 0; game < 4; ++game) rigs += season.Get<ThematicContentHandler>()->GetFinalGameScreenRig();
  EXPECT_EQ(rigs, "abca");
  Wait(2);
  // The season outlives the scenes, so it is removed by hand and doesn't dress up the menus of
  // later tests.
  Destroy(season);
  Destroy(SceneTransition::_instance().Object());
}

TEST_F(MainMenuTest, GarlandsLightEvenAndOddBulbsInTurn) {
  SceneObject& garland = Copy({"garland", "", Json::Parse(R"({"objects": [
    {"name": "garland", "Canvas": {}, "menu/GarlandLightingController": {"lights": ["1", "2", "3"]}},
    {"name": "garland/1", "Image": {}}, {"name": "garland/2", "Image": {}}, {"name": "garland/3", "Image": {}}]})")});
  // One sign for each bulb: lit, dark, or a question mark for one caught while fading, which makes
  // the comparison fail.
  const auto lit = [&] {
    std::string lit;
    for (const auto& bulb : garland.Children())
      lit += bulb->Get<Image>()->colour.a > 0.99f ? '*' : bulb->Get<Image>()->colour.a < 0.01f ? '-' : '?';
    return lit;
  };
  // The three readings come after 0.6, 1.3 and 2 seconds, each in a different phase of the change
  // between the two groups.
  Wait(0.6f);
  EXPECT_EQ(lit(), "*-*");
  Wait(0.7f);
  EXPECT_EQ(lit(), "-*-");
  Wait(0.7f);
  EXPECT_EQ(lit(), "*-*");
  // Switching the garland off puts out all bulbs at once, without a frame in between.
  garland.SetActive(false);
  EXPECT_EQ(lit(), "---");
  Destroy(garland);
}

// What the app ships: each game of the menu has a scene and a cover.
TEST_F(MainMenuTest, ListsGamesThatCanBeOpened) {
  Destroy(Ref<Component>(*delivery::EpisodeBundleDownloadService::Instance));  // it would ask a server
  // Lets the removal take effect before the catalogue starts and could look for the service.
  Wait(0);
  services_->Add<catalogue::AppDataHandler>();
  Wait(0);
  // The loops below would pass without checking anything if the table were empty.
  ASSERT_FALSE(catalogue::GamesData::CategoriesData->empty());
  for (const catalogue::GamesCategory& row : *catalogue::GamesData::CategoriesData)
    for (const catalogue::GameData& game : row.games) {
      // Gives, for instance, "ants/2", which names the game in a failure and is also the end of
      // its cover's address.
      const std::string name = game.episode + "/" + std::to_string(game.gameIndex);
      SCOPED_TRACE(row.key + ": " + name);
      EXPECT_TRUE(catalogue::AppDataHandler::FindEpisode(game.episode));
      EXPECT_TRUE(HasContent("episodes/" + game.episode + "/game" + std::to_string(game.gameIndex) + "/scene.json"));
      EXPECT_TRUE(catalogue::IconAtAddress("Assets/Textures/interface24/icons/games-icons/" + name + ".png"));
    }
  for (const catalogue::EpisodeMeta& episode : *catalogue::AppDataHandler::EpisodeDatabase)  // parents see them all
    EXPECT_TRUE(
        catalogue::IconAtAddress("Assets/Textures/interface24/icons/episode-icons/" + episode.episodeName + ".png"))
        << episode.episodeName;
}

}  // namespace
