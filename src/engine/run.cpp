#include "engine/run.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <stdexcept>
#include <thread>

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/machine/window.h"
#include "engine/pictures/draw.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/camera.h"
#include "engine/scene/world.h"
#include "engine/screen/canvas.h"
#include "engine/screen/coming_pictures.h"
#include "engine/screen/input.h"

namespace engine {
namespace {

using Clock = std::chrono::steady_clock;
constexpr double kLongestFrame = 0.1;  // after a hitch the game goes on where it was
constexpr double kSecondsOffScreen = 30;
PerRun<bool> g_quits;

Key KeyFor(const std::string& name) {
  static const std::pair<const char*, Key> kKeys[] = {
      {"Escape", Key::Back}, {"AC Back", Key::Back},  {"Left", Key::Left}, {"Right", Key::Right}, {"Up", Key::Up},
      {"Down", Key::Down},   {"Return", Key::Submit}, {"D", Key::D},       {"E", Key::E},         {"F", Key::F},
      {"Q", Key::Q},         {"R", Key::R},           {"W", Key::W}};
  for (const auto& [known, key] : kKeys)
    if (name == known) return key;
  return Key::Count;
}

class Program {
 public:
  Program(const RunSettings& settings, Window& window) : settings_(settings), window_(window) {
    TellSize();
    world_.At(Phase::Draw, [this](float) { Draw(); });
    PrepareComingPictures();
  }

  // Answers whether it has shown something.
  bool Frame(double seconds) {
    for (const WindowEvent& event : window_.Events()) Take(event);
    shows_ = false;
    if (!paused_) world_.Step(std::min(seconds, kLongestFrame));
    preferences::Flush();  // also what was set as a scene ended
    return shows_;
  }

  void End() { world_.TellQuit(); }

 private:
  void TellSize() { SetScreenSize(window_.PixelSize(), window_.Dpi()); }

  void Take(const WindowEvent& event) {
    Input& input = Input::Now();
    switch (event.kind) {
      case WindowEvent::FingerDown:
        if (paused_) break;  // another window is in front
        if (const auto lost = fingers_.extract(event.id)) input.Cancel(lost.mapped());
        fingers_[event.id] = input.PutDown(event.place);
        break;
      case WindowEvent::FingerMove:
        if (const auto finger = fingers_.find(event.id); finger != fingers_.end())
          input.MoveTo(finger->second, event.place);
        break;
      case WindowEvent::FingerUp:
        if (const auto finger = fingers_.extract(event.id)) input.Lift(finger.mapped());
        break;
      case WindowEvent::MouseMove: input.MoveMouse(event.place); break;
      case WindowEvent::MouseDown: input.MouseButton(event.id, true); break;
      case WindowEvent::MouseUp: input.MouseButton(event.id, false); break;
      case WindowEvent::Wheel: input.TurnWheel(event.place); break;
      case WindowEvent::KeyDown:
        if (const Key key = KeyFor(event.key); key != Key::Count) input.Press(key);
        break;
      case WindowEvent::KeyUp:
        if (const Key key = KeyFor(event.key); key != Key::Count) input.Release(key);
        break;
      case WindowEvent::Resize:
        TellSize();
        if (paused_) world_.Step(0);  // it is still seen
        break;
      case WindowEvent::Pause: Pause(); break;
      case WindowEvent::Resume: Resume(); break;
      case WindowEvent::FocusLost:
        world_.TellFocus(false);
        Pause();  // another window is in front
        break;
      case WindowEvent::FocusGained:
        Resume();
        world_.TellFocus(true);
        break;
      case WindowEvent::Quit: Quit(); break;
    }
  }

  void Pause() {
    if (std::exchange(paused_, true)) return;
    Input::Now().CancelAll();
    fingers_.clear();  // who is still on the glass then has to come again
    world_.Step(0);    // everybody hears that the fingers are gone
    world_.TellPause(true);
    WorldSounds().PauseAll();
    preferences::Flush();
  }

  void Resume() {
    if (!std::exchange(paused_, false)) return;
    WorldSounds().ResumeAll();
    world_.TellPause(false);
  }

  void Draw() {
    if (world_.ActiveScene().empty()) return;  // the first one comes with the next frame
    DrawFrame(painter_);
    if (window_.IsOffScreen() && world_.UnscaledTime() >= nextPicture_) KeepPicture();
    window_.Show();
    shows_ = true;
  }

  void KeepPicture() {
    constexpr double kEvery = 2;  // seconds
    nextPicture_ = world_.UnscaledTime() + kEvery;
    std::error_code none;
    std::filesystem::create_directories(settings_.pictureFolder, none);
    const std::string path = settings_.pictureFolder + "/" + std::to_string(pictures_++ % 100) + ".png";
    std::ofstream(path, std::ios::binary) << EncodePng(painter_.Read());
  }

  World world_{static_cast<std::uint64_t>(Clock::now().time_since_epoch().count())};
  const RunSettings& settings_;
  Window& window_;
  Painter painter_;
  std::map<long long, int> fingers_;  // the system's number of each one on the glass, and ours
  bool paused_ = false, shows_ = false;
  double nextPicture_ = 0.5;  // the first frames are to come quickly
  int pictures_ = 0;
};

}  // namespace

void DrawFrame(Painter& painter) {
  const auto camera = Camera::Main();
  painter.Begin(camera ? camera->background : Colour{0, 0, 0, 1});
  DrawWorld(painter);
  DrawCanvases(painter);
  painter.End();
}

void Quit() { *g_quits = true; }

static void PrintTrouble(LogLevel level, const std::string& line) {
  if (level != LogLevel::Info)
    std::fprintf(stderr, "%s%s\n", level == LogLevel::Error ? "ERROR " : "warning ", line.c_str());
}

int Run(const RunSettings& settings, const std::function<void()>& begin) {
  std::optional<LogListener> quiet;
  if (!settings.printsNotes) quiet.emplace(&PrintTrouble);
  try {
    if (!HoldDataFolder()) throw std::runtime_error("The app is already running.");
    Window window({.title = settings.title,
                   .width = settings.width,
                   .height = settings.height,
                   .fullScreen = settings.fullScreen});
    double mostSeconds = settings.mostSeconds;
    if (window.IsOffScreen()) {
      if (mostSeconds <= 0) mostSeconds = kSecondsOffScreen;
      LogWarning("There is no display: the app runs off screen for " + std::to_string(std::lround(mostSeconds)) +
                 " seconds. Pictures of what it shows are in " +
                 std::filesystem::absolute(settings.pictureFolder).string());
    }
    OpenSoundDevice();
    LetDeviceAct(true);
    {
      Program program(settings, window);
      begin();
      const auto start = Clock::now();
      for (auto before = start; !*g_quits;) {
        const auto now = Clock::now();
        const bool shown = program.Frame(std::chrono::duration<double>(now - before).count());
        before = now;
        if (!shown || !window.WaitsForScreen()) std::this_thread::sleep_until(now + std::chrono::milliseconds(16));
        if (mostSeconds > 0 && std::chrono::duration<double>(now - start).count() > mostSeconds) Quit();
      }
      program.End();
    }
    preferences::Flush();  // also what was set as the world ended
    CloseSoundDevice();
    return 0;
  } catch (const std::exception& e) {
    LogError(e.what());
    return 1;
  }
}

}  // namespace engine
