// What parents delete on the page of saved episodes goes from the device.
#include "app/delivery/content_server.h"
#include "catalogue/episode_utils.h"
#include "delivery/episode_bundle_download_service.h"
#include "parents/downloaded_content_menu.h"
#include "parents/downloads_content.h"

namespace parents {
namespace {

using namespace engine;
using delivery::EpisodeBundleDownloadService;

class EpisodesOnTheDevice : public DeliveryTest {};

TEST_F(EpisodesOnTheDevice, AreListedForParentsAndDeletedByThem) {
  ReplaceFile(folder / "content/server.json", R"({"UrlFromS3": ")" + server.url + "\"}");
  ReplaceFile(folder / "content/scenes/downloads.json",
              R"({"objects": [{"name": "d", "delivery/EpisodeBundleDownloadService": {"_settings": "server"}},
                              {"name": "icons", "catalogue/ItemIconLoader": {}}]})");
  world->LoadScene("downloads", true);
  Step();
  Step();
  const Ref<EpisodeBundleDownloadService> service = *EpisodeBundleDownloadService::Instance;
  const auto listed = [&] {  // the menu that asks for it is left at once
    const Ref<SceneObject> menu = MakeObject("menu");
    {
      const Running running(menu->Add<Component>());
      DownloadedContentMenu::UpdateDownloadedContent(service);
    }
    Destroy(*menu);
    Wait(0.5);
    std::vector<std::string> episodes;
    for (const DownloadsIcon& icon : DownloadsContent::Shared().DownloadsIcons) episodes.push_back(icon.Key);
    return episodes;
  };
  EXPECT_TRUE(listed().empty());
  int finished = 0;
  service->LoadBundlePack({catalogue::ItemType::Game, "ants", 1}, {}, [&] { ++finished; }, {});
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(listed(), std::vector<std::string>{"ants"});
  Wait(2);
  service->LoadBundlePack({catalogue::ItemType::Game, "bees", 1}, {}, [&] { ++finished; },
                          {});  // an episode without films
  WaitUntil([&] { return finished == 2; });
  EXPECT_EQ(listed(), (std::vector<std::string>{"ants", "bees"}));

  DownloadsContent::Shared().RemoveItem("bees");
  EXPECT_EQ(listed(), std::vector<std::string>{"ants"});
  DownloadsContent::Shared().RemoveItem("bees");  // is not there any more
  EXPECT_TRUE(catalogue::EpisodeUtils::IsAnyBundleOfEpisodeDownloaded("ants"));
  DownloadsContent::Shared().RemoveItem("ants");
  EXPECT_FALSE(catalogue::EpisodeUtils::IsAnyBundleOfEpisodeDownloaded("ants"));
  EXPECT_TRUE(listed().empty());
  errors.clear();  // no such icons
}

}  // namespace
}  // namespace parents
