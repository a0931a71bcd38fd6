/*
 * Drives the toolkit's screen controls in a world that draws nothing and reads back their colours,
 * scales and places. The fixture gives each test a canvas, and Make() hangs rectangles under it.
 * StepFor() moves the world on at 60 frames a second, so the spans are world time and not real
 * time. Many checks look once in the middle of a movement and again after its end, so the spans
 * depend on how long the animations last. The gallery tests add a gallery that stays inactive
 * until its content is set.
 */
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "toolkit/screen/adaptive_layout_group.h"
#include "toolkit/screen/adjuster.h"
#include "toolkit/screen/down_up_scaler.h"
#include "toolkit/screen/inline_image.h"
#include "toolkit/screen/popup.h"
#include "toolkit/screen/preloader.h"
#include "toolkit/screen/pv_tweener.h"
#include "toolkit/screen/state_button.h"
#include "toolkit/screen/swipeable_gallery.h"
#include "toolkit/sound/sound_player.h"

using namespace engine;
using namespace toolkit;

namespace {

class ControlsTest : public testing::Test {
 protected:
  ControlsTest() {
    world_.draws = false;
    canvas_ = MakeObject("canvas");
    canvas_->Add<Canvas>();
    canvas_->Add<CanvasRaycaster>();
  }
  // Without a parent the object goes directly under the canvas.
  SceneObject& Make(const std::string& name, Vec2 size = {100, 100}, Ref<SceneObject> parent = nullptr) {
    SceneObject& object = MakeObject(name, parent ? parent : canvas_);
    object.Add<Rectangle>().SetSize(size);
    return object;
  }

