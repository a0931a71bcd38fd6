#include "play_test.h"

#include "episodes/cold/game2/game.h"

namespace cold::game2 {
namespace {

class ColdGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/cold/game2/scene");
    WaitForTouch();
  }
  void WaitForTouch() {
    WaitUntil([&] { return Get<ColdGame2>("game").isOpen; });
    Wait(0.3f);
  }
  void Put(const std::string& items, const std::string& places, const std::string& name) {
    WaitForTouch();
    Picture("asks-" + name);
    const bool isPair = name == "arms" || name == "mittens";  // the nearer one is where a child puts both
    const Vec2 grip{0, name == "ear-muffs" ? 1.8f : 0};       // by the band
    const Vec2 from = Object(items + "/" + name).Position().XY();
    const Vec2 to = Object(places + "/" + name + (isPair ? "/2" : "")).Position().XY();
    Drag(from + grip, to + grip);
    Wait(0.2f);
    EXPECT_FALSE(Get<ColdGame2>("game").isOpen) << name << " has been taken";
  }
  void PutAll() {
    for (const char* name : {"arms", "buttons", "scarf"}) Put("body/items", "body/places", name);
    for (const char* name : {"eyes", "nose", "ear-muffs"}) Put("head/items", "head/places", name);
    for (const char* name : {"hat", "mittens", "broom"}) Put("game/things", "game/places", name);
  }
};

TEST_F(ColdGame2Test, ASnowmanIsFinishedInThreeRounds) {
  Begin();
  PutAll();
  EXPECT_EQ(finished, 0);
  WaitForLine("outro");
  Wait(1);
  Picture("end");
  EXPECT_NEAR(Object("game/head").Position().x, 0, 0.01f);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ColdGame2Test, OnlyWhatIsAskedForStays) {
  Speak("de", "cold", 2);
  Begin();
  const Vec2 home = Object("body/items/scarf").Position().XY();
  Drag("body/items/scarf", "body/places/arms");
  Wait(0.2f);
  EXPECT_NE(Object("body/items/scarf").Angle(), 0) << "it shakes its head";
  const int finger = Press("body/items/buttons"), second = Press("body/items/arms");
  Move({{finger, Vec2{2, 2}}, {second, Vec2{2, -2}}});
  Lift(finger);
  Lift(second);
  Wait(2);
  EXPECT_NEAR(Distance(Object("body/items/scarf").Position().XY(), home), 0, 0.01f);
  EXPECT_NEAR(Object("body/items/arms").Position().x, home.x, 0.01f);
  Put("body/items", "body/places", "arms");
  const int early = Press("body/items/buttons");  // their place is not there yet
  WaitForTouch();
  Move(early, "body/places/buttons");
  EXPECT_FALSE(Get<ColdGame2>("game").isOpen) << "they are on";
}  // and the child leaves

}  // namespace
}  // namespace cold::game2
