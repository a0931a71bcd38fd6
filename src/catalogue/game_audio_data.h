#pragma once

#include <string>

#include "localization/localization_data.h"

namespace catalogue::GameAudioData {

// A game's voice pack for the chosen language: "ants_game2_german.audio".
inline std::string GetBundleName(const std::string& episode, int gameIndex) {
  return episode + "_game" + std::to_string(gameIndex) + "_" +
         localization::LocalizationData::GetCurrentLocalizationID() + ".audio";
}

}  // namespace catalogue::GameAudioData
