#include "play_test.h"

#include "engine/screen/figure_actor.h"

namespace emotions::game1 {
namespace {
using namespace minigame;

class EmotionsGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/emotions/game1/scene"); }
  void WaitFor(const std::string& garment) {
    WaitUntil([&] { return Object("clothes/" + garment).IsActive(); });
    Wait(1.5f);
  }
  void Wear(const std::string& garment) {
    WaitFor(garment);
    Picture(garment);
    Drag("clothes/" + garment, "places/" + garment);
    Wait(0.5f);
    EXPECT_FALSE(Object("places/" + garment).IsActive()) << garment;
  }
};

TEST_F(EmotionsGame1Test, PexoIsDressedForTheSnow) {
  Begin();
  WaitFor("snow-trousers");
  const Vec2 home = Object("clothes/gloves").Position().XY();
  Drag("clothes/gloves", "places/snow-jumper");
  Wait(0.3f);
  Picture("wrong");
  Wait(1.5f);
  EXPECT_EQ(Object("clothes/gloves").Position().XY(), home);
  for (const char* garment : {"snow-trousers", "snow-boots", "snow-jumper", "scarf", "snow-hat"}) {
    EXPECT_EQ(finished, 0);
    Wear(garment);
  }
  WaitForLine("compliment");
  Wait(0.5f);
  Picture("dressed");
  EXPECT_EQ(Get<Actor>("pexo").Playing(7)->name, "idle") << "he was glad before";
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "compliment"}));
}

TEST_F(EmotionsGame1Test, SpeaksGerman) {
  Speak("de", "emotions", 1);
  Begin();
  WaitFor("snow-trousers");
  Press("clothes/snow-trousers");
}  // and the child leaves with the trousers in the hand

}  // namespace
}  // namespace emotions::game1
