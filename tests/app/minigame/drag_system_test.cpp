/*
 * Checks the drag system with simulated fingers, from a press to the end of the flight that
 * follows. The fixture registers the system with its own settings, which tests change through the
 * scope, and makes one slot and two items. Listeners on the items turn their events into lines, so
 * the order of events can be compared as a list that is emptied on reading. Since animations need
 * time, a test steps the world on and then looks at where an item is.
 */
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/screen/controls.h"
#include "minigame/dragsystem/drag_depth.h"
#include "minigame/dragsystem/drag_particles.h"

namespace minigame::DragSystem {
namespace {

using Lines = std::vector<std::string>;

class DragSystemTest : public testing::Test {
 protected:
  DragSystemTest() {
    SetScreenSize({1920, 1080});  // a hundred pixels for each unit
    world.draws = false;
    events = MakeObject("events").Add<EventSystem>();
    scope = DragExtensions::RegisterDragSystem(MakeObject("drag"), MakeObject("camera").Add<Camera>(),
                                               std::make_shared<DragSettings>());
    square = Slot("square", {0, 3});
    banana = Item("banana", {-4, -3});
    apple = Item("apple", {4, -3});
  }
  static SceneObject& Square(const std::string& name, Vec2 place) {
    SceneObject& object = MakeObject(name);
    object.SetPosition(place);
    object.Add<Sprite>().picture = std::make_shared<Picture>("", Box::Around({}, {200, 200}), nullptr);
    object.Add<BoxCollider>();
    return object;
  }
  Ref<BaseSlot> Slot(const std::string& name, Vec2 place) { return Square(name, place).Add<BaseSlot>(); }

  // Writes down all that it tells.
  Ref<DefaultDragHandler> Item(const std::string& name, Vec2 place,
                               SlotCheckingType type = SlotCheckingType::OnRelease) {
    SceneObject& object = Square(name, place);
    // The object is off while it is put together, so whatever its components do on becoming active
    // already finds the slot checking type set.
    object.SetActive(false);
    DraggableItem& item = object.Add<DraggableItem>();
    DefaultDragHandler& handler = object.Add<DefaultDragHandler>();
    handler.slotCheckingType = type;
    object.SetActive(true);
    // The name is captured by copy, as the parameter is only a reference and these listeners are
    // called long after this function has returned.
    item.OnDragHold.Add([=, this] { Tell(name + " held"); });
    item.OnDragRelease.Add([=, this] { Tell(name + " released"); });
    handler.OnSetInSlotStarted.Add([=, this](Ref<BaseSlot> slot) {
      // The ending would appear if the slot already counted as taken when the event is told. The
      // expected lines lack it, so the slot must be filled only afterwards.
      Tell(name + " into " + slot->Object().name + (slot->IsHaveItemInSlot() ? ", which is taken" : ""));
    });
    handler.OnSetItemInSlotStarted.Add(
        [=, this](Ref<DefaultDragHandler> who, Ref<BaseSlot>) { Tell(who->Object().name + " too"); });
    handler.OnSetInSlotDone.Add([=, this](Ref<BaseSlot> slot) { Tell(name + " in " + slot->Object().name); });
    handler.OnSetInWrongSlot.Add([=, this](Ref<BaseSlot> slot) { Tell(name + " wrong in " + slot->Object().name); });
    handler.OnSetOnEmptySpace.Add([=, this] { Tell(name + " on nothing"); });
    return handler;
  }
  void Tell(const std::string& line) { lines.push_back(line); }
  Lines Told() { return std::exchange(lines, {}); }

  Vec2 Pixels(Vec2 point) { return Camera::Main()->ToScreen(point); }
  int Press(Vec2 point) {
    const int finger = Input::Now().PutDown(Pixels(point));
    world.Step();
    return finger;
  }
  void Move(int finger, Vec2 point) {
    Input::Now().MoveTo(finger, Pixels(point));
    world.Step();
  }
  void Lift(int finger) {
    Input::Now().Lift(finger);
    world.Step();
  }
  void Drag(Vec2 from, Vec2 to) {
    const int finger = Press(from);
    Move(finger, to);
    Lift(finger);
  }
  static void ExpectIsAt(Ref<DefaultDragHandler> item, Vec2 place) {
    EXPECT_NEAR(Distance(item->Object().Position().XY(), place), 0, 1e-3f) << item->Object().name;
  }

