// The hand that shows what to do: it fades in, presses, moves, lets go and fades out.
//
//   HintController::ShowHint(banana, basket, 0.35f, 1.5f);
//   HintController::ShowHintInOnePoinWitoutMoving(button.Position());
//
// It comes with templates/stage, or alone with templates/hint; in scenes without it nothing happens. While the
// hand is busy, requests are dropped. Objects are shown where they are at the moment of the call.
#pragma once

#include <functional>
#include <vector>

#include "engine/pictures/sprite.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace minigame {
using namespace engine;

class HintController : public Component {
 public:
  void Fields(FieldList& f) override { f("hintSpriteRenderer", hintSpriteRenderer); }
  void OnCreated() override;
  void OnDestroyed() override;

  // Drags. `showHideDuration` is the time for each of fading in, pressing, letting go and fading out, in seconds.
  static void ShowHint(Vec3 from, Vec3 to, float showHideDuration, float moveDuration);
  static void ShowHint(Ref<SceneObject> from, Ref<SceneObject> to, float showHideDuration, float moveDuration);
  static void ShowHint(Vec3 from, Vec3 first, Vec3 second, Vec3 final, float showHideDuration, float moveDuration);
  static void ShowHint(const std::vector<Vec3>& points, float showHideDuration, float secondsForEach);
  static void ShowHintZigZag(Ref<SceneObject> from, Ref<SceneObject> first, Ref<SceneObject> second,
                             Ref<SceneObject> final, float showHideDuration, float moveDuration);
  // Taps, 1.4 seconds each.
  static void ShowHintInOnePoinWitoutMoving(Vec3 to);
  static void ShowHintInTwoPoinWitoutMoving(Vec3 from, Vec3 to);
  static void HideHint();  // out of sight at once. What it was doing goes on unseen, and keeps it busy

  // Starts at the first point.
  void ShowHintInPath(Ref<SceneObject> from, std::vector<Vec3> pathPoints, float duration);

  static Ref<HintController> Instance() { return *instance_; }  // none in a scene without a hand
  Ref<Sprite> hintSpriteRenderer;  // its object is the one that shrinks for a press. None: the first one below

 private:
  using Plan = std::function<void(Sequence& hand)>;
  Task<> Show(Vec3 start, Plan plan);
  void Press(Sequence& hand, float seconds);
  void Release(Sequence& hand, float seconds);
  void Tap(Sequence& hand);
  bool isBusy_ = false;
  static inline PerRun<Ref<HintController>> instance_;
};

}  // namespace minigame
