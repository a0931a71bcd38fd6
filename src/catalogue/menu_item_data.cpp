#include "catalogue/menu_item_data.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"

namespace catalogue::MenuItemUtils {

std::string GetItemKey(ItemType itemType, const std::string& episode, int gameIndex) {
  switch (itemType) {
    case ItemType::Video: return VideosData::GetItemKey(episode);
    case ItemType::Story: return StoriesData::GetItemKey(episode);
    case ItemType::Game: return GamesData::GetItemKey(episode, gameIndex);
  }
  return "";
}
std::string GetItemKey(const MenuItemData& item) { return GetItemKey(item.ItemType, item.Episode, item.GameIndex); }

bool IsCompleted(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return VideosData::IsCompleted(item.Episode);
    case ItemType::Story: return StoriesData::IsCompleted(item.Episode);
    case ItemType::Game: return GamesData::IsCompleted(item.Episode, item.GameIndex);
  }
  return false;
}

bool IsJustCompleted(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return VideosData::IsJustCompleted(item.Episode);
    case ItemType::Story: return StoriesData::IsJustCompleted(item.Episode);
    case ItemType::Game: return GamesData::IsJustCompleted(item.Episode, item.GameIndex);
  }
  return false;
}

bool IsNewContent(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return VideosData::IsNewContent(item.Episode);
    case ItemType::Story: return StoriesData::IsNewContent(item.Episode);
    case ItemType::Game: return GamesData::IsNewContent(item.Episode, item.GameIndex);
  }
  return false;
}

bool IsBuiltIn(ItemType itemType, const std::string& episode, int gameIndex) {
  switch (itemType) {
    case ItemType::Video:
    case ItemType::Story: return AppDataHandler::IsEpisodeBuiltIn(episode);
    case ItemType::Game: return GamesData::IsBuiltIn(episode, gameIndex);
  }
  return false;
}

bool IsDownloaded(ItemType itemType, const std::string& episode, int gameIndex) {
  switch (itemType) {
    case ItemType::Video: return EpisodeUtils::IsAllVideoDownloaded(episode);
    case ItemType::Story: return EpisodeUtils::IsAllStoryBundlesDownloaded(episode);
    case ItemType::Game:
      return EpisodeUtils::IsGameBundleCached(episode, gameIndex) &&
             GameAudioData::IsGameAudioBundleCached(episode, gameIndex);
  }
  return false;
}

bool IsOnDevice(ItemType itemType, const std::string& episode, int gameIndex) {
  return IsBuiltIn(itemType, episode, gameIndex) || IsDownloaded(itemType, episode, gameIndex);
}

}  // namespace catalogue::MenuItemUtils
