// Takes downloaded episodes off the device. What the child has finished stays remembered.
#pragma once

#include <string>

namespace delivery::EpisodeBundleDeleteService {

void DeleteEpisodeBundles(const std::string& episode);
void ClearAllVideoBundleCache(const std::string& episode, const std::string& sceneHeader);  // in each resolution
void ClearEpisodeVideoBundleCache(const std::string& episode, const std::string& sceneHeader,
                                  const std::string& resolution);
void ClearGameBundleCache(const std::string& episode, int gameIndex);  // with its spoken lines
void DeleteGameAllLocalizationAudio(const std::string& episode, int gameIndex);
void ClearGameAudioBundleCache(const std::string& episode, int gameIndex, const std::string& localizationID);

}  // namespace delivery::EpisodeBundleDeleteService
