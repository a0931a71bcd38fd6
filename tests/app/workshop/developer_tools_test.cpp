// What developers put into their scenes.
#include "workshop/developer_tools.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "localization/languages.h"
#include "temporary_folder.h"
#include "workshop/game_scenes.h"
#include "workshop/shopping_game1_hint_controller.h"

namespace workshop {
namespace {

using namespace engine;
using Names = std::vector<std::string>;

// A world without drawing on a screen of fixed size, so that sizes and positions come out the same
// on every machine. Error lines are collected for tests that expect one.
class DeveloperTools : public testing::Test {
 protected:
  DeveloperTools() {
    world.draws = false;
    SetScreenSize({1920, 1080});
  }
  void Step(int frames = 1) {
    while (frames-- > 0) world.Step();
  }
  World world;
  Names errors;
  // Declared after the list that it fills, so it is destroyed first and can't write into a list
  // that is gone.
  LogListener listener{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  }};
};

TEST_F(DeveloperTools, ARectangleKeepsItsProportions) {
  SceneObject& object = MakeObject("picture");
  Rectangle& area = object.Add<Rectangle>();
  area.SetSize({200, 100});
  auto& keeper = object.Add<RelativeStreching>();
  // The rectangle begins at 200 by 100, a proportion of 2 to 1. Zero means that a side is not
  // given: with neither, the size stays; with height 50 the width becomes 100. If both are given,
  // width wins: 400 leads to a height of 200, and the 50 is ignored.
  const std::tuple<Vec2, Vec2> cases[] = {{{0, 0}, {200, 100}}, {{0, 50}, {100, 50}}, {{400, 50}, {400, 200}}};
  for (const auto& [told, size] : cases) {
    keeper.width = told.x;
    keeper.height = told.y;
    Step(2);
    EXPECT_EQ(area.Size(), size);
  }
}

TEST_F(DeveloperTools, FramesAreCountedSmoothly) {
  SceneObject& object = MakeObject("fps");
  Label& label = object.Add<Label>();
  object.Add<FpsStats>().fpsText = label;
  // The number is smoothed over time, so it needs many frames to settle at the world's 60 a
  // second.
  Step(200);
  EXPECT_EQ(label.GetText(), "FPS: 60");
  // The component renames the object that it sits on, so it can't be found under its old name
  // afterwards.
  EXPECT_EQ(object.name, "FPSCanvasDD");
}

TEST_F(DeveloperTools, KeysLeadThroughTheLanguages) {
  // The frame after the release matters: without it the same key pressed twice would look like one
  // long press.
  const auto press = [this](Key key) {
    Input::Now().Press(key);
    Step();
    Input::Now().Release(key);
    Step();
    return localization::Languages::Current().code;
  };
  MakeObject("keys").Add<LocalizationChecker>();
  Step();
  // Without the environment variable the component removes its whole object within a frame.
  EXPECT_FALSE(FindByName("keys")) << "only developers have it";
  setenv("DEVELOPER", "1", 1);
  MakeObject("keys").Add<LocalizationChecker>();
  Step();
  // The variable belongs to the whole process and would reach other tests. It can go already,
  // because the component has looked at it by now.
  unsetenv("DEVELOPER");
  Names shown;
  for (const Key key : {Key::D, Key::D, Key::D, Key::F, Key::F}) shown.push_back(press(key));
  // D goes forward and F back, so the two F steps pass the same languages in reverse.
  EXPECT_EQ(shown, (Names{"ar", "vi", "uk", "vi", "ar"}));
}

TEST_F(DeveloperTools, WhereWalkersCanGoIsShown) {
  SceneObject& ground = MakeObject("ground");
  ground.Add<BoxCollider>().SetSize({4, 2});
  ground.Add<WalkGround>().clearance = 0.5f;
  auto& shown = MakeObject("shown").Add<DebugNavMesh>();
  shown.surface = ground.Get<WalkGround>();
  Step(2);
  // The clearance is taken off at both edges: 4 - 2 * 0.5 = 3 across and 2 - 2 * 0.5 = 1 upwards.
  // The tolerance allows for the coarseness of the mesh.
  EXPECT_NEAR(shown.Bounds().Size().x, 3, 0.2f);
  EXPECT_NEAR(shown.Bounds().Size().y, 1, 0.2f);
}

TEST_F(DeveloperTools, ATrailFindsItsWayByItself) {
  // The hint needs some walking game to belong to; this one does nothing of its own.
  struct Game : minigame::WalkingGame {
    void StartGame() override {}
    Task<> Introduction() override { co_return; }
  };
  SceneObject& ground = MakeObject("ground");
  ground.Add<BoxCollider>().SetSize({6, 6});
  ground.Add<WalkGround>();
  // A wall 1 wide and 3 high in the middle of the ground. It cuts the straight line from -2 to 2,
  // but leaves room to pass above and below.
  MakeObject("pond", ground).Add<Wall>().Object().Add<BoxCollider>().SetSize({1, 3});
  SceneObject& trail = MakeObject("trail");
  auto& hint = trail.Add<ShoppingGame1HintController>();
  hint._particles = trail.Add<ParticleSprite>();
  hint._hintAgent = trail.Add<WalkAgent>();
  hint._gameController = MakeObject("game").Add<Game>();
  hint.ShowHint({-2, 0}, {2, 0});
  float aside = 0;
  // Follows the trail for 180 frames, three seconds, and keeps its greatest distance from the
  // straight line. The pond reaches 1.5 from the middle, so anything less would mean walking
  // through it.
  for (int frame = 0; frame < 180; ++frame, Step()) aside = std::max(aside, std::abs(trail.Position().y));
  EXPECT_GT(aside, 1.5f) << "around the pond";
  EXPECT_NEAR(trail.Position().x, 2, 0.01f);
  hint.StopHint();
  // Once the hint is stopped, the game's idle timer has to be on, or no further hint would come by
  // itself.
  EXPECT_TRUE(hint._gameController->idle.isOn);
}

TEST_F(DeveloperTools, GamesAreListedOnceFromTheTables) {
  const TemporaryFolder folder;
  const auto write = [&](const char* name, const char* text) { ReplaceFile(folder / name, text); };
  // Four entries, but game 2 of "sea" stands in both categories, which leaves three different
  // games. "ants" has no entry among the episodes below, and "bees" has no game.
  write("games.json", R"({"categories": [
    {"key": "a", "games": [{"episode": "sea", "gameIndex": 2}, {"episode": "ants", "gameIndex": 1}]},
    {"key": "b", "games": [{"episode": "sea", "gameIndex": 2}, {"episode": "sea", "gameIndex": 1}]}]})");
  write("episodes.json", R"({"episodeMeta": {"sea": {}, "bees": {}}})");
  write("all.json", R"({"_gamesCategoriesData": "games.json", "_episodeDatabase": "episodes.json"})");
  write("half.json", R"({"_gamesCategoriesData": "games.json"})");
  SetContentFolder(folder.path);
  const auto all = LoadData<AgregateTest::GameScenes>("all");
  // Loading the asset alone fills nothing; the lists come from ReloadGames.
  EXPECT_EQ(all->EpisodeNames(), Names());
  all->ReloadGames();
  EXPECT_EQ(all->GamesData.size(), 3u);
  // Taken from the games, each name once and sorted, whereas the episodes below keep the order of
  // their own table.
  EXPECT_EQ(all->EpisodeNames(), (Names{"ants", "sea"}));
  EXPECT_EQ(all->EpisodesData, (Names{"sea", "bees"}));
  const auto half = LoadData<AgregateTest::GameScenes>("half");
  half->ReloadGames();
  // The games table is named here too, yet without the episode table nothing is listed. The single
  // error also shows that the complete asset caused none.
  EXPECT_EQ(half->EpisodeNames(), Names());
  EXPECT_EQ(errors, Names{"Load episode database"});
}

}  // namespace
}  // namespace workshop
