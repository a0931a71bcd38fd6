#include "toolkit/storage/thematic_mode.h"

#include "toolkit/storage/app_preferences.h"

namespace toolkit::ThematicMode {

using namespace toolkit;

int GetCachedChoice() {
  return AppPreferences::GetInt(AppSection::Core, AppStorageKey::ThematicMode, s_noChoiceSelected);
}
bool IsThematicModeEnabled() { return GetCachedChoice() == s_themeEnabled; }
bool HasChoice() { return GetCachedChoice() != s_noChoiceSelected; }

static void Store(int choice) {
  if (choice != GetCachedChoice()) AppPreferences::SetInt(AppSection::Core, AppStorageKey::ThematicMode, choice);
}
void SaveChoice(bool enabled) { Store(enabled ? s_themeEnabled : s_themeDeclined); }
void DeleteChoice() { Store(s_noChoiceSelected); }

}  // namespace toolkit::ThematicMode
