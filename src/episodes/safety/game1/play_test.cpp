#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "episodes/safety/game1/item.h"

namespace safety::game1 {
namespace {
using namespace minigame;

class SafetyGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/safety/game1/scene"); }
  // The one that lies on the shelf and can be taken; none when all are sorted.
  Ref<SafetyGame1Item> OnShelf() {
    for (const auto& item : Object("game").GetBelow<SafetyGame1Item>())
      if (!item->_isIntalled && item->Object().Scale().x == item->_startScale) return item;
    return nullptr;
  }
  Ref<SafetyGame1Item> Next() {
    WaitUntil([&] { return static_cast<bool>(OnShelf()); });
    Wait(0.1f);
    return OnShelf();
  }
  static Vec2 Middle(const SafetyGame1Item& item) { return item.Object().Position().XY() + Vec2{0, 1}; }
  void DragTo(bool hot) { Drag(Middle(*OnShelf()), hot ? "hands/hot" : "hands/cold"); }
  void DragBesideTheHero(bool hot) { Drag(Middle(*OnShelf()), Vec2{hot ? -1.0f : 1.0f, 1.5f}); }
};

TEST_F(SafetyGame1Test, HotAndColdAreSorted) {
  Begin();
  WaitUntil([&] { return Object("hands/hot").Scale().x > 0.99f; });
  bool metHot = false, metCold = false;
  for (int i = 0; i < 6; ++i) {
    const auto item = Next();
    if (i == 0) Picture("task");
    const bool isHot = item->_isHotItem;
    if (bool& met = isHot ? metHot : metCold; !std::exchange(met, true)) {
      const auto lines = spoken.size();
      DragTo(!isHot);
      Wait(5);
      EXPECT_EQ(spoken.size(), lines + isHot) << "only a hot one needs a warning";
      EXPECT_EQ(OnShelf(), item);
    }
    i % 2 ? DragBesideTheHero(isHot) : DragTo(isHot);
    Wait(0.3f);
    if (i == 3) Picture("fourth");
  }
  const auto lines = spoken.size();
  Wait(1.5f);
  Tap(Object("places/candle").Position().XY() + Vec2{0, 1});
  EXPECT_EQ(spoken.size(), lines) << "all is done";
  WaitForLine("outro");
  Picture("hot-ones");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
}

TEST_F(SafetyGame1Test, WarnsOfWhatIsHot) {
  Speak("de", "safety", 1);
  Begin();
  Next();
  const auto lines = spoken.size();
  for (const auto& item : Object("game").GetBelow<SafetyGame1Item>())
    if (item->_isIntalled) Tap(Middle(*item)), Tap(Middle(*item));
  EXPECT_EQ(spoken.size(), lines + 1) << "once, and not for the cold one";
  WaitForHint(8.5f);
  Picture("hint");
  Press(Vec2{0, 4.5f});  // and stays there
  Wait(9);
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsOn());
}  // and the child leaves

}  // namespace
}  // namespace safety::game1
