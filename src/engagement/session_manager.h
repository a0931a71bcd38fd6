// Knows whether the app runs on this device for the first time, and measures how long it is used and left.
#pragma once

#include <ctime>
#include <optional>
#include <string>

#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace engagement {

class SessionManager : public engine::Component {
 public:
  // Told whole minutes: how long the app was away (0: unknown), and how long it was used.
  static inline engine::PerRun<engine::Event<int>> OnApplicationFocusGain, OnApplicationFocusLost;
  static bool IsFirstLaunch() { return *s_isFirstAppLaunch; }

  static constexpr const char *s_firstLaunch = "is_first_launch", *s_isLaunchedBeforePrefsKey = "is_launched_before";

  void OnStart() override;
  void OnFocus(bool focused) override;
  void OnDestroyed() override;

  // Seconds on the local clock, so that a change of the time zone counts. None when the text is no such time.
  static std::optional<std::time_t> ConvertFromString(const std::string& dateTime);  // "12/31/2024 23:59:59"

 private:
  void DefineFirstLaunch();
  void SetupAppLanguage();
  engine::Task<> NoticeFirstFocus();
  void ManageFocusGained();
  void ManageFocusLost();

  static inline engine::PerRun<bool> s_isFirstAppLaunch{false};
  std::time_t _sessionStartTime = 0;
  bool _isFocused = false;
};

}  // namespace engagement
