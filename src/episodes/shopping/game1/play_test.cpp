#include "play_test.h"

#include "episodes/shopping/game1/game.h"

namespace shopping::game1 {
namespace {

class ShoppingGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/shopping/game1/scene"); }
  ShoppingGame1& game() { return Get<ShoppingGame1>("game"); }
  void Lead(const std::string& map) {
    WaitUntil([&] { return game().isOpen; });
    Picture("map-" + map);
    const int finger = Press("maps/" + map + "/exit");
    WaitUntil([&] { return !game().isOpen; }, 20);
    Picture("there-" + map);
    Lift(finger);
  }
};

TEST_F(ShoppingGame1Test, PexoFindsTheShop) {
  Begin();
  Tap("maps/1/exit");  // too early
  for (const char* map : {"1", "2", "3"}) Lead(map);
  EXPECT_EQ(finished, 0);
  WaitForLine("outro");
  Wait(1);
  Picture("shop");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "map-2", "map-3", "map-4", "outro"}));
}

TEST_F(ShoppingGame1Test, HeStopsWithTheFingerAndIsShownTheWay) {
  Speak("de", "shopping", 1);
  Begin();
  WaitUntil([&] { return game().isOpen; });
  Wait(0.1f);
  EXPECT_TRUE(Object("maps/1/01-11/marked").IsActive());
  EXPECT_FALSE(Object("maps/1/21-22/marked").IsActive());
  const int finger = Press("maps/1/barrier-1");
  Wait(1);
  const int second = Press("maps/1/exit");  // the newest finger leads him
  Wait(0.5f);
  Lift(second);
  Lift(finger);
  Wait(0.2f);
  const Vec2 there = Object("pexo").Position().XY();
  Wait(1);
  EXPECT_EQ(Object("pexo").Position().XY(), there);

  WaitUntil([&] { return Get<ParticleSprite>("trail/stars").emitter.IsPlaying(); }, 20);
  Wait(1.2f);
  Picture("hint");
  const int third = Press("maps/1/barrier-1");
  EXPECT_FALSE(Get<ParticleSprite>("trail/stars").emitter.IsPlaying());
  Wait(2.5f);
  Picture("barrier");
  Lift(third);
}  // and the child leaves

}  // namespace
}  // namespace shopping::game1
