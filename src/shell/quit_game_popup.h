#pragma once

#include "engine/run.h"
#include "toolkit/screen/modal_panel.h"

namespace shell {

// Asks in the main menu whether to leave the app. The template is "templates/QuitGame".
class QuitGamePopup : public toolkit::ModalPanel {
 public:
  static inline engine::PerRun<engine::Ref<QuitGamePopup>> Instance;  // the first one, as long as its scene is there
  static inline engine::PerRun<engine::Callback<>> OnAcceptClickHandler{engine::Callback<>(nullptr, &engine::Quit)};

  QuitGamePopup();
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnAcceptClick() { (*OnAcceptClickHandler)(); }
};

}  // namespace shell
