#include "shell/escape_button.h"

#include "catalogue/game_scene_actions.h"
#include "catalogue/loading_screen_controller.h"
#include "catalogue/skip_pop_up.h"
#include "catalogue/story_page.h"
#include "catalogue/ui_buttons.h"
#include "catalogue/video_page.h"
#include "parents/parental_gate_math.h"
#include "shell/constants.h"
#include "shell/escape_button_click_handler.h"
#include "shell/quit_game_popup.h"
#include "shell/thematic_pop_up.h"

namespace shell {

using namespace engine;
using namespace catalogue;

static const Registered<EscapeButton> kEscapeButton("shell/EscapeButton");

void EscapeButton::OnStart() {
  if (*_instance) return Destroy(Object());
  *_instance = this;
  Survive(Object());
  EscapeButtonClickHandler::Subscribe({this, &EscapeButton::OnEscapeButtonClicked});
}

static bool IsPopupOpen() {
  const auto loadingScreen = *LoadingScreenController::Instance;
  const auto thematic = *ThematicPopUp::Instance;
  const auto gate = *parents::ParentalGateMath::instance;
  const auto quit = *QuitGamePopup::Instance;
  return (loadingScreen && loadingScreen->IsShown()) || (thematic && thematic->IsPopupShowed()) ||
         (gate && gate->isPopupShown) || (quit && quit->IsPopupShowed());
}

void EscapeButton::OnEscapeButtonClicked() {
  const std::string& scene = World::Now().ActiveScene();
  if (scene == Constants::s_shelfScene || scene == Constants::s_forParentsScene) return;  // they listen themselves
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
  if (IsPopupOpen()) return;
  if (const auto skip = *SkipPopUp::Instance; skip && skip->IsBusyOrShown()) return skip->OnEscapePressed();

  if (scene.find("Game") != std::string::npos) return GameSceneActions::OnEscapeButtonClicked();
  if (scene == Constants::s_mainMenu) {
    if (const auto quit = *QuitGamePopup::Instance) quit->ShowPopup();
  } else if (scene == Constants::s_videoPlayerScene) {
    if (const auto player = *VideoPageUIController::Instance) player->ActionOnHomeButtonPressed();
  } else if (scene == Constants::s_storyPlayerScene) {
    if (const auto player = *StoryPageUIController::Instance) player->ActionOnHomeButtonPressed();
  }
}

}  // namespace shell
