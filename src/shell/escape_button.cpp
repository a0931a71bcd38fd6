#include "shell/escape_button.h"

#include <algorithm>

#include "menu/end_screens/game_scene_actions.h"
#include "menu/loading_screen_controller.h"
#include "menu/localization_pop_up.h"
#include "menu/players/story_page.h"
#include "menu/players/video_page.h"
#include "menu/ui_buttons.h"
#include "parents/parental_gate_math.h"
#include "shell/quit_game_popup.h"
#include "toolkit/scene/constants.h"
#include "toolkit/scene/escape_button_click_handler.h"
#include "toolkit/scene/persistent_singleton.h"

namespace shell {

using namespace engine;
using namespace menu;

static const Registered<EscapeButton> kEscapeButton("shell/EscapeButton");

void EscapeButton::OnStart() {
  if (!toolkit::StaysForTheRun(*this, _instance)) return;
  toolkit::EscapeButtonClickHandler::Subscribe({this, &EscapeButton::OnEscapeButtonClicked});
}

// Whether something is asked or about to open: one question at a time. The language offer closes by itself, and the
// question whether to leave comes all the same.
static bool IsPopupOpen() {
  const auto loadingScreen = *LoadingScreenController::Instance;
  const auto gate = *parents::ParentalGateMath::instance;
  const auto isOffer = [](const Ref<toolkit::ModalPanel>& panel) {
    return !panel->IsAnimating() && dynamic_cast<const LocalizationPopUpView*>(panel.Get());
  };
  return (loadingScreen && loadingScreen->IsShown()) || (gate && gate->isPopupShown) ||
         !std::ranges::all_of(toolkit::ModalPanel::Asking(), isOffer);
}

void EscapeButton::OnEscapeButtonClicked() {
  const std::string& scene = World::Now().ActiveScene();
  if (scene == toolkit::Constants::s_shelfScene || scene == toolkit::Constants::s_forParentsScene)
    return;  // they listen themselves
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
  if (IsPopupOpen()) return;

  if (scene.find("Game") != std::string::npos) return GameSceneActions::OnEscapeButtonClicked();
  if (scene == toolkit::Constants::s_mainMenu) {
    if (const auto quit = *QuitGamePopup::Instance) quit->ShowPopup();
  } else if (scene == toolkit::Constants::s_videoPlayerScene) {
    if (const auto player = *VideoPageUIController::Instance) player->ActionOnHomeButtonPressed();
  } else if (scene == toolkit::Constants::s_storyPlayerScene) {
    if (const auto player = *StoryPageUIController::Instance) player->ActionOnHomeButtonPressed();
  }
}

}  // namespace shell
