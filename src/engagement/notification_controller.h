// Reminds of the app when it has not been used for some days: once, and a few days later again and again. While the app
// is in front there is nothing to remind of.
#pragma once

#include <string>

#include "engine/scene/world.h"

namespace engagement {

class NotificationController : public engine::Component {
 public:
  struct TimerStruct {
    int days = 0, hours = 0, minutus = 0, seconds = 0;
    friend bool operator==(const TimerStruct&, const TimerStruct&) = default;
  };
  void OnStart() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override { ScheduleReminders(); }

  std::string appTitleTermKey;  // the term of the app's name
  TimerStruct firstNotificationTimer{.days = 3}, repeatNotificationTimer{.days = 4};

 private:
  static void RequestNotificationPermission();  // once for each install
  void ScheduleReminders() const;
  void ScheduleAndroidNotification(double secondsFromNow, double repeatSeconds, const std::string& message) const;
};

}  // namespace engagement
