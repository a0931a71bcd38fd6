#include "parents/downloaded_content_menu.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/item_icon_loader.h"
#include "parents/downloads_content.h"

namespace parents::DownloadedContentMenu {

using namespace engine;
using delivery::EpisodeBundleDownloadService;

static void SetPageContent(std::vector<DownloadsIcon> icons) {
  DownloadsContent::Shared().SetPageContent("Saved episodes", "In this section you can delete saved episodes.",
                                            std::move(icons));
}

static void SetupDeleteAction(EpisodeBundleDownloadService& downloads) {
  auto& onDelete = DownloadsContent::Shared().OnDelete;
  onDelete.Remove(&downloads, &EpisodeBundleDownloadService::DeleteEpisodeBundles);  // once, however often it is filled
  onDelete.Add(&downloads, &EpisodeBundleDownloadService::DeleteEpisodeBundles);
}

static Task<> ListEpisodes() {
  std::vector<DownloadsIcon> icons;
  const std::vector<catalogue::EpisodeMeta> episodes =
      *catalogue::AppDataHandler::EpisodeDatabase;  // some only have games
  for (const catalogue::EpisodeMeta& meta : episodes) {
    const std::string& episode = meta.episodeName;
    if (!catalogue::EpisodeUtils::IsAnyBundleOfEpisodeDownloaded(episode)) continue;
    PictureRef icon;
    if (const auto loader = *catalogue::ItemIconLoader::Instance) icon = co_await loader->LoadEpisodeIconAsync(episode);
    icons.push_back({episode, icon});
  }
  SetPageContent(std::move(icons));
}

Task<> UpdateDownloadedContent(Ref<EpisodeBundleDownloadService> downloads) {
  SetupDeleteAction(*downloads);
  const Running running(downloads);  // the menu that asks is left before the last icon has come
  return ListEpisodes();
}

void ClearDownloadedContentData() { SetPageContent({}); }

}  // namespace parents::DownloadedContentMenu
