// The page of saved episodes: which are on the device, and the way to take them off it.
//
//   auto& page = DownloadsContent::Shared();
//   page.SetPageContent("Saved episodes", "In this section you can delete saved episodes.", {{"ants", antsIcon}});
//   page.OnDelete.Add({this, &Service::DeleteEpisodeBundles});
//
// Whoever knows what is stored fills it before the parents' area opens. The two texts are terms.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/world.h"
#include "parents/parental_content.h"

namespace parents {

struct DownloadsIcon {
  std::string Key;  // of the episode
  engine::PictureRef Icon;
};

class DownloadsContent : public IParentalContent {
 public:
  static DownloadsContent& Shared();  // one for the whole run

  void SetPageContent(const ForParentsData&) override {}  // nothing of this page is downloaded
  void SetPageContent(std::string heading, std::string paragraph, std::vector<DownloadsIcon> list = {});
  void RemoveItem(const std::string& key);  // and tells OnDelete

  std::string Heading = "Saved episodes", Paragraph = "In this section you can delete saved episodes.";
  std::vector<DownloadsIcon> DownloadsIcons;
  engine::Event<std::string> OnDelete;
};

}  // namespace parents
