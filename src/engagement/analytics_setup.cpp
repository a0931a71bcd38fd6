/*
 * Turns what happens in the app into named analytics events with uniform item ids. The methods for
 * single events collect their values and hand them to SendEvent, which drops them while the
 * service is unavailable and otherwise refreshes the user properties before sending. OnCreated
 * listens for the session's begin and end; OnStart starts the service and listens for scene
 * changes, whose times give how long each scene was open.
 */
#include "engagement/analytics_setup.h"

#include <algorithm>

#include "catalogue/app_data_handler.h"
#include "delivery/path_provider.h"
#include "engagement/clock.h"
#include "engagement/session_manager.h"
#include "engine/base/log.h"
#include "engine/scene/tasks.h"
#include "toolkit/scene/constants.h"

namespace engagement {

using namespace engine;
using namespace AnalyticsDataHandler;
using Values = std::vector<AnalyticsValue>;

static const Registered<AnalyticsSetup> kAnalyticsSetup("engagement/AnalyticsSetup");

constexpr float kSecondsForTheServiceToGetReady = 2;

// ---- names

std::string AnalyticsDataHandler::GetItemID(const std::string& episode, ItemType itemType) {
  // For "red-ants" with release number 12, a video gives "vi12_red_ants" and a story
  // "ep12_red_ants". An episode the catalogue does not know gets the number 0.
  const auto* known = catalogue::AppDataHandler::FindEpisode(episode);
  std::string name = episode;
  std::ranges::replace(name, '-', '_');
  return (itemType == ItemType::Video ? "vi" : "ep") + std::to_string(known ? known->releaseNumber : 0) + "_" + name;
}

std::string AnalyticsDataHandler::GetItemID(const std::string& episode, int gameIndex, ItemType itemType) {
  const std::string item = GetItemID(episode, itemType);
  // Game 2 of that episode becomes "ep12_red_ants_2"; for other types the index is ignored.
  return itemType == ItemType::Game ? item + "_" + std::to_string(gameIndex) : item;
}

std::string AnalyticsDataHandler::HandleCategory(const std::string& category) {
  return category.empty() ? "NA" : category;
}

std::string AnalyticsDataHandler::GetGameType(bool isStoryGame) { return isStoryGame ? "stories" : "main_menu"; }

std::string AnalyticsDataHandler::GetAnalyticsSceneKey(const std::string& sceneName) {
  // Checked by prefix before the table, so all scenes whose names begin with "Game" share one key.
  if (sceneName.starts_with("Game")) return "game_scene";
  const std::pair<const char*, const char*> keys[] = {{toolkit::Constants::s_mainMenu, "main_menu"},
                                                      {toolkit::Constants::s_videoPlayerScene, "video_player"},
                                                      {toolkit::Constants::s_storyPlayerScene, "story_player"},
                                                      {toolkit::Constants::s_shelfScene, "more_apps"},
                                                      {toolkit::Constants::s_forParentsScene, "for_parents"}};
  for (const auto& [scene, key] : keys)
    if (sceneName == scene) return key;
  // A scene that is not listed is still reported, with an empty key.
  return "";
}

// ---- events

static std::string CurrentCategory() { return HandleCategory(*catalogue::AppDataHandler::s_currentItemCategory); }

// Shared by the events for start, finish, failure and leaving, so that a game carries the same ids
// in each of them.
static Values AboutGame(const std::string& episode, int gameIndex, const std::string& category, bool isStoryGame) {
  return {{"categoryID", HandleCategory(category)},
          {"gameID", GetItemID(episode, gameIndex, ItemType::Game)},
          {"type", GetGameType(isStoryGame)}};
}

void AnalyticsSetup::SendEventGameStarted(Text episode, int gameIndex, Text category, bool isStoryGame) {
  SendEvent("start_game", AboutGame(episode, gameIndex, category, isStoryGame));
}
void AnalyticsSetup::SendEventGameCompleted(Text episode, int gameIndex, Text category, bool isStoryGame) {
  SendEvent("game_finished", AboutGame(episode, gameIndex, category, isStoryGame));
}
void AnalyticsSetup::SendEventGameFailed(Text episode, int gameIndex, Text category, bool isStoryGame) {
  SendEvent("game_failed", AboutGame(episode, gameIndex, category, isStoryGame));
}
void AnalyticsSetup::SendEventGameLeft(Text episode, int gameIndex, Text category, bool isStoryGame, bool skipped) {
  Values values = AboutGame(episode, gameIndex, category, isStoryGame);
  values.push_back({"reason", skipped ? "skipped" : "back"});
  SendEvent("game_left", values);
}

// "episode_start" and "episodeID" for a story, "video_start" and "videoID" for a video.
static void SendAboutItem(const std::string& before, const std::string& episode, ItemType itemType,
                          const std::string& after, std::optional<std::string> category = {}) {
  // Anything but a video counts as an episode. The kind goes into both names: "recommended_", a
  // story and "_clicked" give the event "recommended_episode_clicked" with the value "episodeID".
  const std::string kind = itemType == ItemType::Video ? "video" : "episode";
  Values values{{kind + "ID", GetItemID(episode, itemType)}};
  // Without a category the value is left out altogether, which differs from an empty category sent
  // as "NA".
  if (category) values.push_back({"categoryID", *category});
  AnalyticsSetup::SendEvent(before + kind + after, values);
}

void AnalyticsSetup::SendEventEpisodeStart(Text episodeName, ItemType itemType) {
  // The category comes from the catalogue's shared current item, so that must be set before the
  // start is reported. Completion reads it too, while leaving takes its category from the caller.
  SendAboutItem("", episodeName, itemType, "_start", CurrentCategory());
}
void AnalyticsSetup::SendEventEpisodeLeft(Text episodeName, Text category, ItemType itemType) {
  SendAboutItem("", episodeName, itemType, "_left", HandleCategory(category));
}
void AnalyticsSetup::SendEventEpisodeFailed(Text episode, ItemType itemType) {
  SendAboutItem("", episode, itemType, "_failed");
}
void AnalyticsSetup::SendEventEpisodeCompleted(Text episodeName, ItemType itemType) {
  SendAboutItem("", episodeName, itemType, "_completed", CurrentCategory());
}

void AnalyticsSetup::SendEventFinishedGames(Text finishedGames) {
  SendEvent("progress_games", {{"games_finished", finishedGames}});
}
void AnalyticsSetup::SendEventCompletedVideos(Text completedVideos) {
  SendEvent("progress_videos_completed", {{"videos_completed", completedVideos}});
}
void AnalyticsSetup::SendEventWatchedVideos(Text watchedVideos) {
  SendEvent("progress_videos_watched", {{"videos_watched", watchedVideos}});
}
void AnalyticsSetup::SendEventCompletedEpisodes(Text completedEpisodes) {
  SendEvent("progress_episodes_completed", {{"episodes_completed", completedEpisodes}});
}
void AnalyticsSetup::SendEventWatchedEpisodes(Text watchedEpisodes) {
  SendEvent("progress_episodes_watched", {{"episodes_watched", watchedEpisodes}});
}

void AnalyticsSetup::SendEventRecommendedGameShown(Text episode, int gameIndex) {
  SendEvent("recommended_game_impressions", {{"gameID", GetItemID(episode, gameIndex, ItemType::Game)}});
}
void AnalyticsSetup::SendEventRecommendedEpisodeShown(Text episode, ItemType itemType) {
  SendAboutItem("recommended_", episode, itemType, "_impressions");
}
void AnalyticsSetup::SendEventRecommendedItemClicked(Text episode, int gameIndex, ItemType itemType) {
  // Only a game needs the index in its id, so the other types go the shared way.
  if (itemType != ItemType::Game) return SendAboutItem("recommended_", episode, itemType, "_clicked");
  SendEvent("recommended_game_clicked", {{"gameID", GetItemID(episode, gameIndex, itemType)}});
}

void AnalyticsSetup::SendEventSectionImpression(catalogue::PageType pageType) {
  // Indexed by the number behind PageType: the order must follow that enum, and a new page type
  // needs an entry here or the read goes past the end.
  constexpr const char* kSections[] = {"videos", "games", "episodes", ""};
  // Stores the new page and compares it with the one before. Videos, videos, games sends two
  // events; going back to videos sends a third.
  if (std::exchange(*s_lastActivePage, pageType) == pageType) return;
  SendEvent("section_impression", {{"section_type", kSections[static_cast<int>(pageType)]}});
}

void AnalyticsSetup::SendEventOnShelfIconClicked() { SendEvent("shelf_icon_clicked"); }
void AnalyticsSetup::SendEventOnShelfParentalGateOpened() { SendEvent("shelf_parental_gate_open"); }
void AnalyticsSetup::SendEventOnShelfParentalGatePassed() { SendEvent("shelf_parental_gate_success"); }
void AnalyticsSetup::SendEventOnGetNowButtonPressed(Text appID, int order) {
  SendEvent("shelf_download_button_clicked", {{"AppID", appID}, {"position", std::int64_t{order}}});
}

void AnalyticsSetup::SendEvent(Text name, const Values& values) {
  // An event that comes too early is dropped, not kept for later.
  if (!IsAvailable()) return;
  // Set before the event, so that the service has the current values when it arrives.
  SendUserProperty();
  SendAnalytics(name, values);
}

void AnalyticsSetup::SendUserProperty() {
  SetAnalyticsProperty("analytics_version", *s_analyticsVersion);
  SetAnalyticsProperty("is_first_open", engagement::SessionManager::IsFirstLaunch() ? "true" : "false");
  // Version "1.4" with build "718" becomes "1.4(718)".
  SetAnalyticsProperty("version_build_number",
                       Device().appVersion + "(" + delivery::PathProvider::GetBuildNumber() + ")");
}

// ---- by itself

void AnalyticsSetup::OnCreated() {
  // The object has to outlast scene changes, because it measures from one to the next.
  Survive(Object());
  *s_analyticsVersion = _analytics_version;
  // Added before OnStart starts the service, so a session can begin while nothing can be sent yet;
  // OnSessionBegin waits for that case.
  engagement::SessionManager::OnApplicationFocusGain->Add(this, &AnalyticsSetup::OnSessionBegin);
  engagement::SessionManager::OnApplicationFocusLost->Add(this, &AnalyticsSetup::OnSessionStop);
}

void AnalyticsSetup::OnStart() {
  const Callback<> ready(this, [] {
    // Collection is switched on before the flag is set, so whoever sees the flag finds it on.
    CollectAnalytics(true);
    *s_isInitialized = true;
    Log("Analytics is initialized");
  });
  StartAnalytics([ready] { ready(); });
  World::Now().onSceneChanged.Add(this, &AnalyticsSetup::OnSceneChanged);
  // The starting point for the scene that is already open; the first change measures from here.
  s_lastSceneOpenedTimeStamp = (*engagement::Clock)();
}

// The way from the intro to the menu tells nothing.
void AnalyticsSetup::OnSceneChanged(std::string, std::string now) {
  // The scene being left is the one remembered from the last change; the event's own first
  // argument is not used.
  const std::string left = std::exchange(prevScene, now);
  // Both exchanges come before the check for the intro. If they were skipped with it, the next
  // scene would be measured from the wrong opening and reported under the wrong name.
  const double opened = std::exchange(s_lastSceneOpenedTimeStamp, (*engagement::Clock)());
  if (left == toolkit::Constants::s_introScene) return;
  // The cast cuts off the fraction: opened at 100.5 and left at 112.9 gives 12.
  SendEvent("close_scene", {{"scene", GetAnalyticsSceneKey(left)},
                            {"duration", static_cast<std::int64_t>(s_lastSceneOpenedTimeStamp - opened)}});
  SendEvent("open_scene", {{"scene", GetAnalyticsSceneKey(now)}, {"prev_scene", GetAnalyticsSceneKey(left)}});
}

Task<> AnalyticsSetup::OnSessionBegin(int minutesAway) {
  // Waits once, not until the service is ready. If it is still unavailable afterwards, SendEvent
  // drops the event.
  if (!IsAvailable()) co_await UnscaledSeconds(kSecondsForTheServiceToGetReady);
  SendEvent("session_begin", {{"last-session-interval", std::int64_t{minutesAway}}});
}

// Sent at once, without the wait that the beginning of a session has.
void AnalyticsSetup::OnSessionStop(int minutes) { SendEvent("session_stop", {{"length", std::int64_t{minutes}}}); }

}  // namespace engagement
