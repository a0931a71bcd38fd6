// The app's end of a store page that lies over the app, for systems that have such pages. The system answers by
// messages to the object "AppStoreHandler". Here there is no such page: nothing is shown, and the shelf opens the store
// itself.
//
// Instead of this the app uses parents/shelf_scene.h.
#pragma once

#include <string>

#include "engine/machine/device.h"
#include "engine/scene/tweens.h"
#include "engine/scene/world.h"
#include "workshop/rects_position_saver.h"

namespace workshop {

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
  static void ShowStoreOverlay(const std::string&, const std::string&, const std::string&) {}
  static void DismissStoreOverlay() {}
  static void OpenAppInStore(long long appId, const std::string& campaignToken, const std::string& providerToken);
  static bool OverlayIsActive() { return false; }

  // For pages that stand upright: notes how the interface lies, and turns the screen. When the page closes all is as
  // before.
  engine::Tween SetPortraitModeAsync();

  engine::Event<> OnOpenAppStore, OnCloseAppStore;

 private:
  static inline engine::PerRun<engine::Ref<ReceiverAnswerFromAppStore>>
      _receiverAnswerFromAppStore;  // for all of these
  void AppStoreClosed();
  void Close();

  RectsPositionSaver _rectsPositionSaver;
  bool _rotateScreen = false;  // back, when the page closes
  engine::Rotations rotationsBefore_;
  engine::Tween steps_;  // under way; nobody hears of them any more when this is gone
  engine::Callback<> appStoreClosed_, skShowStart_, skDismissFinish_;
};

}  // namespace workshop
