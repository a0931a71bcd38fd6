// The app's end of a store page that lies over the app, for systems that have such pages. The system answers by
// messages to the object "AppStoreHandler". Here there is no such page: nothing is shown, and the shelf opens the store
// itself.
#pragma once

#include <string>

#include "engine/world.h"

namespace parents {

class ReceiverAnswerFromAppStore : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  // The messages. What they say does not matter.
  void AppStoreClosed(std::string) { OnReceiveCallback(); }
  void SkShowStart(std::string) { OnSkShow(); }
  void SkDismissFinish(std::string) { OnSkHide(); }

  engine::Event<> OnReceiveCallback, OnSkShow, OnSkHide;
};

class AppStoreHandler {
 public:
  AppStoreHandler();
  ~AppStoreHandler() { Dispose(); }
  AppStoreHandler(const AppStoreHandler&) = delete;
  void Dispose();  // hears no more messages

  static bool CanShowStoreOverlay() { return false; }
  static void OpenAppInStore(long long appId, const std::string& campaignToken, const std::string& providerToken);

  engine::Event<> OnCloseAppStore;

 private:
  static inline engine::PerRun<engine::Ref<ReceiverAnswerFromAppStore>>
      _receiverAnswerFromAppStore;  // for all of these
  engine::Callback<> appStoreClosed_, skShowStart_, skDismissFinish_;
};

}  // namespace parents
