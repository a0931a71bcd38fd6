#include "menu/end_screens/skip_pop_up.h"

#include <cmath>

#include "engine/scene/camera.h"
#include "menu/ui_buttons.h"
#include "toolkit/scene/persistent_singleton.h"

namespace menu {

using namespace engine;

static const Registered<SkipPopUp> kSkipPopUp("menu/SkipPopUp");

constexpr float kWideScreen = 178, kScaleOnNarrowScreens = 0.69f;  // width to height, in hundredths

SkipPopUp::SkipPopUp() {
  shownPosition = 7.9f;
  _blackOutFade = 0.5f;
}

void SkipPopUp::Fields(FieldList& f) {
  ModalPanel::Fields(f);
  f.Does("OnAcceptButtonClicked", &SkipPopUp::OnAcceptButtonClicked);
  f.Does("OnDeclineButtonClicked", &SkipPopUp::OnDeclineButtonClicked);
}

void SkipPopUp::OnCreated() {
  if (!toolkit::StaysForTheRun(*this, Instance)) return;
  ModalPanel::OnCreated();
}

void SkipPopUp::OnStart() {
  const Vec2 screen = ScreenSize();
  if (std::nearbyint(screen.x / screen.y * 100) >= kWideScreen) return;
  panel->Object().SetScale(kScaleOnNarrowScreens);
  shownPosition = 0;
}

void SkipPopUp::ShowPopup(Callback<> onAccept, Callback<> onDecline) {
  _onAcceptButtonAction = std::move(onAccept);
  _onDeclineButtonAction = std::move(onDecline);
  ModalPanel::ShowPopup();
}

void SkipPopUp::GiveUp() {
  if (!IsBusyOrShown()) return;
  BlockTouches(true);
  TogglePopup(false);
}

void SkipPopUp::Answer(Callback<> action) {
  if (touchBlocked) return;
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
  GiveUp();
  action();
}

}  // namespace menu
