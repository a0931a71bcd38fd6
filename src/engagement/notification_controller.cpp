/*
 * Schedules two reminders each time the app is paused or quits, and takes them back when it comes
 * to the front. Both ways out lead through ScheduleReminders, which cancels first, so a quit that
 * follows a pause does not add a second pair.
 */
#include "engagement/notification_controller.h"

#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "localization/languages.h"

namespace engagement {

using namespace engine;
using localization::Languages::Translate;

constexpr const char *s_KeyToPermission = "REQUESTED", *kChannel = "channel_id";

// The 24.0 makes the whole sum a double, so many days can't overflow an int. Three days: 3 * 24 =
// 72 hours, 4320 minutes, 259200 seconds.
static double SecondsOf(const NotificationController::TimerStruct& timer) {
  return ((timer.days * 24.0 + timer.hours) * 60 + timer.minutus) * 60 + timer.seconds;
}

void NotificationController::OnStart() {
  Survive(Object());
  RequestNotificationPermission();
  AddNotificationChannel(kChannel, "Default Channel", "Generic notifications");
  CancelNotifications();  // those of the last run
}

void NotificationController::RequestNotificationPermission() {
  if (preferences::Int(s_KeyToPermission) == 1) return;
  // Noted whatever the answer is, so a refusal is not followed by the same question at the next
  // start.
  AskToNotify([](bool) { preferences::SetInt(s_KeyToPermission, 1); });
}

void NotificationController::OnPause(bool isPaused) { isPaused ? ScheduleReminders() : CancelNotifications(); }

void NotificationController::ScheduleReminders() const {
  CancelNotifications();  // the app may end while it is in the background
  // With the default timers one comes after 3 days, the other after 3 + 4 = 7 days and then every
  // 4 days.
  const double first = SecondsOf(firstNotificationTimer), repeat = SecondsOf(repeatNotificationTimer);
  ScheduleAndroidNotification(first, 0, Translate("instant-message"));
  ScheduleAndroidNotification(first + repeat, repeat, Translate("later-message"));
}

void NotificationController::ScheduleAndroidNotification(double secondsFromNow, double repeatSeconds,
                                                         const std::string& message) const {
  ScheduleNotification({.channel = kChannel,
                        .title = Translate(appTitleTermKey),
                        .text = message,
                        .smallIcon = "icon_grey",
                        .largeIcon = "icon_large",
                        .secondsFromNow = secondsFromNow,
                        .repeatSeconds = repeatSeconds});
}

}  // namespace engagement
