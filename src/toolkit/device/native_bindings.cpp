/*
 * Answers questions about the device and opens system pages, mostly by forwarding to the engine.
 * Several names lead to one answer, so a change to GetBuildCode or GetAndroidApiLevel also reaches
 * GetBuildNumber or getSDKInt. The build code comes from a content file that is kept after its
 * first successful read.
 */
#include "toolkit/device/native_bindings.h"

#include <map>
#include <stdexcept>

#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/scene/world.h"

namespace toolkit::MyNativeBindings {
namespace {

constexpr int kApiLevel = 34;  // what the stand-in answers: as a present-day phone
// Inclusive: level 25 still gets the app's details page, 26 the notification page.
constexpr int kLastLevelWithoutNotificationPage = 25;

}  // namespace

std::string GetPrefferedLanguage() { return _getPreferenceLanguageString(); }
std::string _getPreferenceLanguageString() { return engine::Device().languageTag; }
std::string GetLocationCode() { return engine::Device().region; }

std::string GetBuildNumber() { return GetBuildCode(); }
std::string GetBuildCode() {
  static engine::PerRun<engine::Json> config;  // every address asks for it
  // If the read throws, nothing is stored and the next call tries again.
  if (config->IsNull()) *config = engine::ReadContentAsJson("android-runtime-config.json");
  const engine::Json& code = (*config)["appVersionCode"];
  // The code may be stored as text or as a number: both "120" and 120 come back as the text 120.
  return code.IsNull() ? "" : code.IsText() ? code.Text() : code.Write();
}

void OpenURL(const std::string& url) { engine::OpenLink(url); }
bool CanOpenApplication(const std::string& bundle) { return engine::IsAppInstalled(bundle); }

int GetAndroidApiLevel() { return kApiLevel; }
int getSDKInt() { return GetAndroidApiLevel(); }

int GetVersionCode(const std::string& code) {
  static const std::map<std::string, int> kReleases = {{"LOLLIPOP", 21}, {"LOLLIPOP_MR1", 22},
                                                       {"M", 23},        {"N", 24},
                                                       {"N_MR1", 25},    {"O", 26},
                                                       {"O_MR1", 27},    {"P", 28},
                                                       {"Q", 29},        {"R", 30},
                                                       {"S", 31},        {"S_V2", 32},
                                                       {"TIRAMISU", 33}, {"UPSIDE_DOWN_CAKE", 34}};
  const auto found = kReleases.find(code);
  // An unknown name throws instead of yielding a level such as 0, which would pass for a very old
  // release in a comparison.
  if (found == kReleases.end()) throw std::invalid_argument("there is no release " + code);
  return found->second;
}

void OpenNotificationIntent() {
  // Goes by the fixed level above: 34 is more than 25, so the notification page is opened.
  if (getSDKInt() > kLastLevelWithoutNotificationPage) engine::OpenNotificationSettings();
  else openSettingIntent();
}
void openSettingIntent() { engine::OpenAppSettings(); }

}  // namespace toolkit::MyNativeBindings
