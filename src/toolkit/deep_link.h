// A link that opened the app may ask for the main page: "app://open?main".
#pragma once

#include <string>

#include "engine/scene.h"
#include "engine/tasks.h"
#include "engine/world.h"

namespace toolkit {

class ProcessDeepLinkMngr : public engine::Component {
 public:
  // The main menu then opens at its popular games, and clears this.
  static inline engine::PerRun<bool> s_isDeeplinkActivated{false};

  void Fields(engine::FieldList& f) override;
  void OnDeepLinkActivated(std::string url);
  engine::Routine DelayCall(std::string url);
};

}  // namespace toolkit
