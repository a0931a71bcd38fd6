// A link that opened the app may ask for the main page: "app://open?main".
//
//   ProcessDeepLinkMngr::LinkOpened(url);      // from the system, at any moment
#pragma once

#include <string>

#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace toolkit {

class ProcessDeepLinkMngr : public engine::Component {
 public:
  // The main menu then opens at its popular games, and clears this.
  static inline engine::PerRun<bool> s_isDeeplinkActivated{false};

  static void LinkOpened(const std::string& url);  // waits while there is no such component yet

  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnDeepLinkActivated(std::string url);
  engine::Routine DelayCall(std::string url);

 private:
  static inline engine::PerRun<engine::Ref<ProcessDeepLinkMngr>> instance_;
  static inline engine::PerRun<std::string> waitingLink_;
};

}  // namespace toolkit
