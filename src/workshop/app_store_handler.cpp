/*
 * Joins the system's messages about a store page to the handlers that wait for them. One receiver
 * object, shared by all handlers and kept across scenes, gets the messages and raises events; each
 * handler adds its callbacks on construction and removes them in Dispose. SetPortraitModeAsync
 * turns the screen before it announces the page, and AppStoreClosed turns it back before it
 * announces the end.
 */
#include "workshop/app_store_handler.h"

#include "engine/base/log.h"

namespace workshop {

using namespace engine;

static const Registered<ReceiverAnswerFromAppStore> kReceiver("workshop/ReceiverAnswerFromAppStore");

void ReceiverAnswerFromAppStore::Fields(FieldList& f) {
  f.Does("AppStoreClosed", &ReceiverAnswerFromAppStore::AppStoreClosed);
  f.Does("SkShowStart", &ReceiverAnswerFromAppStore::SkShowStart);
  f.Does("SkDismissFinish", &ReceiverAnswerFromAppStore::SkDismissFinish);
}

AppStoreHandler::AppStoreHandler()
    : appStoreClosed_(nullptr, [this] { AppStoreClosed(); }),
      skShowStart_(nullptr, [] { Log("[AppStoreHandler] Appstore SKShowStart"); }),
      skDismissFinish_(nullptr, [] { Log("[AppStoreHandler] Appstore SKDismissFinish"); }) {
  Ref<ReceiverAnswerFromAppStore>& receiver = *_receiverAnswerFromAppStore;
  // The first handler of a run makes the receiver, and later ones find it. The object's name is
  // the address to which the messages go, so it must not change.
  if (!receiver) {
    receiver = MakeObject("AppStoreHandler").Add<ReceiverAnswerFromAppStore>();
    Survive(receiver->Object());
  }
  receiver->OnReceiveCallback.Add(appStoreClosed_);
  receiver->OnSkShow.Add(skShowStart_);
  receiver->OnSkHide.Add(skDismissFinish_);
}

constexpr float kDelay = 0.1f;  // seconds in which a turned screen settles

Tween AppStoreHandler::SetPortraitModeAsync() {
  const Running nobody(nullptr);  // whoever asks may leave its scene
  _rotateScreen = true;
  // Rotations and rects are noted before the turn, since the turn changes both. AppStoreClosed
  // needs them to put things back.
  rotationsBefore_ = AllowedRotations();
  _rectsPositionSaver.SaveProperties();
  // OnOpenAppStore comes after both pauses, about 0.2 seconds after the call, when the screen is
  // upright and settled.
  return steps_ = Sequence()
                      .Pause(kDelay)
                      .Call([] { AllowRotations({.landscapeLeft = false, .landscapeRight = false}); })
                      .Pause(kDelay)
                      .Call([this] {
                        Log("[AppStoreHandler] OnOpenAppStore is invoked");
                        OnOpenAppStore();
                      });
}

void AppStoreHandler::AppStoreClosed() {
  // Without a turn there is nothing to put back, and the close is announced at once. The exchange
  // clears the flag, so a repeated message does not turn the screen again.
  if (!std::exchange(_rotateScreen, false)) return Close();
  const Running nobody(nullptr);
  // The page may close before the opening steps are through. Left running, they could still turn
  // the screen or announce an opening after the close.
  steps_.Kill();
  AllowRotations(rotationsBefore_);
  // The rects go back only after the screen has had time to turn; listeners hear of the close last
  // and find the old layout.
  steps_ = Sequence().Pause(kDelay).Call([this] {
    _rectsPositionSaver.RevertRects();
    Close();
  });
}

void AppStoreHandler::Close() {
  OnCloseAppStore();
  Log("[AppStoreHandler] Appstore closed.");
}

void AppStoreHandler::Dispose() {
  // The steps hold a pointer to this handler, so they must end before it does.
  steps_.Kill();
  // At the end of a run the world may be gone before the handler, and the receiver with it.
  // Otherwise the receiver stays, as other handlers may still use it.
  const auto receiver = World::Exists() ? *_receiverAnswerFromAppStore : nullptr;
  if (!receiver) return;
  receiver->OnReceiveCallback.Remove(appStoreClosed_);
  receiver->OnSkShow.Remove(skShowStart_);
  receiver->OnSkHide.Remove(skDismissFinish_);
}

void AppStoreHandler::OpenAppInStore(long long appId, const std::string& campaignToken,
                                     const std::string& providerToken) {
  Log("--- OpenAppInStore --- appId: " + std::to_string(appId) + "\nCampaign Token: " + campaignToken +
      "\nProvider Token: " + providerToken);
}

}  // namespace workshop
