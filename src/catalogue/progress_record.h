// That a child has reached the end of a game, a story or a video, kept over all runs.
//
//   RecordOf({ItemType::Game, "ants", 2}).MarkAsCompleted();
#pragma once

#include <string>

#include "catalogue/menu_item_data.h"

namespace catalogue {

struct ProgressRecord {
  std::string completedKey;
  std::string justCompletedKey;   // one for all items of a kind: the later one counts
  std::string justCompletedMark;  // what stands there for this item
  std::string olderKey = "";      // in place of the first one in early versions of the app: taken over when it is met

  bool IsCompleted() const;
  void MarkAsCompleted() const;
  void SaveAsJustCompleted() const;  // nothing when it was completed before
  bool IsJustCompleted() const;      // true once: reading takes the mark away
};

ProgressRecord RecordOf(const MenuItemData& item);

}  // namespace catalogue
