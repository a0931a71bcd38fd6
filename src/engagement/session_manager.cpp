/*
 * Turns changes of the window's focus into sessions: a gain notes the start and tells the minutes
 * away, a loss stores the time and tells the minutes of use. The stored time also lets the next
 * run know how long the app was left. OnStart settles the first launch before the language, whose
 * setup is given that answer.
 */
#include "engagement/session_manager.h"

#include "engagement/clock.h"
#include "engine/machine/store.h"
#include "localization/localization_helper.h"

namespace engagement {

using namespace engine;

static const Registered<SessionManager> kSessionManager("engagement/SessionManager");

constexpr const char* kLostFocusTimeKey = "app-lost-focus-time";
constexpr const char* kTimeForm = "%m/%d/%Y %H:%M:%S";

// Takes the local date and time as if they were UTC: 14:00 here gives the number of 14:00 UTC.
static std::time_t LocalNow() {
  const std::time_t now = WholeSecondsNow();
  std::tm local{};
  localtime_r(&now, &local);
  return timegm(&local);
}

static std::string ConvertToString(std::time_t local) {
  std::tm parts{};
  // The number already holds the local time, so localtime_r would add the zone's offset a second
  // time.
  gmtime_r(&local, &parts);
  char text[64];
  return {text, std::strftime(text, sizeof(text), kTimeForm, &parts)};
}

std::optional<std::time_t> SessionManager::ConvertFromString(const std::string& dateTime) {
  std::tm parts{};
  const char* end = strptime(dateTime.c_str(), kTimeForm, &parts);
  // The end is null when the text does not fit, and points at the rest when something follows the
  // time.
  return end && !*end ? std::optional(timegm(&parts)) : std::nullopt;
}

void SessionManager::OnStart() {
  Survive(Object());
  DefineFirstLaunch();
  SetupAppLanguage();
  NoticeFirstFocus();
}

void SessionManager::DefineFirstLaunch() {
  *s_isFirstAppLaunch = !preferences::Has(s_firstLaunch);
  // From here on the key exists, so the answer for this run lives only in s_isFirstAppLaunch.
  if (*s_isFirstAppLaunch) preferences::SetInt(s_firstLaunch, 1);
}

void SessionManager::SetupAppLanguage() { localization::LocalizationHelper::SetupAppLanguage(IsFirstLaunch()); }

// The window had the focus before there was a scene to tell.
Task<> SessionManager::NoticeFirstFocus() {
  co_await NextFrame();
  // If the focus has been reported in the meantime, OnFocus drops this second call.
  if (World::Now().HasFocus()) OnFocus(true);
}

void SessionManager::OnFocus(bool focused) {
  // A repeated report stops here, so gains and losses take turns and a running session keeps its
  // start time.
  if (std::exchange(_isFocused, focused) == focused) return;
  focused ? ManageFocusGained() : ManageFocusLost();
}

void SessionManager::OnDestroyed() {
  // Closes a session that is still open; one that lost the focus before has already been stored.
  if (_isFocused) ManageFocusLost();
}

void SessionManager::ManageFocusGained() {
  const bool isFocusedBefore = preferences::Has(s_isLaunchedBeforePrefsKey);
  if (!isFocusedBefore) preferences::SetInt(s_isLaunchedBeforePrefsKey, 1);
  _sessionStartTime = LocalNow();
  // Without a readable earlier time the start stands in for it, which gives 0. Left at 13:00:00
  // and back at 14:30:59 is 5459 seconds, told as 90 minutes.
  const auto lost = isFocusedBefore ? ConvertFromString(preferences::Text(kLostFocusTimeKey)) : std::nullopt;
  (*OnApplicationFocusGain)(static_cast<int>((_sessionStartTime - lost.value_or(_sessionStartTime)) / 60));
}

void SessionManager::ManageFocusLost() {
  const std::time_t now = LocalNow();
  preferences::SetText(kLostFocusTimeKey, ConvertToString(now));
  (*OnApplicationFocusLost)(static_cast<int>((now - _sessionStartTime) / 60));
}

}  // namespace engagement
