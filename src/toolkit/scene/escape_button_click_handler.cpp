#include "toolkit/scene/escape_button_click_handler.h"

#include "engine/machine/device.h"
#include "engine/screen/input.h"
#include "toolkit/scene/persistent_singleton.h"
#include "toolkit/scene/scene_transition.h"

namespace toolkit {

using namespace engine;

static const Registered<EscapeButtonClickHandler> kEscapeButtonClickHandler("toolkit/EscapeButtonClickHandler");

void EscapeButtonClickHandler::OnCreated() { StaysForTheRun(*this, _instance); }

void EscapeButtonClickHandler::OnUpdate() {
  _frameCounter += FrameSeconds();
  if (!Input::Now().WentDown(Key::Back) || !EventSystem::Current() || _frameCounter <= FrameDelta) return;
  if (SceneTransition::IsRunning()) return;  // or a second press would leave for the next scene twice
  if (ShownAlert()) return;                  // that one it dismisses, and nothing behind it
  _frameCounter = 0;
  (*OnBackButtonClicked)();
}

}  // namespace toolkit
