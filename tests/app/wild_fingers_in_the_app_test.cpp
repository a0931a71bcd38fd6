// Ten wild fingers and the back key roam through the whole app: menus, pop-ups, games. Nothing may break, and
// afterwards a calm child still finds into a game.
#include <random>

#include "engine/machine/device.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "menu/main_menu_controller.h"
#include "menu/thematic_pop_up.h"
#include "shell/quit_game_popup.h"
#include "whole_app.h"

using namespace engine;
using namespace catalogue;
using namespace menu;

namespace {

constexpr int kWildFrames = 45 * 60;

class WildFingersInTheApp : public WholeApp, public testing::WithParamInterface<int> {
 protected:
  int Any(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }
  Vec2 AnyPlace() { return ScreenSize() * Vec2{Any(0, 1000) / 1000.0f, Any(0, 1000) / 1000.0f}; }

  void Scribble() {
    Input& input = Input::Now();
    switch (Any(0, 9)) {
      case 0:
      case 1: input.PutDown(AnyPlace()); break;
      case 2:
      case 3:
      case 4: input.Lift(Any(0, 9)); break;
      case 5:
        if (Any(0, 50) == 0) input.CancelAll();
        break;
      case 6:
        if (Any(0, 100) == 0) world.TellPause(true), world.TellPause(false);
        break;
      case 7:
        if (Any(0, 40) == 0) GoBack();
        break;
      default: input.MoveTo(Any(0, 9), AnyPlace());
    }
    if (ShownAlert() && Any(0, 30) == 0) AnswerAlert(static_cast<AlertAnswer>(Any(0, 2)));
    world.Step();
  }
  void GoBack() { Input::Now().Press(Key::Back), world.Step(), Input::Now().Release(Key::Back); }

  static bool IsInMenu() {
    const auto isAsked = [](const auto& question) { return question && question->IsPopupShowed(); };
    const auto loading = *LoadingScreenController::Instance;  // then something is about to open
    return World::Now().ActiveScene() == "MainMenu" && !isAsked(*shell::QuitGamePopup::Instance) &&
           !isAsked(*menu::ThematicPopUp::Instance) && !(loading && loading->IsShown());
  }
  // Some lie under the row of tabs.
  static Ref<MenuItem> CardInReach() {
    for (const Ref<MenuItem>& card : (*PageController::ActivePage)->Object().GetBelow<MenuItem>()) {
      const Vec2 middle = card->Object().Get<Rectangle>()->ToScreen({});
      const auto found = EventSystem::Current()->Raycast(middle);
      if (Box{{}, ScreenSize()}.Contains(middle) && !found.empty() && found.front() == Ref(card->Object())) return card;
    }
    return nullptr;
  }

 private:
  std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

TEST_P(WildFingersInTheApp, LeaveItAsGoodAsNew) {
  Open("scenes/IntroScene");
  for (int frame = 0; frame < kWildFrames && !HasFailure(); ++frame) Scribble();
  Input::Now().CancelAll();
  Wait(3);
  while (ShownAlert()) AnswerAlert(AlertAnswer::Positive), Wait(3);

  for (int tries = 0; tries < 20 && !IsInMenu(); ++tries) GoBack(), Wait(3);
  ASSERT_TRUE(IsInMenu()) << world.ActiveScene();
  Tap("buttons/games");
  Wait(3);
  const Ref<MenuItem> card = CardInReach();
  ASSERT_TRUE(card);
  Tap(card->Object());
  WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
}

INSTANTIATE_TEST_SUITE_P(Seeds, WildFingersInTheApp, testing::Range(1, 5));

}  // namespace
