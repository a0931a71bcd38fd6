// Runs a world in a window until somebody closes it.
#pragma once

#include <functional>
#include <string>

#include "engine/base/math.h"

namespace engine {

struct RunSettings {
  std::string title;
  int width = 1280, height = 720;
  bool fullScreen = false;
  // Without a display the app runs off screen, and keeps a picture of what it shows here every few seconds.
  std::string pictureFolder = "build/pictures";
  bool printsNotes = false;  // what Log tells, for developers; warnings and errors always
  double mostSeconds = 0;    // 0: until it is closed; off screen, where nobody could do that, for half a minute
};

// `begin` is called with the new world, to load its first scene. Answers what main returns.
int Run(const RunSettings& settings, const std::function<void()>& begin);

// Lets the running app end after this frame.
void Quit();

// One frame as a person sees it: the world, then the canvases.
class Painter;
void DrawFrame(Painter& painter);

}  // namespace engine
