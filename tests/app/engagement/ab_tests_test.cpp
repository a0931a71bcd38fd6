// One installation's way through an experiment, over several starts of the app.
#include "engagement/ab_tests.h"
#include "app/delivery/content_server.h"

using namespace engine;
using namespace engagement;
using toolkit::AppSection;
using Names = std::vector<std::string>;

namespace {

// The status in the preferences carries an experiment from one start to the next; the worlds in
// between come and go.
class ABTests : public DeliveryTest {
 protected:
  LocalServer laboratory;
  std::mutex lock;
  Names heard;
  std::string answer;  // empty: the server is out of order

  // One handler takes posts to every path and notes the path with the body. It runs on a thread of
  // the server, hence the lock. Both objects in the scene get a requester that reports to
  // OnSuccess or OnFail of its own object.
  ABTests() {
    laboratory.Post(".*", [this](const httplib::Request& question, httplib::Response& reply) {
      std::lock_guard guard(lock);
      heard.push_back(question.path + " " + question.body);
      answer.empty() ? void(reply.status = 500) : reply.set_content(answer, "application/json");
    });
    const std::string url = laboratory.Start();
    const std::string web =
        R"("toolkit/WebContentRequester": {"onRequestSuccess": ".:OnSuccess", "onRequestFail": ".:OnFail"}, )";
    ReplaceFile(folder / "content/scenes/start.json", R"({"objects": [
      {"name": "poster", )" + web + R"("engagement/ABTestResultPoster": {"successUrl": ")" +
                                                          url + R"(/success"}},
      {"name": "requester", )" + web + R"("engagement/ABTestRequester": {"requestUrl": ")" +
                                                          url + R"(/ask", "poster": "../poster",
        "currentABTestType": "ParentalGate",
        "activeTests": {"thisAppActiveTests": [{"ExperimentKey": "gate", "TestType": "ParentalGate"}]}}}]})");
  }
  // Members are destroyed in reverse order, so the list and the lock would go before the server;
  // it has to stop first, as its handler uses them.
  ~ABTests() override { laboratory.Stop(); }
  static std::string Kept(AppStorageKey key) { return toolkit::AppPreferences::GetString(AppSection::ABTest, key, ""); }
  static std::string Status() { return Kept(AppStorageKey::MainABTestStatus); }
  Names Heard() {
    std::lock_guard guard(lock);
    return std::exchange(heard, {});
  }
  // A new world on the same preferences is a new start of the app on the same device.
  void Start() {
    world.emplace();
    Go("start");
  }
};

TEST_F(ABTests, AreAskedForOnceAndTheirSuccessIsToldUntilItIsHeard) {
  // Only the gate is active in the scene, so the "new" experiment that comes first in the answer
  // has to be passed over.
  answer =
      R"([{"experiment_key": "new", "variant_key": "a"}, {"experiment_key": "gate", "variant_key": "large", "target": "all"}])";
  Start();
  WaitUntil([] { return Status() == "Launched"; });
  EXPECT_EQ(
      Heard(),
      Names{
          R"(/ask {"bundle_id":"app.test","platform":"android","experiment_key":["gate"],"environment":"production"})"});
  EXPECT_EQ(Kept(AppStorageKey::ParentalGate),
            R"({"experiment_key":"gate","variant_key":"large","target":"all","environment":"production"})");

  // Set only after the first start: had it been there before, no experiment would have been asked
  // for.
  preferences::SetText("shelf-hash", "5f1c");  // as every installation keeps from its first day on
  Start();
  Wait(1);
  EXPECT_EQ(Heard(), Names());
  // The server now replies with 500. The success reaches it but is not accepted, and SuccessFail
  // makes the next start tell it again.
  answer = "";
  FirstInScene<ABTestResultPoster>()->PostABTestSuccess(AppStorageKey::ParentalGate);
  WaitUntil([] { return Status() == "SuccessFail"; });
  errors.clear();
  const Names told = {R"(/success {"experiment_key":"gate","variant_key":"large","environment":"production"})"};
  EXPECT_EQ(Heard(), told);

  // An error object with code 0 counts as accepted, so the start after this one stays silent.
  answer = R"({"error": {"code": 0}})";
  Start();
  WaitUntil([] { return Status() == "Success"; });
  EXPECT_EQ(Heard(), told);
  Start();
  Wait(1);
  EXPECT_EQ(Heard(), Names());
  EXPECT_EQ(Status(), "Success");
}

TEST_F(ABTests, WaitUntilTheirServerIsNamed) {
  ReplaceFile(folder / "content/settings/experiments.json", *ReadWholeFile("content/settings/experiments.json"));
  world.emplace();
  const Json intro = Json::Parse(*ReadWholeFile("content/scenes/IntroScene.json"));
  Json::List shipped;
  for (const Json& object : intro["objects"].Items())
    if (object["name"].Text().starts_with("experiment")) shipped.push_back(object);
  // Makes sure that the shipped scene still has both objects; without them, nothing sent would
  // prove nothing.
  ASSERT_EQ(shipped.size(), 2u);
  ReplaceFile(folder / "content/scenes/intro.json", Json(Json::Object{{"objects", shipped}}).Write());
  preferences::SetText("shelf-hash", "5f1c");
  Go("intro");
  FirstInScene<ABTestResultPoster>()->PostABTestSuccess(AppStorageKey::ParentalGate);
  Wait(1);
  // Still empty, not SuccessFail: without a server's address the success is not even tried.
  EXPECT_EQ(Status(), "");
}

TEST_F(ABTests, LeaveOlderInstallationsAlone) {
  // Already there at the first start, it marks an installation that was in use before: nothing is
  // asked, and the status is Fail.
  preferences::SetText("shelf-hash", "5f1c");
  Start();
  Wait(1);
  EXPECT_EQ(Heard(), Names());
  EXPECT_EQ(Status(), "Fail");
}

}  // namespace
