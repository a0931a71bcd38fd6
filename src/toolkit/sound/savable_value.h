// A value that lives in the preferences under one key: read when it is made, written with every assignment.
//
//   SavableValue<float> volume("SoundManager.volume", 1);
//   volume.SetValue(0.5f);
#pragma once

#include <cstring>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/base/events.h"
#include "engine/base/log.h"
#include "engine/machine/store.h"

namespace toolkit {
using namespace engine;

// The value's type and its bytes as a text, and back; none when the text is something else.
std::string WriteRecord(const std::string& type, const std::string& bytes);
std::optional<std::string> ReadRecord(const std::string& type, const std::string& text);

template <class T>
class SavableValue {
  static_assert(std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, int>);

 public:
  explicit SavableValue(std::string preferencesPath, T defaultValue = {})
      : preferencesPath_(std::move(preferencesPath)), value_(defaultValue), prevValue_(defaultValue) {
    if (preferencesPath_.empty()) throw std::invalid_argument("the preferences path of the persisted value is empty");
    LoadFromPrefs();
  }

  T Value() const { return value_; }
  T PrevValue() const { return prevValue_; }  // before the last assignment
  void SetValue(T value) {
    prevValue_ = std::exchange(value_, value);
    SaveToPrefs();
    OnChanged();
  }
  Event<> OnChanged;  // after each assignment, also of the same value

 private:
  static constexpr const char* kType = std::is_same_v<T, bool> ? "bool" : std::is_same_v<T, float> ? "float" : "int";

  void LoadFromPrefs() {
    if (!preferences::Has(preferencesPath_)) return SaveToPrefs();
    const auto bytes = ReadRecord(kType, preferences::Text(preferencesPath_));
    if (!bytes || bytes->size() != sizeof(T))
      LogError("The preference " + preferencesPath_ + " can't be read: the default counts");
    else if constexpr (std::is_same_v<T, bool>) value_ = bytes->front() != 0;
    else std::memcpy(&value_, bytes->data(), sizeof(T));
  }
  void SaveToPrefs() {
    preferences::SetText(preferencesPath_,
                         WriteRecord(kType, std::string(reinterpret_cast<const char*>(&value_), sizeof(T))));
  }

  std::string preferencesPath_;
  T value_, prevValue_;
};

}  // namespace toolkit
