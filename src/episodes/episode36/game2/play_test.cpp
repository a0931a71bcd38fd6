/*
 * Plays the game through its scene with simulated fingers and checks what a child would see and
 * hear. Wanted finds a thing by the name of its slot, WaitForShelf holds a test until both things
 * can be dragged, and Give brings one to its owner. The first test goes through four rounds with
 * wrong drops on the way, the second waits idly for wave and hint.
 */
#include "play_test.h"

#include "episodes/episode36/game2/game.h"

namespace episode36::game2 {
namespace {

class Episode36Game2Test : public PlayTest {
 protected:
  // What a character thinks of, as it lies on the shelf now.
  Ref<SceneObject> Wanted(const std::string& who) {
    // Null when nothing fits. WaitForShelf and the check after Pexo's gift take that as an answer,
    // while the drags need a real thing.
    for (int round = 1; round <= 4; ++round)
      for (const auto& thing : Object("things/" + std::to_string(round)).Children()) {
        const auto element = thing->Get<CommonDraggableElement>();
        // The test for empty has to stand before the look at the first slot.
        if (thing->IsActive() && element->IsOn() && IsOnShelf(thing) && !element->slotObjects.empty() &&
            element->slotObjects[0]->name == who)
          return thing;
      }
    return nullptr;
  }
  bool IsOnShelf(Ref<SceneObject> thing) { return std::abs(thing->Position().y) < 5 && thing->Position().x < 12; }
  void WaitForShelf() {
    WaitUntil([&] { return Wanted("pexo") && Wanted("ravina") && !Get<DragAndDrop>("things").isTouchBlocked; });
    Wait(2.5f);
  }
  void Give(const std::string& who, const std::string& part = "") { Drag(Wanted(who), "characters/" + who + part); }
};

TEST_F(Episode36Game2Test, BothAreDressedForTheBees) {
  Open("episodes/episode36/game2/scene");
  for (int round = 1; round <= 4; ++round) {
    WaitForShelf();
    Picture("round-" + std::to_string(round));
    if (round == 1) {
      const auto thing = Wanted("pexo");
      const Vec2 home = thing->Position().XY();
      Drag(thing, "characters/ravina");
      EXPECT_EQ(Get<Actor>("characters/ravina/figure").Playing(10)->name, "sad");
      Wait(2);
      EXPECT_LT(Distance(thing->Position().XY(), home), 0.01f) << "it goes back to the shelf";
    }
    Give("pexo", round == 2 ? "/bubble/item" : "");  // a hat on the hat that he thinks of is right as well
    Wait(1.2f);
    if (round == 1) Picture("one");
    EXPECT_TRUE(Wanted("ravina")) << "the rest stays";
    // The next drag follows without a wait, so the last round must end well even while another
    // thing travels back.
    if (round == 4) Drag(Wanted("ravina")->Parent()->Child(2), "characters/pexo", 0.1f);  // is still on its way home
    Drag(Wanted("ravina"), "characters/ravina", 0.1f);
  }
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return spoken.size() == 2; });
  Wait(1);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "outro"}));
}

TEST_F(Episode36Game2Test, WhoIsForgottenWavesAndTheHandShowsWhatToDo) {
  Speak("de", "episode36", 2);
  Open("episodes/episode36/game2/scene");
  WaitForShelf();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  Wait(1);
  Picture("hint");
  auto& pexo = Get<Actor>("characters/pexo/figure");
  WaitUntil([&] { return pexo.Playing(10) && pexo.Playing(10)->name == "wave"; }, 12);
  Wait(2);
  Tap("characters/pexo");
  EXPECT_EQ(pexo.Playing(10)->name, "tap");
  // The finger is not lifted: the press alone must take the hand away.
  Press(Wanted("pexo"));
  EXPECT_FALSE(hand.IsOn());
}  // and the child leaves

}  // namespace
}  // namespace episode36::game2
