/*
 * Show and Hide both go through MoveTo, which starts a tween along one axis with the place and
 * ease of that direction.
 */
#include "workshop/tween_mover.h"

namespace workshop {

static const engine::Registered<TweenMover> kTweenMover("workshop/TweenMover");

void TweenMover::Fields(engine::FieldList& f) {
  f("appearPosition", _appearPosition)("hidePosition", _hidePosition)("appearEase", _appearEase)("hideEase", _hideEase);
  f("duration", _duration);
  f.Does("Show", &TweenMover::Show).Does("Hide", &TweenMover::Hide);
  f.Does("SetAppearPositionY", &TweenMover::SetAppearPositionY);
}

void TweenMover::Show() { MoveTo(_appearPosition, _appearEase); }
void TweenMover::Hide() { MoveTo(_hidePosition, _hideEase); }

void TweenMover::MoveTo(engine::Vec3 place, engine::Ease ease) {
  // The two stored places choose the axis, not the object's position: x values 3 and 0 move x
  // only, even if y differs too.
  if (_hidePosition.x != _appearPosition.x) MoveXTo(Object(), place.x, _duration).Ease(ease);
  else MoveYTo(Object(), place.y, _duration).Ease(ease);
}

}  // namespace workshop
