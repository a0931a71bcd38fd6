// Tells the analytics service what is done with the app, one call for each kind of event. What comes before the service
// is ready is lost.
//
//   AnalyticsSetup::SendEventGameStarted("red-kite", 2, "new-games", false);
//
// By itself it tells which scenes are open and how long, and when the app is used.
#pragma once

#include <string>
#include <vector>

#include "catalogue/item_type.h"
#include "catalogue/page_type.h"
#include "engine/machine/device.h"
#include "engine/scene/world.h"

namespace engagement {

// How events name things.
namespace AnalyticsDataHandler {
using catalogue::ItemType;
std::string GetItemID(const std::string& episode, ItemType itemType);  // "ep12_red_kite", "vi12_red_kite"
std::string GetItemID(const std::string& episode, int gameIndex, ItemType itemType);  // of a game "ep12_red_kite_3"
std::string HandleCategory(const std::string& category);
std::string GetGameType(bool isStoryGame);
std::string GetAnalyticsSceneKey(const std::string& sceneName);  // empty for a scene that does not count
}  // namespace AnalyticsDataHandler

class AnalyticsSetup : public engine::Component {
 public:
  using ItemType = catalogue::ItemType;
  using Text = const std::string&;

  static void SendEventGameStarted(Text episode, int gameIndex, Text category, bool isStoryGame);
  static void SendEventGameCompleted(Text episode, int gameIndex, Text category, bool isStoryGame);
  static void SendEventGameFailed(Text episode, int gameIndex, Text category, bool isStoryGame);
  static void SendEventGameLeft(Text episode, int gameIndex, Text category, bool isStoryGame, bool skipped);

  static void SendEventEpisodeStart(Text episodeName, ItemType itemType);
  static void SendEventEpisodeLeft(Text episodeName, Text category, ItemType itemType);
  static void SendEventEpisodeFailed(Text episode, ItemType itemType);
  static void SendEventEpisodeCompleted(Text episodeName, ItemType itemType);

  static void SendEventFinishedGames(Text finishedGames);  // numbers of all so far
  static void SendEventCompletedVideos(Text completedVideos);
  static void SendEventWatchedVideos(Text watchedVideos);
  static void SendEventCompletedEpisodes(Text completedEpisodes);
  static void SendEventWatchedEpisodes(Text watchedEpisodes);

  static void SendEventRecommendedGameShown(Text episode, int gameIndex);
  static void SendEventRecommendedEpisodeShown(Text episode, ItemType itemType);
  static void SendEventRecommendedItemClicked(Text episode, int gameIndex, ItemType itemType);

  static void SendEventSectionImpression(catalogue::PageType pageType);  // once for each change of the page

  static void SendEventOnShelfIconClicked();
  static void SendEventOnShelfParentalGateOpened();
  static void SendEventOnShelfParentalGatePassed();
  static void SendEventOnGetNowButtonPressed(Text appID, int order);

  static void SendEvent(Text name, const std::vector<engine::AnalyticsValue>& values = {});
  static bool IsAvailable() { return *s_isInitialized; }

  void Fields(engine::FieldList& f) override { f("analytics_version", _analytics_version); }
  void OnCreated() override;
  void OnStart() override;

 private:
  static void SendUserProperty();
  void OnSceneChanged(std::string before, std::string now);
  engine::Task<> OnSessionBegin(int minutesAway);
  void OnSessionStop(int minutes);

  static inline engine::PerRun<bool> s_isInitialized{false};
  static inline engine::PerRun<std::string> s_analyticsVersion;
  static inline engine::PerRun<catalogue::PageType> s_lastActivePage{catalogue::PageType::None};
  std::string _analytics_version = "1";
  std::string prevScene = "IntroScene";
  double s_lastSceneOpenedTimeStamp = 0;
};

}  // namespace engagement
