// Between the parents' page of saved episodes and what is on the device: fills the page, and hands on what parents
// delete there.
#pragma once

#include <string>

#include "engine/scene.h"
#include "engine/tasks.h"

namespace parents::DownloadedContentMenu {

void SetupDeleteAction(const engine::Callback<std::string>& actionToDelete);  // gets the episode
engine::Task<> UpdateDownloadedContent(engine::Ref<engine::Component> owner);  // goes on as long as the owner lives
void ClearDownloadedContentData();

}  // namespace parents::DownloadedContentMenu
