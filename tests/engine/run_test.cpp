// The frame loop, in a window that nobody sees.
#include "engine/run.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>
#include <utility>

#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/scene/world.h"
#include "engine/screen/input.h"
#include "temporary_folder.h"

using namespace engine;

namespace {

struct Seen {
  int frames = 0, framesWhilePaused = 0, pauses = 0, resumes = 0;
  std::size_t touches = 0;
  double longest = 0;
};

// Lives through a hitch and a minute in the background, both of them short.
class Watcher : public Component {
 public:
  // Static because the component is made inside Run, while the test reads the counts after Run has
  // returned.
  static inline Seen seen_;

  void OnUpdate() override {
    // Takes the step of the clock since the last frame and keeps the longest one.
    seen_.longest = std::max(seen_.longest, Time() - std::exchange(before_, Time()));
    seen_.framesWhilePaused += seen_.pauses > seen_.resumes;
    seen_.touches += Input::Now().Touches().size();
    // The third frame really lasts 300 milliseconds, yet the clock may go on by no more than a
    // tenth of a second.
    if (++seen_.frames == 3) std::this_thread::sleep_for(std::chrono::milliseconds(300));
    if (seen_.frames == 6) {
      // The finger is pushed after the minimising, so it comes down while the app is paused and
      // must not be counted later.
      Push(SDL_WINDOWEVENT_MINIMIZED);
      Touch();
      // Brings the window back after 200 milliseconds, since no frame runs meanwhile that could do
      // it. Returning 0 keeps the timer from firing again.
      SDL_AddTimer(200, [](Uint32, void*) -> Uint32 { return Push(SDL_WINDOWEVENT_RESTORED), 0; }, nullptr);
    }
    // Both events carry the same finger number, so they count as one touch, seen in frames 11 and
    // 12.
    if (seen_.frames == 10) Touch(), Touch();  // nobody has told that it was lifted
    if (seen_.frames == 12) Quit();
  }
  void OnPause(bool paused) override { ++(paused ? seen_.pauses : seen_.resumes); }
  void OnQuit() override { preferences::SetInt("last-words", seen_.frames); }

 private:
  static void Touch() {
    SDL_Event event{};
    event.type = SDL_FINGERDOWN;
    SDL_PushEvent(&event);
  }
  static void Push(Uint8 what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    SDL_PushEvent(&event);
  }
  double before_ = 0;
};

TEST(Run, AHitchIsShortAMinimisedAppStandsStillAndItsLastWordsAreKept) {
  TemporaryFolder folder;
  SetDataFolder(folder / "data");
  preferences::Open(folder / "preferences.json");
  // Clears what an earlier run in the same process may have left.
  Watcher::seen_ = {};
  const Seen& seen = Watcher::seen_;
  EXPECT_EQ(engine::Run({.title = "test", .pictureFolder = folder / "pictures", .mostSeconds = 60},
                        [] { MakeObject("watcher").Add<Watcher>(); }),
            0);
  LetDeviceAct(false);
  EXPECT_EQ(seen.frames, 12);
  EXPECT_LE(seen.longest, 0.1001);
  EXPECT_EQ(seen.pauses, 1);
  EXPECT_EQ(seen.resumes, 1);
  EXPECT_EQ(seen.framesWhilePaused, 0);
  EXPECT_EQ(seen.touches, 2u) << "one in each of the last two frames, none of the finger that came down meanwhile";
  // Opens the file again, so the 12 has to come from what was stored on quitting.
  preferences::Open(folder / "preferences.json");
  EXPECT_EQ(preferences::Int("last-words"), 12);
}

}  // namespace
