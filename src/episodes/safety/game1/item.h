// Something hot or something cold, with a place of its own in the area where it belongs.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace safety::game1 {
using namespace minigame;

class SafetyGame1Item : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { ItemRig = Object().Get<Actor>(); }

  void PlayItemSound() { PlaySoundEffect(_audioTrack); }
  Routine PauseTapInstalledItems();
  void Act();  // once, then it is quiet again

  Ref<SceneObject> PositionInPlayAreasSlot;
  Ref<Actor> ItemRig;
  bool _isHotItem = false;
  bool _isIntalled = false;             // it lies in its place
  bool _isPlayingAnimationNow = false;  // a tap is answered no sooner than after the pause
  float _pause = 1;
  float _startScale = 1, _finishScale = 1;  // on the shelf, and in the last row
  int _sortLayer = 5;                       // its order once it lies in its place

 private:
  ClipPtr _audioTrack;
};

}  // namespace safety::game1
