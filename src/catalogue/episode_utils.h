// Which bundles an episode's items are made of, and which of them are on the device.
//
// An episode lists its scenes by headers: "video-part-2" (a film), "game-video-1" (a film of a game), "Game3".
#pragma once

#include <string>
#include <vector>

#include "catalogue/bundle_names.h"
#include "catalogue/menu_item_data.h"

namespace catalogue::EpisodeUtils {

bool IsVideoSceneHeader(const std::string& sceneHeader);
bool IsGameVideoSceneHeader(const std::string& sceneHeader);
int GetGameIndexFromSceneHeader(const std::string& sceneHeader);  // these two throw when there is no number
int GetVideoBundleIndexFromSceneHeader(const std::string& sceneHeader);

// The bundle of a scene. No resolution given: the one for this device.
BundleName BundleOf(const std::string& episode, const std::string& sceneHeader, const std::string& resolution = "");
std::string GetVideoLocalPath(const std::string& bundleName);  // films are files of their own

std::vector<std::string> GetSceneHeaders(const MenuItemData& item);  // the scenes of an item, in order
// All that has to be there before the item can be opened, in order.
std::vector<std::string> GetBundleNameList(const MenuItemData& item);

bool IsVideoBundleDownloaded(const std::string& bundleName, const std::string& bundleCachedName);
bool IsFirstVideoDownloaded(const std::string& episode);
bool IsAllVideoDownloaded(const std::string& episode);
bool IsAllStoryBundlesDownloaded(const std::string& episode);
bool IsAnyBundleOfEpisodeDownloaded(const std::string& episode);
bool IsGameHaveAnyAudioLocalizationsDownloaded(const std::string& episode, int gameIndex);
bool IsGameBundleCached(const std::string& episode, int gameIndex);

}  // namespace catalogue::EpisodeUtils
