// The window, or its stand-in off screen, with OpenGL ES 3 in it; and what people do to it.
#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"

struct SDL_Window;

namespace engine {

struct WindowEvent {
  enum Kind {
    FingerDown,
    FingerMove,
    FingerUp,  // id: the system's own number, place. The left mouse button is a finger too; it moves also while it is up
    MouseMove,
    MouseDown,
    MouseUp,  // id: 1 right, 2 middle
    Wheel,    // its turn in `place`
    KeyDown,
    KeyUp,  // key: its English name, such as "Escape", "D", "Left", "AC Back"
    Resize,
    Pause,
    Resume,
    FocusLost,
    FocusGained,
    Quit
  };
  Kind kind;
  long long id = 0;
  Vec2 place;  // in pixels, from the lower left corner
  std::string key;
};

class Window {
 public:
  struct Settings {
    std::string title;
    int width = 1280, height = 720;  // what the drawing gets may have more pixels
    bool fullScreen = false;
    bool offScreen = false;     // nothing is shown; it also happens by itself where there is no display
    bool waitForScreen = true;  // one frame of the screen lasts as long as one of the app
  };
  explicit Window(const Settings& settings);  // throws std::runtime_error with a reason that a person understands
  ~Window();
  Window(const Window&) = delete;
  static Window* Current();  // none: nothing can be drawn, and pictures are only measured

  bool IsOffScreen() const { return offScreen_; }
  Vec2 PixelSize() const { return pixels_; }
  float Dpi() const;                                        // never 0
  float PixelsPerUnit() const { return pixels_.y / 1080; }  // the screen is 1080 picture units high
  unsigned Serial() const { return serial_; }  // what the graphics card keeps for one window is of no use to the next

  std::vector<WindowEvent> Events();                       // all since the last call
  void Show();                                             // what was drawn
  bool WaitsForScreen() const { return waitsForScreen_; }  // Show() takes as long as one frame of the screen

 private:
  void KeepOnItsSide();
  void Measure();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  Vec2 pixels_;
  bool offScreen_ = false, waitsForScreen_ = false;
  unsigned serial_;
};

}  // namespace engine
