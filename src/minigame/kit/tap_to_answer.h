// Tap what is asked for. A game says what is right, and what happens then:
//
//   class Orchard : public TapToAnswer<CommonGameClass> {
//    public:
//     bool IsRight(Ref<SceneObject> thing) override { return thing->name == asked; }
//     void Right(Ref<SceneObject> thing) override { FlyToBasket(thing); }
//     void Wrong(Ref<SceneObject> thing) override { TapToAnswer::Wrong(thing), PlaySoundEffect(oops); }
//   };
//
// It stands on an object above the things, which have colliders.
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/screen/input.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/wobble.h"

namespace minigame {

template <class Base = Component>
class TapToAnswer : public Base {
 public:
  void Fields(FieldList& f) override { f("things", things)("hint", hint); }

  std::vector<Ref<SceneObject>> things;
  IdleHint hint;
  bool isOpen = true;   // closed: nothing is judged
  bool onLift = false;  // it counts when the finger leaves the thing that it pressed, not at the press

  virtual bool IsRight(Ref<SceneObject> thing) = 0;
  virtual void Right(Ref<SceneObject> thing) = 0;
  virtual void Wrong(Ref<SceneObject> thing) { Wobble(thing, {.about = AngleAtRest(thing)}); }
  virtual void Touched() { hint.Restart(); }  // at every press and move, also where there is nothing to judge

  void OnPointerDown(Pointer& finger) override {
    Touched();
    if (!onLift) Answer(finger.pressHit);
  }
  void OnDrag(Pointer&) override { Touched(); }
  void OnClick(Pointer& finger) override {
    if (onLift && finger.hit == finger.pressHit) Answer(finger.hit);
  }

 private:
  // Before its first wobble: a thing may be tapped again in the middle of one.
  float AngleAtRest(Ref<SceneObject> thing) {
    const auto known = std::ranges::find(angles_, thing, [](const auto& one) { return one.first; });
    return known != angles_.end() ? known->second : angles_.emplace_back(thing, thing->LocalAngle()).second;
  }
  std::vector<std::pair<Ref<SceneObject>, float>> angles_;

  void Answer(Ref<SceneObject> object) {
    if (!isOpen) return;
    while (object && std::ranges::find(things, object) == things.end()) object = object->Parent();
    if (object) IsRight(object) ? Right(object) : Wrong(object);
  }
};

}  // namespace minigame
