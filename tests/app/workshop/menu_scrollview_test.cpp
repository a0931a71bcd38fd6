/*
 * Drives a strip of seven items with made-up fingers and checks which item stands in the middle
 * and which callbacks are raised. A small subclass writes each callback into a string, so that
 * their order can be compared as a whole. The fixture builds camera, event system and canvas
 * first, then creates the strip and enables touch, without which no finger would reach it. Taps
 * and drags go through the real input, and the world is stepped by hand so that movements can run
 * to their end.
 */
#include "workshop/menu_scrollview.h"

#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/scene/camera.h"

using namespace engine;
using namespace workshop;

namespace {

struct Menu : MenuScrollview {
  // Appends the callback and the item's name, separated by commas. A callback without an item is
  // written as "none" instead of being dereferenced.
  void Note(const char* what, const Item& item) {
    told += std::string(told.empty() ? "" : ", ") + what + (item ? " " + item->name : " none");
  }
  void OnItemClicked(Item item) override { Note("clicked", item); }
  void OnItemPressed(Item item) override { Note("pressed", item); }
  void OnItemReleased(Item item) override { Note("released", item); }
  void OnInnerItemClicked(Item item) override { Note("inner clicked", item); }
  void OnInnerItemPressed(Item item) override { Note("inner pressed", item); }
  void OnInnerItemReleased(Item item) override { Note("inner released", item); }
  std::string told;
};

class MenuScrollviewTest : public testing::Test {
 protected:
  MenuScrollviewTest() {
    world_.draws = false;
    SetScreenSize({960, 540});
    MakeObject("camera").Add<Camera>();
    MakeObject("events").Add<EventSystem>();
    auto& object = MakeObject("menu");
    object.Add<Canvas>();
    object.Add<CanvasRaycaster>();
    menu_ = object.Add<Menu>();
    std::vector<Menu::Item> items;
    for (int i = 0; i < 7; ++i) {
      auto& item = MakeObject("item");
      item.Add<Rectangle>().SetSize({400, 300});
      item.Add<Image>();
      items.push_back(item);
    }
    // The items all come in as "item"; the strip itself names them by their number, from "1" on,
    // and the tests rely on those names.
    menu_->CreateScrollView(items, 100);
    menu_->SetTouchEnabled(true);
    StepFor(0.2);
  }
  void Tap(Vec2 pixels) {
    // The frames between putting down and lifting let the event system see two separate events.
    const int finger = Input::Now().PutDown(pixels);
    StepFor(0.05);
    Input::Now().Lift(finger);
    StepFor(0.05);
  }
  // Puts a finger down in the middle and moves it so many pixels in each frame.
  int Drag(float pixelsEachFrame, int frames) {
    const int finger = Input::Now().PutDown({480, 270});
    world_.Step();
    for (int i = 1; i <= frames; ++i) {
      Input::Now().MoveTo(finger, {480 + pixelsEachFrame * static_cast<float>(i), 270});
      world_.Step();
    }
    // The finger stays down. The caller decides whether to lift it at once, for a fling, or to let
    // it rest first.
    return finger;
  }
  std::string Middle() const { return menu_->GetCurrentObjectInCenter()->name; }

