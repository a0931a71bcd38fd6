#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <string>

#include "catalogue/videos_data.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "engine/run.h"
#include "engine/scene/world.h"
#include "menu/main_menu_controller.h"
#include "menu/menu_item.h"
#include "toolkit/scene/deep_link.h"

static bool g_isThere = true;  // what the options ask for

static void GiveUp() {  // the log has told what is missing
  g_isThere = false;
  engine::Quit();
}

static engine::Task<> Begin(std::string scene) {
  if (!co_await engine::World::Now().LoadScene(std::move(scene))) GiveUp();
}

// Opens a video as its card in the menu does.
static engine::Task<> OpenVideo(std::string episode) {
  using menu::MainMenuController;
  co_await engine::Until(
      [] { return *MainMenuController::Instance && !(*MainMenuController::Instance)->IsTouchBlocked(); });
  menu::MenuItem::LoadVideoPack(episode);
  if (catalogue::VideosData::GetVideoHeaders(episode).empty()) GiveUp();
}

constexpr const char* kHelp = R"(The app takes these options:
  --full-screen
  --size WIDTHxHEIGHT   of its window, such as 1440x1080
  --seconds N           ends by itself; without a display it does so after half a minute, unless told otherwise
  --scene NAME          begins with this scene, such as episodes/ants/game1/scene
  --video EPISODE       opens this video in the menu
  --log                 prints what only developers want to know
The system adds the link that it was opened with: app://open?main leads to the main page.)";

// Started from another folder, the app goes up from its own to the one in which the content build has worked.
static bool FindContent() {
  const char* const known = "scenes/IntroScene.json";
  std::filesystem::path folder = engine::ProgramFolder();
  for (; !engine::HasContent(known) && folder.has_relative_path(); folder = folder.parent_path())
    std::filesystem::current_path(folder);
  return engine::HasContent(known);
}

static int Refuse(const std::string& why) {
  std::fprintf(stderr, "%s. --help tells what the app understands.\n", why.c_str());
  return 2;
}

int main(int count, char** words) {
  engine::RunSettings settings{.title = "Pexo"};
  std::string scene = "IntroScene", video, link;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const auto value = [&] { return i + 1 < count ? words[++i] : ""; };
    char more;
    if (word == "--help") return std::puts(kHelp), 0;
    if (word == "--log") settings.printsNotes = true;
    else if (word == "--full-screen") settings.fullScreen = true;
    else if (word == "--scene") scene = value();
    else if (word == "--video") video = value();
    else if (word == "--seconds") {
      const int numbers = std::sscanf(value(), "%lf%c", &settings.mostSeconds, &more);
      if (numbers != 1 || !std::isfinite(settings.mostSeconds)) return Refuse("--seconds needs a number");
    } else if (word == "--size") {
      const int numbers = std::sscanf(value(), "%dx%d%c", &settings.width, &settings.height, &more);
      if (numbers != 2 || std::min(settings.width, settings.height) < 1)
        return Refuse("--size needs a width and a height, such as 1440x1080");
    } else if (word.find("://") != std::string::npos) link = word;
    else return Refuse("There is no " + word);
  }
  if (!FindContent()) return std::fputs("There is no build/content: ./run makes it.\n", stderr), 1;
  const int ended = engine::Run(settings, [&] {
    Begin(scene);
    if (!video.empty()) OpenVideo(video);
    if (!link.empty()) toolkit::ProcessDeepLinkMngr::LinkOpened(link);
  });
  return g_isThere ? ended : 1;
}
