// The shake of a wrong answer: a few swings from side to side, after which the thing stands as it should.
//
//   co_await Wobble(banana);                                              // ten degrees to each side, 0.6 seconds
//   wobble = Wobble(banana).Then([=] { GoHome(banana); });                // wobble.Kill() when a finger takes it
//   Wobble(card, {.angles = {15, -15, 15, 0}, .seconds = {0.1f, 0.2f, 0.2f, 0.1f}, .ease = Ease::InOutSine});
#pragma once

#include <optional>
#include <vector>

#include "engine/scene/tweens.h"

namespace minigame {
using namespace engine;

struct Swings {
  std::vector<float> angles{-10, 10, 0};  // degrees, one after the other
  std::vector<float> seconds{0.15f, 0.3f, 0.15f};
  std::optional<float> about;  // the object's own angle at which it ends; none: the one that it has when it begins
  bool addsUp = false;         // instead: around the angle that it has, together with whatever else turns it
  engine::Ease ease = Ease::Linear;
  void Fields(FieldList& f) { f("angles", angles)("seconds", seconds)("about", about)("addsUp", addsUp)("ease", ease); }
};

inline Tween Swing(Ref<SceneObject> object, const Swings& swings, std::size_t number) {
  const float angle = swings.angles[number], before = number > 0 ? swings.angles[number - 1] : 0;
  const float seconds = swings.seconds[number];
  return (swings.addsUp ? TurnBy(object, angle - before, seconds) : TurnLocalTo(object, *swings.about + angle, seconds))
      .Ease(swings.ease);
}

// A sequence: KillTweens(object) does not reach it, its own Kill() does.
inline Sequence Wobble(Ref<SceneObject> object, Swings swings = {}) {
  if (!swings.about) swings.about = object->LocalAngle();
  Sequence wobble;
  for (std::size_t i = 0; i < swings.angles.size(); ++i) wobble.Add(Swing(object, swings, i));
  return wobble;
}

// The same for whoever keeps no hold of it: KillTweens(object) ends it, and then `done` does not come. What may be
// stopped in the middle and wobble again needs `about`, or it leans more each time.
inline void WobbleUntilTaken(Ref<SceneObject> object, Swings swings, Callback<> done, std::size_t next = 0) {
  if (!swings.about) swings.about = object->LocalAngle();
  if (next == swings.angles.size()) return done();
  Swing(object, swings, next).Then([=] { WobbleUntilTaken(object, swings, done, next + 1); });
}

}  // namespace minigame
