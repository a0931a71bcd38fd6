/*
 * Puts five toys in their places, though four are on the shelf at first, and so checks that the
 * last one comes up when there is room.
 */
#include "play_test.h"

#include <algorithm>

namespace minigame {
namespace {

class ExamplesGame3 : public PlayTest {};

TEST_F(ExamplesGame3, ToysComeUpAsOthersGo) {
  Open("episodes/examples/game3/scene");
  Wait(4);
  Picture("start");
  const auto isOnShelf = [&](const std::string& name) { return Object("items/" + name).Position().y > -5; };
  Names left{"drum", "sailboat", "teddy-bear", "soccer-ball", "rocket"};
  EXPECT_EQ(std::ranges::count_if(left, isOnShelf), 4);
  while (!left.empty()) {
    const auto next = std::ranges::find_if(left, isOnShelf);
    // Fails here if no toy has come up, before the iterator is used.
    ASSERT_NE(next, left.end());
    EXPECT_EQ(finished, 0);
    Drag("items/" + *next, "places/" + *next);
    // Erased after the drag, because next is no longer valid from here on.
    left.erase(next);
    Wait(1.5f);
    if (left.size() == 3) Picture("two");
  }
  Picture("won");
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace minigame
