// From the start of the app into a game and back, as a child does it.
#include "catalogue/games_data.h"
#include "menu/main_menu_controller.h"
#include "menu/thematic_content.h"
#include "menu/thematic_pop_up.h"
#include "menu/ui_buttons.h"
#include "whole_app.h"

using namespace engine;
using namespace catalogue;
using namespace menu;

class WayThroughTheApp : public WholeApp {
};

TEST_F(WayThroughTheApp, LeadsIntoAGameAndBack) {
  Open("scenes/IntroScene");
  WaitForMenu();
  Picture("menu");
  const Ref<MenuItem> card = (*PageController::ActivePage)->GetCategory("games_popular")->Items().front();
  const std::string key = card->ItemKey();
  Tap(card->Object());
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
  Wait(3);
  Picture("game");
  (*UIButtons::Instance)->ClickLeft();
  WaitForMenu();
  Picture("menu-again");
  EXPECT_EQ(*MainMenuController::s_currentPage, PageType::Games);
}

TEST_F(WayThroughTheApp, DressesUpForTheSeason) {
  using menu::ThematicPopUp;
  *ThematicPopUp::s_shown = false;
  Open("scenes/IntroScene");
  WaitForMenu();
  const Colour usual = Get<Image>("background").colour;
  WaitUntil([] { return *ThematicPopUp::Instance && (*ThematicPopUp::Instance)->IsPopupShowed(); });
  Wait(1);
  Picture("season-asks");
  Tap("WinterPopUp/panel/accept");
  Wait(1);
  WaitForMenu();
  Picture("season");
  EXPECT_EQ(Get<Image>("background").colour, Season()->ThemeColor);
  EXPECT_NE(usual, Season()->ThemeColor);
  EXPECT_TRUE(Exists("garland"));
  // Or the next start would ask again.
  EXPECT_TRUE(ThematicPopUp::IsPopUpHasBeenShownAtLeastOnce(Season()->ThematicPopUpKey));
}
