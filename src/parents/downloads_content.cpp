#include "parents/downloads_content.h"

#include <algorithm>

namespace parents {

DownloadsContent& DownloadsContent::Shared() {
  static engine::PerRun<std::shared_ptr<DownloadsContent>> shared;
  if (!*shared) *shared = std::make_shared<DownloadsContent>();
  return **shared;
}

void DownloadsContent::SetPageContent(std::string heading, std::string paragraph, std::vector<DownloadsIcon> list) {
  Heading = std::move(heading);
  Paragraph = std::move(paragraph);
  DownloadsIcons = std::move(list);
}

void DownloadsContent::RemoveItem(const std::string& key) {
  const auto icon = std::ranges::find(DownloadsIcons, key, &DownloadsIcon::Key);
  if (icon == DownloadsIcons.end()) return;
  DownloadsIcons.erase(icon);
  OnDelete(key);
}

}  // namespace parents
