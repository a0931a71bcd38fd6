#include "toolkit/storage/app_preferences.h"

#include <algorithm>
#include <charconv>

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"

namespace toolkit {

const char* NameOf(AppSection section) { return engine::EnumNames<AppSection>::kNames[static_cast<int>(section)]; }
const char* NameOf(AppStorageKey key) { return engine::EnumNames<AppStorageKey>::kNames[static_cast<int>(key)]; }

namespace AppPreferences {
namespace {

std::string Written(const std::string& text) { return text; }
template <class T>
std::string Written(T number) {
  char digits[32];
  return {digits, std::to_chars(digits, std::end(digits), number).ptr};
}

template <class T>
T Told(const char* operation, const std::string& name, T value) {
  if (*s_isLogEnabled)
    engine::Log(std::string("AppPreferences =[") + operation + "]= Key: " + name + " value: " + Written(value));
  return value;
}

}  // namespace

std::string GetKey(AppSection section, AppStorageKey key) {
  std::string product = engine::Device().appName;
  std::erase(product, ' ');
  return "PexoVark-[" + product + "]-[" + NameOf(section) + "]-[" + NameOf(key) + "]-[" +
         (*isDebug ? engine::Device().appVersion : "") + "]";
}

void SetString(AppSection section, AppStorageKey key, const std::string& value) {
  const auto name = GetKey(section, key);
  engine::preferences::SetText(name, Told("SetString", name, value));
}
void SetFloat(AppSection section, AppStorageKey key, float value) {
  const auto name = GetKey(section, key);
  engine::preferences::SetFloat(name, Told("SetFloat", name, value));
}
void SetInt(AppSection section, AppStorageKey key, int value) {
  const auto name = GetKey(section, key);
  engine::preferences::SetInt(name, Told("SetInt", name, value));
}

std::string GetString(AppSection section, AppStorageKey key, const std::string& defaultValue) {
  const auto name = GetKey(section, key);
  return Told("GetString", name, engine::preferences::Text(name, defaultValue));
}
float GetFloat(AppSection section, AppStorageKey key, float defaultValue) {
  const auto name = GetKey(section, key);
  return Told("GetFloat", name, engine::preferences::Float(name, defaultValue));
}
int GetInt(AppSection section, AppStorageKey key, int defaultValue) {
  const auto name = GetKey(section, key);
  return Told("GetInt", name, engine::preferences::Int(name, defaultValue));
}

void AddString(AppSection section, AppStorageKey key, const std::string& partValue, const std::string& defaultValue) {
  const auto name = GetKey(section, key);
  engine::preferences::SetText(name, engine::preferences::Text(name, defaultValue) + partValue + ",");
}

}  // namespace AppPreferences
}  // namespace toolkit
