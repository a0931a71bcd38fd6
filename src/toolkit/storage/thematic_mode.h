// Whether the main menu is dressed for the season. Asked once each season, and parents can change it later. The stored
// value is the only copy: whoever writes it changes what is read next.
#pragma once

namespace toolkit::ThematicMode {

inline constexpr int s_noChoiceSelected = -1, s_themeDeclined = 0, s_themeEnabled = 1;

int GetCachedChoice();  // one of these
bool IsThematicModeEnabled();
bool HasChoice();

void SaveChoice(bool enabled);
inline void EnableThematicMode() { SaveChoice(true); }
inline void DisableThematicMode() { SaveChoice(false); }
void DeleteChoice();

}  // namespace toolkit::ThematicMode
