// Tweens change a value over time:
//
//   MoveTo(bottle, slot->Position(), 0.3f).Ease(Ease::OutBack).Then([=] { ... });
//   co_await ScaleTo(bottle, 1.05f, 0.15f);
//   Sequence().Add(FadeTo(...)).Pause(0.2f).Add(...).Loops(-1);
//
// - The start value is read at the first step; in a sequence when the tween's turn comes.
// - Several on one value: each runs its full time and completes; the one started last decides. Relative ones add up.
// - Killed: it stays where it is, what follows with Then() does not run, and whoever awaits it goes on.
// - They go on while their object is inactive, and end with it.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/events.h"
#include "engine/base/math.h"
#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"

namespace engine {

enum class Ease {
  Default,  // a soft end: OutQuad
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
};
template <>
struct EnumNames<Ease> {
  static constexpr const char* kNames[] = {"Default", "Linear",    "InSine",  "OutSine",  "InOutSine",  "InQuad",
                                           "OutQuad", "InOutQuad", "InCubic", "OutCubic", "InOutCubic", "InCirc",
                                           "OutCirc", "InOutCirc", "InBack",  "OutBack",  "InOutBack"};
};
float Eased(Ease ease, float part, float overshoot = 1.70158f);

enum class Loop { Restart, ThereAndBack, Add };  // Add: each round starts where the last one ended

// A value that tweens can change: up to four numbers of an object or a component. Two properties with one `value`
// are two ways to the same thing, as a place in the world and within the parent.
struct Property {
  static inline const char kPlace = 0;  // of an object: one value, in whichever way it is given

  const void* value;
  int count;
  void (*get)(Tracked& target, float* numbers);
  void (*set)(Tracked& target, const float* numbers);
  bool turns = false;  // degrees: the short way round
};

class TweenNode;

class Tween {
 public:
  Tween() = default;  // none: over
  explicit Tween(std::shared_ptr<TweenNode> node);

  Tween& Ease(engine::Ease ease, float overshoot = 1.70158f);
  Tween& Delay(float seconds);
  Tween& Loops(int count, Loop kind = Loop::Restart);  // -1: without end
  Tween& Then(Callback<> done);                        // several are called in their order
  Tween& EachStep(Callback<float> step);               // told the seconds since the start

  void Kill() const;
  void Finish() const;  // jumps to the end; what follows runs
  bool IsOver() const;
  float Seconds() const;  // one round

  // Whoever awaits a tween goes on in the next task step after its end. Cancelling kills it where it stands.
  ConditionWait operator co_await() const { return With({}); }
  ConditionWait With(CancelToken token) const;

 private:
  friend class Sequence;
  friend class Tweens;
  std::shared_ptr<TweenNode> node_;
};

// Tweens one after another. Made running: add to it at once.
class Sequence : public Tween {
 public:
  Sequence();
  Sequence& Add(Tween tween);   // after all that is there
  Sequence& Join(Tween tween);  // together with the last one added
  Sequence& At(float seconds, Tween tween);
  Sequence& Pause(float seconds);
  Sequence& Call(Callback<> callback);
};

// ---- of scene objects
Tween MoveTo(Ref<SceneObject> object, Vec3 place, float seconds);  // in the world
Tween MoveTo(Ref<SceneObject> object, Vec2 place, float seconds);  // keeps its depth
Tween MoveXTo(Ref<SceneObject> object, float x, float seconds);
Tween MoveYTo(Ref<SceneObject> object, float y, float seconds);
Tween MoveLocalTo(Ref<SceneObject> object, Vec3 place, float seconds);  // within its parent
Tween MoveLocalTo(Ref<SceneObject> object, Vec2 place, float seconds);
Tween MoveLocalXTo(Ref<SceneObject> object, float x, float seconds);
Tween MoveLocalYTo(Ref<SceneObject> object, float y, float seconds);
Tween MoveBy(Ref<SceneObject> object, Vec2 way, float seconds);  // adds up with others
Tween ScaleTo(Ref<SceneObject> object, float scale, float seconds);
Tween ScaleTo(Ref<SceneObject> object, Vec2 scale, float seconds);
Tween ScaleXTo(Ref<SceneObject> object, float x, float seconds);
Tween ScaleYTo(Ref<SceneObject> object, float y, float seconds);
Tween ScaleBy(Ref<SceneObject> object, Vec2 more, float seconds);
Tween TurnTo(Ref<SceneObject> object, float degrees, float seconds);       // in the world, the short way
Tween TurnLocalTo(Ref<SceneObject> object, float degrees, float seconds);  // the short way
Tween TurnBy(Ref<SceneObject> object, float degrees, float seconds);       // by the full amount; adds up with others
Tween TurnCardTo(Ref<SceneObject> object, float degrees, float seconds);   // about the upright axis
Tween JumpTo(Ref<SceneObject> object, Vec3 place, float height, int jumps, float seconds);
Tween JumpLocalTo(Ref<SceneObject> object, Vec3 place, float height, int jumps, float seconds);
// Straight pieces, one ease over all.
Tween MoveAlong(Ref<SceneObject> object, std::vector<Vec3> points, float seconds);
// Fades out, ends where it was.
Tween ShakePlace(Ref<SceneObject> object, Vec2 strength, float seconds, int swings = 10);

// Ends moves, turns and scales of the object, not the fades of its picture, and none that stand in a sequence.
void KillTweens(Ref<SceneObject> object);
void FinishTweens(Ref<SceneObject> object);
void KillFades(Ref<Tracked> component);  // what can fade has a KillTweens of its own, beside its FadeTo

// ---- for components with values of their own (colour, alpha, fill)
Tween TweenTo(Ref<Tracked> target, const Property& property, std::array<float, 4> end, float seconds, int only = 0xf);
Tween TweenBy(Ref<Tracked> target, const Property& property, std::array<float, 4> more, float seconds);
// Any value: told the eased part from 0 to 1, for as long as its component is there.
Tween TweenPart(Callback<float> change, float seconds);

}  // namespace engine
