#include "shell/quit_game_popup.h"

namespace shell {

using namespace engine;

static const Registered<QuitGamePopup> kQuitGamePopup("shell/QuitGamePopup");

QuitGamePopup::QuitGamePopup() {
  _hiddenPosition = -2000;
  _blackOutFade = 0.5f;
}

void QuitGamePopup::Fields(FieldList& f) {
  toolkit::ModalPanel::Fields(f);
  f.Does("OnAcceptClick", &QuitGamePopup::OnAcceptClick);
}

void QuitGamePopup::OnCreated() {
  toolkit::ModalPanel::OnCreated();
  if (!*Instance) *Instance = this;
}

}  // namespace shell
