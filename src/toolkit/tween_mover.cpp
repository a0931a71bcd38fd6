/*
 * Slides an object between a shown and a hidden place along a single axis. Show and Hide, which
 * scenes can call by name, differ only in the target and ease they hand to MoveTo.
 */
#include "toolkit/tween_mover.h"

namespace toolkit {

static const engine::Registered<TweenMover> kTweenMover("toolkit/TweenMover");

void TweenMover::Fields(engine::FieldList& f) {
  f("appearPosition", appearPosition)("hidePosition", hidePosition)("appearEase", appearEase)("hideEase", hideEase);
  f("duration", duration);
  f.Does("Show", &TweenMover::Show).Does("Hide", &TweenMover::Hide);
  f.Does("SetAppearPositionY", &TweenMover::SetAppearPositionY);
}

void TweenMover::Show() { MoveTo(appearPosition, appearEase); }
void TweenMover::Hide() { MoveTo(hidePosition, hideEase); }

void TweenMover::MoveTo(engine::Vec3 place, engine::Ease ease) {
  // The axis follows from the two places, not from where the object is now. With places (0, 5) and
  // (3, 9) only x moves; y counts only when both x are equal.
  if (hidePosition.x != appearPosition.x)
    MoveXTo(Object(), place.x, duration).Ease(ease);
  else
    MoveYTo(Object(), place.y, duration).Ease(ease);
}

}  // namespace toolkit
