#include "play_test.h"

#include "engine/screen/figure_actor.h"

namespace dark::game1 {
namespace {
using namespace minigame;

class DarkGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/dark/game1/scene"); }
  void WaitFor(const std::string& who) {
    WaitUntil([&] { return Object("friends/" + who).IsActive(); });
    Wait(1.3f);
  }
  float Bar() { return Object("bar/fill").LocalPosition().x; }
};

TEST_F(DarkGame1Test, SixFriendsMakeItBright) {
  Begin();
  WaitFor("pexo-1");
  Picture("dark");
  WaitForHint(9);
  int taps = 0;
  for (const char* who : {"pexo-1", "tulma-1", "zumel-2", "tulma-2", "pexo-3", "ravina-3"}) {
    EXPECT_EQ(finished, 0);
    WaitFor(who);
    Tap(std::string("friends/") + who);
    Tap(std::string("friends/") + who);  // once is enough
    Wait(0.6f);
    EXPECT_NEAR(Bar(), -6.75f + 1.125f * ++taps, 0.01f);
    if (taps % 2 == 0) Picture(std::to_string(taps));
  }
  EXPECT_EQ(Get<Actor>("friends/ravina-3").Playing(1)->name, "action") << "first the last one waves, too";
  WaitUntil([&] { return finished == 1; }, 5);
}

TEST_F(DarkGame1Test, WhoIsGladAlreadyPutsNoHandOff) {
  Speak("de", "dark", 1);
  Begin();
  WaitFor("pexo-1");
  Tap("friends/pexo-1");
  Wait(5);
  Tap("friends/pexo-1");
  WaitForHint(4);
}  // and the child leaves

}  // namespace
}  // namespace dark::game1
