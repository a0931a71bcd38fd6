#include "play_test.h"

namespace gravity::game2 {
namespace {
using namespace minigame;

class GravityGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/gravity/game2/scene"); }
  bool IsCaught(const std::string& kind) { return Slot(kind)->ChildCount() > 1; }
  Ref<SceneObject> Slot(const std::string& kind) {
    const auto slot = Object("orbit/orbit-1").Child(kind);
    return slot ? slot : Object("orbit/orbit-2").Child(kind);
  }
  // The gems in flight lie at the root of the scene.
  Ref<SceneObject> Flying() {
    for (const char* kind : kKinds)
      if (!IsCaught(kind) && Exists(kind))
        for (const auto& root : World::Now().Roots())
          if (root->name == kind) return root;
    return nullptr;
  }
  static constexpr const char* kKinds[] = {"star", "heart", "triangle", "square", "diamond"};
};

TEST_F(GravityGame2Test, ThePlanetCatchesItsGems) {
  Begin();
  const int finger = Press(Vec2{-3, 2});
  Wait(1);
  EXPECT_LT(Distance(Object("orbit").Position().XY(), {-3, 2}), 0.1f) << "it comes at once";
  WaitUntil([&] { return static_cast<bool>(Flying()); });
  Wait(2.5f);
  Picture("task");
  for (int tries = 0; tries < 3000 && spoken.back() != "outro"; ++tries) {
    if (const auto gem = Flying())
      Move(finger, gem->Position().XY() - Slot(gem->name)->Position().XY() + Object("orbit").Position().XY(), 0.05f);
    else Wait(0.1f);
    if (tries == 150) Picture("some");
  }
  Lift(finger);
  for (const char* kind : kKinds) EXPECT_TRUE(IsCaught(kind)) << kind;
  EXPECT_LT(Distance(Object("orbit").Position().XY(), {}), 0.01f);
  Picture("all");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(GravityGame2Test, SpeaksGermanWhileAChildOnlyWatches) {
  Speak("de", "gravity", 2);
  Begin();
  Wait(40);
  int flying = 0;
  for (const auto& root : World::Now().Roots())
    for (const char* kind : kKinds) flying += root->name == kind;
  EXPECT_LE(flying, 5) << "those that are out of sight are gone";
}  // and leaves

}  // namespace
}  // namespace gravity::game2
