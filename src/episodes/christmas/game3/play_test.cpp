/*
 * Plays the present game by pulling zippers with simulated fingers, and checks the slider, the
 * toy, the friend's move and the spoken lines. The fixture finds the half that is open, pulls it
 * along its path in small steps and can open a whole present that way. One test plays to the end,
 * one strays from the path and waits for the hint, and one leaves while a toy is under way.
 */
#include "play_test.h"

#include "episodes/christmas/game3/game.h"

namespace christmas::game3 {
namespace {

class ChristmasGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/christmas/game3/scene");
    game_ = Get<LevelManager>("game");
  }

  // The half that can be pulled.
  Ref<BezierTracing> WaitForHalf() {
    Ref<BezierTracing> half;
    WaitUntil([&] {
      // Being switched on is not enough; a half counts once it is also open for pulling. The
      // reference stays empty until then, which keeps the wait going.
      for (const auto& one : Object("iterations").GetBelow<BezierTracing>())
        if (one->IsOn() && one->isOpen) half = one;
      return static_cast<bool>(half);
    });
    return half;
  }
  // From where the slider is to this part of the way, by the tag that hangs from it. The finger stays down.
  int Pull(Ref<BezierTracing> half, float part, float seconds = 0.6f) {
    // The finger holds the tag 1.2 below the slider. The same offset is added to each target, so
    // the slider itself is led along the path.
    const Vec2 tag{0, -1.2f};
    const int finger = Press(half->draggableObject->Position().XY() + tag);
    const float from = half->Progress();
    // Six short moves follow the bends, where one long move would cut across them. From 0 to 0.6
    // they aim at 0.1, 0.2 and so on, each taking a sixth of the time.
    for (int i = 1; i <= 6; ++i)
      Move(finger, half->InWorld().PointAtTime(Lerp(from, part, static_cast<float>(i) / 6)) + tag, seconds / 6);
    return finger;
  }
  void OpenPresent(const std::string& name) {
    for (const std::string half : {"-first", "-second"}) {
      const auto tracing = WaitForHalf();
      Wait(0.4f);
      Picture(name + half);
      int finger = Pull(tracing, 0.6f);
      Picture(name + half + "-pulled");
      EXPECT_NEAR(tracing->Progress(), 0.6f, 0.25f) << "it neither stops nor runs ahead";
      Lift(finger);
      // Pull begins at the slider's present place, so this goes on from where the first finger let
      // go.
      finger = Pull(tracing, 1);
      // Pull ended with the finger 1.2 below the end of the path; this brings it onto the end
      // itself.
      Move(finger, tracing->GetLastPathPosition().XY());  // on to the star
      Lift(finger);
      EXPECT_FALSE(tracing->isOpen);
    }
  }

  Ref<LevelManager> game_;
};

TEST_F(ChristmasGame3Test, EverybodyGetsAToy) {
  Begin();
  Picture("start");
  Names said{"intro"};
  for (const auto& iteration : game_->_gameView->Iterations) {
    const std::string name = iteration->Object().name;
    OpenPresent(name);
    WaitForLine(name, 2);
    // The task is spoken once for each half, then the line that bears the name of the friend's
    // group. The intro is expected only once, before all of them.
    for (const std::string& line : {std::string("task"), std::string("task"), name}) said.push_back(line);
    Wait(1);
    Picture(name + "-toy");
    // The picture has to stay centred on the object that is moved, so that the toy swells and
    // turns about its middle.
    EXPECT_EQ(iteration->ToySprite->Bounds().Centre(), iteration->ToyTransform->Position().XY());
    Wait(1.6f);
    Picture(name + "-given");
    EXPECT_EQ(iteration->ToySprite->Alpha(), 0) << "the friend has it in the hands now";
    EXPECT_EQ(iteration->CharacterSkeletonAnimation->Playing(0)->name, "hold-fun");
    EXPECT_EQ(finished, 0);
  }
  WaitUntil([&] { return finished == 1; }, 3);
  EXPECT_EQ(spoken, said);
}

TEST_F(ChristmasGame3Test, TheSliderWaitsForWhoeverStrays) {
  Begin();
  const auto half = WaitForHalf();
  const auto& zipper = Get<AudioSource>("game");
  const int finger = Pull(half, 0.5f);
  EXPECT_TRUE(zipper.IsPlaying());
  const int reached = half->currentIndex;
  const int other = Press(half->InWorld().PointAtTime(0.9f));  // takes the focus, and pulls nothing
  // Both fingers jump back to the start of the path. The slider must neither follow them nor lose
  // what it has reached, and the sound has to stop.
  Move({{finger, half->InWorld().Vertex(0)}, {other, half->InWorld().Vertex(0)}});
  Lift(finger);
  Lift(other);
  Wait(0.3f);
  EXPECT_FALSE(zipper.IsPlaying());
  EXPECT_EQ(half->currentIndex, reached);
  EXPECT_LT(Distance(half->draggableObject->Position().XY(), half->InWorld().Vertex(reached)), 0.01f);

  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  Wait(1.2f);
  Picture("hint");
  // A new pull from where the slider waited has to take the hint away.
  Pull(half, 0.7f);
  EXPECT_FALSE(hand.IsOn());
}  // and the child leaves

TEST_F(ChristmasGame3Test, CanBeLeftWhileTheToyFlies) {
  Begin();
  OpenPresent("left");
  Wait(2.2f);
}

}  // namespace
}  // namespace christmas::game3
