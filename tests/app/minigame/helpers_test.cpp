/*
 * Checks the small helpers that games share: screen measures, timed movement, wobbling, painting,
 * colliders, looks and sounds. Most tests start a helper, step the world for part of its duration,
 * and compare the state halfway and at the end. The fixture supplies a camera, a plain object to
 * work on and a component that runs the timed tasks. Logged errors are collected, so a test can
 * also demand that something went quietly or was reported.
 */
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/base/log.h"
#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "minigame/actions_utils.h"
#include "minigame/common_audio_controller.h"
#include "minigame/extensions.h"
#include "minigame/wobble.h"
#include "workshop/game_helper.h"
#include "workshop/gameplay_toolkit.h"
#include "workshop/mask_painter.h"
#include "workshop/more_actions.h"
#include "workshop/more_extensions.h"
#include "workshop/path_movers.h"

namespace minigame {
namespace {

// Has nothing of its own and serves only to run tasks, which stop when its object is switched off.
struct Runner : Component {};

// A screen twice as wide as high, of which 20 x 10 world units are seen.
class HelpersTest : public testing::Test {
 protected:
  HelpersTest() {
    SetScreenSize({2000, 1000});
    // The size is half of the height that is seen: 5 gives 10 units, and 20 across on this screen.
    camera->size = 5;
  }
  World world;
  Ref<Camera> camera = MakeObject("camera").Add<Camera>();
  Ref<Runner> runner = MakeObject("runner").Add<Runner>();
  Ref<SceneObject> thing = MakeObject("thing");
  std::vector<std::string> errors;
  LogListener listener{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  }};
};

TEST_F(HelpersTest, MeasuresOfTheScreenFollowTheCamera) {
  using namespace ActionsUtils;
  EXPECT_EQ(GetScreenSizeInWorld(), (Vec2{10, 5}));
  EXPECT_EQ(GetScreenSizeInWorldPoint(0.5f, 0.5f), Vec3(10, 2.5f, 0));
  EXPECT_EQ(GetScreenPosInWorldPoint(1, 0.5f), (Vec2{10, 0}));
  EXPECT_EQ(getScreenSizeInPoints(), (Vec2{10, 5}));
  // Depth does not count: the flat distance is 5 and gives 0.5, although the first point lies 7
  // units deeper.
  EXPECT_FLOAT_EQ(GetAnimationBetweenObjects(Vec3(0, 0, 7), Vec3(3, 4, 0)), 0.5f);
  // These three agree with an eighth of a second for each unit, kept between 0.3 and 1.8. One unit
  // would give 0.125 and is raised, 5 give 0.625, and 20 would give 2.5 and are cut.
  EXPECT_FLOAT_EQ(AnimationDuration::GetDefault(Vec3(), Vec3(1, 0, 0)), 0.3f);
  EXPECT_FLOAT_EQ(AnimationDuration::GetDefault(Vec3(), Vec3(5, 0, 0)), 0.625f);
  EXPECT_FLOAT_EQ(AnimationDuration::GetDefault(Vec3(), Vec3(20, 0, 0)), 1.8f);
  // The lower left corner of the screen becomes the origin, and the depth of the object is kept.
  SetToWorldPosition(thing, Vec3(0, 0, 4));
  EXPECT_EQ(thing->Position(), Vec3(-10, -5, 4));
  camera->Object().SetPosition(Vec2{3, 0});
  EXPECT_EQ(GetScreenSizeInWorld(), (Vec2{13, 5}));
}

TEST_F(HelpersTest, TimedChangesBeginAtOnceAndEndExactly) {
  // With no duration the object is there before any step of the world.
  runner->Run(ActionsUtils::MoveOverSeconds(thing, {1, 2, 3}, 0));
  EXPECT_EQ(thing->Position(), Vec3(1, 2, 3));

  runner->Run(ActionsUtils::MoveOverSeconds(thing, {3, 2, 3}, 1));
  StepFor(0.5f);
  EXPECT_NEAR(thing->Position().x, 2, 0.04f);
  StepFor(0.55f);
  EXPECT_EQ(thing->Position(), Vec3(3, 2, 3));

  thing->SetLocalAngle(350);
  runner->Run(ActionsUtils::RotateOverSeconds(thing, 10, 1));
  StepFor(0.5f);
  // From 350 to 10 degrees the middle of the short way is 0. The long way round would pass 180.
  EXPECT_NEAR(std::remainder(thing->LocalAngle(), 360), 0, 0.5f);  // the short way

  Sprite& sprite = thing->Add<Sprite>();
  sprite.colour = {1, 0, 0, 1};
  runner->Run(ActionsUtils::FadeOverTime(thing, 0, 0.1f));
  StepFor(0.15f);
  EXPECT_EQ(sprite.colour, (Colour{1, 0, 0, 0}));

  runner->Run(ActionsUtils::MoveOverSeconds(thing, {}, 1));
  // The target vanishes in the middle of its move. The task must end without logging an error.
  DestroyNow(thing);
  StepFor(1);
  // The message is evaluated only when the check fails, so the front of an empty list is never
  // asked for.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(HelpersTest, MovesAtASpeed) {
  thing->SetPosition(Vec3(0, 1, -2));
  runner->Run(ActionsUtils::MoveByXOverSpeed(thing, 0));
  StepFor(0.1f);
  EXPECT_EQ(thing->Position(), Vec3(0, 1, -2)) << "it is there already, whatever its depth";
  // Ten units at twenty a second: the middle is reached after 0.25 seconds and the end after 0.5.
  // The depth of -2 becomes 0, which did not happen when there was no way to go.
  runner->Run(ActionsUtils::MoveByXOverSpeed(thing, 10));
  StepFor(0.25f);
  EXPECT_NEAR(thing->Position().x, 5, 0.5f);
  StepFor(0.35f);
  EXPECT_EQ(thing->Position(), Vec3(10, 1, 0));
  runner->Run(ActionManager::Actions::MoveOverSpeed(thing, {9, 1, 5}));
  StepFor(0.1f);
  EXPECT_NEAR(Distance(thing->Position(), Vec3(9, 1, 0)), 0, 1e-5f) << "the one that stays flat";
  // This version does move in depth, unlike the one before it, which left the object at 0 for the
  // same wish of 5.
  runner->Run(ActionsUtils::MoveOverSpeed(thing, {10, 1, 5}));
  StepFor(0.4f);
  EXPECT_NEAR(Distance(thing->Position(), Vec3(10, 1, 5)), 0, 1e-5f);
  runner->Run(ActionsUtils::MoveOverSpeed(thing, {1, 1, 5}));
  runner->Object().SetActive(false);
  StepFor(1);
  EXPECT_GT(thing->Position().x, 9) << "it ends with the object that runs it";
}

TEST_F(HelpersTest, WrongAnswersWobble) {
  struct Case {
    const char* name;
    std::function<void()> start;
    float atFirst, atSecond, atEnd;  // angles after 0.15, 0.45 and 0.6 seconds
  };
  int told = 0;
  // The first three swing ten degrees to either side of the 30 they start from and come back to
  // it. The last one ignores the starting angle, swings around 0 and ends upright.
  const Case cases[] = {
      {"around its angle", [&] { DoShake(thing, [&](Ref<SceneObject> who) { told += who == thing; }); }, 20, 40, 30},
      {"without waiting", [&] { workshop::GameHelper::ActionWrong(thing, [&](Ref<SceneObject>) { ++told; }); }, 20, 40,
       30},
      {"for whoever keeps no hold", [&] { minigame::WobbleUntilTaken(thing, {}, [&] { ++told; }); }, 20, 40, 30},
      {"upright", [&] { runner->Run(ActionsUtils::ActionWrong(runner, thing)); }, 7.5f, 7.5f, 0},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.name);
    thing->SetLocalAngle(30);
    one.start();
    StepFor(0.15f);
    EXPECT_NEAR(thing->LocalAngle(), one.atFirst, 3);
    StepFor(0.3f);
    EXPECT_NEAR(thing->LocalAngle(), one.atSecond, 3);
    StepFor(0.2f);
    EXPECT_NEAR(std::remainder(thing->LocalAngle(), 360), one.atEnd, 0.01f);
  }
  // One call from each of the first three cases. The upright one takes no callback.
  EXPECT_EQ(told, 3);

