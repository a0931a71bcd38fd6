// A content server on this machine, with one episode's bundles, that can be told to misbehave.
#pragma once

#include <gtest/gtest.h>
#include <zip.h>

#include <atomic>
#include <filesystem>
#include <map>
#include <mutex>
#include <source_location>
#include <thread>

#include "catalogue/app_data_handler.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/scene/camera.h"
#include "engine/scene/web.h"
#include "engine/scene/world.h"
#include "local_server.h"
#include "localization/localization_data.h"
#include "temporary_folder.h"

using Files = std::map<std::string, std::string>;

// Packs the files into an archive and returns its bytes. The buffers are not copied when they are
// added but read in zip_close, so the map must live until then, and the archive can be read only
// afterwards.
inline std::string ZipOf(const Files& files) {
  TemporaryFolder folder;
  zip_t* zip = zip_open((folder / "a.zip").c_str(), ZIP_CREATE, nullptr);
  for (const auto& [name, bytes] : files)
    zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), 0);
  zip_close(zip);
  return *engine::ReadWholeFile(folder / "a.zip");
}

// Requests are answered on the server's threads while the test changes files and mode on its own.
// The lock guards the files and the record of requests; mode and isOver_ are atomic, because a
// running answer reads them without the lock.
class ContentServer {
 public:
  ContentServer() {
    server_.Get("/content/(.*)", [this](const httplib::Request& question, httplib::Response& answer) {
      // For "app.test/android/7/ants/ants_1.scene" the record gets "ants_1.scene", also when the
      // file is unknown and the answer is 404.
      const std::string path = question.matches[1], name = path.substr(path.rfind('/') + 1);
      std::unique_lock guard(lock_);
      asked_.push_back(name);
      if (!files_.contains(path)) return void(answer.status = 404);
      // Copies the bytes and gives up the lock before answering, so a stalled answer doesn't hold
      // up Put and Asked.
      const std::string bytes = files_[path];
      guard.unlock();
      if (mode == Mode::Refuses) answer.status = 503;
      else if (mode == Mode::Works) answer.set_content(bytes, "application/zip");
      else
        answer.set_content_provider(bytes.size(), "application/zip",
                                    [=, this](std::size_t from, std::size_t, auto& to) {
                                      // Sends the first half at once; the call for the rest
                                      // decides by mode. Stalls waits until the mode changes,
                                      // Works sends the remainder, and Drops returns false, which
                                      // breaks off the answer: of 100 bytes only 50 arrive. A
                                      // stalled download can thus be completed by switching to
                                      // Works.
                                      const std::size_t half = bytes.size() / 2;
                                      if (from == 0) return to.write(bytes.data(), half);
                                      while (mode == Mode::Stalls && !isOver_)
                                        std::this_thread::sleep_for(std::chrono::milliseconds(1));
                                      return mode == Mode::Works && to.write(bytes.data() + from, bytes.size() - from);
                                    });
    });
    url = server_.Start() + "/content/";
  }
  ~ContentServer() {
    // Set before the stop, so that a stalled answer leaves its loop; otherwise it would go on
    // sleeping for as long as the mode stays the same.
    isOver_ = true;
    server_.Stop();
  }

  enum class Mode { Works, Refuses, Drops, Stalls };
  std::atomic<Mode> mode = Mode::Works;
  std::string url;

  void Put(const std::string& path, const std::string& bytes) {
    std::lock_guard guard(lock_);
    // The prefix consists of the identifier, store and version code that DeliveryTest gives its
    // device, and has to change together with them.
    files_["app.test/android/7/" + path] = bytes;
  }
  std::vector<std::string> Asked() {  // the names of files since the last time, in order
    std::lock_guard guard(lock_);
    return std::exchange(asked_, {});
  }

 private:
  LocalServer server_;
  std::mutex lock_;
  Files files_;
  std::vector<std::string> asked_;
  std::atomic<bool> isOver_ = false;
};

