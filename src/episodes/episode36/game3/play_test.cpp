/*
 * Plays the honey game with real falling things, steering the jar by a finger that stays down.
 * Begin opens the scene and presses, Next picks a thing to catch, and CatchUntil follows such
 * things until the progress bar is where the test wants it. One test fills, empties and ends the
 * game, the other checks which finger leads and where the hint points.
 */
#include "play_test.h"

#include "engine/scene/camera.h"
#include "episodes/episode36/game3/game.h"
#include "episodes/episode36/game3/jar.h"

namespace episode36::game3 {
namespace {

class Episode36Game3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/episode36/game3/scene");
    bar_ = Get<ProgressBar>("canvas/progress");
    // Four children are left when nothing falls, as the end of the first test checks, so a fifth
    // is the first thing spawned.
    WaitUntil([&] { return Object("things").ChildCount() > 4; });
    finger_ = Press(Vec2{0, -3});
  }
  // The lowest one that can still be caught.
  Ref<SceneObject> Next(bool honey) {
    Ref<SceneObject> next;
    for (const auto& thing : Object("things").Children())
      if (thing->IsActive() && thing->Get<MovingObjects>()->IsHoney() == honey && thing->Position().y > -1.5f)
        if (!next || thing->Position().y < next->Position().y) next = thing;
    return next;
  }
  void CatchUntil(bool honey, const std::function<bool()>& enough) {
    WaitUntil(
        [&] {
          const auto thing = Next(honey);
          // Asks again at each look, as the lowest thing changes. With nothing to catch the finger
          // goes back to the middle.
          if (!enough()) Move(finger_, Vec2{thing ? thing->Position().x : 0, -3}, 0.1f);
          return enough();
        },
        200);
  }
  Ref<ProgressBar> bar_;
  int finger_ = 0;
};

TEST_F(Episode36Game3Test, TwelveDropsFillTheJarAndStonesEmptyIt) {
  Begin();
  CatchUntil(true, [&] { return bar_->CurrentProgress() == 2; });
  Picture("start");
  EXPECT_EQ(spoken, (Names{"intro", "right"}));
  for (const char* line : {"wrong-1", "wrong-2"}) {  // one after the other, however quickly they come
    // Dropped right above the jar, so the test need not wait for a stone by chance. Two of them
    // take the count from 2 to 0.
    Get<ObjectSpawner>("things").SpawnObject(false, Object("jar").Position() + Vec3{0, 2.5f, 0});
    Wait(0.9f);
    Picture("stone");
    EXPECT_EQ(spoken.back(), line);
  }
  EXPECT_EQ(bar_->CurrentProgress(), 0);
  CatchUntil(true, [&] { return bar_->CurrentProgress() == 6; });
  EXPECT_TRUE(Get<Sprite>("jar/half").IsOn());
  EXPECT_FALSE(Get<Sprite>("jar/base").IsOn());
  Wait(0.3f);
  Picture("half");
  CatchUntil(true, [&] { return bar_->CurrentProgress() == 12; });
  WaitForLine("outro");
  // The jar has to ignore this finger now and go to the place that FinalAction gives it.
  Move(finger_, Vec2{-5, -3});
  Wait(1.5f);
  Picture("full");
  EXPECT_NEAR(Object("jar").Position().x, 0.4f, 0.01f) << "it has arrived";
  WaitUntil([&] { return finished == 1; });
  // Longer than the default fall of 3 seconds, so the last things have reached the bottom.
  Wait(4);
  EXPECT_EQ(Object("things").ChildCount(), 4) << "nothing lies about";
}

TEST_F(Episode36Game3Test, TheLastFingerLeadsAndAnIdleChildIsShownTheWay) {
  Speak("de", "episode36", 3);
  Begin();
  const float side = Camera::Main()->HalfView().x;
  const int second = Press(Vec2{side - 0.1f, -3});
  Wait(1);
  const float edge = Object("jar").Position().x;
  // The finger is almost at the edge of the view, yet the jar stops with its own side there.
  EXPECT_NEAR(Get<Sprite>("jar/base").Bounds().max.x, side, 0.05f);
  Move(finger_, Vec2{0, -3});
  EXPECT_EQ(Object("jar").Position().x, edge);
  Lift(second);
  Lift(finger_);
  WaitForHint(9);
  Wait(1.2f);
  Picture("hint");
  EXPECT_LT(Object("hint").Position().x, edge) << "towards the farther side";
}  // and the child leaves while things fall

}  // namespace
}  // namespace episode36::game3
