#include "play_test.h"

#include "episodes/autumn/game1/game.h"
#include "minigame/hint_controller.h"

namespace autumn::game1 {
namespace {

class AutumnGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/autumn/game1/scene");
    game_ = Get<AutumnGame1>("game");
  }
  void Rub(const std::string& leaf, int rows) {
    const int finger = Press(Vec2{-3.4f, 4});
    for (int row = 0; row <= rows; ++row)
      Move(finger, Vec2{row % 2 == 0 ? 3.4f : -3.4f, 4 - 0.9f * static_cast<float>(row)}, 0.4f);
    Picture(leaf + "-rubbed-" + std::to_string(rows));
    Lift(finger);
  }
  Ref<AutumnGame1> game_;
};

TEST_F(AutumnGame1Test, TwoLeavesGetTheirColours) {
  Begin();
  Rub("none", 1);
  for (const std::string leaf : {"maple", "oak"}) {
    WaitUntil([&] { return game_->enableTouch; });
    auto& skin = Get<PaintSurface>(leaf + "/scratch");
    EXPECT_EQ(skin.LeftToDo(), 1);
    Wait(0.5f);
    Picture(leaf);
    Rub(leaf, 3);
    EXPECT_TRUE(game_->enableTouch) << "half of it is still bare";
    EXPECT_FALSE(Get<AudioSource>(leaf).IsPlaying());
    const int second = Press("pexo");
    Rub(leaf, 9);
    Lift(second);
    EXPECT_FALSE(game_->enableTouch);
    const std::size_t before = spoken.size();
    WaitUntil([&] { return spoken.size() == before + 2; });
    Wait(0.4f);
    Picture(leaf + "-given");
  }
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "round_1_task", "round_1_outro", "round_1_final", "round_2_intro", "round_2_task",
                           "round_2_outro", "round_2_final"}));
}

TEST_F(AutumnGame1Test, TheHandShowsHowToRub) {
  Speak("de", "autumn", 1);
  Begin();
  WaitUntil([&] { return game_->enableTouch; });
  const double before = Time();
  const auto hand = HintController::Instance()->hintSpriteRenderer;
  WaitForHint(10);
  EXPECT_GT(Time() - before, 8);
  Wait(0.5f);
  Picture("hint");
  Tap("color");
  EXPECT_FALSE(hand->IsOn() && hand->Alpha() > 0);
}  // and leaves

}  // namespace
}  // namespace autumn::game1
