/*
 * Runs a session manager through several starts of the app against a clock that the tests move by
 * hand. Each Launch notes what the manager reports: plus for focus gained, with the minutes away,
 * and minus for focus lost, with the minutes in use. The preferences link the runs, so the order
 * of the starts matters.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include "engagement/clock.h"
#include "engagement/session_manager.h"
#include "engine/machine/store.h"
#include "engine/scene/world.h"

namespace engagement {
namespace {

using namespace engine;
using Told = std::vector<std::string>;

constexpr std::time_t kNoon = 1'700'000'000;
std::time_t g_now = kNoon;

// One run of the app.
struct Launch {
  Launch() {
    world.draws = false;
    *Clock = [] { return static_cast<double>(g_now); };
    SessionManager::OnApplicationFocusGain->Add(
        [this](int minutes) { told->push_back("+" + std::to_string(minutes)); });
    SessionManager::OnApplicationFocusLost->Add(
        [this](int minutes) { told->push_back("-" + std::to_string(minutes)); });
    MakeObject("session").Add<SessionManager>();
    for (int i = 0; i < 3; ++i) world.Step();
  }
  // Shared, so that the notes can be read after the run is over; declared before the world, so
  // that they are still there when its end reports the last loss of focus.
  std::shared_ptr<Told> told = std::make_shared<Told>();
  World world;
};

TEST(SessionTest, CountsMinutesAwayAndInUse) {
  preferences::Open(testing::TempDir() + "/session_test_" + std::to_string(getpid()));
  std::shared_ptr<Told> told;
  {
    Launch first;
    EXPECT_TRUE(SessionManager::IsFirstLaunch());
    // Minutes are cut, not rounded: 5 min 59 s count as 5.
    g_now += 5 * 60 + 59;
    first.world.TellFocus(false);
    g_now += 59;
    first.world.TellFocus(true);
    g_now += 2 * 60;
    told = first.told;
  }  // closed while it has the focus
  EXPECT_EQ(*told, (Told{"+0", "-5", "+0", "-2"}));
  g_now += 3 * 60;
  {
    Launch second;
    EXPECT_FALSE(SessionManager::IsFirstLaunch());
    // The run seems to last minus two minutes: the mark "-" and the number -2 make "--2".
    g_now -= 2 * 60;  // the clock was set back
    second.world.TellFocus(false);
    told = second.told;
  }
  EXPECT_EQ(*told, (Told{"+3", "--2"}));
  preferences::SetText("app-lost-focus-time", "yesterday");
  EXPECT_EQ(*Launch().told, Told{"+0"});
}

TEST(SessionTest, ReadsOnlyWholeTimes) {
  EXPECT_EQ(SessionManager::ConvertFromString("11/14/2023 22:13:20"), kNoon);
  for (const char* text : {"", "11/14/2023", "14.11.2023 22:13:20", "11/14/2023 22:13:20 PM"})
    EXPECT_FALSE(SessionManager::ConvertFromString(text)) << text;
}

}  // namespace
}  // namespace engagement