  // Declared before the world, so it is still listening while the world is taken down.
  LogListener quiet_{[](LogLevel, const std::string&) {}};  // there are no clips here
  World world_;
  Ref<Menu> menu_;
};

TEST_F(MenuScrollviewTest, ItemsStandOnBothSidesOfTheMiddle) {
  EXPECT_EQ(Middle(), "1");
  std::string order;
  for (const auto& item : menu_->GetCurrentObjectInCenter()->Parent()->Children()) order += item->name;
  // The strip is a ring opened around the first item: three follow it, and the last three stand
  // before it. So 3 is the furthest step to either side, and 4 finds nothing.
  EXPECT_EQ(order, "5671234");
  EXPECT_EQ(menu_->GetNextObjectToCenter()->name, "2");
  EXPECT_EQ(menu_->GetPreviousObjectToCenter()->name, "7");
  EXPECT_FALSE(menu_->GetObjectRelativeToCenter(4));
  EXPECT_EQ(menu_->GetObjectRelativeToCenter(-3)->name, "5");
  // An item of 400 and a gap of 100 make a step of 500, which this screen shows as 250 pixels. At
  // 50 pixels to a unit that is 5.
  EXPECT_NEAR(menu_->GetObjectRelativeToCenter(1)->Position().x, 5, 1e-3);
}

TEST_F(MenuScrollviewTest, OnlyTheMiddleOneIsTapped) {
  Tap({480, 270});
  // The press is told from the inner callback outwards, and the click follows only after both
  // releases.
  EXPECT_EQ(menu_->told, "inner pressed 1, pressed 1, released 1, inner released 1, clicked 1, inner clicked 1");
  menu_->told.clear();
  Tap({480 + 250, 270});  // the next one comes to the middle instead
  StepFor(1.1);
  // A tap on a neighbour only moves the strip and must not count as a choice, so no callback at
  // all is raised.
  EXPECT_EQ(menu_->told, "");
  EXPECT_EQ(Middle(), "2");
  EXPECT_NEAR(menu_->GetCurrentObjectInCenter()->Position().x, 0, 1e-3);
  Tap({480, 270});
  EXPECT_NE(menu_->told.find("clicked 2"), std::string::npos);
}

TEST_F(MenuScrollviewTest, TheStripFollowsTheFingerAndSnaps) {
  const int finger = Drag(-12, 15);
  // As soon as the finger drags, the press is given up: both releases come while it is still down,
  // and no click follows.
  EXPECT_EQ(menu_->told, "inner pressed 1, pressed 1, inner released 1, released 1");
  const float begun = menu_->GetObjectRelativeToCenter(1)->Position().x;
  Input::Now().MoveTo(finger, {480 - 12 * 15 - 50, 270});
  world_.Step();
  EXPECT_NEAR(menu_->GetObjectRelativeToCenter(1)->Position().x - begun, -1, 1e-3);  // 50 pixels are one world unit
  StepFor(0.6);                                                                      // rests, so it does not fling
  Input::Now().Lift(finger);
  StepFor(1.2);
  // The finger has moved 180 + 50 = 230 pixels, nearly a full step of 250, so the second item is
  // the nearest to the middle.
  EXPECT_EQ(Middle(), "2");
  EXPECT_NEAR(menu_->GetCurrentObjectInCenter()->Position().x, 0, 1e-3);
}

TEST_F(MenuScrollviewTest, AFlingBringsOneFromFurtherAway) {
  // Lifted while still moving. The 8 * 15 = 120 pixels are less than half a step, so without the
  // speed the strip would fall back to the first item.
  Input::Now().Lift(Drag(-15, 8));
  StepFor(1.2);
  const std::string left = Middle();
  // Two results are accepted, since the exact distance depends on how the speed is measured.
  EXPECT_TRUE(left == "3" || left == "4") << left;
  EXPECT_NEAR(menu_->GetCurrentObjectInCenter()->Position().x, 0, 1e-3);
}

TEST_F(MenuScrollviewTest, WildFingersLeaveItAtAnItem) {
  std::vector<int> fingers;
  for (int i = 0; i < 800; ++i) {
    const Vec2 place{RandomFloat(0, 960), RandomFloat(150, 400)};
    // At most ten fingers are down at a time, and new ones come at random, so drags overlap and
    // take over from each other.
    if (fingers.size() < 10 && RandomInt(0, 3) == 0) fingers.push_back(Input::Now().PutDown(place));
    for (const int finger : fingers) Input::Now().MoveTo(finger, place + Vec2{RandomFloat(-30, 30), 0});
    if (!fingers.empty() && RandomInt(0, 4) == 0) Input::Now().Lift(fingers.back()), fingers.pop_back();
    world_.Step();
  }
  // A finger left down would keep hold of the strip, and it could not come to rest.
  for (const int finger : fingers) Input::Now().Lift(finger);
  StepFor(2);
  Tap({480, 270 + 100});  // whatever happened, a tap brings the strip to rest
  StepFor(2);
  // Which item it is does not matter, only that one stands exactly in the middle and the strip is
  // not stuck between two.
  EXPECT_NEAR(menu_->GetCurrentObjectInCenter()->Position().x, 0, 0.01);
}

}  // namespace
