#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "toolkit/screen/adaptive_layout_group.h"
#include "toolkit/screen/adjuster.h"
#include "toolkit/screen/inline_image.h"
#include "toolkit/screen/pv_tweener.h"
#include "toolkit/screen/state_button.h"
#include "toolkit/screen/swipeable_gallery.h"
#include "toolkit/sound/sound_player.h"
#include "workshop/dimensions_change_checker.h"
#include "workshop/rects_position_saver.h"
#include "workshop/text_adjuster.h"

using namespace engine;
using namespace toolkit;
using namespace workshop;

namespace {

class ControlsTest : public testing::Test {
 protected:
  ControlsTest() {
    world_.draws = false;
    canvas_ = MakeObject("canvas");
    canvas_->Add<Canvas>();
    canvas_->Add<CanvasRaycaster>();
  }
  SceneObject& Make(const std::string& name, Vec2 size = {100, 100}, Ref<SceneObject> parent = nullptr) {
    SceneObject& object = MakeObject(name, parent ? parent : canvas_);
    object.Add<Rectangle>().SetSize(size);
    return object;
  }

  World world_;
  Ref<SceneObject> canvas_;
};

constexpr Colour kRed{1, 0, 0, 1};

TEST_F(ControlsTest, StateButtonsSwapTheirLooks) {
  auto& object = Make("button");
  auto& image = object.Add<Image>();
  object.SetActive(false);
  auto& button = object.Add<StateButton>();
  button._isPressed = true;
  button._stateColor = kRed;
  object.SetActive(true);
  EXPECT_EQ(image.colour, kRed);  // made pressed: looks pressed
  button.ResetState();
  button.ResetState();
  EXPECT_EQ(image.colour, kWhite);
  EXPECT_FALSE(button.IsPressedState());

  const auto picture = PictureFromPixels("on", {1, 1, {0, 0, 0, 0}});
  button._stateImage = picture;
  button.ChangeState();
  EXPECT_EQ(image.picture, picture);
  EXPECT_EQ(image.colour, kWhite);

  auto& flip = Make("flip").Add<FlipStateButton>();
  flip.ChangeState();
  EXPECT_EQ(flip.Object().Scale(), Vec2(1, -1));
  flip.ChangeState();
  EXPECT_EQ(flip.Object().Scale(), Vec2(1, 1));
}

TEST_F(ControlsTest, CheckboxAndSwitchFollowTheirButton) {
  auto& object = Make("control");
  object.Add<Image>();
  auto& button = object.Add<StateButton>();
  auto& checkbox = object.Add<Checkbox>();
  checkbox.stateButton = button;
  checkbox._background = Make("background").Add<Image>();
  checkbox._pressedColor = kRed;
  checkbox.ChangeState();
  EXPECT_TRUE(button._isPressed);
  EXPECT_EQ(checkbox._background->colour, kRed);
  checkbox.ChangeState();
  EXPECT_EQ(checkbox._background->colour, kWhite);

  auto& knob = *Make("knob", {72, 72}, object).Get<Rectangle>();
  knob.SetAnchoredPlace({40, 5});
  auto& switcher = object.Add<Switcher>();
  switcher._slider = knob;
  switcher.ChangeState();
  StepFor(0.1);
  EXPECT_LT(knob.AnchoredPlace().x, 40);
  switcher.ChangeState();  // tapped again on its way: it still ends at one of its ends
  StepFor(0.3);
  EXPECT_EQ(knob.AnchoredPlace(), Vec2(40, 5));
  switcher.ChangeState();
  StepFor(0.3);
  EXPECT_EQ(knob.AnchoredPlace(), Vec2(-40, 5));
}

TEST_F(ControlsTest, AClickSoundsOnceAndThenCallsBack) {
  auto& player = Make("link").Add<SoundPlayer>();
  player._uiSounds = std::make_shared<UIKitSounds>();
  player._uiSounds->SoundClick = std::make_shared<Clip>("click", "");
  std::string calls;
  player.PlayClickSound([&] { calls += "1"; });
  StepFor(0.2);
  player.PlayClickSound([&] { calls += "2"; });
  EXPECT_EQ(calls, "");
  StepFor(0.25);
  EXPECT_EQ(calls, "1");
  StepFor(1);
  EXPECT_EQ(calls, "1");
  EXPECT_EQ(WorldSounds().Plays().size(), 1u);

  player.PlayClickSound([&] { calls += "3"; });  // its page closes before the callback
  player.Object().SetActive(false);
  StepFor(1);
  player.Object().SetActive(true);
  player.PlayClickSound([&] { calls += "4"; });
  StepFor(0.5);
  EXPECT_EQ(calls, "14");
}

TEST_F(ControlsTest, InlineImagesKeepTheShapeOfTheirPicture) {
  auto& image = Make("image", {300, 10}).Add<InlineImage>();
  image.picture = PictureFromPixels("wide", {200, 100, std::vector<std::uint8_t>(80000)});
  StepFor(0.05);
  EXPECT_EQ(image.Area().Size(), Vec2(300, 150));
}

TEST_F(ControlsTest, AGroupTurnsFromAColumnIntoARow) {
  auto& group = Make("group", {600, 600}).Add<AdaptiveLayoutGroup>();
  group.spacing = 10;
  auto &first = Make("first", {100, 100}, group.Object()), &second = Make("second", {100, 100}, group.Object());
  const auto way = [&] { return (second.Position() - first.Position()).XY(); };
  StepFor(0.05);
  EXPECT_EQ(way(), Vec2(0, -110));
  group.SetIsVertical(false);
  StepFor(0.05);
  EXPECT_EQ(way(), Vec2(110, 0));
}

struct CountingAdjuster : Adjuster {
  void UpdateLayout() override { ++updates; }
  int updates = 0;
};

TEST_F(ControlsTest, AdjustersAnswerAChangeOfSizeAtTheFramesEnd) {
  auto& adjuster = Make("adjuster").Add<CountingAdjuster>();
  auto& area = *adjuster.Object().Get<Rectangle>();
  StepFor(0.05);
  const int before = adjuster.updates;
  area.SetSize({200, 100});
  EXPECT_EQ(adjuster.updates, before);
  StepFor(0.05);
  EXPECT_EQ(adjuster.updates, before + 1);
  adjuster.Object().SetActive(false);
  EXPECT_FALSE(adjuster._isActivationProcessComplete);
  area.SetSize({300, 100});
  StepFor(0.05);
  EXPECT_EQ(adjuster.updates, before + 1);

  auto& text = Make("text").Add<TextAdjuster>();
  text._textField = Make("label").Add<Label>();
  text._alignment = TextAlign::Left;
  for (const auto& [screen, align] :
       {std::pair{Vec2{1080, 1920}, TextAlign::Left}, {Vec2{1920, 1080}, TextAlign::Centre}}) {
    SetScreenSize(screen, 400);
    text.UpdateLayout();
    EXPECT_EQ(text._textField->Style().align, align);
  }
}

TEST_F(ControlsTest, SizeChangesAreToldTwiceASecondAtMost) {
  auto& checker = Make("checker").Add<workshop::DimensionsChangeChecker>();
  int changes = 0;
  checker._onDimensionsChange.Add([&] { ++changes; });
  auto& area = *checker.Object().Get<Rectangle>();
  StepFor(0.6);
  changes = 0;
  for (const auto& [size, count] : {std::pair{200.f, 1}, {300.f, 1}, {400.f, 2}}) {
    area.SetSize({size, 100});
    StepFor(0.3);
    EXPECT_EQ(changes, count);
  }
}

TEST_F(ControlsTest, WhatWasShownLastStaysWhateverWasHiddenBefore) {
  for (const auto& [show, hide] : {std::pair{&PVTweener::ShowWithScale, &PVTweener::HideWithScale},
                                   {&PVTweener::ShowWithSlide, &PVTweener::HideWithSlide}}) {
    auto& item = Make("item", {300, 100});
    show(item);
    StepFor(0.4);
    EXPECT_EQ(item.Get<Rectangle>()->AnchoredPlace(), Vec2(0, 0));
    hide(item);
    StepFor(0.1);
    EXPECT_TRUE(item.IsActive());
    show(item);  // changed its mind on the way
    StepFor(0.5);
    EXPECT_TRUE(item.IsActive());
    EXPECT_EQ(item.Scale(), Vec2(1, 1));
    hide(item);
    StepFor(0.4);
    EXPECT_FALSE(item.IsActive());
    EXPECT_EQ(item.Scale(), Vec2(1, 1));
  }
}

TEST_F(ControlsTest, ShufflingSwapsNeighboursInPasses) {
  const auto items = std::make_shared<PVTweener::ItemList>();
  for (int i = 0; i < 5; ++i) {
    items->push_back(Make(std::to_string(i)));
    items->back()->SetLocalPosition(Vec2{100.f * static_cast<float>(i), 0});
  }
  const auto before = *items;
  PVTweener::ShuffleAnimation(items, 0, 0.5f, Ease::Linear);
  EXPECT_EQ(*items, before);
  const auto task = PVTweener::ShuffleAnimation(items, 2, 0.5f, Ease::Linear);
  StepFor(0.9);
  EXPECT_FALSE(task.IsOver());
  StepFor(0.3);
  EXPECT_TRUE(task.IsOver());
  std::multiset<int> places;
  for (const auto& item : *items) places.insert(static_cast<int>(std::round(item->LocalPosition().x)));
  EXPECT_EQ(places, (std::multiset<int>{0, 100, 200, 300, 400}));
}

TEST_F(ControlsTest, RectanglesReturnToHowTheyWereSaved) {
  RectsPositionSaver saver;
  EXPECT_TRUE(saver.RevertRects().IsOver());  // nothing was saved
  auto& panel = *Make("panel").Get<Rectangle>();
  panel.SetAnchors({{0, 0}, {1, 0.5f}});
  panel.SetOffsets({10, 20}, {-30, -40});
  auto& doomed = Make("doomed");
  const Box before = panel.Bounds();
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

class GalleryTest : public ControlsTest {
 protected:
  GalleryTest() {
    SceneObject& object = Make("gallery", {540, 300});
    object.SetActive(false);
    gallery_ = object.Add<SwipeableGallery>();
    gallery_->_container = Make("container", {540, 300}, object);
    Make("slot", {540, 300}, gallery_->_container).Add<Image>();
    gallery_->_navigation = Make("navigation", {540, 100}, object);
    for (const char* name : {"previous", "next"}) {
      SceneObject& side = Make(name, {100, 100}, gallery_->_navigation);
      buttons_.push_back(Make("button", {100, 100}, side).Add<Button>());
    }
  }
  static PictureRef Picture(const char* name) {
    return PictureFromPixels(name, {500, 1, std::vector<std::uint8_t>(2000)});
  }
  std::string Shown() const {  // the name of the picture in the middle
    for (const auto& slot : gallery_->_container->Children())
      if (std::fabs(slot->Position().x - gallery_->Object().Position().x) < 1)
        return slot->Get<Image>()->picture->Name();
    return "nothing";
  }

  Ref<SwipeableGallery> gallery_;
  std::vector<Ref<Button>> buttons_;
};

TEST_F(GalleryTest, GoesRoundInBothDirections) {
  gallery_->_images = {Picture("A"), Picture("B"), Picture("C")};
  gallery_->Object().SetActive(true);
  EXPECT_EQ(gallery_->_container->ChildCount(), 5);
  EXPECT_EQ(Shown(), "A");
  for (const auto& [direction, name] : {std::pair{-1, "C"}, {-1, "B"}, {1, "C"}, {1, "A"}, {1, "B"}}) {
    gallery_->Move(direction);
    gallery_->Move(direction);  // ignored while it slides
    StepFor(0.1);
    EXPECT_FALSE(buttons_[0]->interactable);
    StepFor(0.3);
    EXPECT_TRUE(buttons_[1]->interactable);
    EXPECT_EQ(Shown(), name);
  }
  EXPECT_EQ(gallery_->_container->LocalPosition().x, -540 * 2);
}

TEST_F(GalleryTest, TakesNewContentAtAnyMoment) {
  gallery_->_isScalable = true;
  gallery_->_images = {Picture("A"), Picture("B")};
  gallery_->Object().SetActive(true);
  EXPECT_EQ(gallery_->_container->LocalPosition().x, -540);  // a step as wide as the gallery
  gallery_->Move(1);
  StepFor(0.1);
  gallery_->SetContent({Picture("D")});
  StepFor(0.5);
  EXPECT_EQ(Shown(), "D");
  EXPECT_EQ(gallery_->_container->ChildCount(), 3);
  EXPECT_FALSE(gallery_->_navigation->IsActive());

  gallery_->SetContent({});
  EXPECT_EQ(gallery_->_container->ChildCount(), 1);
  gallery_->Move(-1);  // there is nothing to go to
  StepFor(0.5);
  gallery_->SetContent({Picture("E"), Picture("F")});
  EXPECT_TRUE(gallery_->_navigation->IsActive());
  EXPECT_EQ(Shown(), "E");
  gallery_->Object().Get<Rectangle>()->SetSize({1, 1});
  gallery_->ResetSize();
  EXPECT_EQ(gallery_->Object().Get<Rectangle>()->Size(), Vec2(540, 300));
  EXPECT_TRUE(gallery_->Object().IsActive());
}

}  // namespace
