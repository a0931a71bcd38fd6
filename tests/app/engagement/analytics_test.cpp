// What the analytics service is told, word for word.
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "catalogue/app_data_handler.h"
#include "engagement/analytics_setup.h"
#include "engagement/clock.h"
#include "engagement/session_manager.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "temporary_folder.h"

using namespace engine;
using namespace engagement;
using catalogue::ItemType;
using Lines = std::vector<std::string>;

namespace {

// The time that the analytics code reads through Clock. It moves only when a test moves it, so
// durations come out exact.
double g_seconds = 0;

class AnalyticsTest : public testing::Test {
 protected:
  AnalyticsTest() {
    preferences::Open(folder_ / "preferences");
    SetContentFolder(folder_ / "content");
    ReplaceFile(folder_ / "content/android-runtime-config.json", R"({"appVersionCode": "310"})");
    for (const char* scene : {"IntroScene", "MainMenu", "Game3", "Other"})
      ReplaceFile(folder_ / "content/scenes/" + scene + ".json", R"({"objects": []})");
    world_.draws = false;
    // The release number 5 returns in the names of the events: "a-b-c" becomes ep5_a_b_c, or
    // vi5_a_b_c for a video.
    catalogue::AppDataHandler::LoadEpisodeDataBase(
        Json::Parse(R"({"episodeMeta": {"a-b-c": {"releaseNumber": 5, "videosList": [], "storyList": []}}})"));
    *engagement::Clock = [] { return g_seconds; };
    ClearDeviceRecord();
  }
  // Steps until the service is available and throws away what the start itself has sent. A failed
  // ASSERT leaves only this function, not the test that called it.
  void Begin() {
    MakeObject("analytics").Add<AnalyticsSetup>();
    StepFor(0.1);
    ASSERT_TRUE(AnalyticsSetup::IsAvailable());
    Told();
  }
  void Go(const char* scene) {
    world_.LoadScene(scene);
    StepFor(0.05);
  }
  // Picks the analytics calls out of the device's record and joins the arguments of each with
  // blanks. The whole record is cleared, other kinds of calls included, so each look starts
  // afresh.
  Lines Told() {  // events with their values since the last time
    Lines lines;
    for (const DeviceCall& call : DeviceRecord()) {
      if (call.kind != "SendAnalytics") continue;
      std::string line;
      for (const std::string& argument : call.arguments) line += (line.empty() ? "" : " ") + argument;
      lines.push_back(line);
    }
    ClearDeviceRecord();
    return lines;
  }
  TemporaryFolder folder_;
  World world_;
};

TEST_F(AnalyticsTest, EventsNameWhatHappened) {
  // Before the setup exists an event is dropped, not kept for later: the list after Begin() does
  // not contain it.
  AnalyticsSetup::SendEventOnShelfIconClicked();
  EXPECT_EQ(Told(), Lines()) << "not ready yet";
  Begin();
  *catalogue::AppDataHandler::s_currentItemCategory = "sea";
  using A = AnalyticsSetup;
  // An empty category is told as NA. The last argument chooses the type: true gives stories, false
  // main_menu.
  A::SendEventGameStarted("a-b-c", 2, "", true);
  A::SendEventGameCompleted("a-b-c", 2, "new", false);
  // Here the last argument gives the reason: true means skipped, false means back.
  A::SendEventGameLeft("a-b-c", 2, "new", false, true);
  A::SendEventGameLeft("a-b-c", 2, "new", false, false);
  // No category is passed, so it comes from the current item's, "sea"; the call for a video left
  // passes an empty one and gets NA.
  A::SendEventEpisodeStart("a-b-c", ItemType::Story);
  A::SendEventEpisodeCompleted("a-b-c", ItemType::Video);
  A::SendEventEpisodeLeft("a-b-c", "", ItemType::Video);
  // An episode that the database does not know still gets a name, with 0 as its release number.
  A::SendEventEpisodeFailed("unknown", ItemType::Story);
  A::SendEventRecommendedEpisodeShown("a-b-c", ItemType::Video);
  // The 7 is told only for a game, where it ends the name: ep5_a_b_c_7. For a video it is left
  // out.
  A::SendEventRecommendedItemClicked("a-b-c", 7, ItemType::Video);
  A::SendEventRecommendedItemClicked("a-b-c", 7, ItemType::Game);
  A::SendEventFinishedGames("12");
  // Three calls but two events: the same section twice in a row is told once, and None is told
  // with an empty type.
  for (const auto page : {catalogue::PageType::Games, catalogue::PageType::Games, catalogue::PageType::None})
    A::SendEventSectionImpression(page);
  A::SendEventOnGetNowButtonPressed("org.other", 2);
  EXPECT_EQ(Told(),
            (Lines{"start_game categoryID=NA gameID=ep5_a_b_c_2 type=stories",
                   "game_finished categoryID=new gameID=ep5_a_b_c_2 type=main_menu",
                   "game_left categoryID=new gameID=ep5_a_b_c_2 type=main_menu reason=skipped",
                   "game_left categoryID=new gameID=ep5_a_b_c_2 type=main_menu reason=back",
                   "episode_start episodeID=ep5_a_b_c categoryID=sea",
                   "video_completed videoID=vi5_a_b_c categoryID=sea", "video_left videoID=vi5_a_b_c categoryID=NA",
                   "episode_failed episodeID=ep0_unknown", "recommended_video_impressions videoID=vi5_a_b_c",
                   "recommended_video_clicked videoID=vi5_a_b_c", "recommended_game_clicked gameID=ep5_a_b_c_7",
                   "progress_games games_finished=12", "section_impression section_type=games",
                   "section_impression section_type=", "shelf_download_button_clicked AppID=org.other position=2"}));
}

TEST_F(AnalyticsTest, ScenesAndSessionsAreTimed) {
  Go("IntroScene");
  Begin();
  Go("MainMenu");
  // The way from the intro to the menu is not told, neither the closing nor the opening.
  EXPECT_EQ(Told(), Lines());
  // The fraction is cut off, not rounded: 59.9 seconds are told as 59.
  g_seconds += 59.9;
  Go("Game3");
  EXPECT_EQ(Told(),
            (Lines{"close_scene scene=main_menu duration=59", "open_scene scene=game_scene prev_scene=main_menu"}));
  // A scene without a name for analytics is opened with an empty one. The clock has not moved
  // since Game3 came, so that scene closes after 0 seconds.
  Go("Other");
  EXPECT_EQ(Told(), (Lines{"close_scene scene=game_scene duration=0", "open_scene scene= prev_scene=game_scene"}));
  (*engagement::SessionManager::OnApplicationFocusGain)(3);
  (*engagement::SessionManager::OnApplicationFocusLost)(8);
  // Interval and length are told just as the session's events bring them, whatever the clock says.
  EXPECT_EQ(Told(), (Lines{"session_begin last-session-interval=3", "session_stop length=8"}));
}

}  // namespace
