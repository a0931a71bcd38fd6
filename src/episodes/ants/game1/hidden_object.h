// Who hides behind something that is tapped.
#pragma once

#include <vector>

#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace ants::game1 {
using namespace minigame;

class HiddenObject : public Component {
 public:
  void Fields(FieldList& f) override;
  virtual void Activate(int sortingOrder);  // of what it hides behind
  virtual Task<> PlaySoundsAsync();

  Vec3 Offset;                                 // from what it hides behind
  std::vector<Ref<Actor>> _skeletonAnimation;  // all of them do the same
  std::string _actionAnimationName;
  std::vector<ClipPtr> _soundSequence;

 protected:
  Task<> PlayInTurn(std::size_t count);
};

class Hedgehog : public HiddenObject {
 public:
  void Fields(FieldList& f) override;
  void Activate(int sortingOrder) override;
  std::string _idleAnimationName;
};

// The camera comes near, and they walk away.
class Ants : public HiddenObject {
 public:
  void Fields(FieldList& f) override;
  void Activate(int sortingOrder) override;
  Task<> PlaySoundsAsync() override;  // the last one is heard while they walk

  float _targetAwayPositionX = 0, _speed = 1;         // units a second
  float _targetCameraZoom = 5.4f, _zoomDuration = 1;  // half of what is seen; seconds

 private:
  Task<> ZoomCamera();
  Task<> MoveAwayAsync();
};

}  // namespace ants::game1
