// Tells the maker's own statistics server which of the maker's other apps are looked at. What can't be sent waits in
// memory and is sent again while there is a network.
//
//   if (const auto sender = *AnalyticsSender::Instance) sender->TrackShelfClick("org.example.other", isInstalled);
#pragma once

#include <string>
#include <vector>

#include "engine/base/json.h"
#include "engine/scene/world.h"

namespace engagement {

class AnalyticsSender : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<AnalyticsSender>> Instance;

  struct AbTestVariant {
    std::string experiment_key, variant_key;
  };

  void Fields(engine::FieldList& f) override { f("collector", collector_); }
  void OnStart() override;

  void TrackShelfClick(const std::string& bundleId, bool isInstalled);
  void TrackFirstStart(const AbTestVariant& abTestVariant);  // once, and only where the app is new
  bool FirstInstall() const { return firstInstall; }

 private:
  struct AnalyticsEvent {
    std::string event_type;
    engine::Json payload;
  };
  engine::Task<> ResendEvents();
  engine::Task<> SendEvent(AnalyticsEvent event);

  std::string collector_;                // its address. Empty: nobody is told
  std::vector<AnalyticsEvent> s_events;  // that could not be sent
  bool firstInstall = false;
};

}  // namespace engagement