  workshop::GameHelper::ActionWrong(thing, [&](Ref<SceneObject>) { ++told; });
  StepFor(0.2f);
  // Killing the movement freezes the angle where it is and also drops the callback, so the count
  // stays at 3.
  KillTweens(thing);
  const float taken = thing->LocalAngle();
  StepFor(1);
  EXPECT_EQ(thing->LocalAngle(), taken) << "it is in a hand now";
  EXPECT_EQ(told, 3);
}

TEST_F(HelpersTest, TappedThingsSwell) {
  thing->SetAngle(25);
  const Task<> swell = DoReflection(thing);
  StepFor(0.1f);
  EXPECT_NEAR(thing->Scale().x, 1.05f, 0.002f);
  StepFor(0.02f);
  // The task is over soon after the object is largest, before the return to normal size is
  // checked. Whoever awaits it goes on while the object may still be shrinking.
  EXPECT_TRUE(swell.IsOver());
  StepFor(0.1f);
  EXPECT_EQ(thing->Scale(), (Vec2{1, 1}));
  // The starting angle of 25 is not restored; the object ends upright.
  EXPECT_NEAR(thing->Angle(), 0, 0.01f);
}

TEST_F(HelpersTest, ThingsMoveAlongCurvesAgainAndAgain) {
  workshop::MovableObject& mover = MakeObject("mover").Add<workshop::MovableObject>();
  // Off while the paths are added, so that it starts with the whole list.
  mover.SetOn(false);
  for (const float start : {0.0f, 3.0f}) {  // two straight lines upwards
    workshop::BezierPath& path = MakeObject("path").Add<workshop::BezierPath>();
    // Four points at equal distances make the curve a straight line passed at an even pace, so
    // half of the time is half of the way, y = 1.5.
    for (int i = 0; i < 4; ++i) {
      path.points.push_back(MakeObject("point", path.Object()));
      path.points.back()->SetLocalPosition(Vec2{start, static_cast<float>(i)});
    }
    mover.bezierPaths.push_back(path);
  }
  mover.object = thing;
  mover.pauseBetweenPaths = 1;
  mover.SetOn(true);
  const auto expectAt = [&](Vec2 place) { EXPECT_NEAR(Distance(thing->Position().XY(), place), 0, 0.1f) << Time(); };
  // A path takes one second and the pause another. At 0.5 the thing is halfway up the first path,
  // at 1.5 it waits at its end, at 2.5 it is halfway up the second, and at 4.5 the first is
  // running again.
  StepFor(0.5f);
  expectAt({0, 1.5f});
  EXPECT_NEAR(std::remainder(thing->Angle(), 360), 0, 0.1f) << "its upper side goes ahead";
  StepFor(1);
  expectAt({0, 3});
  StepFor(1);
  expectAt({3, 1.5f});
  StepFor(2);
  expectAt({0, 1.5f});
  mover.SetOn(false);
  StepFor(0.4f);
  expectAt({0, 1.5f});
  // Switching on begins anew with the first path, and the thing is put at its start without
  // waiting for a step.
  mover.SetOn(true);
  expectAt({0, 0});
}

