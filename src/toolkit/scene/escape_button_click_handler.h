// The back key, as one event for the whole app. It is passed on at most every 0.6 s, and neither while fingers are
// blocked by a switched-off event system, nor while the scene changes or an alert is up.
//
//   EscapeButtonClickHandler::Subscribe({this, &Panel::Close});
#pragma once

#include "engine/scene/scene.h"
#include "engine/scene/world.h"

namespace toolkit {

class EscapeButtonClickHandler : public engine::Component {
 public:
  static constexpr float FrameDelta = 0.6f;  // seconds
  static inline engine::PerRun<engine::Event<>> OnBackButtonClicked;
  static void Subscribe(engine::Callback<> callback) { OnBackButtonClicked->Add(std::move(callback)); }
  static void Unsubscribe(const engine::Callback<>& callback) { OnBackButtonClicked->Remove(callback); }

  void OnCreated() override;  // the first one stays for the run, a later one's object goes
  void OnUpdate() override;

 private:
  static inline engine::PerRun<engine::Ref<EscapeButtonClickHandler>> _instance;
  float _frameCounter = 0;  // seconds since the last press that was passed on
};

}  // namespace toolkit
