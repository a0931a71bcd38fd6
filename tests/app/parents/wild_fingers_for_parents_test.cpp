// A child that got through the gate: ten wild fingers on every page. Afterwards a calm parent finds all in order.
#include <random>

#include "app/whole_app.h"
#include "engine/machine/device.h"
#include "engine/scene/camera.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "parents/downloads_content.h"

namespace parents {
namespace {

using namespace engine;

class WildFingersForParents : public WholeApp, public testing::WithParamInterface<int> {
 protected:
  int Any(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }
  Vec2 AnyPlace() { return ScreenSize() * Vec2{Any(0, 1000) / 1000.0f, Any(0, 1000) / 1000.0f}; }

  void Scribble() {
    Input& input = Input::Now();
    switch (Any(0, 6)) {
      case 0:
      case 1: input.PutDown(AnyPlace()); break;
      case 2:
      case 3: input.Lift(Any(0, 9)); break;
      case 4:
        if (Any(0, 200) == 0) SetScreenSize(Any(0, 1) ? Vec2{1920, 1080} : Vec2{1080, 1920});
        break;
      default: input.MoveTo(Any(0, 9), AnyPlace());
    }
    if (ShownAlert() && Any(0, 30) == 0) AnswerAlert(static_cast<AlertAnswer>(Any(0, 2)));
    StepDevice();
    world.Step();
  }

 private:
  std::mt19937 random_{static_cast<unsigned>(GetParam())};
};

TEST_P(WildFingersForParents, LeaveAllPagesInOrder) {
  const Vec2 before = ScreenSize();
  DownloadsContent::Shared().SetPageContent("Saved episodes", "",
                                            {{"ants", nullptr}, {"bees", nullptr}, {"sea", nullptr}});
  Open("scenes/ForParents");
  for (int frame = 0; frame < 60 * 60 && !HasFailure(); ++frame) Scribble();
  Input::Now().CancelAll();
  while (ShownAlert()) AnswerAlert(AlertAnswer::Negative), StepDevice(), Wait(0.1f);
  SetScreenSize({1920, 1080});
  Wait(2);
  const std::string entries = "parents/area/menu/entries/list/";
  Get<ScrollView>("parents/area/menu/entries").SetVerticalPlace(1);
  for (const auto& [entry, page] : {std::pair{"Help", "Questions"},
                                    {"Saved", "SavedEpisodes"},
                                    {"About us", "AboutUs"},
                                    {"Discover", "OurWorld"},
                                    {"Settings", "Settings"}}) {
    Tap(entries + entry + "/button");
    Wait(0.5f);
    for (const auto& one : Object("parents/area/pages").Children()) EXPECT_EQ(one->IsActive(), one->name == page);
  }
  Picture("afterwards");
  SetScreenSize(before);
}

INSTANTIATE_TEST_SUITE_P(Seeds, WildFingersForParents, testing::Range(1, 4));

}  // namespace
}  // namespace parents
