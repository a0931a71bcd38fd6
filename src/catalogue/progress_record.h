// That a child has reached the end of a game, a story or a video, kept over all runs.
#pragma once

#include <string>

namespace catalogue {

struct ProgressRecord {
  std::string completedKey;
  std::string justCompletedKey;   // one for all items of a kind: the later one counts
  std::string justCompletedMark;  // what stands there for this item

  bool IsCompleted() const;
  void MarkAsCompleted() const;
  void SaveAsJustCompleted() const;  // nothing when it was completed before
  bool IsJustCompleted() const;      // true once: reading takes the mark away
};

}  // namespace catalogue
