#include <gtest/gtest.h>

#include "engine/scene/camera.h"
#include "minigame/input/recent_touch_only_input_module.h"

namespace minigame {
namespace {

using Lines = std::vector<std::string>;

struct Screen : Raycaster {  // a button to the left of x = 1000
  void Find(Vec2 point, std::vector<Hit>& hits) override {
    if (point.x >= 1000) return;
    Hit hit;
    hit.object = button;
    hits.push_back(hit);
  }
  Ref<SceneObject> button;
};

struct Button : Component {
  void OnPointerDown(Pointer& p) override { Tell("down", p); }
  void OnPointerUp(Pointer& p) override { Tell("up", p); }
  void OnClick(Pointer& p) override { Tell("click", p); }
  void OnDrag(Pointer& p) override { Tell("drag", p); }
  void OnEndDrag(Pointer& p) override { Tell("end", p); }
  void OnDrop(Pointer& p) override { Tell("drop", p); }
  void OnScroll(Pointer&) override { lines.push_back("scroll"); }
  void OnMove(Vec2 way) override {
    lines.push_back(way.x > 0 ? "right" : way.x < 0 ? "left" : way.y > 0 ? "up" : "down");
  }
  void OnSubmit() override { lines.push_back("submit"); }
  void Tell(const std::string& what, const Pointer& p) { lines.push_back(what + " " + std::to_string(p.id)); }
  Lines Told() { return std::exchange(lines, {}); }
  Lines lines;
};

class RecentTouchTest : public testing::Test {
 protected:
  RecentTouchTest() {
    world.draws = false;
    MakeObject("screen").Add<Screen>().button = button->Object();
    touches->OnTouchCancel.Add([this](Touch touch) { lost.push_back(touch == Touch{} ? -1 : touch.id); });
    world.Step();
  }
  int Press(Vec2 place) {
    const int id = input.PutDown(place);
    world.Step();
    return id;
  }
  void Move(int id, Vec2 place) {
    input.MoveTo(id, place);
    world.Step();
  }
  void Lift(int id) {
    input.Lift(id);
    world.Step();
  }

  World world;
  Input& input = Input::Now();
  Ref<Button> button = MakeObject("button").Add<Button>();
  Ref<RecentTouchOnlyInput> touches = MakeObject("events").Add<RecentTouchOnlyInput>();
  Ref<RecentTouchOnlyInputModule> module = touches->Object().Add<RecentTouchOnlyInputModule>();
  std::vector<int> lost;
};

TEST_F(RecentTouchTest, TheLastFingerPlaysAlone) {
  const int a = Press({100, 100});
  Move(a, {200, 100});
  EXPECT_EQ(button->Told(), (Lines{"down 0", "drag 0"}));

  const int b = Press({300, 100});
  EXPECT_EQ(lost, (std::vector{-1, a}));
  EXPECT_EQ(button->Told(), (Lines{"end 0", "up 0", "down 1"})) << "neither click nor drop";
  Move(a, {400, 400});
  EXPECT_TRUE(button->Told().empty());
  EXPECT_EQ(touches->MostRecentTouch().id, b);

  Lift(b);
  world.Step();
  EXPECT_EQ(button->Told(), (Lines{"up 1", "click 1"}));
  EXPECT_FALSE(touches->MostRecentTouchActive());
  EXPECT_EQ(touches->MostRecentTouch(), Touch{});
  Move(a, {100, 100});
  Lift(a);
  EXPECT_TRUE(button->Told().empty()) << "what was taken from it does not come back";
  Lift(Press({100, 100}));
  EXPECT_EQ(button->Told(), (Lines{"down 0", "up 0", "click 0"}));
}

TEST_F(RecentTouchTest, OnRequestAFingerOnNothingChangesNothing) {
  touches->cancelTouchIfNextInteractable = true;
  const int a = Press({100, 100});
  const int b = Press({1500, 100});
  Move(a, {200, 100});
  EXPECT_EQ(button->Told(), (Lines{"down 0", "drag 0"}));
  input.PutDown({300, 300});
  const int last = Press({400, 300});  // both in one frame: each takes it in turn
  EXPECT_EQ(touches->MostRecentTouch().id, last);
  EXPECT_EQ(button->Told(), (Lines{"end 0", "up 0", "down 3"}));
  for (const int id : {a, b, 2, last}) input.Lift(id);
  world.Step();
  EXPECT_EQ(button->Told(), (Lines{"up 3", "click 3"}));
}

// A finger that came down on an exception plays when it is the only one, without ever having had the focus.
TEST_F(RecentTouchTest, AFingerWithoutTheFocusLosesWhatItHoldsToo) {
  touches->cancelTouchIfNextInteractable = true;
  const int a = Press({1500, 100});
  const int b = Press({1500, 200});
  Lift(a);
  world.Step();
  Move(b, {100, 100});
  const int c = Press({100, 100});
  button->Told();
  Lift(b);
  Lift(c);
  EXPECT_EQ(button->Told(), (Lines{"up 0", "click 0"}));
}

TEST_F(RecentTouchTest, TheMouseAndKeysPlayWhenThereAreNoFingers) {
  input.MoveMouse({100, 100});
  input.TurnWheel({0, 1});
  world.Step();
  input.MouseButton(1, true);
  world.Step();
  input.MouseButton(1, false);
  world.Step();
  const Lines told = button->Told();
  ASSERT_EQ(told.size(), 4u);
  EXPECT_EQ(told[0], "scroll");
  EXPECT_TRUE(told[1].starts_with("down") && told[2].starts_with("up") && told[3].starts_with("click"));

  EXPECT_EQ(module->GetCurrentFocusedSceneObject(), Ref(button->Object()));
  module->Select(button->Object());
  input.Press(Key::Right);
  for (int i = 0; i < 65; ++i) world.Step();  // at once, after half a second, then ten times a second
  EXPECT_EQ(button->Told(), Lines(6, "right"));
  input.Release(Key::Right);
  input.Press(Key::Submit);
  world.Step();
  input.Release(Key::Submit);
  world.Step();
  EXPECT_EQ(button->Told(), (Lines{"submit"}));
}

TEST_F(RecentTouchTest, SleepsUntilSomebodyDoesSomething) {
  const struct {
    const char* name;
    std::function<void()> act;
  } cases[] = {
      {"a key", [&] { input.Press(Key::Submit), input.Release(Key::Submit); }},
      {"the mouse", [&] { input.MoveMouse({1600, 100}); }},
      {"it never does", [&] { module->forceModuleActive = true; }},
  };
  module->firstSelected = button->Object();
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    world.Step();
    EXPECT_EQ(module->Selected(), nullptr);
    one.act();
    world.Step();
    EXPECT_EQ(module->Selected(), Ref(button->Object()));
    module->SetOn(false);
    EXPECT_EQ(module->Selected(), nullptr);
    world.Step();
    module->SetOn(true);
  }
}

}  // namespace
}  // namespace minigame
