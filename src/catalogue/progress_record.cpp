/*
 * Builds the preference keys for an item's completion and reads and writes them. Completion has a
 * key for each item, while the just-completed mark shares one key within a kind, so its text tells
 * which item it means.
 */
#include "catalogue/progress_record.h"

#include "engine/machine/store.h"
#include "toolkit/scene/constants.h"

namespace catalogue {

using namespace engine;

ProgressRecord RecordOf(const MenuItemData& item) {
  using namespace toolkit::Constants;
  const std::string& episode = item.Episode;
  switch (item.ItemType) {
    case ItemType::Video: return {episode + "-video-completed", s_JustCompletedVideoKey, episode};
    case ItemType::Story: return {episode + "-story-completed", s_JustCompletedStoryKey, episode};
    case ItemType::Game: break;
  }
  const std::string index = std::to_string(item.GameIndex), game = episode + "-game" + index;
  // Game 2 of "ants" gives "ants-game2-completed", the mark "ants-game2-justCompleted" and the
  // older key "ants-Game2".
  return {game + "-completed", s_JustCompletedGameKey, game + "-justCompleted", episode + "-Game" + index};
}

// The presence of a key counts, not its value. Finding the older key replaces it with the new one,
// so this question may write.
bool ProgressRecord::IsCompleted() const {
  if (preferences::Has(completedKey)) return true;
  if (olderKey.empty() || !preferences::Has(olderKey)) return false;
  preferences::Delete(olderKey);
  MarkAsCompleted();
  return true;
}

void ProgressRecord::MarkAsCompleted() const { preferences::SetInt(completedKey, 1); }

void ProgressRecord::SaveAsJustCompleted() const {
  // Must come before MarkAsCompleted, after which the item would always look completed earlier.
  if (IsCompleted()) return;
  MarkAsCompleted();
  preferences::SetText(justCompletedKey, justCompletedMark);
}

bool ProgressRecord::IsJustCompleted() const {
  // A mark left by another item stays for that item to read.
  if (preferences::Text(justCompletedKey) != justCompletedMark) return false;
  preferences::Delete(justCompletedKey);
  return true;
}

}  // namespace catalogue
