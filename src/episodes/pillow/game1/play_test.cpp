#include "play_test.h"

#include "episodes/pillow/game1/game.h"

namespace pillow::game1 {
namespace {

class PillowGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/pillow/game1/scene");
    WaitForLine("walls-task");
    Wait(0.5f);
  }
  std::string Shelf(int number) { return "shelf/places/" + std::to_string(number); }
  Ref<PillowGame1Collider> In(const std::string& place) { return Get<PillowGame1Highlight>(place).Piece(); }
  void Fill(const std::string& group, const Names& places) {
    int next = 0;
    for (const std::string& place : places) {
      Drag(Shelf(next++ % 4), "fort/" + group + "/" + place);
      Wait(1.2f);
      EXPECT_TRUE(In("fort/" + group + "/" + place)) << place;
    }
  }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.5f);
  }
};

TEST_F(PillowGame1Test, AFortIsBuilt) {
  Begin();
  Picture("pillows");
  Fill("pillows", {"1", "2", "3", "4"});
  WaitFor("blankets");
  Picture("blankets");
  Fill("blankets", {"highlight_back"});
  Drag("fort/blankets/highlight_back", "fort/blankets/highlight_left");
  Wait(1.2f);
  EXPECT_TRUE(In("fort/blankets/highlight_left")) << "it can be taken out again";
  Fill("blankets", {"highlight_back", "highlight_right"});
  WaitFor("toys");
  Picture("toys");
  Fill("toys", {"1", "2", "3"});
  Wait(5);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
}

TEST_F(PillowGame1Test, PiecesFallOutAndTheShelfIsNeverEmpty) {
  Speak("de", "pillow", 1);
  Begin();
  Drag(Shelf(0), Vec2{-3.5f, -2});  // far from the fort
  Wait(0.3f);
  Picture("falls");
  Wait(3);
  EXPECT_EQ(Object("loose").ChildCount(), 0);
  EXPECT_EQ(Object(Shelf(0)).ChildCount(), 1);

  Drag(Shelf(0), "fort/pillows/3");
  Wait(1);
  const auto first = In("fort/pillows/3");
  Drag(Shelf(1), "fort/pillows/3");
  Wait(1);
  EXPECT_TRUE(In("fort/pillows/3") && In("fort/pillows/3") != first);
  Tap("fort/pillows/3");
  Wait(1);
  EXPECT_TRUE(In("fort/pillows/3")) << "a tap knocks nothing out";
  Drag("fort/pillows/3", "fort/pillows/4");
  Wait(1);
  EXPECT_FALSE(In("fort/pillows/3"));
  EXPECT_TRUE(In("fort/pillows/4"));
  Picture("moved");

  WaitForHint(10);
  const int finger = Press(Shelf(0));
  Move(finger, "fort/pillows/1");
  const auto& preview = *Object("fort/pillows/1").GetBelow<Sprite>().back();
  for (const bool isSeen : {true, false, true, false}) {  // without end
    WaitUntil([&] { return isSeen ? preview.Alpha() > 0.45f : preview.Alpha() < 0.05f; }, 1.5f);
  }
  Wait(9);
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsOn()) << "whoever holds one knows what to do";
  Lift(finger);
}

}  // namespace
}  // namespace pillow::game1
