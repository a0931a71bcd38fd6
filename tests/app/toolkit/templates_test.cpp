// The toolkit's ready-made controls do what a finger asks of them.
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/machine/content.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "toolkit/screen/popup.h"
#include "toolkit/screen/state_button.h"
#include "toolkit/screen/swipeable_gallery.h"

using namespace engine;
using namespace toolkit;

namespace {

class TemplatesTest : public testing::Test {
 protected:
  // Nothing is drawn: the controls need only the layout, an event system and a canvas that finds
  // what is under a finger.
  TemplatesTest() {
    world_.draws = false;
    SetContentFolder("content");
    SetScreenSize({1920, 1080});
    MakeObject("events").Add<EventSystem>();
    canvas_ = MakeObject("canvas");
    canvas_->Add<Canvas>();
    canvas_->Add<CanvasRaycaster>();
  }
  SceneObject& Make(const char* name) { return Copy(*LoadAsset<Template>(std::string("templates/") + name), canvas_); }
  // Puts a finger down at an offset from the middle of the 1920 x 1080 screen, lifts it after 0.05
  // s and leaves 0.5 s for movements to end.
  void Tap(Vec2 fromTheMiddle) {
    StepFor(0.05);
    const int finger = Input::Now().PutDown(Vec2{960, 540} + fromTheMiddle);
    StepFor(0.05);
    Input::Now().Lift(finger);
    StepFor(0.5);
  }
  World world_;
  Ref<SceneObject> canvas_;
};

TEST_F(TemplatesTest, ControlsChangeWithATap) {
  auto& toggle = Make("Switch");
  Tap({});
  EXPECT_TRUE(toggle.Get<StateButton>()->_isPressed);
  EXPECT_EQ(toggle.Child("knob")->Get<Rectangle>()->AnchoredPlace().x, 36);
  // Must go before the checkbox takes its place in the middle, where both would be under the same
  // tap.
  Destroy(toggle);

  auto& box = Make("Checkbox");
  Tap({});
  EXPECT_EQ(box.Get<Image>()->colour, box.Get<Checkbox>()->_pressedColor);
  EXPECT_EQ(box.Child("check")->Get<Image>()->colour.a, 1);
  Tap({});
  EXPECT_EQ(box.Child("check")->Get<Image>()->colour.a, 0);
}

TEST_F(TemplatesTest, PopupsAndGalleriesHaveTheirButtons) {
  auto& popup = Make("Popup");
  for (const Vec2 button : {Vec2{0, -225}, Vec2{495, 330}}) {  // accept, close
    popup.Get<Popup>()->Show();
    // Only a button may close the popup, not a tap inside its window.
    Tap({-300, 0});  // on the window
    EXPECT_TRUE(popup.IsActive());
    Tap(button);
    EXPECT_FALSE(popup.IsActive());
  }

  auto& gallery = Make("Gallery");
  const auto picture = PictureFromPixels("picture", {1, 1, {0, 0, 0, 0}});
  gallery.Get<SwipeableGallery>()->SetContent({picture, picture, picture});
  const auto place = [&] { return gallery.Child("strip")->LocalPosition().x; };
  const float first = place();
  Tap({285, 0});
  // One step to the next picture moves the strip by exactly 720, as the movement has ended by
  // then.
  EXPECT_EQ(place(), first - 720);
  Tap({-285, 0});
  EXPECT_EQ(place(), first);
}

}  // namespace
