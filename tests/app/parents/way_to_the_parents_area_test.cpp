// From the menu through the gate to the settings, and back in another language.
#include "app/whole_app.h"
#include "localization/languages.h"
#include "localization/languages_selector.h"
#include "menu/main_menu_controller.h"
#include "parents/parental_gate_math.h"

namespace parents {
namespace {

using namespace engine;
using menu::MainMenuController;

class WayToTheParentsArea : public WholeApp {
 protected:
  // ASSERT_TRUE only leaves this helper, not the test that calls it: after a failure here the test
  // still goes on.
  void AskToEnter() {
    Tap((*MainMenuController::Instance)->TopRow()->GetParentsButton()->Object());
    Wait(0.8f);
    ASSERT_TRUE((*ParentalGateMath::instance)->isPopupShown);
  }
};

TEST_F(WayToTheParentsArea, LeadsThroughTheGateAndBackInAnotherLanguage) {
  Open("scenes/IntroScene");
  WaitForMenu();
  // This finger stays down on a game while a second one opens the gate, and is lifted only when
  // the gate is up.
  const int thumb = Press((*menu::PageController::ActivePage)->GetCategory("games_popular")->Items().front()->Object());
  AskToEnter();
  Lift(thumb);  // no game opens behind the gate
  Wait(1);
  Picture("gate");
  Tap("popup/close");
  Wait(1);
  EXPECT_EQ(world.ActiveScene(), "MainMenu");

  AskToEnter();
  TypeAnswer();
  WaitUntil([this] { return world.ActiveScene() == "ForParents"; });
  Wait(1);
  Picture("settings");
  // The choice is made on the settings page but checked only after the way back, so it has to
  // outlast the change of scene.
  for (const auto& button : Object("Settings/parts/languages/list").GetBelow<localization::LanguageButton>())
    if (button->Language == "German") button->_button->Click();
  Tap("menu/back-row/holder/back/button");
  WaitForMenu();
  EXPECT_EQ(localization::Languages::Current().code, "de");
  Picture("menu");
}

}  // namespace
}  // namespace parents
