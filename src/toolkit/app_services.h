// What the toolkit's components ask of the parts of the app above them. Each is set by the part that does it:
//
//   static const bool kSet = (toolkit::AppServices::Now().goToScene = &GoBehindAFade, true);
//
// Until then the answer is the plainest one that works.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math.h"

namespace toolkit {

struct AppServices {
  static AppServices& Now();

  // Changes the scene behind a fade of a second, white when no colour is named. At first: without a fade.
  std::function<void(std::string scene, std::optional<engine::Colour> colour)> goToScene;

  // Downloads the pack with that name and makes its scenes loadable. Tells the progress from 0 to 1, then either the
  // paths of its scenes and whether they were there already, or that it failed. At first: fails.
  struct PackCallbacks {
    std::function<void(float part)> progress;
    std::function<void(std::vector<std::string> scenes, bool wasCached)> loaded;
    std::function<void()> failed;
  };
  std::function<void(std::string pack, PackCallbacks callbacks)> downloadPack;

  // This app's page in its store, as the catalogue of more apps knows it. Empty: not known yet.
  std::function<std::string()> currentAppStoreUrl;

  // The text of a localization term in the app's language. Empty: there is none.
  std::function<std::string(const std::string& term)> translate;
};

}  // namespace toolkit
