// Sparks that run ahead of Pexo to where he wants to go, down the middle of the paths.
#pragma once

#include <vector>

#include "engine/physics/walking.h"
#include "engine/scene/tweens.h"
#include "engine/screen/particle_sprite.h"

namespace bees::game1 {
using namespace engine;

class NavigationHintController : public Component {
 public:
  void Fields(FieldList& f) override;

  void SetupHint(Vec2 finishPoint);
  void StopHint() { _isHintRunning = false; }  // sparks on their way go on to the end
  bool IsRunning() const { return _isHintRunning; }
  bool IsEnabled() const { return _particles->Object().IsActive(); }
  void DisableHint() { _particles->Object().SetActive(false); }

 private:
  Vec2 SnapToClosestCellCenter(Vec2 position) const;

  Ref<ParticleSprite> _particles;
  float _moveSpeed = 5;  // units a second
  Ref<WalkAgent> _agent;
  std::vector<Vec2> cellCenters;
  bool _isHintRunning = false;
};

}  // namespace bees::game1
