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
#include <vector>

#include "engine/input.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/wobble.h"

namespace minigame {

template <class Base = Component>
class TapToAnswer : public Base {
 public:
  void Fields(FieldList& f) override { f("things", things)("hint", hint); }

  std::vector<Ref<SceneObject>> things;
  IdleHint hint;
  bool isOpen = true;  // closed: nothing is judged

  virtual bool IsRight(Ref<SceneObject> thing) = 0;
  virtual void Right(Ref<SceneObject> thing) = 0;
  virtual void Wrong(Ref<SceneObject> thing) { Wobble(thing); }
  virtual void Touched() { hint.Restart(); }  // at every press, also where there is nothing to judge

  void OnPointerDown(Pointer& finger) override {
    Touched();
    if (!isOpen) return;
    for (Ref<SceneObject> object = finger.pressHit; object; object = object->Parent()) {
      if (std::ranges::find(things, object) == things.end()) continue;
      return IsRight(object) ? Right(object) : Wrong(object);
    }
  }
};

}  // namespace minigame