  // Declared before canvas_, so the world is there before the first object is made and is
  // destroyed after the reference to it.
  World world_;
  Ref<SceneObject> canvas_;
};

constexpr Colour kRed{1, 0, 0, 1};

TEST_F(ControlsTest, StateButtonsSwapTheirLooks) {
  auto& object = Make("button");
  auto& image = object.Add<Image>();
  // Inactive while its fields are set, so that the button wakes up with _isPressed already true.
  object.SetActive(false);
  auto& button = object.Add<StateButton>();
  button._isPressed = true;
  button._stateColor = kRed;
  object.SetActive(true);
  EXPECT_EQ(image.colour, kRed);  // made pressed: looks pressed
  button.ResetState();
  // The second reset must change nothing; a plain swap of the two looks would bring the red back.
  button.ResetState();
  EXPECT_EQ(image.colour, kWhite);
  EXPECT_FALSE(button.IsPressedState());

  const auto picture = PictureFromPixels("on", {1, 1, {0, 0, 0, 0}});
  // Once a picture is set it is swapped in place of the colour: the image stays white although
  // _stateColor is still red.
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
  // This place is one end of the slide; the other is its mirror image, so x goes from 40 to -40
  // while y stays at 5.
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
  // The callback waits for more than 0.2 s and at most 0.45 s. The second click, 0.2 s after the
  // first, falls into that time and is dropped altogether, sound and callback alike.
  player.PlayClickSound([&] { calls += "1"; });
  StepFor(0.2);
  player.PlayClickSound([&] { calls += "2"; });
  EXPECT_EQ(calls, "");
  StepFor(0.25);
  EXPECT_EQ(calls, "1");
  StepFor(1);
  EXPECT_EQ(calls, "1");
  EXPECT_EQ(WorldSounds().Plays().size(), 1u);

  // Hiding the object drops the waiting callback, but must not leave the player blocked: the click
  // after it still gets through, hence "14".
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
  // The width of 300 is kept and the height follows the picture: 300 * 100 / 200 = 150. The 80000
  // bytes are 200 * 100 pixels of four bytes.
  image.picture = PictureFromPixels("wide", {200, 100, std::vector<std::uint8_t>(80000)});
  StepFor(0.05);
  EXPECT_EQ(image.Area().Size(), Vec2(300, 150));
}

TEST_F(ControlsTest, AGroupTurnsFromAColumnIntoARow) {
  auto& group = Make("group", {600, 600}).Add<AdaptiveLayoutGroup>();
  group.spacing = 10;
  auto &first = Make("first", {100, 100}, group.Object()), &second = Make("second", {100, 100}, group.Object());
  // The way from the first to the second is one size and one gap, 100 + 10 = 110. It is negative
  // in the column because y points up.
  const auto way = [&] { return (second.Position() - first.Position()).XY(); };
  StepFor(0.05);
  EXPECT_EQ(way(), Vec2(0, -110));
  group.SetIsVertical(false);
  StepFor(0.05);
  EXPECT_EQ(way(), Vec2(110, 0));
}

// Counts the layouts instead of doing any.
struct CountingAdjuster : Adjuster {
  void UpdateLayout() override { ++updates; }
  int updates = 0;
};

TEST_F(ControlsTest, AdjustersAnswerAChangeOfSizeAtTheFramesEnd) {
  auto& adjuster = Make("adjuster").Add<CountingAdjuster>();
  auto& area = *adjuster.Object().Get<Rectangle>();
  // Lets the layouts of the start pass, so that only those caused by the changes below are
  // counted.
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
}

TEST_F(ControlsTest, WhatWasShownLastStaysWhateverWasHiddenBefore) {
  // Both pairs have to keep the same promises, so they run through the same steps.
  for (const auto& [show, hide] : {std::pair{&PVTweener::ShowWithScale, &PVTweener::HideWithScale},
                                   {&PVTweener::ShowWithSlide, &PVTweener::HideWithSlide}}) {
    auto& item = Make("item", {300, 100});
    show(item);
    StepFor(0.4);
    EXPECT_EQ(item.Get<Rectangle>()->AnchoredPlace(), Vec2(0, 0));
    hide(item);
    StepFor(0.1);
    EXPECT_TRUE(item.IsActive());
    // The hiding under way would switch the item off at its end. Showing has to call that off,
    // which the check after 0.5 s proves.
    show(item);  // changed its mind on the way
    StepFor(0.5);
    EXPECT_TRUE(item.IsActive());
    EXPECT_EQ(item.Scale(), Vec2(1, 1));
    hide(item);
    StepFor(0.4);
    EXPECT_FALSE(item.IsActive());
    // The scale is put back after hiding, so whoever switches the item on by other means finds it
    // in full size.
    EXPECT_EQ(item.Scale(), Vec2(1, 1));
  }
}

TEST_F(ControlsTest, PopupsGrowAndShrink) {
  // Without a _window there is nothing to animate, so showing and hiding take effect at once.
  auto& plain = Make("plain").Add<Popup>();
  EXPECT_FALSE(plain.Object().IsActive());
  plain.Show();
  EXPECT_TRUE(plain.Object().IsActive());
  plain.Hide();
  EXPECT_FALSE(plain.Object().IsActive());

  auto& popup = Make("popup").Add<Popup>();
  popup._window = MakeObject("window", popup.Object());
  popup.Show();
  // The window is at zero within the call itself, so it cannot flash up in full size for a frame.
  EXPECT_EQ(popup._window->Scale(), Vec2(0, 0));
  StepFor(0.4);
  EXPECT_EQ(popup._window->Scale(), Vec2(1, 1));
  popup.Hide();
  StepFor(0.1);
  EXPECT_TRUE(popup.Object().IsActive());
  popup.Show();  // shown again while it shrinks
  StepFor(0.5);
  EXPECT_TRUE(popup.Object().IsActive());
  popup.Hide();
  StepFor(0.4);
  EXPECT_FALSE(popup.Object().IsActive());
}

TEST_F(ControlsTest, ThePreloaderTurnsForTenSecondsAtMost) {
  auto& preloader = Make("preloader").Add<Image>().Object().Add<Preloader>();
  preloader._circle = Make("circle").Add<Image>().Object();
  preloader.Show();
  StepFor(0.25);
  // One turn a second, clockwise: a quarter of a second gives 360 - 90 = 270. A frame is 6
  // degrees, so the margin of 7 allows for one frame more or less.
  EXPECT_NEAR(preloader._circle->Angle(), 270, 7);
  StepFor(1.75);
  preloader.Hide();
  StepFor(0.1);
  EXPECT_TRUE(preloader.Object().IsActive());
  StepFor(0.3);
  EXPECT_FALSE(preloader.Object().IsActive());
  StepFor(2.6);
  preloader.Show();  // at 5 s
  // Leads to 9.9 s after the first Show(). The second Show() at 5 s has not started the ten
  // seconds anew, so at 10.5 s it is gone.
  StepFor(4.9);
  EXPECT_TRUE(preloader.Object().IsActive());
  StepFor(0.6);  // the first call's ten seconds are over
  EXPECT_FALSE(preloader.Object().IsActive());

  preloader.Show();
  preloader.Hide();
  // Has to stop the fade and also undo it, or the circle would stay half transparent or be
  // switched off.
  preloader.Show();  // while it fades
  StepFor(0.5);
  EXPECT_TRUE(preloader.Object().IsActive());
  EXPECT_EQ(preloader._circle->Get<Image>()->colour.a, 1);
}

TEST_F(ControlsTest, HeldButtonsShrink) {
  SetScreenSize({1920, 1080});
  MakeObject("events").Add<EventSystem>();
  auto& button = Make("button").Add<Image>().Object();
  button.SetScale(2);
  button.Add<Button>();
  button.Add<DownUpScaler>();
  StepFor(0.05);
  // The middle of the 1920 x 1080 screen, where the button lies.
  const int finger = Input::Now().PutDown({960, 540});
  StepFor(0.2);
  // Shrinks to 95 per cent of its own scale: 2 * 0.95 = 1.9.
  EXPECT_NEAR(button.Scale().x, 1.9f, 1e-4);
  // Switched off while it is held, the button must still grow back when the finger leaves; the
  // next press then no longer shrinks it.
  button.Get<Button>()->interactable = false;
  Input::Now().Lift(finger);
  StepFor(0.2);
  EXPECT_NEAR(button.Scale().x, 2, 1e-4);
  const int second = Input::Now().PutDown({960, 540});
  StepFor(0.2);
  EXPECT_NEAR(button.Scale().x, 2, 1e-4);
  Input::Now().Lift(second);

  // However quick the fingers, and hidden while it is held: it rests in its own size.
  button.Get<Button>()->interactable = true;
  // Each press and each pause lasts two frames, so the movements are cut off halfway. If a
  // half-shrunk scale were taken for the button's own, it would get smaller with every tap and the
  // 1.9 below would not be reached.
  for (int taps = 0; taps < 20; ++taps) {
    const int quick = Input::Now().PutDown({960, 540});
    StepFor(0.03);
    Input::Now().Lift(quick);
    StepFor(0.03);
  }
  Input::Now().PutDown({960, 540});
  StepFor(0.2);
  EXPECT_NEAR(button.Scale().x, 1.9f, 1e-4);
  // The finger is never lifted here, so the full size has to come back through hiding and showing
  // alone.
  button.SetActive(false);
  StepFor(0.2);
  button.SetActive(true);
  StepFor(0.2);
  EXPECT_NEAR(button.Scale().x, 2, 1e-4);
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
    // The order fixes the indices: buttons_[0] goes back, buttons_[1] goes on.
    for (const char* name : {"previous", "next"}) {
      SceneObject& side = Make(name, {100, 100}, gallery_->_navigation);
      buttons_.push_back(Make("button", {100, 100}, side).Add<Button>());
    }
  }
  static PictureRef Picture(const char* name) {
    return PictureFromPixels(name, {500, 1, std::vector<std::uint8_t>(2000)});
  }
  // A slot counts as the middle one when it is less than 1 away from the gallery in x, so during a
  // slide the result can be "nothing".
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
  // Three pictures take five slots: one more at either end lets the gallery slide on past its
  // first and last picture.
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
  // The first picture rests at -540, behind the extra slot, so B as the second is at -1080.
  EXPECT_EQ(gallery_->_container->LocalPosition().x, -540 * 2);
}