// A device with a data folder of its own, online, with room, in the main menu.
class DeliveryTest : public testing::Test {
 protected:
  TemporaryFolder folder;
  ContentServer server;
  std::vector<std::string> errors;
  // Collects errors from all tests of the fixture. It is declared before the world, so it exists
  // when the world is made and outlives it.
  engine::LogListener listener{[this](engine::LogLevel level, const std::string& line) {
    if (level == engine::LogLevel::Error) errors.push_back(line);
  }};
  std::optional<engine::World> world;

  DeliveryTest() {
    engine::SetDataFolder(folder / "data");
    engine::SetContentFolder(folder / "content");
    engine::preferences::Open(folder / "preferences");
    engine::Device().appIdentifier = "app.test";
    engine::Device().store = "android";
    engine::Device().network = engine::Network::Local;
    engine::Device().freeStorageMegabytes = 1000;
    engine::ReplaceFile(folder / "content/android-runtime-config.json", R"({"appVersionCode": "7"})");
    for (const char* scene : {"MainMenu", "StoryPlayer", "Game9"})
      engine::ReplaceFile(folder / "content/scenes/" + scene + ".json", R"({"objects": []})");
    std::filesystem::copy("content/texts", folder / "content/texts");
    world.emplace();
    // The height of 720 makes the 720p films the expected ones, and only those are put on the
    // server below.
    engine::SetScreenSize({1280, 720});
    localization::LocalizationData::UpdateAvailableLocalizations({{{"en", "english", ""}, {"de", "german", ""}}});
    catalogue::AppDataHandler::LoadEpisodeDataBase(engine::Json::Parse(R"({"episodeMeta": {
      "ants": {"releaseNumber": 1, "videosList": ["video-part-1", "game-video-2"],
               "storyList": ["video-part-1", "Game1", "game-video-2", "Game2"]},
      "bees": {"releaseNumber": 2, "videosList": [], "storyList": ["Game1"]}}})"));
    for (const char* game : {"ants/ants_1", "ants/ants_2", "bees/bees_1"}) {
      // Cuts by position, which works for episode names of four letters and games of one digit:
      // "ants/ants_1" gives "ants" and "1".
      const std::string name = game, episode = name.substr(0, 4), number = name.substr(name.size() - 1);
      const std::string root = "episodes/" + episode + "/game" + number;
      server.Put(name + ".scene", ZipOf({{root + "/scene.json", R"({"objects": []})"}}));
      server.Put(episode + "/" + episode + "_game" + number + "_german.audio",
                 ZipOf({{root + "/voices/hello.ogg", "hallo"}}));
    }
    server.Put("ants/ants_1_720p.video", ZipOf({{"film", "1"}}));
    server.Put("ants/game-ants_2_720p.video", ZipOf({{"film", "2"}}));
    Go("MainMenu");
  }
  ~DeliveryTest() override {
    // The world goes first, so that errors logged while it is taken down count too. A test that
    // provokes errors has to clear the list before it ends.
    world.reset();
    EXPECT_EQ(errors, std::vector<std::string>{});
  }

  void Go(const std::string& scene) {
    world->LoadScene(scene);
    Step();
    ASSERT_EQ(world->ActiveScene(), scene);
  }
  void Step() {
    engine::StepWeb();
    engine::StepDevice();
    world->Step();
  }
  void Wait(double seconds) {
    // Measures the world's time, not real time; zero seconds make no step at all.
    for (const double end = world->Time() + seconds; world->Time() < end;) Step();
  }
  // Servers work in real time.
  void WaitUntil(const std::function<bool()>& condition, std::source_location where = std::source_location::current()) {
    // Gives the server at least 20000 * 100 microseconds = 2 seconds of real time, then throws
    // instead of hanging. The default argument is evaluated at the call, so the message names the
    // caller's line.
    for (int i = 0; i < 20000; ++i) {
      if (condition()) return;
      std::this_thread::sleep_for(std::chrono::microseconds(100));
      Step();
    }
    throw std::runtime_error("line " + std::to_string(where.line()) + ": it did not happen");
  }
};
