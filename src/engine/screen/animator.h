// Keyframe animations of an object and what lies below it.
//
//   {"name": "goat", "Animator": {"plays": "stand", "animations": {
//     "move": {"clip": "goat-enter",
//              "at": [[0, -12, 0], [1.5, 2.5, 0.4], [2, 3, 0]],                  // seconds, then the values
//              "below": {"shadow": {"alpha": [[0, 0], [2, 1]]}},
//              "calls": [[2, "/game:GoatArrived"]]},
//     "stand": {"loops": true, "scale": [[0, 1], [1, 1, 1.03], [2, 1]]}}}}
//
//   animator->Play("move");
//   co_await Seconds(animator->ClipSeconds("goat-enter"));
//   animator->SetOn(false);                                  // keeps the last pose; now tweens may move the goat
//
// What can be animated: at, angle (degrees, the way that is written), scale, card (a turn about the upright axis),
// colour, alpha, active, order, and the camera's size. Between keys a value goes softly; a key that ends with the name
// of an ease is reached in that way: [2, 360, "Linear"].
// While it is on it owns what the state that it plays animates, also after the end. Instead of all that is written out,
// "animations" may name a file: "./animations/goat".
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scene.h"
#include "engine/scene/world.h"

namespace engine {

struct Animations;
struct Animation;
using AnimationsRef = std::shared_ptr<const Animations>;
template <>
struct FieldOf<AnimationsRef> : PlainCopy {
  static void Read(AnimationsRef& v, const Json& j, const ReadPlace& place);
};

class Animator : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateUpdate() override;

  AnimationsRef animations;
  std::string plays;  // from its start whenever the object is switched on

  // From its start. While this is off the state waits and begins when it is switched on. An unknown one is logged.
  void Play(const std::string& state);
  std::string State() const;                         // the last one played, over or not; empty when there was none
  float ClipSeconds(const std::string& clip) const;  // 0 when there is no such clip
  float SecondsNow() const;                          // of the clip of that state

 private:
  void Begin();
  void Show(double seconds);
  void MakeCalls(double until);
  double Played() const { return World::Now().Time() - since_; }

  std::shared_ptr<const Animation> playing_;
  std::vector<Ref<SceneObject>> animated_;  // for each value that it animates
  double since_ = 0, stoppedAt_ = 0;        // game time
  std::size_t calls_ = 0;                   // how many it has made since then
  bool waits_ = false;                      // played while it was off
  int begun_ = 0;                           // how many have
};

}  // namespace engine
