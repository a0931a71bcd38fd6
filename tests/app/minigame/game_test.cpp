// How a game begins, speaks, waits and ends.
#include <gtest/gtest.h>
#include <zip.h>

#include "app/step_for.h"
#include "catalogue/game_scene_model.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/base/log.h"
#include "engine/machine/store.h"
#include "localization/localization_data.h"
#include "minigame/common_game_class.h"
#include "silence.h"
#include "temporary_folder.h"

namespace minigame {
namespace {

using Lines = std::vector<std::string>;
// Kept outside the fixture, as both the game's own methods and the plain listeners on the events
// write into it.
PerRun<Lines> g_told;
void Tell(const char* what) { g_told->push_back(what); }

struct Game : CommonGameClass {
  void StartGame() override { Tell("set up"); }
  Task<> Introduction() override {
    Tell("introduction begins");
    // The introduction waits for the whole line, so with a clip of one second its end is told
    // after 1 second and not at once.
    co_await PlayVoiceOver(SilentClip("intro", 1));
    Tell("introduction ends");
  }
  Task<> EndGame() override {
    // Delays the base class by three seconds. The test relies on it: nothing after 2.9 seconds,
    // "finished" by 3.1.
    co_await Seconds(3);
    co_await CommonGameClass::EndGame();
  }
};

class GameTest : public testing::Test {
 protected:
  GameTest() { preferences::Open(folder / "preferences"); }
  Lines Told() { return std::exchange(*g_told, {}); }
  bool Sounds(int id) { return WorldSounds().IsPlaying(id); }

  struct Tester : Component {};
  TemporaryFolder folder;
  // The tester below is made in this world, so the world has to be declared first. In the same way
  // the log stands before the listener that writes to it.
  World world;
  Running asTester{MakeObject("tester").Add<Tester>()};
  Lines log;
  LogListener listener{[this](LogLevel, const std::string& line) { log.push_back(line); }};
};

TEST_F(GameTest, TellsItsSurroundingsWhatHappensInOrder) {
  const auto listen = [](PerRun<Event<>>& event, const char* what) { event->Add([what] { Tell(what); }); };
  listen(GameEventManager::OnStartGame, "started");
  listen(GameEventManager::OnFinishGame, "finished");
  listen(GameEventManager::OnApplicationQuit, "quit");
  listen(GameEventManager::OnGameSceneDestroy, "left");

  for (int round = 0; round < 2; ++round) {  // who listens stays for the next game
    const Ref<Game> game = MakeObject("game").Add<Game>();
    world.Step();
    EXPECT_EQ(Told(), (Lines{"started", "set up", "introduction begins"}));
    StepFor(1.1f);
    EXPECT_EQ(Told(), Lines{"introduction ends"});
    // The returned task is not kept. The ending runs on by itself while the world is stepped.
    game->EndGame();
    StepFor(2.9f);
    EXPECT_EQ(Told(), Lines{});
    StepFor(0.2f);
    EXPECT_EQ(Told(), Lines{"finished"});
    world.TellQuit();
    Destroy(game->Object());
    world.Step();
    EXPECT_EQ(Told(), (Lines{"quit", "left"}));
  }
}

TEST_F(GameTest, SaysOneLineAtATime) {
  StopAllVoiceOver();
  const int effect = PlaySoundEffect(SilentClip("saw", 0.2), true);
  const Task<int> first = PlayVoiceOver(SilentClip("first", 1));
  // Saved now, because the next spoken line overwrites the last id.
  const int firstId = *s_lastPlayingVoiceId;
  StepFor(0.5f);
  const Task<int> second = PlayVoiceOver(SilentClip("second", 2));
  // The second line silences the first at once, but whoever waits for the first still waits its
  // full second: not over at 0.9, over at 1.1.
  EXPECT_FALSE(Sounds(firstId));
  StepFor(0.4f);
  EXPECT_FALSE(first.IsOver());
  StepFor(0.2f);
  EXPECT_TRUE(first.IsOver()) << "it waits for its own length";
  EXPECT_TRUE(Sounds(*s_lastPlayingVoiceId));

  StopAllSounds();
  // The second call finds nothing left to stop and must do no harm.
  StopAllSounds();
  EXPECT_FALSE(Sounds(effect));
  EXPECT_TRUE(Sounds(*s_lastPlayingVoiceId)) << "effects are not spoken lines";
  // The second line has run for 0.6 seconds already, so 2.1 of its 2 seconds are over after this.
  StepFor(1.5f);
  EXPECT_TRUE(second.IsOver());

  CancelSource cancel;
  const Task<int> third = PlayVoiceOver(SilentClip("third", 1), cancel.Token());
  cancel.Cancel();
  EXPECT_TRUE(third.IsCancelled());
  EXPECT_TRUE(Sounds(*s_lastPlayingVoiceId)) << "only the waiting ends";
}

TEST_F(GameTest, SpeaksTheChosenLanguage) {
  const std::string file = folder / "voices.zip";
  int error = 0;
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE, &error);
  // The German recording lasts five seconds and the built-in one a single second, so the length
  // alone tells which was played. The buffer must live until zip_close, since libzip reads it only
  // then and makes no copy.
  const std::string german = SilentFile(5);
  zip_file_add(archive, "episodes/ants/game2/voices/intro.ogg",
               zip_source_buffer(archive, german.data(), german.size(), 0), 0);
  zip_close(archive);

  const ClipPtr intro = SilentClip("intro", 1), outro = SilentClip("outro", 1);
  // Gives the length of the clip that was really played, or 0 if none was announced. The listener
  // refers to a local variable, so it has to be removed before returning.
  const auto heard = [&](const ClipPtr& clip) {
    double seconds = 0;
    OnVoiceOver->Add([&](ClipPtr played) { seconds = played->Seconds(); });
    PlayVoiceOver(clip);
    OnVoiceOver->Clear();
    return seconds;
  };
  catalogue::GameSceneModel::SetupGameSceneData("ants", 2, false);
  *localization::LocalizationData::s_availableLocalizations = {{"de", "german", "Deutsch"}};
  const std::string notFound = "[LocalizedVoiceManager] Audio bundle not found: ants_game2_german.audio";

  EXPECT_EQ(heard(intro), 1);
  EXPECT_TRUE(log.empty()) << "the built-in language needs no pack";
  preferences::SetText("app-language-code", "de");
  EXPECT_EQ(heard(intro), 1) << "before anything can download packs";
  EXPECT_EQ(log.back(), notFound);
  // The service exists now but has no pack loaded. This must end as before: the built-in line is
  // played and the missing pack is noted in the log.
  auto& service = MakeObject("downloads").Add<delivery::EpisodeBundleDownloadService>();
  EXPECT_EQ(heard(intro), 1);
  EXPECT_EQ(log.back(), notFound);

  service.AddLoadedBundle(OpenPack("ants_game2_german.audio", file));
  EXPECT_EQ(heard(intro), 5);
  EXPECT_EQ(heard(outro), 1) << "a line that the pack lacks";
  catalogue::GameSceneModel::SetupGameSceneData("ants", 2, true);
  EXPECT_EQ(heard(intro), 1) << "stories are told in the built-in language";
}

}  // namespace
}  // namespace minigame
