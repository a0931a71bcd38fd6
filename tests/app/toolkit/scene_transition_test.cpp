/*
 * Runs scene changes in the whole app, starting from an empty template, and watches the overlay
 * image that hides them. A call to the SceneTransition singleton starts a change and returns at
 * once; the tests then let world time pass and check the scene, the overlay's alpha and whether it
 * catches fingers. They wait until IsRunning turns false before they ask for the next change.
 */
#include "toolkit/scene/scene_transition.h"

#include "app/whole_app.h"
#include "engine/scene/audio.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"

namespace toolkit {
namespace {

using namespace engine;

class SceneTransitionTest : public WholeApp {
 protected:
  SceneTransitionTest() { Open("templates/empty"); }
  SceneTransition& Transition() { return SceneTransition::_instance(); }
  Image& Overlay() { return Get<Image>("[Scene Transition Controller]/Image"); }
  // Counts the world's own time, so the results can be compared with the durations asked for.
  float SecondsUntilIdle() {
    const double start = world.Time();
    WaitUntil([] { return !SceneTransition::IsRunning(); });
    return static_cast<float>(world.Time() - start);
  }
};

TEST_F(SceneTransitionTest, CoversTheScreenWhileTheSceneChanges) {
  std::vector<std::pair<std::string, float>> told;
  Transition().FadeStarted.Add([&](float to) { told.emplace_back("starts", to); });
  Transition().FadeEnded.Add([&](float to) { told.emplace_back("ends", to); });
  Transition().LoadSceneAsyncWithTransition("templates/hint", 1, Colour{0, 0, 0, 0.5f});
  EXPECT_EQ(Overlay().colour, (Colour{0, 0, 0, 0}));
  EXPECT_TRUE(Overlay().catchesFingers);
  ASSERT_FALSE(WorldSounds().Plays().empty());
  EXPECT_EQ(WorldSounds().Plays().back().clip, "scene_transition");
  // 0.2 s in, the old scene is still there; about 0.35 s later all is over, so the whole change
  // takes some 0.55 s.
  Wait(0.2f);
  EXPECT_EQ(world.ActiveScene(), "empty");
  EXPECT_NEAR(SecondsUntilIdle(), 0.35f, 0.1f);
  EXPECT_EQ(world.ActiveScene(), "hint");
  EXPECT_FALSE(Overlay().catchesFingers);
  EXPECT_EQ(Overlay().colour.a, 0);
  EXPECT_EQ(Transition().previouSceneName, "empty");
  // Listeners are told 1 for covering and 0 for uncovering, although this colour's own alpha is
  // 0.5.
  EXPECT_EQ(told, (std::vector<std::pair<std::string, float>>{{"starts", 1}, {"ends", 1}, {"starts", 0}, {"ends", 0}}));

  MakeObject("events").Add<EventSystem>();
  Wait(0);
  Transition().LoadSceneAsyncWithTransition("templates/empty", 1);
  EXPECT_EQ(Overlay().colour, kWhite.WithAlpha(0));
  // No frame passes after the call, so the overlay has to be on top already.
  const auto under = EventSystem::Current()->Raycast(ScreenSize() / 2);
  EXPECT_TRUE(!under.empty() && under.front() == Ref(Overlay().Object()))
      << "fingers of this frame reach what is below";
  SecondsUntilIdle();
}

// Whoever asks may be gone before the screen is covered.
TEST_F(SceneTransitionTest, GoesOnWithoutItsCaller) {
  struct Caller : Component {
    Task<> Leave() {
      co_await SceneTransition::_instance().LoadSceneAsyncWithTransition("templates/hint", 1);
      ADD_FAILURE() << "its scene is gone";
    }
  };
  Caller& caller = MakeObject("caller").Add<Caller>();
  // The task is dropped with its object: the change goes on, but nothing after co_await may run.
  caller.Leave();
  Wait(0.1f);
  Destroy(caller.Object());
  SecondsUntilIdle();
  EXPECT_EQ(world.ActiveScene(), "hint");
  EXPECT_FALSE(Overlay().catchesFingers);
}

TEST_F(SceneTransitionTest, StaysInTheOldSceneWhenTheNewOneIsMissing) {
  ExpectError("NoSuchScene");
  // A first, good change sets previouSceneName to "empty"; had the failed one touched it, it would
  // be "hint".
  Transition().LoadSceneAsyncWithTransition("templates/hint", 1);
  SecondsUntilIdle();
  Transition().LoadSceneAsyncWithTransition("NoSuchScene", 1);
  SecondsUntilIdle();
  EXPECT_EQ(world.ActiveScene(), "hint");
  EXPECT_EQ(Transition().previouSceneName, "empty");
  EXPECT_FALSE(Overlay().catchesFingers);
  EXPECT_EQ(Overlay().colour.a, 0);
}

TEST_F(SceneTransitionTest, AddsAndTakesAwayScenes) {
  int done = 0;
  Transition().LoadAdditiveSceneAsyncWithTransition("templates/hint", 1, {}, [&] { ++done; });
  SecondsUntilIdle();
  EXPECT_TRUE(Exists("hint"));
  EXPECT_EQ(world.ActiveScene(), "empty");
  Transition().UnloadAdditiveSceneAsyncWithTransition("hint", 1, {}, [&] { ++done; });
  SecondsUntilIdle();
  EXPECT_FALSE(Exists("hint"));
  EXPECT_EQ(done, 2);
}

TEST_F(SceneTransitionTest, LoadsAtOnceAndBlinks) {
  Transition().LoadSceneWithTransition("templates/hint", true, 1);
  Wait(0.4f);
  EXPECT_EQ(Overlay().colour.a, 0);
  EXPECT_EQ(world.ActiveScene(), "empty");
  SecondsUntilIdle();
  EXPECT_EQ(world.ActiveScene(), "hint");

  Transition().TransitionFadeInOut();
  // Half of the blink's full second: the cover is at its densest and lifts in the other half.
  Wait(0.5f);
  EXPECT_NEAR(Overlay().colour.a, 1, 0.1f);
  EXPECT_TRUE(Overlay().catchesFingers);
  EXPECT_NEAR(SecondsUntilIdle(), 0.5f, 0.05f);
  EXPECT_FALSE(Overlay().catchesFingers);
}

}  // namespace
}  // namespace toolkit
