/*
 * Sends events as JSON to the collector's address and keeps in memory those that fail. The Track
 * methods build an event and start SendEvent without waiting for it; a failure puts the event into
 * s_events, which the loop begun in OnStart empties and sends again. The waiting events are lost
 * when the object goes. With an empty collector nothing is sent and the loop never starts.
 */
#include "engagement/analytics_sender.h"

#include "engagement/clock.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "engine/scene/web.h"
#include "toolkit/device/platform.h"
#include "toolkit/device/screen_utils.h"
#include "toolkit/scene/persistent_singleton.h"

namespace engagement {

using namespace engine;

static const Registered<AnalyticsSender> kAnalyticsSender("engagement/AnalyticsSender");

constexpr double kSecondsBetweenTries = 30, kSecondsWithoutNetwork = 10;
constexpr const char *kShelfHash = "shelf-hash",  // kept since the first answer about the maker's other apps
    *kFirstStartCompleted = "FirstStartCompleted";

void AnalyticsSender::OnStart() {
  // An object that is not to stay stops here and starts no second loop.
  if (!toolkit::StaysForTheRun(*this, Instance)) return;
  // Read once, so a hash stored later in this run does not change the answer.
  firstInstall = !preferences::Has(kShelfHash);
  if (!collector_.empty()) ResendEvents();
}

void AnalyticsSender::TrackShelfClick(const std::string& bundleId, bool isInstalled) {
  SendEvent({"shelf-click", Json::Object{{"bundle_id", bundleId}, {"installed", isInstalled}}});
}

void AnalyticsSender::TrackFirstStart(const AbTestVariant& abTestVariant) {
  // Until OnStart has run, firstInstall is false and a call does nothing.
  if (!firstInstall || preferences::Has(kFirstStartCompleted)) return;
  const Json::Object variant{{"experiment_key", abTestVariant.experiment_key},
                             {"variant_key", abTestVariant.variant_key}};
  SendEvent({"first-start", Json::Object{{"ab_test", variant}}});
  // Marked once sending has begun, not when it has succeeded: a failed event already waits in
  // s_events, and a second call would add it twice.
  preferences::SetInt(kFirstStartCompleted, 1);
}

Task<> AnalyticsSender::ResendEvents() {
  while (true) {
    const bool isOnline = ReachableNetwork() != Network::None;
    // The whole list is taken out first. An event that fails again is appended to the emptied
    // s_events, not to the list being walked, and waits for the next round.
    if (isOnline)
      for (AnalyticsEvent& event : std::exchange(s_events, {})) {
        Log("sending=====analyticsEvent: " + event.event_type);
        SendEvent(std::move(event));
      }
    // Shorter without a network, so that its return is noticed soon.
    co_await Seconds(isOnline ? kSecondsBetweenTries : kSecondsWithoutNetwork);
  }
}

// Takes the event by value, since the coroutine goes on after its caller has returned.
Task<> AnalyticsSender::SendEvent(AnalyticsEvent event) {
  if (collector_.empty()) co_return;
  // Built anew for each try, so the timestamp is that of the try.
  const std::string json = Json(Json::Object{{"bundle_id", Device().appIdentifier},
                                             {"platform", toolkit::Utils::GetServicePlatform()},
                                             {"device", toolkit::ScreenUtils::IsThisPhone() ? "phone" : "tablet"},
                                             {"vendor_id", Device().deviceId},
                                             {"event_type", event.event_type},
                                             {"timestamp", static_cast<std::int64_t>(WholeSecondsNow())},
                                             {"payload", event.payload}})
                               .Write();
  const std::string url = collector_ + "/apps/stat/events";
  Log("RUZ.Analytics :: json: " + json + " to " + url);
  WebRequest request({.url = url, .post = json, .headers = {"Content-Type: application/json"}});
  co_await request.Done();
  if (request.Result() == WebResult::Success) co_return Log("RUZ.Analytics :: Event sent: " + request.Text());
  LogError(request.Error());
  Log("eventToAddL: " + event.event_type);
  s_events.push_back(std::move(event));
}

}  // namespace engagement
