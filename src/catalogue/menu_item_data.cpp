/*
 * Answers questions about an item by passing them on according to its kind. Keys and downloads go
 * to the code for videos, stories or games, while completion goes through RecordOf. Nothing is
 * kept here, but IsJustCompleted changes what is saved, so asking it twice gives different
 * answers.
 */
#include "catalogue/menu_item_data.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/games_data.h"
#include "catalogue/progress_record.h"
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

bool IsCompleted(const MenuItemData& item) { return RecordOf(item).IsCompleted(); }
bool IsJustCompleted(const MenuItemData& item) { return RecordOf(item).IsJustCompleted(); }
// An item of the newest episode stops being new once it is completed.
bool IsNewContent(const MenuItemData& item) {
  return AppDataHandler::IsNewestEpisode(item.Episode) && !IsCompleted(item);
}

// A video or story is built in with its whole episode, whereas a game is looked up by its index
// too.
bool IsBuiltIn(const MenuItemData& item) {
  return item.ItemType == ItemType::Game ? GamesData::IsBuiltIn(item.Episode, item.GameIndex)
                                         : AppDataHandler::IsEpisodeBuiltIn(item.Episode);
}

bool IsDownloaded(const MenuItemData& item) {
  switch (item.ItemType) {
    case ItemType::Video: return EpisodeUtils::IsAllVideoDownloaded(item.Episode);
    case ItemType::Story: return EpisodeUtils::IsAllStoryBundlesDownloaded(item.Episode);
    // A game needs its scene bundle and its audio bundle; with one of them it does not count as
    // downloaded.
    case ItemType::Game:
      return EpisodeUtils::IsGameBundleCached(item.Episode, item.GameIndex) &&
             GameAudioData::IsGameAudioBundleCached(item.Episode, item.GameIndex);
  }
  return false;
}

bool IsOnDevice(const MenuItemData& item) { return IsBuiltIn(item) || IsDownloaded(item); }

}  // namespace catalogue::MenuItemUtils
