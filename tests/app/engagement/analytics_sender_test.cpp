// Events for the maker's statistics server arrive in the end, whatever the network does.
#include "engagement/analytics_sender.h"
#include "app/delivery/content_server.h"

using namespace engine;
using engagement::AnalyticsSender;
using Names = std::vector<std::string>;

namespace {

class AnalyticsSenderTest : public DeliveryTest {
 protected:
  LocalServer collector;
  std::mutex lock;
  std::vector<Json> heard;
  std::atomic<bool> isOutOfOrder = false;

  AnalyticsSenderTest() {
    // An event is noted before it is refused, so the list counts attempts, not deliveries.
    collector.Post("/apps/stat/events", [this](const httplib::Request& event, httplib::Response& answer) {
      std::lock_guard guard(lock);
      heard.push_back(Json::Parse(event.body));
      if (isOutOfOrder) answer.status = 500;
    });
    const std::string url = collector.Start();
    ReplaceFile(folder / "content/scenes/sender.json",
                R"({"objects": [{"name": "s", "engagement/AnalyticsSender": {"collector": ")" + url + "\"}}]}");
    Go("sender");
    Step();
  }
  // The handler uses the list and the lock, which are destroyed before the server, so it has to
  // stop here.
  ~AnalyticsSenderTest() override { collector.Stop(); }
  static AnalyticsSender& Sender() { return **AnalyticsSender::Instance; }
  std::vector<Json> Heard(std::size_t count) {
    // The temporary guard lives to the end of the whole expression, so the size is read under the
    // lock. More events than asked for may be returned, as the lock is free for a moment before
    // the list is taken.
    WaitUntil([&] { return std::lock_guard(lock), heard.size() >= count; });
    std::lock_guard guard(lock);
    return std::exchange(heard, {});
  }
};

TEST_F(AnalyticsSenderTest, WhatCouldNotBeSentIsSentAgain) {
  isOutOfOrder = true;
  Device().network = Network::None;
  for (const char* app : {"one", "two"}) {
    Sender().TrackShelfClick(app, app[0] == 'o');
    const Json event = Heard(1).front();
    Names keys;
    for (const auto& [key, value] : event.Members()) keys.push_back(key);
    EXPECT_EQ(keys, (Names{"bundle_id", "platform", "device", "vendor_id", "event_type", "timestamp", "payload"}));
    EXPECT_EQ(event["event_type"].Text(), "shelf-click");
    EXPECT_EQ(event["payload"], Json(Json::Object{{"bundle_id", app}, {"installed", app[0] == 'o'}}));
    // The failure must have been noticed before the next event is sent or the server recovers.
    WaitUntil([&] { return !errors.empty(); });
    errors.clear();
  }
  isOutOfOrder = false;
  // A minute offline brings no new attempt, although the server works again; 10.1 seconds with a
  // network are then enough for both events.
  Wait(60);
  EXPECT_TRUE(heard.empty());
  Device().network = Network::Local;
  Wait(10.1);
  const auto again = Heard(2);
  const auto app = [&](int number) { return again.at(number)["payload"]["bundle_id"].Text(); };
  // Either order will do, but each event has to come exactly once.
  EXPECT_TRUE(app(0) == "one" ? app(1) == "two" : app(0) + app(1) == "twoone");  // they travel side by side
  // What has been delivered is forgotten, so another minute brings nothing.
  Wait(61);
  EXPECT_TRUE(heard.empty());
}

TEST_F(AnalyticsSenderTest, TheFirstStartIsToldOnce) {
  for (int start = 0; start < 2; ++start) Sender().TrackFirstStart({"menu", "large"});
  const auto told = Heard(1);
  EXPECT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0]["payload"]["ab_test"]["variant_key"].Text(), "large");
}

}  // namespace
