// Instead of this the app uses tweens: engine/scene/tweens.h.
#pragma once

#include "engine/scene/tweens.h"

namespace workshop {

// Moves its object between two places in the world: along x when they differ in it, otherwise along y.
class TweenMover : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void Show();
  void Hide();
  void SetAppearPositionY(float y) { _appearPosition.y = y; }
  float Duration() const { return _duration; }

  engine::Vec3 _appearPosition, _hidePosition;
  engine::Ease _appearEase = engine::Ease::OutSine, _hideEase = engine::Ease::InSine;
  float _duration = 0.5f;  // seconds

 private:
  void MoveTo(engine::Vec3 place, engine::Ease ease);
};

}  // namespace workshop
