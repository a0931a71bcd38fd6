// Ten wild fingers and the back key roam through the whole app: menus, pop-ups, games. Nothing may break, and
// afterwards a calm child still finds into a game.
#include "engine/machine/device.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "menu/main_menu_controller.h"
#include "menu/thematic_pop_up.h"
#include "shell/quit_game_popup.h"
#include "whole_app.h"
#include "wild_hands.h"

using namespace engine;
using namespace catalogue;
using namespace menu;

namespace {

// 2700 frames, which are 45 seconds at 60 frames a second.
constexpr int kWildFrames = 45 * 60;

class WildFingersInTheApp : public WholeApp, public testing::WithParamInterface<int> {
 protected:
  // The scene's name alone is not enough: a pop-up or the loading screen may lie over the menu and
  // would swallow the next tap.
  static bool IsInMenu() {
    // A pop-up that does not exist counts as not asking.
    const auto isAsked = [](const auto& question) { return question && question->IsPopupShowed(); };
    const auto loading = *LoadingScreenController::Instance;  // then something is about to open
    return World::Now().ActiveScene() == "MainMenu" && !isAsked(*shell::QuitGamePopup::Instance) &&
           !isAsked(*menu::ThematicPopUp::Instance) && !(loading && loading->IsShown());
  }
  // Some lie under the row of tabs.
  static Ref<MenuItem> CardInReach() {
    // Casts a ray at the middle of each card and takes the first card that is itself the frontmost
    // hit. Cards off the screen or covered by something else are passed over; null means that none
    // can be tapped.
    for (const Ref<MenuItem>& card : (*PageController::ActivePage)->Object().GetBelow<MenuItem>()) {
      const Vec2 middle = card->Object().Get<Rectangle>()->ToScreen({});
      const auto found = EventSystem::Current()->Raycast(middle);
      if (Box{{}, ScreenSize()}.Contains(middle) && !found.empty() && found.front() == Ref(card->Object())) return card;
    }
    return nullptr;
  }
};

TEST_P(WildFingersInTheApp, LeaveItAsGoodAsNew) {
  Open("scenes/IntroScene");
  WildHands hands(static_cast<unsigned>(GetParam()));
  // Stops at the first failure, so the state that caused it is not buried under more scribbling.
  for (int frame = 0; frame < kWildFrames && !HasFailure(); ++frame) {
    hands.Scribble();
    // Roughly one frame in 400, so about seven presses in a run.
    if (hands.Any(0, 400) == 0) PressBack();
    if (ShownAlert() && hands.Any(0, 30) == 0) AnswerAlert(static_cast<AlertAnswer>(hands.Any(0, 2)));
  }
  // Fingers that are still down would otherwise disturb the calm taps below.
  Input::Now().CancelAll();
  Wait(3);
  while (ShownAlert()) AnswerAlert(AlertAnswer::Positive), Wait(3);

  // Back leaves a game or closes a pop-up, but in the bare menu it opens the quit question. So the
  // state is checked before each press, and the three seconds let the last one take effect.
  for (int tries = 0; tries < 20 && !IsInMenu(); ++tries) PressBack(), Wait(3);
  ASSERT_TRUE(IsInMenu()) << world.ActiveScene();
  Tap("buttons/games");
  Wait(3);
  const Ref<MenuItem> card = CardInReach();
  ASSERT_TRUE(card);
  Tap(card->Object());
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
}

// The end of the range is excluded, so the seeds are 1 to 4. The seed is the test's parameter,
// which tells which run failed.
INSTANTIATE_TEST_SUITE_P(Seeds, WildFingersInTheApp, testing::Range(1, 5));

}  // namespace
