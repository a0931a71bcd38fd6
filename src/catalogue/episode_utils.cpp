/*
 * Translates scene headers into bundle names and asks whether those bundles are on the device. The
 * kind of scene is read from the header's text, its number from the end, and BundleOf joins them
 * with the episode's name. The download checks walk an item's list of headers and put the same
 * question for each scene. Films and games are looked up differently, so the checks on mixed lists
 * branch on the header first.
 */
#include "catalogue/episode_utils.h"

#include <algorithm>
#include <stdexcept>

#include "catalogue/app_data_handler.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "engine/machine/packs.h"
#include "localization/localization_data.h"
#include "toolkit/utils/extensions.h"

namespace catalogue::EpisodeUtils {

namespace LocalizationData = localization::LocalizationData;

namespace {
// For "video-part-2" the word "video-part-" is cut off and "2" is read. A header of another kind
// throws instead of yielding a wrong number.
int NumberAfter(const std::string& word, const std::string& sceneHeader) {
  if (!sceneHeader.starts_with(word))
    throw std::invalid_argument("\"" + sceneHeader + "\" does not begin with " + word);
  return toolkit::ReadNumber(sceneHeader.substr(word.size()));
}

bool IsVideoThere(const std::string& episode, const std::string& sceneHeader) {
  const BundleName bundle = BundleOf(episode, sceneHeader);
  return IsVideoBundleDownloaded(bundle.FileName(), bundle.CachedName());
}
// A story mixes films and games; a game is judged as the menu item it would be by itself.
bool IsStorySceneThere(const std::string& episode, const std::string& sceneHeader) {
  if (IsVideoSceneHeader(sceneHeader)) return IsVideoThere(episode, sceneHeader);
  return MenuItemUtils::IsOnDevice({ItemType::Game, episode, GetGameIndexFromSceneHeader(sceneHeader)});
}
}  // namespace

// True for "game-video-1" as well, so where the two kinds of film differ, IsGameVideoSceneHeader
// has to be asked too.
bool IsVideoSceneHeader(const std::string& sceneHeader) { return sceneHeader.find("video") != std::string::npos; }
bool IsGameVideoSceneHeader(const std::string& sceneHeader) {
  return sceneHeader.find("game-video") != std::string::npos;
}
int GetGameIndexFromSceneHeader(const std::string& sceneHeader) { return NumberAfter("Game", sceneHeader); }
int GetVideoBundleIndexFromSceneHeader(const std::string& sceneHeader) {
  return NumberAfter(IsGameVideoSceneHeader(sceneHeader) ? "game-video-" : "video-part-", sceneHeader);
}

// For "ants", "Game3" gives "ants_3.scene", and "game-video-1" gives "game-ants_1", then the
// resolution, then ".video". A resolution matters to films alone.
BundleName BundleOf(const std::string& episode, const std::string& sceneHeader, const std::string& resolution) {
  if (!IsVideoSceneHeader(sceneHeader)) return SceneBundle(episode, GetGameIndexFromSceneHeader(sceneHeader));
  const int video = GetVideoBundleIndexFromSceneHeader(sceneHeader);
  const std::string size = resolution.empty() ? VideosData::DefineVideoResolution() : resolution;
  return IsGameVideoSceneHeader(sceneHeader) ? GameVideoBundle(episode, video, size)
                                             : VideoBundle(episode, video, size);
}
std::string GetVideoLocalPath(const std::string& bundleName) { return engine::DataPath(bundleName); }

std::vector<std::string> GetSceneHeaders(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return VideosData::GetVideoHeaders(item.Episode);
    case ItemType::Story: return StoriesData::GetStoryHeaders(item.Episode);
    case ItemType::Game: return {GamesData::GetGameSceneHeader(item.GameIndex)};
  }
  return {};
}

// A game is followed by its voice bundle unless the default language is selected. In German, a
// story of "video-part-1" and "Game1" needs the film, "ants_1.scene" and
// "ants_game1_german.audio", in that order.
std::vector<std::string> GetBundleNameList(const MenuItemData& item) {
  std::vector<std::string> names;
  for (const std::string& header : GetSceneHeaders(item)) {
    names.push_back(BundleOf(item.Episode, header).FileName());
    if (!IsVideoSceneHeader(header) && !LocalizationData::IsDefaultLanguageSelected())
      names.push_back(GameAudioData::GetBundleName(item.Episode, GetGameIndexFromSceneHeader(header)));
  }
  for (const std::string& name : names) engine::Log("BUNDLE LIST IS " + name);
  return names;
}

// A film counts as there in either of two places, which use different names: the pack cache has
// "-video" at the end, the data file ".video".
bool IsVideoBundleDownloaded(const std::string& bundleName, const std::string& bundleCachedName) {
  return engine::IsPackCached(bundleCachedName) || engine::HasData(bundleName);
}
bool IsFirstVideoDownloaded(const std::string& episode) { return IsVideoThere(episode, "video-part-1"); }

// The first video is always number 1, whatever the list begins with.
bool IsAllVideoDownloaded(const std::string& episode) {
  if (!IsFirstVideoDownloaded(episode)) return false;
  const auto headers = VideosData::GetVideoHeaders(episode);
  // The first header is skipped, as video 1 was checked above. Adding !empty() moves by one, or by
  // zero for an empty list, so begin() never passes the end; with an empty list video 1 alone
  // decides.
  return std::all_of(headers.begin() + !headers.empty(), headers.end(),
                     [&](const std::string& header) { return IsVideoThere(episode, header); });
}
bool IsAllStoryBundlesDownloaded(const std::string& episode) {
  if (!IsFirstVideoDownloaded(episode)) return false;
  const auto headers = StoriesData::GetStoryHeaders(episode);
  // Skips the first entry in the same way, but the rest may hold games, so each scene is checked
  // by its kind.
  return std::all_of(headers.begin() + !headers.empty(), headers.end(),
                     [&](const std::string& header) { return IsStorySceneThere(episode, header); });
}

// One piece is enough: a film, a game's scene or its voices in some language. Both lists are
// searched, since a story can name scenes that the video lacks.
bool IsAnyBundleOfEpisodeDownloaded(const std::string& episode) {
  const auto isAnythingThere = [&](const std::string& header) {
    if (IsVideoSceneHeader(header)) return IsVideoThere(episode, header);
    const int game = GetGameIndexFromSceneHeader(header);
    return IsGameBundleCached(episode, game) || IsGameHaveAnyAudioLocalizationsDownloaded(episode, game);
  };
  return std::ranges::any_of(VideosData::GetVideoHeaders(episode), isAnythingThere) ||
         std::ranges::any_of(StoriesData::GetStoryHeaders(episode), isAnythingThere);
}
// Goes through all the offered languages, not just the current one, so voices fetched before a
// change of language still count.
bool IsGameHaveAnyAudioLocalizationsDownloaded(const std::string& episode, int gameIndex) {
  return std::ranges::any_of(LocalizationData::GetLocalizationIDs(), [&](const std::string& id) {
    return engine::IsPackCached(GameAudioData::BundleOf(episode, gameIndex, id).CachedName());
  });
}
bool IsGameBundleCached(const std::string& episode, int gameIndex) {
  return engine::IsPackCached(GamesData::GetBundleCachedName(episode, gameIndex));
}

}  // namespace catalogue::EpisodeUtils
