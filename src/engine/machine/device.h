// What exists only on a phone, or differs from one machine to the next. On a desktop the app gets what a desktop has;
// every call is also noted in the record, where tests and developers see what a phone would have been asked.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace engine {

enum class Network { None, Mobile, Local };  // no server is asked: one without a way to the internet counts too

// Read at the first use. Tests write other values into it.
struct DeviceFacts {
  // Set by the build: see build_facts.h.
  std::string appName;
  std::string appIdentifier;  // "org.example.app"
  std::string appVersion;     // "1.0.0"
  std::string appBuild;       // "1", counts up with every release
  std::string store;          // "android" or "amazon": the store this build is made for

  std::string languageTag;   // "pt-BR"
  std::string languageName;  // "Portuguese", "ChineseSimplified"; "Unknown" when it has none here
  std::string languageIso3;  // "por"
  std::string region;        // "BR", empty when the system names none
  std::string deviceId;      // the same in every run; tells nothing about the device or its owner
  int memoryMegabytes = 0;

  // Empty: the system is asked each time.
  std::optional<Network> network;
  std::optional<int> freeStorageMegabytes;

  std::vector<std::string> installedApps;  // other apps by identifier; a desktop has none
};
DeviceFacts& Device();
void SetDeviceLanguage(const std::string& tag);    // and the name, code and region that follow from it
std::string LanguageIso3(const std::string& tag);  // "deu" for "de-AT"; empty when it has none here

Network ReachableNetwork();
int FreeStorageMegabytes();  // where the data folder lies

// Links of the kinds http, https, mailto and market; others are refused with an error line.
bool OpenLink(const std::string& link);
// Told of each link for which this machine has no program. It may turn out some frames later.
void WhenNothingOpens(std::function<void(const std::string& link)> tell);
bool IsAppInstalled(const std::string& identifier);
bool LaunchApp(const std::string& identifier);  // false when there is nothing to launch
void OpenNotificationSettings();
void OpenAppSettings();

// One alert is shown at a time, the next waits for its turn. The answer comes in a later frame.
enum class AlertAnswer { Positive, Negative, Dismissed };
struct Alert {
  std::string title, message;
  std::string positive;  // the label of its button
  std::string negative;  // empty: one button only
  std::function<void(AlertAnswer)> whenAnswered;
};
void ShowAlert(Alert alert);
const Alert* ShownAlert();             // none when no alert is up
void AnswerAlert(AlertAnswer answer);  // what a finger on the alert does
void ForgetAlerts();                   // with their answers: who asked is gone

void KeepScreenOn(bool on);  // while a film plays nobody touches it; off: as the system's settings say

// Which ways round the screen may be held. A desktop's window has no way round.
struct Rotations {
  bool landscapeLeft = true, landscapeRight = true, portraitUpsideDown = false, portrait = true;
};
void AllowRotations(const Rotations& rotations);
const Rotations& AllowedRotations();

struct Notification {
  std::string channel, title, text, smallIcon, largeIcon;
  double secondsFromNow = 0;
  double repeatSeconds = 0;  // 0: once
};
void AskToNotify(std::function<void(bool allowed)> whenAnswered);
void AddNotificationChannel(const std::string& id, const std::string& name, const std::string& description);
void ScheduleNotification(const Notification& notification);
void CancelNotifications();  // those on display and those to come

// The store's own rating page over the app. What the person does there, nobody learns; `error` is empty when it opened.
void AskForReview(std::function<void(const std::string& error)> whenOpened);

// The analytics service. It takes nothing before it is ready.
struct AnalyticsValue {
  std::string name;
  std::variant<std::string, std::int64_t, double> value;
};
void StartAnalytics(std::function<void()> whenReady);
void CollectAnalytics(bool on);
void SetAnalyticsProperty(const std::string& name, const std::string& value);
void SendAnalytics(const std::string& event, const std::vector<AnalyticsValue>& values = {});

// Once a frame: gives the answers that have come.
void StepDevice();

// Lets links really open on this desktop. Off at first, so that no test opens a browser.
void LetDeviceAct(bool on);

struct DeviceCall {
  std::string kind;  // the function's name
  std::vector<std::string> arguments;
  friend bool operator==(const DeviceCall&, const DeviceCall&) = default;
};
const std::vector<DeviceCall>& DeviceRecord();  // the latest thousand
void ClearDeviceRecord();

}  // namespace engine
