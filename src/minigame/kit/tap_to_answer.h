// Tap what is asked for, one thing after the other. What is wrong shakes its head, and an idle child is shown the way:
//
//   class Orchard : public TapToAnswer<CommonGameClass> {
//    public:
//     Task<> Introduction() override {
//       for (const auto& fruit : std::vector(things)) {
//         PlayVoiceOver(fruit->name == "pear" ? findThePear : findTheApple);
//         co_await Tapped(fruit);                                   // the child's part of the story
//         FlyToBasket(fruit);
//       }
//       EndGame();
//     }
//   };
//
// Or a game says itself what is right, and what happens then: IsRight, Right, Wrong.
//
// It stands on an object above the things, which have colliders.
#pragma once

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/scene/tasks.h"
#include "engine/screen/input.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/takes_touch.h"
#include "minigame/wobble.h"

namespace minigame {

template <class Base = Component>
class TapToAnswer : public Base, public TakesTouch {
 public:
  void Fields(FieldList& f) override {
    f("things", things)("hint", hint);
    f.Does("Touched", &TapToAnswer::Touched);
  }

  std::vector<Ref<SceneObject>> things;
  IdleHint hint;
  bool isOpen = false;  // closed: nothing is judged
  bool onLift = false;  // it counts when the finger leaves the thing that it pressed, not at the press

  // Opens, and closes when this thing is tapped. Answers what was: IsRight may let others pass, too.
  Task<Ref<SceneObject>> Tapped(Ref<SceneObject> thing) {
    asked_ = thing;
    isOpen = true;
    hint.Start([thing] { HintController::ShowHintInOnePoinWitoutMoving(thing->Position()); });
    const Completion<Ref<SceneObject>> tapped = tapped_.emplace();
    co_return co_await tapped;
  }

  virtual bool IsRight(Ref<SceneObject> thing) { return thing == asked_; }
  virtual void Right(Ref<SceneObject>) {}
  virtual void Wrong(Ref<SceneObject> thing) { Wobble(thing, {.about = AngleAtRest(thing)}); }
  virtual void Touched() {  // at every press, also where there is nothing to judge
    if (isOpen) hint.Restart();
  }

  bool TakesTouchNow() const override { return isOpen; }
  void OnPointerDown(Pointer& finger) override {
    Touched();
    if (!onLift) Answer(finger.pressHit);
  }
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
    if (!object) return;
    if (!IsRight(object)) return Wrong(object);
    const auto tapped = std::exchange(tapped_, std::nullopt);
    if (tapped) isOpen = false, hint.Stop();
    Right(object);
    if (tapped) tapped->Set(object);
  }
  Ref<SceneObject> asked_;
  std::optional<Completion<Ref<SceneObject>>> tapped_;
};

}  // namespace minigame
