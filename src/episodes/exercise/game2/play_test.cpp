#include <algorithm>

#include "play_test.h"

#include "episodes/exercise/game2/game.h"

namespace exercise::game2 {
namespace {

class ExerciseGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/exercise/game2/scene");
    WaitUntil([&] { return !Poster().empty(); });
    Wait(1);
  }
  ExerciseGame2& game() { return Get<ExerciseGame2>("game"); }
  std::string Poster() {
    for (const Slot& poster : game().slots)
      if (poster->IsActive()) return poster->name;
    return {};
  }
  std::string Card(const std::string& pose) { return "shelf/" + pose; }
  std::string Other() { return Poster() == "up" ? "down" : "up"; }
  std::string Doing() { return Get<Actor>("pexo").Playing(1)->name; }
};

TEST_F(ExerciseGame2Test, PexoDoesEachExerciseOnce) {
  Begin();
  Picture("start");
  Names asked;
  while (asked.size() < 4) {
    asked.push_back(Poster());
    // On the lower half of the poster; or beside its middle, but on its way it lay there.
    Drag(Card(asked.back()), asked.back() == "up" ? Vec2{2.9f, 1.73f} : Vec2{2.4f, 1.03f});
    Tap("pexo");
    Wait(0.4f);
    Picture("exercise-" + asked.back());
    EXPECT_EQ(Doing(), "exercise-" + asked.back());
    EXPECT_EQ(Poster(), "");
    if (asked.size() < 4) {
      WaitUntil([&] { return !Poster().empty(); });
      Wait(1);
    }
  }
  WaitForLine("outro");
  Wait(1);
  Picture("won");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
  std::ranges::sort(asked);
  EXPECT_EQ(asked, (Names{"down", "left", "right", "up"}));
}

TEST_F(ExerciseGame2Test, OnlyTheRightCardIsHungUp) {
  Speak("de", "exercise", 2);
  Begin();
  const std::string wrong = Card(Other());
  const Vec2 home = Object(wrong).Position().XY(), poster = Object("posters/" + Poster()).Position().XY();

  Drag(wrong, poster);
  Wait(0.15f);
  Picture("wrong");
  EXPECT_NE(Object(wrong).Angle(), 0);
  const int tooEarly = Press(wrong);
  EXPECT_FALSE(game().Held()) << "it shakes its head";
  Lift(tooEarly);
  Wait(1.5f);
  EXPECT_LT(Distance(Object(wrong).Position().XY(), home), 0.01f);

  Drag(Card(Poster()), poster + Vec2{0, -0.7f});  // near, but not near enough
  Wait(1);
  EXPECT_EQ(game().PlacedCount(), 0);

  const int first = Press(wrong), second = Press(Card(Poster()));
  EXPECT_EQ(game().Held(), Ref<SceneObject>(Object(Card(Poster())))) << "the last finger plays";
  Move(second, poster);
  EXPECT_EQ(game().PlacedCount(), 1);
  Lift(first);
  Lift(second);
}

TEST_F(ExerciseGame2Test, AnIdleChildSeesWhichCardItIs) {
  Begin();
  WaitForHint(10);
  Picture("hint");
  EXPECT_LT(Distance(Object("hint").Position().XY(), Object(Card(Poster())).Position().XY()), 0.5f);
  Tap("pexo");
  EXPECT_EQ(Doing(), "tap");
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsOn());
}

}  // namespace
}  // namespace exercise::game2
