/*
 * Sends real requests to a local server and reads their outcome from two records: what the
 * requester's events tell and what the log says. The server answers on its own threads, while the
 * test thread steps the world until an awaited line or state appears. InternetChecker is asked
 * against the same server, with status_ and isOver_ steering some of its replies. Device().network
 * stands for the machine's connection, so tests set it and put it back.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "await.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/pictures/pictures.h"
#include "local_server.h"
#include "toolkit/device/internet_manager.h"
#include "toolkit/storage/app_storage.h"
#include "toolkit/storage/web_content_requester.h"
#include "workshop/internet_checker.h"

using namespace engine;
using namespace toolkit;
using namespace workshop;

namespace {

class WebContentTest : public testing::Test {
 protected:
  WebContentTest() {
    server_.Get("/metadata.json", [](const auto&, auto& answer) { answer.set_content("{}", "text/plain"); });
    server_.Get("/red.png", [](const auto&, auto& answer) {
      answer.set_content(EncodePng({1, 1, {255, 0, 0, 255}}), "image/png");
    });
    server_.Post("/echo", [](const auto& question, auto& answer) {
      answer.set_content(question.get_header_value("Content-Type") + "|" + question.body, "text/plain");
    });
    server_.Get("/status", [this](const auto&, auto& answer) { answer.status = status_; });
    // Holds its answer back until isOver_ is set, and so plays a server that never replies.
    server_.Get("/slow", [this](const auto&, auto&) {
      while (!isOver_) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    });
    root_ = server_.Start();

    Device().network = Network::Local;
    requester_ = MakeObject("requester").Add<WebContentRequester>();
    requester_->_onRequestSuccess.Add([this](std::string text) { results_.push_back("text " + text); });
    requester_->_onRequestFail.Add([this] { results_.push_back("failed"); });
    requester_->_onTextureRequestSuccess.Add([this](std::string url, PictureRef picture) {
      results_.push_back("picture " + url.substr(root_.size()) + " " + std::to_string(picture->Draw(1).rgba[0]));
    });
  }
  ~WebContentTest() override {
    // Set before Stop, as a handler still in /slow would otherwise never return.
    isOver_ = true;
    server_.Stop();
    Device().network.reset();
  }
  void StepUntilSaid(const std::string& text) {
    StepUntil([&] { return std::ranges::any_of(lines_, [&](auto& line) { return line.starts_with(text); }); });
    // Cleared so that the next wait can't be met by an old line.
    lines_.clear();
  }

  LocalServer server_;
  std::string root_;
  // Read by the server's threads while the test changes them, hence atomic.
  std::atomic<int> status_ = 204;
  std::atomic<bool> isOver_ = false;
  World world_;
  Ref<WebContentRequester> requester_;
  std::vector<std::string> results_, lines_;
  LogListener listener_{[this](LogLevel, const std::string& line) { lines_.push_back(line); }};
};

TEST_F(WebContentTest, EachRequestEndsInOneWay) {
  requester_->SendRequest(root_ + "/metadata.json");
  StepUntilSaid("GET response: {}");
  requester_->SendRequest(root_ + "/nothing");
  StepUntilSaid("nothing: HTTP Error: ");
  // Nobody listens on this port, so there is no HTTP status to report, unlike for /nothing above.
  requester_->SendRequest("http://127.0.0.1:1/metadata.json");
  StepUntilSaid("metadata.json: Error: ");
  requester_->SendPostRequest(root_ + "/echo", "{\"ü\": 1}");
  StepUntilSaid("POST response: ");
  *AppStorage::CdnDomain = root_;
  // Relative to CdnDomain, set just above.
  requester_->DownloadImage("red.png");
  StepUntilSaid("GET Texture response: " + root_ + "/red.png");
  requester_->DownloadImage("missing.png");
  StepUntilSaid("HTTP/1.1 404");
  requester_->DownloadImage("metadata.json");
  StepUntilSaid("this is no picture");
  // Seven requests leave five results: the two pictures that failed only reach the log.
  EXPECT_EQ(results_, (std::vector<std::string>{"text {}", "failed", "failed", "text application/json|{\"ü\": 1}",
                                                "picture /red.png 255"}));
}

TEST_F(WebContentTest, ASilentServerHoldsUpNobody) {
  requester_->SendRequest(root_ + "/slow");
  requester_->GetTextureRequest(root_ + "/slow");
  requester_->SendRequest(root_ + "/metadata.json");
  StepUntilSaid("GET response: {}");  // frames and other requests go on
  Destroy(requester_->Object());      // nor does anybody have to wait for the answer
  world_.Step();
  // The held answers come only now, after the requester is gone, and must not add a result.
  isOver_ = true;
  StepUntilNobodyAsks();
  EXPECT_EQ(results_, std::vector<std::string>{"text {}"});
}

TEST_F(WebContentTest, OnlyACompleteAnswerProvesTheInternet) {
  EXPECT_TRUE(Await(InternetChecker(root_ + "/metadata.json").CheckConnectionAsync()));
  // 204 is a success in HTTP, but not proof enough here.
  EXPECT_FALSE(Await(InternetChecker(root_ + "/status").CheckConnectionAsync()));
  EXPECT_FALSE(Await(InternetChecker("http://127.0.0.1:1/").CheckConnectionAsync()));
  // /slow is still held, so the checker has to give up by itself.
  EXPECT_FALSE(Await(InternetChecker(root_ + "/slow").CheckConnectionAsync()));
  // With no network the answer is false although the server could be reached.
  Device().network = Network::None;
  EXPECT_FALSE(Await(InternetChecker(root_ + "/metadata.json").CheckConnectionAsync()));
}

struct Patient : Component {
  Task<> WaitFor(Task<> connection) {
    co_await connection;
    isConnected = true;
  }
  bool isConnected = false;
};

TEST_F(WebContentTest, TheFirstAnswerReleasesAllWhoWait) {
  InternetChecker checker(root_ + "/status");
  auto &first = MakeObject("first").Add<Patient>(), &second = MakeObject("second").Add<Patient>(),
       &third = MakeObject("third").Add<Patient>();
  for (Patient* patient : {&first, &second, &third}) {
    Running running(patient);
    patient->WaitFor(checker.AwaitConnectionAsync());
  }
  Destroy(first.Object());  // the others still wait
  // The questions asked so far have ended with 204, so nobody may be released yet.
  StepUntilNobodyAsks();
  EXPECT_FALSE(second.isConnected);

  status_ = 200;
  StepUntil([&] { return second.isConnected; });
  // Checked without another step: one good answer releases both at the same time.
  EXPECT_TRUE(third.isConnected);
}

TEST(InternetManager, TellsTheKindOfNetwork) {
  using namespace toolkit::InternetManager;
  // Restored at the end, since the device outlives the test.
  const auto before = Device().network;
  for (const auto& [network, type] : {std::pair{Network::None, NetworkTypes::None},
                                      {Network::Mobile, NetworkTypes::Mobile},
                                      {Network::Local, NetworkTypes::WiFi}}) {
    Device().network = network;
    EXPECT_EQ(NetworkType(), type);
    EXPECT_EQ(IsInternetWorking(), type != NetworkTypes::None);
  }
  Device().network = before;
}

}  // namespace
