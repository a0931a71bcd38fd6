#include "catalogue/menu_item_data.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"

namespace catalogue::MenuItemUtils {

std::string GetItemKey(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return VideosData::GetItemKey(item.Episode);
    case ItemType::Story: return StoriesData::GetItemKey(item.Episode);
    case ItemType::Game: return GamesData::GetItemKey(item.Episode, item.GameIndex);
  }
  return "";
}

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

bool IsBuiltIn(const MenuItemData& item) {
  return item.ItemType == ItemType::Game ? GamesData::IsBuiltIn(item.Episode, item.GameIndex)
                                         : AppDataHandler::IsEpisodeBuiltIn(item.Episode);
}

bool IsDownloaded(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return EpisodeUtils::IsAllVideoDownloaded(item.Episode);
    case ItemType::Story: return EpisodeUtils::IsAllStoryBundlesDownloaded(item.Episode);
    case ItemType::Game:
      return EpisodeUtils::IsGameBundleCached(item.Episode, item.GameIndex) &&
             GameAudioData::IsGameAudioBundleCached(item.Episode, item.GameIndex);
  }
  return false;
}

bool IsOnDevice(const MenuItemData& item) { return IsBuiltIn(item) || IsDownloaded(item); }

}  // namespace catalogue::MenuItemUtils
