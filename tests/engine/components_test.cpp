// Scenes full of things that move, touch, paint and call one another, ended at any moment.
#include <gtest/gtest.h>

#include "engine/physics/colliders.h"
#include "engine/physics/walking.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/scene/tweens.h"
#include "engine/screen/animator.h"
#include "engine/screen/input.h"
#include "engine/screen/paint_surface.h"

namespace engine {
namespace {

// Ends something when it is touched.
class Ender : public Component {
 public:
  void Fields(FieldList& f) override { f("victim", victim)("hides", hides).Does("End", &Ender::End); }
  void OnTriggerEnter(Collider&) override { End(); }
  void OnTriggerExit(Collider&) override { End(); }
  void End() {
    // With hides the victim is turned off, and on again at the next touch. Otherwise it goes at
    // once, in the middle of the trigger or animation call that is running, and it may be the very
    // object this component sits on. A victim already gone also takes the second branch.
    if (hides && victim) victim->SetActive(!victim->IsActiveSelf());
    else DestroyNow(victim);
  }
  Ref<SceneObject> victim;
  bool hides = false;
};
const Registered<Ender> kEnder("components_test/Ender");

// Things end here from inside the work of other systems. The ball falls through the gate, which
// hides or shows the fan, and on into the net, which destroys the ball. The turning fan and the
// painted leaf can both call End on the root, which is its own victim, and so end the whole scene.
constexpr const char* kScene = R"json({"objects": [
{"name": "all", "components_test/Ender": {"victim": "."}},
{"name": "all/camera", "Camera": {}, "PhysicsRaycaster": {}},
{"name": "all/ground", "at": [0, -4], "BoxCollider": {"size": [20, 1]}, "Body": {"kind": "Fixed"}},
{"name": "all/ball", "at": [0, 0], "CircleCollider": {}, "Body": {"kind": "Falling"}},
{"name": "all/gate", "at": [0, -1], "BoxCollider": {"size": [9, 0.5], "trigger": true},
  "components_test/Ender": {"victim": "../fan", "hides": true}},
{"name": "all/net", "at": [0, -2], "BoxCollider": {"size": [9, 0.5], "trigger": true},
  "components_test/Ender": {"victim": "../ball"}},
{"name": "all/fan", "BoxCollider": {}, "Animator": {"plays": "turn", "animations": {"turn": {"loops": true,
  "angle": [[0, 0], [0.3, 360]], "below": {"blade": {"active": [[0, true], [0.1, false]]}}, "calls": [[0.2, "..:End"]]}}}},
{"name": "all/fan/blade", "CircleCollider": {}, "ParticleSprite": {"particles": "stars", "playsAtOnce": true}},
{"name": "all/leaf", "Sprite": {}, "PaintSurface": {"onProgress": "..:End"}},
{"name": "all/meadow", "BoxCollider": {"size": [18, 8], "trigger": true}, "WalkGround": {}},
{"name": "all/snail", "at": [-5, 0], "BoxCollider": {}, "WalkAgent": {}}
]})json";

TEST(ComponentsTest, ScenesEndAtAnyMoment) {
  SetScreenSize({1920, 1080});
  const Template scene{"all", "", Json::Parse(kScene)};
  const auto picture = PictureFromPixels("leaf", {40, 40, std::vector<std::uint8_t>(6400, 255)}, 5);
  // Fifteen rounds, stopped after 0, 4 and so on up to 56 frames, each in a new world so that
  // nothing carries over.
  for (int moment = 0; moment < 60; moment += 4) {
    SCOPED_TRACE(moment);
    World world;
    const Ref<SceneObject> all = Copy(scene);
    all->Child("leaf")->Get<PaintSurface>()->Begin(picture);
    all->Child("snail")->Get<WalkAgent>()->GoTo({5, 0});
    // The wheel's call would end it all after 0.2 s: in some rounds something else comes first.
    if (moment % 8 == 0) all->Child("fan")->Get<Animator>()->SetOn(false);
    if (moment % 12 == 0) Input::Now().PutDown({960, 540});
    for (int frame = 0; frame < moment; ++frame) world.Step();
    // The scene may have ended itself already; the reference is then empty and there is nothing
    // left to destroy.
    if (all) DestroyNow(all);
    // A few more steps give anything left behind, such as a walk or a pending call, the chance to
    // touch objects that are gone.
    for (int frame = 0; frame < 3; ++frame) world.Step();
    EXPECT_EQ(world.LiveObjects(), 0);
    EXPECT_TRUE(CollidersAt({0, 0}).empty());
  }
}

}  // namespace
}  // namespace engine
