#include "play_test.h"

#include "episodes/shopping/game2/game.h"

namespace shopping::game2 {
namespace {

class ShoppingGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/shopping/game2/scene"); }
  ShoppingGame2& game() { return Get<ShoppingGame2>("game"); }
  void WaitFor(const std::string& coin) {
    WaitUntil([&] { return Object("coins/" + coin).IsActive() && game().isOpen; });
  }
  void Pay(const std::string& coin, Spot where = "till") {
    WaitFor(coin);
    Drag("coins/" + coin, where);
    Wait(0.6f);
  }
};

TEST_F(ShoppingGame2Test, FiveThingsArePaid) {
  Begin();
  WaitFor("1-2");
  Picture("apple");
  const Vec2 home = Object("coins/1-2").Position().XY();
  Pay("1-2");  // a coin of two for a price of one
  Picture("too-much");
  Wait(2);
  EXPECT_EQ(Object("coins/1-2").Position().XY(), home);
  Pay("1-1", Object("till/screen").Position() + Vec3{0, 0.5f, 0});  // held to the price
  Wait(1.5f);
  Picture("bill");
  for (const char* coin : {"2-2", "2-3", "3-2", "3-1", "4-2", "4-1"}) Pay(coin);
  WaitFor("5-1");
  Picture("pineapple");
  Pay("5-1");
  Picture("partly-paid");
  EXPECT_EQ(finished, 0);
  Pay("5-3");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken.size(), 8u);
  EXPECT_EQ(spoken[1], "too-much");
  EXPECT_EQ(spoken.back(), "outro");
}

// Whatever a child has paid already, the rest can be paid with what is left.
bool CanAlwaysBePaid(int price, std::vector<int> coins) {
  if (price == 0) return true;
  bool canGoOn = false;
  for (std::size_t i = 0; i < coins.size(); ++i) {
    if (coins[i] > price) continue;
    canGoOn = true;
    std::vector<int> rest = coins;
    rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(i));
    if (!CanAlwaysBePaid(price - coins[i], rest)) return false;
  }
  return canGoOn;
}

TEST_F(ShoppingGame2Test, NobodyRunsOutOfCoinsAndAnIdleChildIsShownTheWay) {
  Speak("de", "shopping", 2);
  Begin();
  for (const Purchase& purchase : game().purchases) {
    std::vector<int> values;
    for (const Piece& coin : purchase.coins) values.push_back(ValueOf(coin));
    EXPECT_TRUE(CanAlwaysBePaid(purchase.value, values)) << purchase.product->name;
  }
  WaitFor("1-1");
  WaitForHint(10);
  Wait(0.6f);
  Picture("hint");
  Press("coins/1-1");
}  // and the child leaves with the coin in the hand

}  // namespace
}  // namespace shopping::game2