TEST_F(HelpersTest, PaintingIsDoneWhenAFingerWasAtEveryCheckpoint) {
  const auto add = [](const char* name, Ref<SceneObject> parent, Vec2 place) {
    SceneObject& made = MakeObject(name, parent);
    made.Add<Rectangle>().SetAnchoredPlace(place);
    return Ref<SceneObject>(made);
  };
  SceneObject& canvas = MakeObject("canvas");
  canvas.Add<Canvas>();
  const auto painting = add("painting", canvas, {});
  const auto leaf = add("Leaf-new", add("Mask", painting, {}), {});
  for (const float x : {0.0f, 100.0f, 200.0f}) add("point", leaf, {x, 0});  // the first one is where the leaf itself is
  workshop::MaskPainter& painter = painting->Add<workshop::MaskPainter>();
  painter.spot = add("spot", painting, {})->Add<Image>();
  painter.stroke = add("stroke", painting, {})->Get<Rectangle>();
  int done = 0;
  painter.SetUpActionOnCompletion([&] { ++done; });
  world.Step();
  // The other mouse button erases. A pointer with the default button, as used for the finger
  // below, goes back to painting.
  Pointer mouse{.button = 1};
  painter.OnPointerDown(mouse);
  EXPECT_EQ(painter.spot->blend, Blend::Erase);
  // Completion must not be told before the last checkpoint, so the count is looked at ahead of
  // each one and must be exactly 1 after the third.
  for (const auto& point : leaf->Children()) {
    EXPECT_EQ(done, 0);
    Pointer finger{.place = point->Get<Rectangle>()->ToScreen({})};
    painter.OnDrag(finger);
    EXPECT_EQ(painter.spot->blend, Blend::Normal);
  }
  EXPECT_EQ(done, 1);
  EXPECT_EQ(leaf->Child(0)->tag, "Untagged");
}

TEST_F(HelpersTest, ThingsStayUnderTheFingerWhereItTookThem) {
  thing->SetPosition(Vec3(2, 1, 5));
  // A hundred pixels make a unit here, so the finger is at (1, 1) and the thing one unit to its
  // right. With the finger at the origin the thing belongs at (1, 0), and its depth becomes 0.
  const Vec2 grip = GetTouchDeltaPosition(thing, {1100, 600});
  MoveToPosition(thing, {1000, 500}, grip);
  EXPECT_NEAR(Distance(thing->Position(), Vec3(1, 0, 0)), 0, 1e-5f);
}

