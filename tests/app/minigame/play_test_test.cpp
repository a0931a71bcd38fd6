// What the games' tests rely on: that fingers arrive, and that a game which misbehaves is found out.
#include "play_test.h"

#include <gtest/gtest-spi.h>

#include <fstream>

#include "engine/machine/content.h"
#include "engine/scene/audio.h"
#include "engine/screen/canvas.h"
#include "engine/screen/input.h"
#include "minigame/common_game_class.h"
#include "silence.h"
#include "temporary_folder.h"

namespace minigame {
namespace {

struct Pebble : Component {
  void OnPointerDown(Pointer&) override { ++presses; }
  void OnDrag(Pointer& pointer) override {
    Object().Get<Rectangle>()->SetAnchoredPlace(Object().Parent()->Get<Rectangle>()->FromScreen(pointer.place));
  }
  int presses = 0;
};
const Registered<Pebble> kPebble("test/Pebble");

struct PebbleGame : CommonGameClass {
  void StartGame() override {}
  Task<> Introduction() override { co_await PlayVoiceOver(SilentClip("intro", 1)); }
};
const Registered<PebbleGame> kPebbleGame("test/PebbleGame");

constexpr const char* kScene = R"({"objects": [
{"name": "camera", "Camera": {}},
{"name": "events", "EventSystem": {}},
{"name": "game", "test/PebbleGame": {}},
{"name": "table", "Canvas": {}, "CanvasRaycaster": {}},
{"name": "table/pebbles", "Rectangle": {"size": [0, 0]}},
{"name": "table/pebbles/red", "at": [-300, 0], "Image": {}, "test/Pebble": {}},
{"name": "table/pebbles/blue", "at": [300, 0], "Image": {}, "test/Pebble": {}},
{"name": "table/hole", "at": [0, 200], "Rectangle": {}}
]})";

struct ContentWithPebbles {
  ContentWithPebbles() {
    std::filesystem::create_directories(folder / "templates");
    std::filesystem::create_directories(folder / "scenes");
    std::ofstream(folder / "scenes/pebbles.json") << kScene;
    std::ofstream(folder / "templates/empty.json") << R"({"objects": []})";
    SetContentFolder(folder.path);
  }
  TemporaryFolder folder;
};

class PlayTestTest : public PlayTest {
 protected:
  void SetUp() override { Open("pebbles"); }
  void TearDown() override {
    PlayTest::TearDown();
    EXPECT_EQ(started, 1);
  }
  void ExpectPlace(const char* path, Vec2 place) {
    EXPECT_NEAR(Distance(Get<Rectangle>(path).AnchoredPlace(), place), 0, 0.1f) << path;
  }
  ContentWithPebbles content;
};

TEST_F(PlayTestTest, FingersArriveWhereTheyAreSent) {
  Input::Now().multiTouch = true;
  Tap("red");
  EXPECT_EQ(Get<Pebble>("pebbles/red").presses, 1);
  Drag("pebbles/red", "hole");
  ExpectPlace("red", {0, 200});

  const int first = Press("red"), second = Press("blue");
  Move({{first, Vec2{-2, 0}}, {second, Vec2{2, 1}}});
  ExpectPlace("red", {-200, 0});
  ExpectPlace("blue", {200, 100});
  Lift(first);
  Move(second, "hole");
  ExpectPlace("blue", {0, 200});

  WaitUntil([&] { return !spoken.empty(); });
  EXPECT_EQ(spoken, Names{"intro"});
  EXPECT_FALSE(Exists("green"));
  EXPECT_THROW(Tap("green"), std::exception);
  EXPECT_THROW(Tap(Vec2{50, 0}), std::exception);
  EXPECT_THROW(WaitUntil([] { return false; }, 1), std::exception);
}

struct Misbehaving : PlayTest {
  void TestBody() override {}
  explicit Misbehaving(const std::function<void(Misbehaving&)>& how) {
    Open("pebbles");
    how(*this);
    TearDown();
  }
};

Task<> NeverEnds() {
  co_await Until([] { return false; });
}

TEST(PlayTestChecks, FindWhatIsWrong) {
  const ContentWithPebbles content;
  EXPECT_NONFATAL_FAILURE(Misbehaving([](auto& game) {
                            game.template Get<PebbleGame>("game").EndGame();
                            game.template Get<PebbleGame>("game").EndGame();
                          }),
                          "a game ends once");
  EXPECT_NONFATAL_FAILURE(Misbehaving([](auto&) { LogError("the sky falls"); }), "the sky falls");
  EXPECT_NONFATAL_FAILURE(Misbehaving([](auto&) { Survive(MakeObject("ghost")); }), "ghost");
  EXPECT_NONFATAL_FAILURE(
      Misbehaving([](auto&) { WorldSounds().Play(SilentClip("hum", 9), SoundKind::Sound, {.survivesScene = true}); }),
      "hum");
  EXPECT_NONFATAL_FAILURE(Misbehaving([](auto&) { Detached([] { return NeverEnds(); }); }), "tasks");
  Misbehaving([](auto& game) {
    game.ExpectError("sky");
    LogError("the sky falls");
  });
}

}  // namespace
}  // namespace minigame
