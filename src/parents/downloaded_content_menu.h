// Between the parents' page of saved episodes and what is on the device: fills the page, and hands on what parents
// delete there.
#pragma once

#include "delivery/episode_bundle_download_service.h"

namespace parents::DownloadedContentMenu {

// Goes on as long as the service lives, which is also the one that deletes.
engine::Task<> UpdateDownloadedContent(engine::Ref<delivery::EpisodeBundleDownloadService> downloads);
void ClearDownloadedContentData();

}  // namespace parents::DownloadedContentMenu