TEST_F(HelpersTest, CollidersAreSwitchedWithTheirThings) {
  const Ref<SceneObject> basket = MakeObject("basket");
  EXPECT_FALSE(ActionsUtils::IsObjectInCollider(thing, basket));
  basket->Add<BoxCollider>().SetSize({2, 2});
  EXPECT_TRUE(ActionsUtils::IsObjectInCollider(thing, basket));
  // The thing in this list has no collider, which must not matter.
  SetItemsColliderEnabled({basket, thing}, false);
  EXPECT_FALSE(ActionsUtils::IsObjectInCollider(thing, basket));
  workshop::ColliderButtonController& button = basket->Add<workshop::ColliderButtonController>();
  button.Enable(true);
  EXPECT_TRUE(ActionsUtils::IsObjectInCollider(thing, basket));
  // The box reaches one unit from its middle, so 1.5 is outside.
  thing->SetPosition(Vec2{1.5f, 0});
  EXPECT_FALSE(ActionsUtils::IsObjectInCollider(thing, basket));
}

TEST_F(HelpersTest, WholeTreesChangeTheirLooks) {
  SceneObject& child = MakeObject("child", thing);
  Sprite& own = thing->Add<Sprite>();
  Sprite& below = child.Add<Sprite>();
  below.colour = {0, 1, 0, 1};
  SetOpacity(thing, 0.5f, false);
  EXPECT_EQ(own.colour.a, 0.5f);
  EXPECT_EQ(below.colour.a, 1);
  SetOpacity(thing, 0.5f, true);
  EXPECT_EQ(below.colour, (Colour{0, 1, 0, 0.5f}));

  SetSortingLayer(thing, "top-layer", true);
  // An unknown name changes nothing, and the layer set before stays.
  SetSortingLayer(thing, "no such layer", true);
  EXPECT_STREQ(below.layer.Name(), "top-layer");
  // A child that is switched off is passed over, so its order remains 0 while its parent's becomes
  // 7.
  child.SetActive(false);
  SetOrderInLayer(thing, 7, true);
  EXPECT_EQ(own.order, 7);
  EXPECT_EQ(below.order, 0);
}

TEST_F(HelpersTest, SpritesPulse) {
  Sprite& sprite = thing->Add<Sprite>();
  // The pulse starts as soon as it becomes active, so the object stays off until the colours are
  // set.
  thing->SetActive(false);
  workshop::PulseAnimationManager& pulse = thing->Add<workshop::PulseAnimationManager>();
  pulse.startOnAwake = true;
  pulse.SetColors({0, 0, 0, 1}, {1, 0, 0, 1});
  pulse.endColor = {0, 1, 0, 1};
  thing->SetActive(true);
  // Red climbs from 0 to 1 in half a second and falls again in the next, so quarter seconds meet
  // it at the middle and at both ends.
  for (const float red : {0.5f, 1.0f, 0.5f, 0.0f, 0.5f}) {
    StepFor(0.25f);
    EXPECT_NEAR(sprite.colour.r, red, 0.04f) << Time();
  }
  // Stopping keeps the colour of that moment. Only finishing leads on to the end colour.
  pulse.StopPulsating();
  StepFor(0.25f);
  EXPECT_NEAR(sprite.colour.r, 0.5f, 0.04f);
  pulse.FinishWithPulseColor();
  StepFor(0.55f);
  EXPECT_EQ(sprite.colour, pulse.endColor);
}

TEST_F(HelpersTest, DelayedSoundsEndWithTheirController) {
  const ClipPtr clip = std::make_shared<Clip>("pop", "");
  // A missing clip is reported at once, even when a delay was asked for and no controller exists
  // yet.
  CommonAudioController::PlaySound(nullptr);
  CommonAudioController::PlaySound(nullptr, 1);
  EXPECT_EQ(errors, std::vector<std::string>(2, "[CommonAudioController] Audio clip is null"));

  const Ref<CommonAudioController> controller = MakeObject("audio").Add<CommonAudioController>();
  const auto plays = [] { return WorldSounds().Plays().size(); };
  CommonAudioController::PlaySound(clip, 0.5f);
  StepFor(0.4f);
  EXPECT_EQ(plays(), 0u);
  StepFor(0.2f);
  EXPECT_EQ(plays(), 1u);
  CommonAudioController::PlaySound(clip, 0.5f);
  // The delayed sound is still waiting here and must be lost with its controller, which is why the
  // count stays at 1.
  DestroyNow(controller->Object());
  CommonAudioController::PlaySound(clip, 0.5f);  // nobody there: told, and nothing else
  StepFor(1);
  EXPECT_EQ(plays(), 1u);
}

}  // namespace
}  // namespace minigame
