// The app and the content build agree on what bundles are called and where they lie.
#include <filesystem>

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/machine/store.h"
#include "play_test.h"

using namespace engine;
using namespace catalogue;

class ContentOfTheServer : public minigame::PlayTest {};

// Asks for the address of each bundle and turns it back into a path in the folder that the
// settings name as source, so a difference in naming shows up as a file that doesn't exist.
TEST_F(ContentOfTheServer, HoldsEveryBundleThatTheCatalogueNames) {
  SceneObject& catalogue = MakeObject("catalogue");
  catalogue.Add<AppDataHandler>();
  Wait(0);
  const auto server = LoadData<delivery::ZelkCDNSettings>("settings/content-server");
  // The language changes the list: German adds the voices of the games.
  for (const char* language : {"en", "de"}) {
    preferences::SetText("app-language-code", language);
    for (const EpisodeMeta& episode : *AppDataHandler::EpisodeDatabase)
      for (const ItemType type : {ItemType::Video, ItemType::Story})
        for (const std::string& bundle : EpisodeUtils::GetBundleNameList({type, episode.episodeName})) {
          const std::string url = server->GetFileCdnURL(episode.episodeName + "/" + bundle);
          // Has to hold before the next line, which cuts off the server's address by its length
          // alone: with "u/" in front, "u/ants/x" leaves "ants/x".
          ASSERT_TRUE(url.starts_with(server->GetServerUrl()));
          const std::string file = server->UrlFromS3 + url.substr(server->GetServerUrl().size());
          EXPECT_TRUE(std::filesystem::exists(file)) << file;
        }
  }
  Destroy(catalogue);
}
