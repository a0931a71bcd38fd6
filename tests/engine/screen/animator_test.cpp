#include "engine/screen/animator.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/scene/tweens.h"

namespace engine {
namespace {

class Listener : public Component {
 public:
  void Fields(FieldList& f) override { f.Does("Hear", &Listener::Hear); }
  void Hear(std::string word) {
    heard += word + " ";
    if (then) then();
  }
  std::string heard;
  std::function<void()> then;
};
const Registered<Listener> kListener("animator_test/Listener");

class AnimatorTest : public testing::Test {
 protected:
  Animator& Build(const std::string& animator) {
    const Template scene{"goat", "",
                         Json::Parse(R"({"objects": [
      {"name": "goat", "Animator": )" +
                                     animator + R"(, "animator_test/Listener": {}},
      {"name": "goat/shadow", "Sprite": {}}]})")};
    return *Copy(scene).Get<Animator>();
  }
  void Run(double seconds) {
    for (const double end = world.Time() + seconds - 1e-6; world.Time() < end;) world.Step();
  }
  World world;
};

TEST_F(AnimatorTest, MovesWhatItOwnsAndKeepsTheLastPose) {
  Animator& animator = Build(R"({"animations": {"move": {"clip": "goat-enter",
    "at": [[0, -12, 0], [1, 0, 2], [2, 3, 0]], "angle": [[0, 0], [2, 720, "Linear"]], "scale": [[0, 0.5], [2, 2, 1]],
    "below": {"shadow": {"alpha": [[0, 0], [2, 0.5]], "order": [[0, 3], [1, 7]], "colour": [[0, "#ff0000"]],
                         "active": [[0, true], [1.5, false]]}}},
    "jump": {"at": [[0, 0, 0], [0.5, 0, 2]]}}})");
  SceneObject& goat = animator.Object();
  const auto shadow = goat.Child("shadow");
  animator.Play("move");
  EXPECT_EQ(goat.Position().x, -12) << "at once, before anything is drawn";
  Run(1);
  EXPECT_NEAR(goat.Position().y, 2, 0.01f);
  EXPECT_NEAR(goat.LocalAngle(), 360, 0.1f);
  EXPECT_EQ(shadow->Get<Sprite>()->order, 7);
  EXPECT_EQ(shadow->Get<Sprite>()->colour.g, 0);
  Run(0.6);
  EXPECT_FALSE(shadow->IsActive());
  MoveTo(goat, Vec2{9, 9}, 0.1f);
  Run(1);
  EXPECT_EQ(goat.Position().XY(), Vec2(3, 0)) << "while it is on, the goat is its own";
  EXPECT_EQ(goat.Scale(), Vec2(2, 1));
  animator.SetOn(false);
  MoveTo(goat, Vec2{9, 9}, 0.1f);
  Run(0.2);
  EXPECT_EQ(goat.Position().XY(), Vec2(9, 9));

  animator.Play("jump");
  Run(1);
  EXPECT_EQ(goat.Position().XY(), Vec2(9, 9)) << "it waits";
  animator.SetOn(true);
  EXPECT_EQ(goat.Position().XY(), Vec2(0, 0));
  EXPECT_EQ(animator.ClipSeconds("goat-enter"), 2);
  EXPECT_EQ(animator.ClipSeconds("move"), 0) << "that is the state's name";
  EXPECT_EQ(animator.SecondsNow(), 0.5f);
}

Task<> Enter(Ref<Animator> animator) {
  animator->Play("in");
  co_await Seconds(animator->ClipSeconds("in"));
  animator->SetOn(false);
}

TEST_F(AnimatorTest, StandsAtTheEndForWhoWaitedForIt) {
  Animator& animator = Build(R"({"animations": {"in": {"at": [[0, 0, 0], [0.99, 5, 0, "Linear"]]}}})");
  Enter(animator);
  Run(1.5);
  EXPECT_EQ(animator.Object().Position().x, 5);
}

TEST_F(AnimatorTest, BeginsWithItsObjectAndCallsWhoeverIsNamed) {
  Animator& animator = Build(R"json({"plays": "walk", "animations": {
    "walk": {"loops": true, "seconds": 0.5, "at": [[0, 0, 0], [0.5, 1, 0]],
             "calls": [[0, ":Hear(left)"], [0.25, ":Hear(right)"]]},
    "stop": {"calls": [[0.1, ":Hear(one)"], [0.1, ":Hear(two)"], [0.2, "/nobody:Hear"]]}}})json");
  auto& listener = *animator.Object().Get<Listener>();
  Run(1.1);
  EXPECT_EQ(listener.heard, "left right left right left ");
  animator.Object().SetActive(false);
  Run(0.3);
  animator.Object().SetActive(true);
  EXPECT_EQ(animator.Object().Position().x, 0) << "anew";

  listener.heard.clear();
  listener.then = [&] { animator.SetOn(false); };
  animator.Play("stop");
  Run(0.5);
  EXPECT_EQ(listener.heard, "one ");
  listener.then = [&] { DestroyNow(animator.Object()); };
  animator.SetOn(true);
  Run(0.5);
  EXPECT_EQ(world.LiveObjects(), 0);
}

TEST_F(AnimatorTest, SaysWhatIsWrong) {
  LogListener log([](auto&&...) {});
  for (const auto& [animations, mistake] : std::vector<std::pair<std::string, std::string>>{
           {R"({"in": {"place": [[0, 1]]}})", "animation in: \"place\" can't be animated"},
           {R"({"in": {"below": {"hat": {"at": [[0, 1]]}}}})", "hat: at: a key is"},
           {R"({"in": {"angle": [[1, 1], [0, 0]]}})", "sorted by time"},
           {R"({"in": {"calls": [[1]]}})", "animation in: "}}) {
    try {
      Build(R"({"animations": )" + animations + "}");
      ADD_FAILURE() << animations;
    } catch (const JsonError& e) {
      EXPECT_NE(std::string(e.what()).find(mistake), std::string::npos) << e.what();
    }
  }
}

}  // namespace
}  // namespace engine
