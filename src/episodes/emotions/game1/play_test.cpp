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
  void Wear(const std::string& garment, Vec2 hold = {}) {  // beside its middle
    WaitFor(garment);
    Picture(garment);
    Drag(Object("clothes/" + garment).Position().XY() + hold, Object("places/" + garment).Position().XY() + hold);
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
  for (const char* garment : {"snow-trousers", "snow-boots"}) Wear(garment);
  Wear("snow-jumper", {-1.3f, 0.2f});  // by its sleeve
  Wear("scarf");
  EXPECT_EQ(finished, 0);
  Wear("snow-hat");
  WaitForLine("compliment");
  Wait(0.5f);
  Picture("dressed");
  EXPECT_EQ(Get<Actor>("pexo").Playing(7)->name, "idle") << "he was glad before";
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "compliment"}));
}

TEST_F(EmotionsGame1Test, AChildMayLeaveWithTheTrousersInTheHand) {
  Speak("de", "emotions", 1);
  Begin();
  WaitFor("snow-trousers");
  Press("clothes/snow-trousers");
}

}  // namespace
}  // namespace emotions::game1
