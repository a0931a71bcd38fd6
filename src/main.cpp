#include <cstdlib>
#include <cstring>
#include <string>

#include "engine/run.h"
#include "engine/world.h"
#include "toolkit/scene/deep_link.h"

// app [--scene NAME] [--size WIDTHxHEIGHT] [--seconds N] [--full-screen] [LINK]
// The system adds the link that the app was opened with: "app://open?main" leads to the main page.
int main(int count, char** words) {
  engine::RunSettings settings{.title = "Pexo"};
  std::string scene = "IntroScene", link;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const char* value = i + 1 < count ? words[i + 1] : "";
    if (word == "--full-screen") settings.fullScreen = true;
    if (word.find("://") != std::string::npos) link = word;
    if (word == "--scene") scene = value;
    if (word == "--seconds") settings.mostSeconds = std::atof(value);
    if (word == "--size") {
      settings.width = std::atoi(value);
      if (const char* by = std::strchr(value, 'x')) settings.height = std::atoi(by + 1);
    }
  }
  return engine::Run(settings, [&] {
    engine::World::Now().LoadScene(scene);
    if (!link.empty()) toolkit::ProcessDeepLinkMngr::LinkOpened(link);
  });
}
