// The app's bridge to the device's own system: its language, its settings pages, links and other apps. On a desktop the
// engine's stand-in answers; the record in engine/machine/device.h shows what a phone would have been asked.
#pragma once

#include <string>

namespace toolkit::MyNativeBindings {

std::string GetPrefferedLanguage();  // "pt-BR"
std::string _getPreferenceLanguageString();
std::string GetLocationCode();  // the region: "BR"

// As the app's build wrote it into the content; empty when it wrote none. Throws when the file is missing.
std::string GetBuildCode();
std::string GetBuildNumber();

void OpenURL(const std::string& url);                // a web page, a mail or a store page; other links are refused
bool CanOpenApplication(const std::string& bundle);  // is that app installed?

int GetAndroidApiLevel();
int getSDKInt();
int GetVersionCode(const std::string& code);  // "O" -> 26; throws for a release that it does not know

void OpenNotificationIntent();  // the app's page in the system's notification settings
void openSettingIntent();       // the app's details in the system's settings

}  // namespace toolkit::MyNativeBindings
