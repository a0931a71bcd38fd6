#pragma once

#include "engine/scene/world.h"

namespace shell {

// Decides what the back key means: nothing while a pop-up is open, home from a player or a game, and in the main menu
// the question whether to leave the app. One for the whole run.
class EscapeButton : public engine::Component {
 public:
  void OnStart() override;
  void OnEscapeButtonClicked();

 private:
  static inline engine::PerRun<engine::Ref<EscapeButton>> _instance;
};

}  // namespace shell