TEST_F(GalleryTest, TakesNewContentAtAnyMoment) {
  gallery_->_isScalable = true;
  gallery_->SetContent({Picture("A"), Picture("B")});
  gallery_->Object().SetActive(true);
  EXPECT_EQ(gallery_->_container->ChildCount(), 4) << "no picture comes twice in a row";
  EXPECT_EQ(gallery_->_container->LocalPosition().x, -540);  // a step as wide as the gallery
  gallery_->Move(1);
  StepFor(0.1);
  // Comes in the middle of a slide, which must not carry the new content away from the middle.
  gallery_->SetContent({Picture("D")});
  StepFor(0.5);
  EXPECT_EQ(Shown(), "D");
  EXPECT_EQ(gallery_->_container->ChildCount(), 3);
  // With a single picture there is nowhere to go, so the navigation is hidden; it comes back below
  // with two.
  EXPECT_FALSE(gallery_->_navigation->IsActive());

  gallery_->SetContent({});
  // Without pictures the one slot remains, from which the later content is built up again.
  EXPECT_EQ(gallery_->_container->ChildCount(), 1);
  gallery_->Move(-1);  // there is nothing to go to
  StepFor(0.5);
  gallery_->SetContent({Picture("E"), Picture("F")});
  EXPECT_TRUE(gallery_->_navigation->IsActive());
  EXPECT_EQ(Shown(), "E");
  // ResetSize() has to bring back the size the gallery was made with, whatever it has been set to
  // since.
  gallery_->Object().Get<Rectangle>()->SetSize({1, 1});
  gallery_->ResetSize();
  EXPECT_EQ(gallery_->Object().Get<Rectangle>()->Size(), Vec2(540, 300));
  EXPECT_TRUE(gallery_->Object().IsActive());
}

}  // namespace
