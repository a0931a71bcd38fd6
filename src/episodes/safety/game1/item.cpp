#include "episodes/safety/game1/item.h"

#include "minigame/extensions.h"

namespace safety::game1 {

static const Registered<SafetyGame1Item> kItem("safety.game1/SafetyGame1Item");

void SafetyGame1Item::Fields(FieldList& f) {
  f("PositionInPlayAreasSlot", PositionInPlayAreasSlot)("_isHotItem", _isHotItem)("_audioTrack", _audioTrack);
  f("_pause", _pause)("_startScale", _startScale)("_finishScale", _finishScale)("_sortLayer", _sortLayer);
}

Routine SafetyGame1Item::PauseTapInstalledItems() {
  _isPlayingAnimationNow = true;
  co_await Seconds(_pause);
  _isPlayingAnimationNow = false;
}

void SafetyGame1Item::Act() { AnimateRig(ItemRig, {"action", "idle"}, 1, kLoop); }

}  // namespace safety::game1
