#include "catalogue/progress_record.h"

#include "engine/machine/store.h"

namespace catalogue {

using namespace engine;

bool ProgressRecord::IsCompleted() const { return preferences::Has(completedKey); }

void ProgressRecord::MarkAsCompleted() const { preferences::SetInt(completedKey, 1); }

void ProgressRecord::SaveAsJustCompleted() const {
  if (IsCompleted()) return;
  MarkAsCompleted();
  preferences::SetText(justCompletedKey, justCompletedMark);
}

bool ProgressRecord::IsJustCompleted() const {
  if (preferences::Text(justCompletedKey) != justCompletedMark) return false;
  preferences::Delete(justCompletedKey);
  return true;
}

}  // namespace catalogue
