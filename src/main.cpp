#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>

#include "engine/run.h"
#include "engine/scene/world.h"
#include "menu/main_menu_controller.h"
#include "menu/menu_item.h"
#include "toolkit/scene/deep_link.h"

// Opens a video as its card in the menu does.
static engine::Task<> OpenVideo(std::string episode) {
  using menu::MainMenuController;
  co_await engine::Until(
      [] { return *MainMenuController::Instance && !(*MainMenuController::Instance)->IsTouchBlocked(); });
  menu::MenuItem::LoadVideoPack(episode);
}

constexpr const char* kHelp = R"(The app takes these options:
  --full-screen
  --size WIDTHxHEIGHT   of its window, such as 1440x1080
  --seconds N           ends by itself; without a display it does so after half a minute, unless told otherwise
  --scene NAME          begins with this scene, such as episodes/ants/game1/scene
  --video EPISODE       opens this video in the menu
  --log                 prints what only developers want to know
The system adds the link that it was opened with: app://open?main leads to the main page.)";

int main(int count, char** words) {
  engine::RunSettings settings{.title = "Pexo"};
  std::string scene = "IntroScene", video, link;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const char* value = i + 1 < count ? words[i + 1] : "";
    if (word == "--help") return std::puts(kHelp), 0;
    if (word == "--log") settings.printsNotes = true;
    if (word == "--full-screen") settings.fullScreen = true;
    if (word.find("://") != std::string::npos) link = word;
    if (word == "--scene") scene = value;
    if (word == "--video") video = value;
    if (word == "--seconds") settings.mostSeconds = std::atof(value);
    if (word == "--size") {
      settings.width = std::atoi(value);
      if (const char* by = std::strchr(value, 'x')) settings.height = std::atoi(by + 1);
    }
  }
  return engine::Run(settings, [&] {
    engine::World::Now().LoadScene(scene);
    if (!video.empty()) OpenVideo(video);
    if (!link.empty()) toolkit::ProcessDeepLinkMngr::LinkOpened(link);
  });
}
