#include "play_test.h"

#include "app/minigame/silence.h"
#include "engine/scene/camera.h"
#include "episodes/ants/game1/game.h"

namespace ants::game1 {
namespace {

class AntsGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/ants/game1/scene"); }
  bool CanTap() { return Get<PhysicsRaycaster>("camera").IsOn(); }
  static std::string Thing(const std::string& stage, int number) {
    return "stages/" + stage + "/" + std::to_string(number);
  }
  void TapWhenItCan(const std::string& thing) {
    WaitUntil([&] { return CanTap(); });
    Tap(thing + "/middle");
  }
  void TapAll(const std::string& stage) {
    for (const int number : {1, 2, 3, 4}) TapWhenItCan(Thing(stage, number));
  }
  float CameraHeight() { return Object("camera").Position().y; }
};

TEST_F(AntsGame1Test, TheAntsAreFoundAtTheVeryBottom) {
  Begin();
  WaitUntil([&] { return spoken == Names{"intro", "task-treetop"}; });
  Picture("treetop");
  TapWhenItCan(Thing("treetop", 3));
  EXPECT_TRUE(Exists(Thing("treetop", 3) + "/owl")) << "the first tap shows the first one, wherever";
  Tap(Thing("treetop", 1) + "/middle");
  EXPECT_FALSE(Exists(Thing("treetop", 1) + "/caterpillar")) << "one after the other";
  TapWhenItCan(Thing("treetop", 1));
  EXPECT_TRUE(Exists(Thing("treetop", 1) + "/caterpillar"));
  WaitUntil([&] { return CanTap(); });
  Tap(Thing("treetop", 3) + "/middle");
  EXPECT_TRUE(CanTap()) << "once is enough";
  TapWhenItCan(Thing("treetop", 2));
  TapWhenItCan(Thing("treetop", 4));
  Wait(1);
  Picture("treetop-found");

  WaitUntil([&] { return CameraHeight() < 15; });
  Picture("on-the-way");
  WaitForLine("task-meadow");
  EXPECT_NEAR(CameraHeight(), 10.8f, 0.01f);
  Picture("meadow");
  TapAll("meadow");
  Wait(1);
  Picture("meadow-found");
  WaitForLine("task-burrow");
  Picture("burrow");
  for (const int number : {4, 3, 2, 1}) TapWhenItCan(Thing("burrow", number));  // the ants pass all others then
  Wait(1);
  Picture("ants");
  Wait(1.6f);
  Picture("ants-near");
  EXPECT_LT(Get<Camera>("camera").size, 4);
  Wait(2);
  Picture("ants-leave");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken,
            (Names{"intro", "task-treetop", "end-treetop", "task-meadow", "end-meadow", "task-burrow", "end-burrow"}));
}

TEST_F(AntsGame1Test, FastChildrenHearNoLateTask) {
  Begin();
  Get<GameController>("game")._gameVoices.Intro = SilentClip("intro", 15);  // a slow teller
  TapAll("treetop");
  WaitUntil([&] { return CameraHeight() < 15; });
  EXPECT_EQ(spoken, (Names{"intro", "end-treetop"}));
}  // and leave

TEST_F(AntsGame1Test, TheHandTapsForAnIdleChild) {
  Begin();
  TapWhenItCan(Thing("treetop", 1));
  WaitUntil([&] { return CanTap(); });
  WaitForHint(9);
  Picture("hint");
  EXPECT_LT(Distance(Object("hint").Position().XY(), Object(Thing("treetop", 2) + "/middle").Position().XY()), 0.1f);
}

}  // namespace
}  // namespace ants::game1
