// A hotel's login page, nothing at all, half a file: whatever a server answers in place of what was asked for, a family
// keeps what it has, and the next right answer is taken.
#include <map>
#include <mutex>

#include "app/toolkit/await.h"
#include "app/whole_app.h"
#include "delivery/episode_bundle_cache_checker.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/packs.h"
#include "engine/machine/store.h"
#include "local_server.h"
#include "localization/languages.h"
#include "parents/for_parents_controller.h"
#include "parents/shelf_data.h"
#include "temporary_folder.h"

namespace parents {
namespace {

using namespace engine;
using Files = std::map<std::string, std::string>;

class BadAnswers : public WholeApp {
 protected:
  BadAnswers() {
    const std::string content = "(?:[^/]+/android/[0-9]+/)?";  // the folder of this build's bundles
    server_.Get("/" + content + "(.*)", [this](const httplib::Request& question, httplib::Response& answer) {
      const std::lock_guard guard(lock_);
      asked_.push_back(question.matches[1]);
      answer.set_content(files_[asked_.back()], "text/plain");
      if (refused_ == asked_.back() && refusals_-- > 0) answer.status = 503;
    });
    root_ = server_.Start();
    Device().store = "android";
    LoadData<ForParentsSettings>("settings/ForParentsSettings")->_forParentsUrl = root_ + "/parents/";
    LoadData<ShelfConfig>("settings/ShelfConfig")->ShelfURL = root_ + "/shelf/";
  }
  ~BadAnswers() override { server_.Stop(); }

  // What the maker offers; each edition has other texts and other pictures.
  Files Edition(const std::string& number) const {
    const std::string png = EncodePng({2, 2, std::vector<std::uint8_t>(16, number == "1" ? 1 : 255)});
    const std::string meta = R"({"md5": ")" + number + R"(", "root": ")" + root_ + R"(/pictures", "data": ")" + root_;
    return {{"checksum.json",
             R"([{"id": "ants", "scenes": [{"name": "ants_)" + number + R"(", "hash": "a"}], "videos": []}])"},
            {"parents/android/metadata.json", meta + R"(/parents.json"})"},
            {"parents.json",
             R"({"homepage": {"title": ")" + number + R"(", "md5": "home-)" + number + R"(", "path": "home.png"}})"},
            {"shelf/android/metadata.en.json", meta + R"(/apps.json"})"},
            {"apps.json", R"({"badge": "badge.png", "apps": [{"bundleId": "a", "title": ")" + number +
                              R"(", "icon": "a-icon.png", "banner": "a.png"}]})"},
            {"pictures/home.png", png},
            {"pictures/badge.png", png},
            {"pictures/a-icon.png", png},
            {"pictures/a.png", png}};
  }
  void UseNewDevice(int number) {
    const std::string device = folder_ / ("device-" + std::to_string(number));
    SetDataFolder(device);
    preferences::Open(device + "/preferences");
  }
  // One start of the app, with a visit to the parents' area, until nobody asks any more.
  void Visit(const Files& offered, const std::string& asked) {
    {
      const std::lock_guard guard(lock_);
      files_ = offered;
      asked_.clear();
    }
    Open("templates/empty");
    Open("scenes/ForParents");
    MakeObject("checker").Add<delivery::EpisodeBundleCacheChecker>().Init({.UrlFromS3 = root_ + "/"});
    if (*ShelfData::_instance) (*ShelfData::_instance)->LocalizeMoreApps();
    else MakeObject("shelf").Add<ShelfData>();
    StepUntil([&] {
      const std::lock_guard guard(lock_);
      return std::ranges::count(asked_, asked) > 0;
    });
    StepUntilNobodyAsks();
  }
  Files Stored() const {
    Files stored;
    for (const auto& file : std::filesystem::recursive_directory_iterator(DataFolder()))
      if (file.is_regular_file()) stored[file.path().filename()] = *ReadWholeFile(file.path());
    return stored;
  }

 private:
  TemporaryFolder folder_;
  LocalServer server_;
  std::string root_;
  std::mutex lock_;
  Names asked_;
  Files files_;

 protected:
  std::string refused_;  // an address
  int refusals_ = 0;     // how often
};

TEST_F(BadAnswers, CostNothingThatIsStored) {
  for (const char* expected : {"can't be read", "this is no picture", "This is no PNG"}) ExpectError(expected);
  const Files first = Edition("1"), second = Edition("2");
  const std::pair<const char*, const char*> cases[] = {// what goes wrong, and what is kept of it
                                                       {"checksum.json", "checksum.json"},
                                                       {"parents/android/metadata.json", "data.json"},
                                                       {"parents.json", "data.json"},
                                                       {"pictures/home.png", "home.png.png"},
                                                       {"shelf/android/metadata.en.json", "apps.json"},
                                                       {"apps.json", "apps.json"},
                                                       {"pictures/badge.png", "badge.png"}};
  int devices = 0;
  for (const auto& [address, kept] : cases)
    for (const std::string& bad : {std::string("<html>Please log in</html>"), std::string(),
                                   second.at(address).substr(0, second.at(address).size() / 2)}) {
      SCOPED_TRACE(std::string(address) + ": " + bad.substr(0, 40));
      UseNewDevice(++devices);
      Visit(first, address);
      WriteData(PackCacheFile("ants_1-scene"), "a game");
      const Files before = Stored();
      ASSERT_TRUE(before.contains(kept));

      Files offered = second;
      offered[address] = bad;
      Visit(offered, address);
      Files now = Stored();
      EXPECT_EQ(now[kept], before.at(kept));

      Visit(second, address);
      now = Stored();
      EXPECT_TRUE(now.contains(kept));
      EXPECT_NE(now[kept], before.at(kept)) << "the right answer is taken";
    }
}

TEST_F(BadAnswers, AServerInTroubleIsAskedAgainForTheSame) {
  UseNewDevice(0);
  localization::Languages::SetCurrent("German");
  Files offered = Edition("1");
  offered["shelf/android/metadata.de.json"] = Edition("2").at("shelf/android/metadata.en.json");
  refused_ = "shelf/android/metadata.de.json";
  refusals_ = 5;
  const double start = world.Time();
  Visit(offered, "pictures/badge.png");
  EXPECT_LT(world.Time() - start, 30) << "one try every two seconds";
  EXPECT_EQ(preferences::Text("shelf-hash"), "2");
}

}  // namespace
}  // namespace parents
