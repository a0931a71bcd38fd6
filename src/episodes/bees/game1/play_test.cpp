#include "play_test.h"

#include "engine/screen/canvas.h"
#include "episodes/bees/game1/game.h"

namespace bees::game1 {
namespace {

class BeesGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/bees/game1/scene");
    pexo_ = Get<PlayerController>("pexo");
    ravina_ = Get<PlayerController>("ravina");
  }
  static Vec2 PlaceOf(Ref<PlayerController> who) { return who->Object().Position().XY(); }
  bool Does(Ref<PlayerController> who, const char* move) {
    return who->Object().Child("figure")->Get<Actor>()->Playing(0)->name == move;
  }
  Ref<PlayerController> pexo_, ravina_;
};

TEST_F(BeesGame1Test, TheFriendsAreLedToTheHoney) {
  Begin();
  Wait(1.5f);
  Picture("start");
  const int finger = Press("labyrinth/roses/end");
  Wait(0.7f);
  EXPECT_TRUE(Does(pexo_, "run-loop") && Does(ravina_, "run-loop"));
  Wait(1);
  Picture("run");
  Lift(finger);
  Wait(0.5f);
  const Vec2 here = PlaceOf(pexo_);
  EXPECT_TRUE(Does(pexo_, "idle") && Does(ravina_, "idle"));
  Wait(0.5f);
  EXPECT_EQ(PlaceOf(pexo_), here);
  EXPECT_GT(Distance(PlaceOf(ravina_), here), 0.5f) << "side by side";

  const int onPexo = Press("pexo");
  EXPECT_TRUE(Does(pexo_, "tap"));
  Wait(2);
  Move(onPexo, "zaf");  // draws him along
  WaitUntil([&] { return Does(pexo_, "sneak-loop"); });
  Wait(0.5f);
  Picture("tiptoe");
  WaitUntil([&] { return Get<AgentController>("friends").HasArrived(); });
  Wait(1.5f);
  Picture("there");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "outro"}));
}

TEST_F(BeesGame1Test, SparksShowTheWayToAnIdleChild) {
  Speak("de", "bees", 1);
  Begin();
  auto& hint = Get<NavigationHintController>("hint");
  WaitUntil([&] { return hint.IsRunning(); }, 9);
  Wait(1);
  Picture("hint");
  WaitUntil([&] { return !hint.IsRunning(); });
  EXPECT_LT(Distance(Object("sparks").Position().XY(), Vec2{4.3f, -1.6f}), 0.01f);
}  // and leave

TEST_F(BeesGame1Test, AFingerOnAButtonLeadsNobody) {
  Begin();
  SceneObject& corner = MakeObject("corner");
  corner.Add<Canvas>();
  corner.Add<CanvasRaycaster>();
  SceneObject& button = MakeObject("button", corner);
  button.Add<Rectangle>().SetSize({200, 200});
  button.Add<Image>();
  Wait(0.5f);
  const Vec2 here = PlaceOf(pexo_);
  const int finger = Press(Vec2{});
  Wait(1);
  EXPECT_EQ(PlaceOf(pexo_), here);
  Lift(finger);
  Press(Vec2{3, 0});
  Wait(1);
  EXPECT_NE(PlaceOf(pexo_), here);
}

// 31 pieces of wall lie inside. With one way between any two cells 12 of them stand, and two outer ones are open.
TEST_F(BeesGame1Test, EachVisitHasAnotherLabyrinth) {
  for (const std::string labyrinth : {"roses", "lavender", "sunflowers", "roses"}) {
    Begin();
    Picture(labyrinth);
    EXPECT_TRUE(Exists("labyrinth/" + labyrinth));
    EXPECT_EQ(Object("labyrinth").GetBelow<Wall>().size(), 12u + 18 - 2);
    const Vec2 end = Object("labyrinth/" + labyrinth + "/end").Position().XY();
    EXPECT_LT(Distance(pexo_->agent->FindWay(end).back(), end), 0.1f);
    Leave();
  }
}

}  // namespace
}  // namespace bees::game1