  // Stands before the other members because the constructor makes objects, which need a world to
  // be in.
  World world;
  Lines lines;
  Ref<EventSystem> events;
  Ref<DragSystemLifetimeScope> scope;
  Ref<BaseSlot> square;
  Ref<DefaultDragHandler> banana, apple;
};

TEST_F(DragSystemTest, TellsEachOutcomeInItsOrder) {
  // The slot is turned and made smaller so that the banana, which starts upright at full size, can
  // be seen to take over both.
  square->Object().SetAngle(30);
  square->Object().SetScale(0.5f);
  Drag({-4.3f, -3.3f}, {-0.1f, 2.9f});
  // The slot's events come before the release. After them the slot already holds the item, though
  // the flight has yet to end.
  EXPECT_EQ(Told(), (Lines{"banana held", "banana into square", "banana too", "banana released"}));
  EXPECT_EQ(square->ItemInSlot, banana->DraggableItem);
  // The end of the flight is told between 0.55 and 0.7 seconds after the drop, so it is looked for
  // on both sides.
  StepFor(0.55f);
  EXPECT_TRUE(Told().empty());
  StepFor(0.15f);
  EXPECT_EQ(Told(), (Lines{"banana in square"}));
  ExpectIsAt(banana, {0, 3});
  EXPECT_NEAR(banana->Object().Angle(), 30, 1e-2f);
  EXPECT_NEAR(banana->Object().Scale().x, 0.5f, 1e-3f);
  EXPECT_LT(banana->Object().Position().z, 0);
  Drag({0, 3}, {-4, 0});
  EXPECT_TRUE(Told().empty()) << "it is there for good";

  // The square is taken by the banana now, so the apple is refused there. Even without slot
  // checking the drop is told as wrong.
  apple->slotCheckingType = SlotCheckingType::None;
  for (const bool shakes : {false, true}) {
    apple->alwaysPlayWrongTween = shakes;
    Drag({4, -3}, {0.5f, 3});
    EXPECT_EQ(Told(), (Lines{"apple held", "apple wrong in square", "apple released"}));
    StepFor(0.2f);
    // After 0.2 seconds an item that flies straight home can be dragged again, while one that
    // shakes first cannot. Its way home is longer too, so it is looked at after 1.2 seconds in all
    // instead of 0.6.
    EXPECT_EQ(apple->DraggableItem->IsDragActive, !shakes);
    StepFor(shakes ? 1 : 0.4f);
    ExpectIsAt(apple, {4, -3});
  }

  Drag({4, -3}, {5, 0});
  EXPECT_EQ(Told(), (Lines{"apple held", "apple on nothing", "apple released"}));
  StepFor(0.6f);
  ExpectIsAt(apple, {4, -3});
  // Nothing may be left waiting for the way back once the item is home.
  EXPECT_FALSE(apple->ReturnToBackCompletionSource);
}

TEST_F(DragSystemTest, SnapsInOnTheWay) {
  const auto pear = Item("pear", {-7, -3}, SlotCheckingType::OnMove);
  const int finger = Press({-7, -3});
  // At 0.5 from the middle of the slot the item stays in the hand, and at 0.3 it snaps in without
  // the finger being lifted.
  Move(finger, {0.5f, 3});
  EXPECT_EQ(Told(), (Lines{"pear held"}));
  Move(finger, {0.3f, 3});
  EXPECT_EQ(Told(), (Lines{"pear into square", "pear too"}));
  Move(finger, {5, 5});
  Lift(finger);
  StepFor(1);
  // The finger no longer matters after the snap: its move and lift add no line, not even
  // "released".
  EXPECT_EQ(Told(), (Lines{"pear in square"}));
  ExpectIsAt(pear, {0, 3});
}

TEST_F(DragSystemTest, TakenOnItsWayBackItStillKnowsWhereItWas) {
  auto& depth = banana->Object().Add<DragDepth_PositionZ>();
  depth.positionZ_default = 1;
  banana->Object().SetPosition(Vec3(-4, -3, 1));
  banana->Object().SetAngle(45);
  banana->isPlayDragHoldTween = true;
  world.Step();
  Drag({-4, -3}, {-4, 2});
  // Depth has three stages here: -2 in the hand, -1 on the way back and 1 at rest, which is the
  // default set above.
  EXPECT_EQ(banana->Object().Position().z, -1);
  StepFor(0.1f);
  // Turned by hand in the middle of the flight, so that the next press has something to put right.
  // It must go back to the 45 degrees of the start, not keep the 20 that it finds.
  banana->Object().SetAngle(20);
  const int finger = Press(banana->Object().Position().XY());
  const Vec2 taken = banana->Object().Position().XY();
  EXPECT_NEAR(banana->Object().Angle(), 45, 1e-2f) << "upright at once";
  StepFor(1);
  ExpectIsAt(banana, taken);
  EXPECT_EQ(banana->Object().Position().z, -2);
  Lift(finger);
  StepFor(1);
  // The second hold began in mid-air, yet the item returns to its first place. Had it taken the
  // place of the press as its home, it would stop there.
  ExpectIsAt(banana, {-4, -3});
  EXPECT_EQ(banana->Object().Position().z, 1);
  EXPECT_NEAR(banana->Object().Scale().x, 1, 1e-3f);
}

TEST_F(DragSystemTest, SparksFollowAHeldItemAndOutliveIt) {
  auto sparks = std::make_shared<Template>();
  sparks->json = Json::Parse(
      R"({"objects": [{"name": "sparks", "ParticleSprite": {"particles": "stars"}, "minigame/DragParticles": {}}]})");
  scope->dragSettings->DefaultDragParticlesSettings.DragParticlesTemplate = sparks;
  banana->Object().Add<DragParticlesPlayer>();
  // The sparks are made only when an item is held, not when the player component is added.
  EXPECT_FALSE(FindByName("sparks"));
  const int finger = Press({-4, -3});
  Move(finger, {2, 0});
  StepFor(0.1f);
  const auto made = FindByName("sparks");
  ASSERT_TRUE(made);
  EXPECT_NEAR(Distance(made->Position().XY(), {2, 0}), 0, 1e-3f);
  Lift(finger);
  Drag({2, 0}, {3, 0});
  EXPECT_EQ(FindByName("sparks"), made) << "the same ones each time";
  // The item is gone but its sparks live on for about seven seconds. The reference to them turns
  // false by itself when they are destroyed, which is what the last check uses.
  DestroyNow(banana->Object());
  StepFor(6.9f);
  EXPECT_TRUE(made);
  StepFor(0.2f);
  EXPECT_FALSE(made);
}

TEST_F(DragSystemTest, FingersShareTheItemsAsTheSettingsSay) {
  const struct {
    MultiTouchType type;
    Lines told;
  } cases[] = {
      {MultiTouchType::FirstTouchOnly, {"banana held"}},
      {MultiTouchType::LastTouchOnly, {"banana held", "banana on nothing", "banana released", "apple held"}},
      {MultiTouchType::Multitouch, {"banana held", "apple held"}},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(static_cast<int>(one.type));
    scope->dragSettings->MultiTouchType = one.type;
    // The presses happen from left to right: the banana, an empty place, then the apple. The
    // expected lines depend on that order.
    const int a = Press({-4, -3}), nothing = Press({0, 0}), b = Press({4, -3});
    EXPECT_EQ(Told(), one.told);
    // A finger that came down on nothing must not pick up an item by sliding to its place.
    Move(nothing, {-4, -3});
    for (const int finger : {a, b, nothing}) Lift(finger);
    StepFor(1);
    ExpectIsAt(banana, {-4, -3});
    ExpectIsAt(apple, {4, -3});
    Told();
  }
}

TEST_F(DragSystemTest, LetsGoOfNothingHalfWay) {
  const struct {
    const char* name;
    std::function<void(int finger)> interrupt;
  } cases[] = {
      {"lifted outside of the window",
       [&](int finger) {
         Input::Now().MoveTo(finger, {-500, 9000});
         Lift(finger);
       }},
      {"the app pauses",
       [&](int) {
         Input::Now().CancelAll();
         world.Step(0);
       }},
      {"dragging is switched off",
       [&](int finger) {
         scope->input.SetActiveDrag(false);
         // Off and on again without a step between. The finger is still down, but its drag is
         // over, so the move to (3, 3) must not carry the item.
         scope->input.SetActiveDrag(true);
         Move(finger, {3, 3});
         Lift(finger);
       }},
      {"the scope is off for a moment",
       [&](int finger) {
         scope->SetOn(false);
         // The scope cannot see this lift, so switching it off has to end the hold by itself.
         Lift(finger);
         scope->SetOn(true);
       }},
      {"somebody makes an error",
       [&](int finger) {
         // Kept in a variable because the same callback is needed again to remove it. The error it
         // throws during the move must end in a normal release and a flight home, and the next
         // steps must still work.
         Callback<> broken = [] { throw std::runtime_error("broken"); };
         banana->DraggableItem->OnDragMove.Add(broken);
         Move(finger, {1, -1});
         banana->DraggableItem->OnDragMove.Remove(broken);
         Lift(finger);
       }},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    const int finger = Press({-4, -3});
    Move(finger, {-2, 0});
    one.interrupt(finger);
    EXPECT_EQ(Told().back(), "banana released");
    StepFor(1);
    ExpectIsAt(banana, {-4, -3});
  }
}

}  // namespace
}  // namespace minigame::DragSystem
