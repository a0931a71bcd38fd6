// Small components that scenes put on their objects.
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "toolkit/scene/scene_transition.h"
#include "workshop/decolorer.h"
#include "workshop/developer_aids.h"
#include "workshop/dimensions_change_checker.h"
#include "workshop/gameplay_toolkit.h"
#include "workshop/menu_item_controller.h"
#include "workshop/playable_rig.h"
#include "workshop/postponed_action.h"
#include "workshop/pulse.h"
#include "workshop/rects_position_saver.h"
#include "workshop/screen_transition.h"
#include "workshop/shuffle_animation.h"
#include "workshop/text_adjuster.h"
#include "workshop/tween_mover.h"

using namespace engine;
using namespace toolkit;
using namespace workshop;

namespace {

// Each test gets a world of its own, with drawing turned off, and steps it by hand. world_ is
// declared before canvas_, so the canvas reference goes away before the world does.
class SceneComponentsTest : public testing::Test {
 protected:
  SceneComponentsTest() { world_.draws = false; }
  SceneObject& MakeImage(const std::string& name) {
    if (!canvas_) canvas_ = MakeObject("canvas").Add<Canvas>();
    SceneObject& object = MakeObject(name, canvas_->Object());
    object.Add<Rectangle>();
    object.Add<Image>();
    return object;
  }
  World world_;
  Ref<Canvas> canvas_;
};

TEST_F(SceneComponentsTest, DeveloperAidsTellVersionAndFrames) {
  SetContentFolder("build/content");
  auto& version = MakeImage("version");
  version.Add<Label>();
  version.Add<AppBuild>();
  auto& meter = MakeImage("meter");
  meter.Add<Label>();
  meter.Add<FPSMeter>();
  EXPECT_FALSE(MakeObject("aid").Add<DebugBehavior>().Object().IsActive());
  StepFor(5);
  EXPECT_EQ(version.Get<Label>()->GetText(), "ver " + Device().appVersion + " (1)");
  EXPECT_EQ(meter.Get<Label>()->GetText(), "fps: 60");
  // Frame times are averaged, not rates: 1/60 + (0.1 - 1/60) / 10 = 0.025 s, which reads as 40.
  // Averaging the rates would read 55.
  world_.Step(0.1);  // one slow frame: a tenth of the difference
  EXPECT_EQ(meter.Get<Label>()->GetText(), "fps: 40");
}

TEST_F(SceneComponentsTest, TheGamesMelodyPlaysOnceOnTheFirstSource) {
  SetContentFolder("build/content");
  SceneObject& music = MakeObject("music");
  const auto& source = music.Add<AudioSource>();
  music.Add<workshop::GameplayMusicPlayer>();
  StepFor(0.1f);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_FALSE(source.loop);
  EXPECT_EQ(WorldSounds().Plays().back().clip, "game-melody");
}

TEST_F(SceneComponentsTest, PulsesComeInGroupsAfterAPause) {
  auto& pulse = MakeObject("pulse").Add<Pulse>();
  std::vector<double> peaks;  // when it is largest
  float before = 1;
  bool grows = false;
  // Fifteen seconds at 60 frames each hold two groups that lie 7 s apart, with peaks 1 s apart in
  // each. A third group would begin its peaks at 19.5 s, so four are expected.
  for (int frame = 0; frame < 15 * 60; ++frame) {
    world_.Step();
    const float now = pulse.Object().Scale().x;
    if (grows && now < before) peaks.push_back(world_.Time());
    grows = now > before;
    before = now;
  }
  ASSERT_EQ(peaks.size(), 4u);
  const double expected[] = {5.5, 6.5, 12.5, 13.5};
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(peaks[static_cast<std::size_t>(i)], expected[i], 0.2);

  pulse.Object().SetActive(false);
  // The delay is changed while the object is off, so the new start already uses it and the quarter
  // second is spent pulsing, not waiting.
  pulse._pulseDelay = 0;
  pulse.Object().SetActive(true);
  StepFor(0.25);
  pulse.Object().SetActive(false);
  const float scale = pulse.Object().Scale().x;
  StepFor(1);
  EXPECT_EQ(pulse.Object().Scale().x, scale);  // stays as it was when it stopped
  EXPECT_EQ(Outcome::CountOf(pulse), 0);
}

TEST_F(SceneComponentsTest, OnlyTheLastPostponedActionCanBeTakenBack) {
  auto& action = MakeObject("action").Add<PostponedAction>();
  int answers = 0;
  action._actionResponse.Add([&] { ++answers; });
  action.InvokeAction();
  action.InvokeAction();
  // Two calls are waiting here and the reset withdraws the second alone. The first still answers,
  // so the count is 1, not 0 or 2.
  action.ResetActionDelay();
  StepFor(1.1);
  EXPECT_EQ(answers, 1);
}

TEST_F(SceneComponentsTest, MoversKeepToOneAxis) {
  auto& mover = MakeObject("mover").Add<TweenMover>();
  mover.Object().SetPosition(Vec2{7, 7});
  mover._hidePosition = {0, -3, 0};
  mover.Hide();
  StepFor(0.6);
  // The hide position (0, -3) has no x, so the move goes along y: from (7, 7) to (7, -3), with x
  // left alone.
  EXPECT_EQ(mover.Object().Position().XY(), Vec2(7, -3));
  mover.SetAppearPositionY(2);
  mover._appearPosition.x = 1;
  mover.Show();
  StepFor(0.6);
  // Now x = 1 and y = 2 are both set and x wins: the mover goes to x = 1 and keeps the y of -3
  // where hiding left it.
  EXPECT_EQ(mover.Object().Position().XY(), Vec2(1, -3));
}

TEST_F(SceneComponentsTest, BlindsCoverEverythingForAMoment) {
  SetContentFolder("content");
  auto& blinds = ScreenTransition::Instance();
  EXPECT_EQ(&blinds, &ScreenTransition::Instance());
  EXPECT_EQ(blinds.Object().name, "[=ScreenTransition= Controller]");
  int covered = 0;
  ScreenTransition::OnFadeOut->Add([&] { ++covered; });
  Image& image = blinds.ImageForTransition();
  EXPECT_FALSE(image.catchesFingers);

  // The one second covers and uncovers, half each. At 0.4 s fingers are caught but nothing is told
  // yet; at 0.55 s the middle has passed, the listener has been called once and the colour is
  // still nearly opaque; at 1.15 s all is clear again.
  blinds.ShowBlindsRoutine(1, Colour{1, 0, 0, 1});
  StepFor(0.4);
  EXPECT_TRUE(image.catchesFingers);
  EXPECT_EQ(covered, 0);
  StepFor(0.15);
  EXPECT_EQ(covered, 1);
  EXPECT_GT(image.colour.a, 0.8f);
  EXPECT_EQ(image.colour.r, 1);
  EXPECT_EQ(image.colour.g, 0);
  StepFor(0.6);
  EXPECT_EQ(image.colour.a, 0);
  EXPECT_FALSE(image.catchesFingers);

  // With the mode off the two halves are separate: the blinds stay closed, even after 3 s, until
  // they are told to hide. Hiding with 1 is over within 0.6 s, as it is one half of the whole.
  ScreenTransition::SetMode(false);
  blinds.ShowBlindsRoutine(1);
  StepFor(3);
  EXPECT_EQ(image.colour, kWhite);
  blinds.HideBlindsRoutine(1);
  StepFor(0.6);
  EXPECT_EQ(image.colour.a, 0);
}

TEST_F(SceneComponentsTest, PicturesLoseTheirColoursAndGetThemBack) {
  auto& object = MakeImage("picture");
  object.Add<Sprite>();
  auto& decolorer = object.Add<Decolorer>();
  decolorer.Decolor(true);
  EXPECT_TRUE(object.Get<Sprite>()->grey && object.Get<Image>()->grey);
  decolorer.Color();
  EXPECT_FALSE(object.Get<Sprite>()->grey || object.Get<Image>()->grey);
}

TEST_F(SceneComponentsTest, MenuItemsOpenTheirSceneOnceItIsThere) {
  SetContentFolder("content");
  auto& item = MakeImage("item");
  // The item is off while the controller is added, so that it has its bar template before it
  // starts.
  item.SetActive(false);
  auto& controller = item.Add<MenuItemController>();
  controller.progresBarTemplate = LoadAsset<Template>("templates/ProgressBar");
  item.SetActive(true);
  StepFor(0.05);
  const auto bar = item.Child("ProgressBar");
  EXPECT_EQ(bar->Get<CanvasGroup>()->alpha, 0);

  controller.ShowProgress(0.8f);
  EXPECT_EQ(bar->Get<CanvasGroup>()->alpha, 1);
  // The bar stands at 0.8 and the scene waits for the rest to fill: no transition at 0.9 s, but
  // one at 1.1 s. The request for game2 in between starts nothing and does not disturb the one
  // that waits.
  controller.Open({"scenes/TestScene"}, false);
  StepFor(0.9);  // the rest of the bar fills first
  EXPECT_FALSE(SceneTransition::IsRunning());
  controller.LoadScene("game2");
  EXPECT_FALSE(SceneTransition::IsRunning()) << "the pack has no such scene";
  StepFor(0.2);
  EXPECT_TRUE(SceneTransition::IsRunning());
}

TEST_F(SceneComponentsTest, ATappedFigureActsOnceAndIsIdleAgain) {
  SetContentFolder("content");
  auto& object = MakeObject("rig");
  object.SetActive(false);
  auto& actor = object.Add<Actor>();
  actor.drawing = FigureDrawing::Load("pexo");
  auto& rig = object.Add<PlayableRig>();
  object.SetActive(true);
  StepFor(0.05);
  EXPECT_EQ(actor.Playing(0)->name, "idle");
  EXPECT_TRUE(object.Get<Collider>()->trigger) << "or no finger reaches it";
  EXPECT_TRUE(object.Get<Collider>()->Contains(actor.BoundsInWorld().Centre()));
  Pointer tap;
  rig.OnClick(tap);
  const auto action = actor.Playing(0);
  EXPECT_EQ(action->name, "action");
  StepFor(0.3);
  rig.OnClick(tap);
  // The track itself is compared, not its name: an action begun anew by the second tap would have
  // the same name.
  EXPECT_EQ(actor.Playing(0), action);
  StepFor(Figure::Seconds("action"));
  EXPECT_EQ(actor.Playing(0)->name, "idle");
}

TEST_F(SceneComponentsTest, SizeChangesAreToldTwiceASecondAtMost) {
  auto& checker = MakeImage("checker").Add<workshop::DimensionsChangeChecker>();
  int changes = 0;
  checker._onDimensionsChange.Add([&] { ++changes; });
  auto& area = *checker.Object().Get<Rectangle>();
  StepFor(0.6);
  changes = 0;
  // The change to 200 is told at once. The one to 300 comes 0.3 s later, within the half second,
  // and does not raise the count; by the one to 400, 0.6 s have passed and it becomes 2.
  for (const auto& [size, count] : {std::pair{200.f, 1}, {300.f, 1}, {400.f, 2}}) {
    area.SetSize({size, 100});
    StepFor(0.3);
    EXPECT_EQ(changes, count);
  }
}

TEST_F(SceneComponentsTest, ShufflingSwapsNeighboursInPasses) {
  const auto items = std::make_shared<PVTweener::ItemList>();
  for (int i = 0; i < 5; ++i) {
    items->push_back(MakeImage(std::to_string(i)));
    items->back()->SetLocalPosition(Vec2{100.f * static_cast<float>(i), 0});
  }
  const auto before = *items;
  PVTweener::ShuffleAnimation(items, 0, 0.5f, Ease::Linear);
  EXPECT_EQ(*items, before);
  // Two passes of 0.5 s each take one second: still running at 0.9 s, over at 1.2 s.
  const auto task = PVTweener::ShuffleAnimation(items, 2, 0.5f, Ease::Linear);
  StepFor(0.9);
  EXPECT_FALSE(task.IsOver());
  StepFor(0.3);
  EXPECT_TRUE(task.IsOver());
  // Who stands where is left open. What has to hold is that the five places are still taken once
  // each, with none lost or shared; rounding absorbs what the moves leave in the fractions.
  std::multiset<int> places;
  for (const auto& item : *items) places.insert(static_cast<int>(std::round(item->LocalPosition().x)));
  EXPECT_EQ(places, (std::multiset<int>{0, 100, 200, 300, 400}));
}

TEST_F(SceneComponentsTest, RectanglesReturnToHowTheyWereSaved) {
  RectsPositionSaver saver;
  EXPECT_TRUE(saver.RevertRects().IsOver());  // nothing was saved
  auto& panel = *MakeImage("panel").Get<Rectangle>();
  panel.SetAnchors({{0, 0}, {1, 0.5f}});
  panel.SetOffsets({10, 20}, {-30, -40});
  // Exists when the rectangles are saved but is destroyed before the revert, which has to cope
  // with that and still restore the panel.
  auto& doomed = MakeImage("doomed");
  const Box before = panel.Bounds();
  // Both saving and reverting finish in later steps, not in the call, so a caller has to wait for
  // the task before relying on the result.
  const auto saving = saver.SaveProperties();
  EXPECT_FALSE(saving.IsOver());
  StepFor(0.05);
  EXPECT_TRUE(saving.IsOver());

  panel.SetPivot({0, 1});
  panel.SetAnchors({});
  panel.SetSize({5, 5});
  panel.Object().SetLocalPosition(Vec3{1, 2, 3});
  Destroy(doomed);
  const auto reverting = saver.RevertRects();
  EXPECT_NE(panel.Bounds(), before);
  StepFor(0.05);
  EXPECT_TRUE(reverting.IsOver());
  EXPECT_EQ(panel.Bounds(), before);
  EXPECT_EQ(panel.OffsetMax(), Vec2(-30, -40));
  EXPECT_EQ(panel.Object().LocalPosition().z, 0);
}

TEST_F(SceneComponentsTest, TextsStandInTheMiddleOfALyingScreen) {
  auto& text = MakeImage("text").Add<TextAdjuster>();
  text._textField = MakeImage("label").Add<Label>();
  text._alignment = TextAlign::Left;
  // On a standing screen the text keeps its own alignment, Left; on a lying one it is centred.
  // UpdateLayout is called by hand after the size changes.
  for (const auto& [screen, align] :
       {std::pair{Vec2{1080, 1920}, TextAlign::Left}, {Vec2{1920, 1080}, TextAlign::Centre}}) {
    SetScreenSize(screen, 400);
    text.UpdateLayout();
    EXPECT_EQ(text._textField->Style().align, align);
  }
}

}  // namespace
