/*
 * Opens an SDL window with an OpenGL ES 3 context in it and turns SDL's events into WindowEvents.
 * The constructor sets hints, starts the video part, creates window and context and measures the
 * drawing area; the destructor goes back in the reverse order. The measured pixels_ scales the
 * places of fingers and mouse, so a change of size is measured again before it is reported.
 */
#include "engine/machine/window.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/base/log.h"

namespace engine {
namespace {

Window* g_current = nullptr;
unsigned g_windows = 0;
constexpr long long kMouse = -1;  // in place of a finger's number: no device has one like it

}  // namespace

Window* Window::Current() { return g_current; }

Window::Window(const Settings& settings) : serial_(++g_windows) {
  // Reads SDL's error text at the moment of the call, so it has to be called before another SDL
  // function can replace that text.
  const auto fail = [](const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); };
  // The driver is chosen while the video part starts, so this hint has to come before
  // SDL_InitSubSystem.
  if (settings.offScreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // whoever ends the program means it
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // or a finger would come twice
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("no display");

  // Without a display SDL takes the off-screen driver by itself, and the app would run where nobody sees it.
  offScreen_ = std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0;
  if (offScreen_) SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");  // nobody listens either, unless the environment says so

  // SDL uses these when it creates the window and the context; set later, they would not count for
  // this window.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
  unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (settings.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  // Held until the process ends: a second window opens quickly, and memory checkers can name the driver.
  static const int held = SDL_GL_LoadLibrary(nullptr) + SDL_InitSubSystem(SDL_INIT_VIDEO);
  // The static above is initialized once per process and adds one more count to the video part.
  // The first window thus makes it 2, and its destructor brings it back to 1, not to 0, which
  // would shut the video part down.
  static_cast<void>(held);
  window_ = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.width,
                             settings.height, flags);
  if (window_) context_ = SDL_GL_CreateContext(window_);
  if (!context_) {
    // Copied first, because the clean-up below may change SDL's error text. The clean-up is done
    // by hand, since no destructor runs for an object whose constructor throws.
    const std::string reason = SDL_GetError();
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("no drawing with OpenGL ES 3: " + reason);
  }
  // Stays false when the driver refuses the interval, so that WaitsForScreen() tells what was
  // really achieved and not what was asked for.
  waitsForScreen_ = settings.waitForScreen && !offScreen_ && SDL_GL_SetSwapInterval(1) == 0;
  if (!waitsForScreen_) SDL_GL_SetSwapInterval(0);
  Measure();
  g_current = this;
}

Window::~Window() {
  g_current = nullptr;
  SDL_GL_DeleteContext(context_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Nothing is drawn for a window that is taller than wide: it becomes a tablet's.
void Window::KeepOnItsSide() {
  // A window of 600 x 800 becomes 600 x 450. That is no longer taller than wide, so the change of
  // size that follows from it alters nothing more.
  int width = 0, height = 0;
  SDL_GetWindowSize(window_, &width, &height);
  if (height > width) SDL_SetWindowSize(window_, width, width * 3 / 4);
}

void Window::Measure() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  pixels_ = {float(std::max(width, 1)), float(std::max(height, 1))};  // 0 while it is minimized
}

float Window::Dpi() const {
  float dpi = 0;
  // The display's index is negative when SDL can't tell it; the first display is asked then. If
  // that gives no value either, dpi is still 0 and 160 is returned.
  SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(window_)), &dpi, nullptr, nullptr);
  return dpi > 0 ? dpi : 160;
}

void Window::Show() {
  if (offScreen_) glFinish();  // no screen waits for the software that draws: unfinished frames would fill the memory
  SDL_GL_SwapWindow(window_);
}

std::vector<WindowEvent> Window::Events() {
  std::vector<WindowEvent> events;
  // Takes the middle of the unit and turns y upwards. With a window of 100 x 100 units and 200 x
  // 200 pixels, the mouse at (0, 0) gives (0.005, 0.995) * 200 = (1, 199).
  const auto mousePlace = [&](int x, int y) {  // it counts in the window's units, which may be larger than pixels
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    return Vec2{(float(x) + 0.5f) / float(width), 1 - (float(y) + 0.5f) / float(height)} * pixels_;
  };

  for (SDL_Event e; SDL_PollEvent(&e);) switch (e.type) {
      // SDL gives a finger's place as a share of the window, from 0 to 1 with y downwards; hence
      // the 1 - y.
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP:
        events.push_back({e.type == SDL_FINGERDOWN ? WindowEvent::FingerDown
                          : e.type == SDL_FINGERUP ? WindowEvent::FingerUp
                                                   : WindowEvent::FingerMove,
                          e.tfinger.fingerId,
                          {e.tfinger.x * pixels_.x, (1 - e.tfinger.y) * pixels_.y},
                          {}});
        break;
      case SDL_MOUSEMOTION:
        events.push_back({WindowEvent::MouseMove, 0, mousePlace(e.motion.x, e.motion.y), {}});
        // The same movement again as that of a finger, so that code for fingers also follows the
        // mouse.
        events.push_back({WindowEvent::FingerMove, kMouse, events.back().place, {}});
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        const bool down = e.type == SDL_MOUSEBUTTONDOWN, right = e.button.button == SDL_BUTTON_RIGHT;
        const Vec2 place = mousePlace(e.button.x, e.button.y);
        if (e.button.button == SDL_BUTTON_LEFT)
          events.push_back({down ? WindowEvent::FingerDown : WindowEvent::FingerUp, kMouse, place, {}});
        else if (right || e.button.button == SDL_BUTTON_MIDDLE)
          events.push_back({down ? WindowEvent::MouseDown : WindowEvent::MouseUp, right ? 1 : 2, place, {}});
        break;
      }
      case SDL_MOUSEWHEEL: events.push_back({WindowEvent::Wheel, 0, {e.wheel.preciseX, e.wheel.preciseY}, {}}); break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        // A key that is held down repeats its event; only the first press is passed on.
        if (!e.key.repeat)
          events.push_back({e.type == SDL_KEYDOWN ? WindowEvent::KeyDown : WindowEvent::KeyUp,
                            0,
                            {},
                            SDL_GetKeyName(e.key.keysym.sym)});
        break;
      case SDL_WINDOWEVENT:
        if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
          // Before Measure(), so that the size reported is the one after the correction.
          KeepOnItsSide();
          Measure();
          events.push_back({WindowEvent::Resize, 0, pixels_, {}});
        }
        if (e.window.event == SDL_WINDOWEVENT_MINIMIZED) events.push_back({WindowEvent::Pause, 0, {}, {}});
        if (e.window.event == SDL_WINDOWEVENT_RESTORED) events.push_back({WindowEvent::Resume, 0, {}, {}});
        if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) events.push_back({WindowEvent::FocusLost, 0, {}, {}});
        if (e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) events.push_back({WindowEvent::FocusGained, 0, {}, {}});
        break;
      case SDL_APP_WILLENTERBACKGROUND: events.push_back({WindowEvent::Pause, 0, {}, {}}); break;
      case SDL_APP_DIDENTERFOREGROUND: events.push_back({WindowEvent::Resume, 0, {}, {}}); break;
      case SDL_QUIT: events.push_back({WindowEvent::Quit, 0, {}, {}}); break;
    }
  return events;
}

}  // namespace engine
