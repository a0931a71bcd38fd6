// Small settings, each under a section and a key instead of a free name:
//
//   const float volume = AppPreferences::GetFloat(AppSection::Core, AppStorageKey::MusicVolume, 1);
#pragma once

#include <string>

#include "engine/scene/fields.h"
#include "engine/scene/world.h"

namespace toolkit {

// Both are stored by name.
enum class AppSection { Core, Gameplay, Parental, ABTest = 4 };
enum class AppStorageKey {
  Meta,
  Data,
  ImagesMd5,  // of downloaded content
  MusicVolume,
  SfxVolume,
  ThematicMode,
  MainABTestStatus,
  UnknownExperiment,
  ParentalGate,  // experiments
  Orientation = 10,
};
const char* NameOf(AppSection section);
const char* NameOf(AppStorageKey key);

namespace AppPreferences {

inline engine::PerRun<bool> isDebug{false};        // keeps the values of each app version apart
inline engine::PerRun<bool> s_isLogEnabled{true};  // one line for each access
inline void EnableLogs() { *s_isLogEnabled = true; }
inline void DisableLogs() { *s_isLogEnabled = false; }

std::string GetKey(AppSection section, AppStorageKey key);  // the name in the store

void SetString(AppSection section, AppStorageKey key, const std::string& value);
void SetFloat(AppSection section, AppStorageKey key, float value);
void SetInt(AppSection section, AppStorageKey key, int value);
std::string GetString(AppSection section, AppStorageKey key, const std::string& defaultValue);
float GetFloat(AppSection section, AppStorageKey key, float defaultValue);
int GetInt(AppSection section, AppStorageKey key, int defaultValue);

// Appends `partValue` and a comma to what is stored.
void AddString(AppSection section, AppStorageKey key, const std::string& partValue,
               const std::string& defaultValue = "");

}  // namespace AppPreferences
}  // namespace toolkit

template <>
struct engine::EnumNames<toolkit::AppSection> {
  static constexpr const char* kNames[] = {"Core", "Gameplay", "Parental", "", "ABTest"};
};
template <>
struct engine::EnumNames<toolkit::AppStorageKey> {
  static constexpr const char* kNames[] = {"Meta",
                                           "Data",
                                           "ImagesMd5",
                                           "MusicVolume",
                                           "SfxVolume",
                                           "ThematicMode",
                                           "MainABTestStatus",
                                           "UnknownExperiment",
                                           "ParentalGate",
                                           "",
                                           "Orientation"};
};
