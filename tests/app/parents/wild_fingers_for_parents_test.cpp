// A child that got through the gate: ten wild fingers on every page. Afterwards a calm parent finds all in order.
#include "app/whole_app.h"
#include "engine/machine/device.h"
#include "engine/scene/camera.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "parents/downloads_content.h"
#include "wild_hands.h"

namespace parents {
namespace {

using namespace engine;

class WildFingersForParents : public WholeApp, public testing::WithParamInterface<int> {};

TEST_P(WildFingersForParents, LeaveAllPagesInOrder) {
  DownloadsContent::Shared().SetPageContent("Saved episodes", "",
                                            {{"ants", nullptr}, {"bees", nullptr}, {"sea", nullptr}});
  Open("scenes/ForParents");
  WildHands hands(static_cast<unsigned>(GetParam()));
  // At 60 frames a second this is a minute of play, cut short by the first failure.
  for (int frame = 0; frame < 60 * 60 && !HasFailure(); ++frame) {
    hands.Scribble();
    // Comes up about once in 1400 frames, so two or three times in the 3600; the size drawn may be
    // the one already set.
    if (hands.Any(0, 1400) == 0) SetScreenSize(hands.Any(0, 1) ? Vec2{1920, 1080} : Vec2{1080, 1920});
    if (ShownAlert() && hands.Any(0, 30) == 0) AnswerAlert(static_cast<AlertAnswer>(hands.Any(0, 2)));
  }
  // Fingers still down would disturb the calm taps below. Alerts are answered in a loop, as one
  // may follow another.
  Input::Now().CancelAll();
  while (ShownAlert()) AnswerAlert(AlertAnswer::Negative), Wait(0.1f);
  SetScreenSize({1920, 1080});
  Wait(2);
  const std::string entries = "parents/area/menu/entries/list/";
  // The fingers may have left the list scrolled anywhere; 1 is its top, from where the entries are
  // tapped.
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
}

// Range leaves out its end, so the seeds are 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(Seeds, WildFingersForParents, testing::Range(1, 4));

}  // namespace
}  // namespace parents
