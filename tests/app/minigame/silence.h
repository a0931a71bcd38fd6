// A clip without a sound in it: only its name and its length count in tests.
#pragma once

#include <cstdint>
#include <cstring>
#include <string>

#include "engine/machine/sound.h"

inline std::string SilentFile(double seconds) {
  constexpr std::uint32_t kRate = 8000;
  const auto samples = static_cast<std::uint32_t>(seconds * kRate);
  const auto number = [](std::uint32_t value, int bytes) {
    return std::string(reinterpret_cast<char*>(&value), bytes);
  };
  return "RIFF" + number(36 + samples, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
         number(kRate, 4) + number(kRate, 4) + number(1, 2) + number(8, 2) + "data" + number(samples, 4) +
         std::string(samples, '\x80');
}

inline engine::ClipPtr SilentClip(const std::string& name, double seconds) {
  return std::make_shared<engine::Clip>(name, SilentFile(seconds));
}
