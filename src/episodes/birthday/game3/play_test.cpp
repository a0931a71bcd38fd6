#include "play_test.h"

#include "engine/machine/store.h"
#include "episodes/birthday/game3/game.h"
#include "minigame/hint_controller.h"

namespace birthday::game3 {
namespace {

class ZumelBdayGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/birthday/game3/scene");
    game_ = Get<ZumelBdayGame3>("game");
  }
  std::string Shape() { return game_->activeObj ? game_->activeObj->Object().Parent()->name : ""; }
  void Draw(float part) {
    const Path way = game_->activeObj->InWorld();
    const Vec2 edge{0, -0.7f};  // by which the arrow is held
    const int finger = Press(way.Vertex(0) + edge);
    for (float time = 0.05f; time < part + 0.01f; time += 0.05f) Move(finger, way.PointAtTime(time) + edge, 0.06f);
    Wait(0.5f);
    if (part < 1) Picture(Shape());
    Lift(finger);
  }
  Ref<ZumelBdayGame3> game_;
};

TEST_F(ZumelBdayGame3Test, EightStepsAreDanced) {
  Begin();
  Wait(1);
  Picture("key");
  Names shapes;
  for (int step = 0; step < 8; ++step) {
    WaitUntil([&] { return Shape() != "" && (shapes.empty() || Shape() != shapes.back()); });
    shapes.push_back(Shape());
    Wait(0.4f);
    const auto tracing = game_->activeObj;
    Draw(0.5f);
    EXPECT_FALSE(tracing->IsOver());
    WaitUntil([&] { return tracing->movingIndex == 0; }, 3);  // the arrow has slid back
    Wait(0.1f);
    const float turned = tracing->draggableObject->Angle() - tracing->originalRotation;
    EXPECT_LT(std::fabs(std::remainder(turned, 360.0f)), 5) << "and looks ahead again";
    Draw(1);
    EXPECT_TRUE(tracing->IsOver());
  }
  Wait(0.4f);
  Picture("dance");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(shapes[0], "T1-line");
  EXPECT_EQ(shapes[3], "T4-branch-left");
  EXPECT_EQ(shapes[6], "T4-branch-right");
  EXPECT_NE(shapes[2], shapes[4]);  // never the same one of a list twice in a row
  EXPECT_NE(shapes[1], shapes[5]);
  EXPECT_NE(shapes[5], shapes[7]);
  EXPECT_EQ(spoken, (Names{"intro", "task", "compliment", "outro"}));
}

TEST_F(ZumelBdayGame3Test, TheHandDrawsForAnIdleChild) {
  Speak("de", "birthday", 3);
  Begin();
  WaitUntil([&] { return Shape() != ""; });
  const auto hand = HintController::Instance()->hintSpriteRenderer;
  const double before = Time();
  Wait(5);
  Lift(Press("touch"));  // draws nothing
  WaitForHint(5);
  EXPECT_GT(Time() - before, 8);
  Wait(3);
  Picture("hint");
  const int second = Press("zumel"), finger = Press("touch");
  Move(finger, Vec2{3, 0});
  Lift(second);
  EXPECT_FALSE(hand->IsOn() && hand->Alpha() > 0);
  EXPECT_FALSE(game_->activeObj->IsOver());
  Lift(finger);
  WaitForHint(20);  // again, though the arrow has not moved
}  // and leaves

}  // namespace
}  // namespace birthday::game3
