#include "play_test.h"

#include <algorithm>

#include "engine/pictures/sprite.h"
#include "engine/screen/canvas_items.h"
#include "episodes/nature/game1/game.h"

namespace nature::game1 {
namespace {
using namespace minigame;

class NatureGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/nature/game1/scene"); }
  std::string Wanted() {  // the animal on the card
    for (const auto& card : Object("shelf").Children())
      if (card->IsActive() && card->Get<Sprite>()->Alpha() == 1) return card->name;
    return "";
  }
  void WaitForCard() {
    WaitUntil([&] { return !Wanted().empty(); });
    Wait(0.1f);
  }
};

TEST_F(NatureGame1Test, EveryAnimalIsPhotographedOnce) {
  Begin();
  WaitForCard();
  Picture("card");
  const auto& frame = Get<Sprite>("frame");
  const Vec2 wanted = Object("animals/" + Wanted()).Position().XY();
  const int finger = Press(Vec2{0.6f, 3});  // nobody is there
  Move(finger, wanted);                     // to slide onto the animal does not help
  Wait(0.6f);
  EXPECT_EQ(frame.colour.g, 0) << "red";
  EXPECT_TRUE(spoken.back().starts_with("wrong"));
  Picture("wrong");
  Wait(1);
  Tap("animals/" + Wanted());  // a second finger, while the first one rests
  Wait(0.6f);
  EXPECT_FALSE(frame.Object().IsActive());
  Lift(finger);

  WaitForHint(10);
  Names photographed;
  for (int round = 1; round <= 6; ++round) {
    WaitForCard();
    photographed.push_back(Wanted());
    Tap("animals/" + Wanted());
    Wait(0.8f);
    if (round == 2) Picture("frame");
    WaitUntil([&] { return spoken.back().starts_with("photo"); });
    Wait(0.5f);
    if (round == 2) Picture("photo");
    EXPECT_EQ(finished, 0);
  }
  std::ranges::sort(photographed);
  EXPECT_EQ(std::ranges::unique(photographed).size(), 0u);
  WaitForLine("outro");
  Picture("album");
  WaitUntil([&] { return finished == 1; });
}

TEST_F(NatureGame1Test, AButtonIsNoPhoto) {
  Begin();
  WaitForCard();
  SceneObject& buttons = MakeObject("buttons");
  buttons.Add<Canvas>();
  buttons.Add<CanvasRaycaster>();
  SceneObject& button = MakeObject("button", buttons);  // in the middle of the screen
  button.Add<Rectangle>().SetSize({300, 900});
  button.Add<Image>();
  Tap(Vec2{0.6f, 3});
  Wait(0.1f);
  EXPECT_FALSE(Object("frame").IsActive());
  buttons.SetActive(false);
  Tap(Vec2{0.6f, 3});
  Wait(0.1f);
  EXPECT_TRUE(Object("frame").IsActive());
}

}  // namespace
}  // namespace nature::game1
