// Sounds and music of menus and pages, and the values that they keep.
#include <gtest/gtest.h>

#include <algorithm>

#include "app/minigame/silence.h"
#include "app/step_for.h"
#include "temporary_folder.h"
#include "toolkit/sound/background_music.h"
#include "toolkit/sound/sound_effect.h"

namespace toolkit {
namespace {

const std::string kPrefix = "SoundManager.Audio.AudioController.";

// Opens preferences in a temporary folder, so each test starts without kept values.
class SoundManagerTest : public testing::Test {
 protected:
  SoundManagerTest() { preferences::Open(folder / "preferences"); }
  // The loudness of all that "AUDIO" plays, in the order in which it began.
  std::vector<float> Volumes() {
    std::vector<float> volumes;
    for (const auto& one : FindByName("AUDIO")->GetBelow<PlayedSound>())
      if (one->source.IsPlaying()) volumes.push_back(one->source.volume);
    return volumes;
  }
  using Floats = std::vector<float>;

  // Members go in reverse order: the listener before the errors it writes to, the world before the
  // folder.
  TemporaryFolder folder;
  World world;
  std::vector<std::string> errors;
  LogListener listener{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  }};
};

TEST_F(SoundManagerTest, ValuesOutliveTheirOwners) {
  EXPECT_THROW(SavableValue<bool>(""), std::exception);
  int changes = 0;
  {
    SavableValue<bool> value("switch", true);
    // The default is stored on construction, not on the first assignment.
    EXPECT_TRUE(preferences::Has("switch"));
    value.OnChanged.Add([&] { ++changes; });
    value.SetValue(false);
    // Assigning an equal value still notifies, hence two changes.
    value.SetValue(false);
    EXPECT_EQ(changes, 2);
  }
  SavableValue<bool> again("switch", true);
  // The stored false wins over the default true, and the value before it is kept as well.
  EXPECT_FALSE(again.Value());
  EXPECT_TRUE(again.PrevValue());
  SavableValue<float>("loudness", 0.1f);
  EXPECT_EQ(SavableValue<float>("loudness").Value(), 0.1f);

  EXPECT_TRUE(errors.empty());
  // Text that can't be read gives the default and one error each. Four texts and the bool read as
  // float below make the five errors.
  for (const char* nonsense : {"", "?", "true", "Zm9v"}) {
    preferences::SetText("loudness", nonsense);
    EXPECT_EQ(SavableValue<float>("loudness", 0.7f).Value(), 0.7f) << nonsense;
    EXPECT_EQ(preferences::Text("loudness"), nonsense) << "kept until the next assignment";
  }
  EXPECT_EQ(SavableValue<float>("switch", 0.7f).Value(), 0.7f) << "of another type";
  EXPECT_EQ(errors.size(), 5u);
}

TEST_F(SoundManagerTest, SwitchesAndVolumesReachWhatPlays) {
  AudioController audio;
  for (const char* key : {"soundEnabled", "musicEnabled", "soundVolume", "musicVolume"})
    EXPECT_TRUE(preferences::Has(kPrefix + key)) << key;

  // Sounds and music draw their codes from one sequence, so the melody gets 2. Its volume of 7 is
  // cut to 1.
  EXPECT_EQ(audio.PlayAudioClip2D(SilentClip("bee", 60), 0.5f, false), 1);
  EXPECT_EQ(audio.PlayMusicClip(SilentClip("melody", 60), 7), 2);
  EXPECT_EQ(Volumes(), (Floats{0.5f, 1}));
  audio.SetSoundVolume(0.5f);
  audio.SetMusicVolume(-0.2f);
  // 0.5 of the clip times 0.5 for sounds is 0.25; -0.2 is raised to 0.
  EXPECT_EQ(Volumes(), (Floats{0.25f, 0}));
  audio.SetMusicVolume(1.5f);
  EXPECT_EQ(audio.MusicVolume(), 1);
  audio.SetSoundEnabled(false);
  // A volume set while sounds are off is remembered: silent now, 0.5 * 1 once they are on again.
  audio.SetSoundVolume(1);
  EXPECT_EQ(Volumes(), (Floats{0, 1}));
  audio.SetSoundEnabled(true);
  EXPECT_EQ(Volumes(), (Floats{0.5f, 1}));
  // Lowering changes only what is heard; MusicVolume in a new controller is still 1.
  audio.LowerMusic(0.3f);
  EXPECT_EQ(Volumes(), (Floats{0.5f, 0.3f}));
  EXPECT_EQ(AudioController().MusicVolume(), 1) << "the next start knows nothing of it";
  audio.SetMusicEnabled(false);
  EXPECT_FALSE(AudioController().IsMusicEnabled()) << "the next start finds it as it was";
}

TEST_F(SoundManagerTest, ForgetsWhatHasEndedButNotWhatIsPaused) {
  AudioController audio;
  const int music = audio.PlayMusicClip(SilentClip("melody", 60), 1);
  const int bee = audio.PlayAudioClip2D(SilentClip("bee", 1), 1, false);
  const int step = audio.PlayAudioClip3D(SilentClip("step", 60), {1, 2, 0}, 20, 1, false);
  audio.PausePlayingClip(music);
  // The 1 s bee ends within these 2 s, the melody is paused and the step goes on. After the next
  // play three are left: melody, step and the new bee.
  StepFor(2);
  EXPECT_FALSE(audio.IsAudioClipCodePlaying(bee));
  audio.PlayAudioClip2D(SilentClip("bee", 1), 1, false);
  world.Step();
  EXPECT_EQ(FindByName("AUDIO")->GetBelow<PlayedSound>().size(), 3u);
  EXPECT_FALSE(audio.IsMusicClipCodePlaying(music));
  audio.ResumeClipIfInPause(music);
  EXPECT_TRUE(audio.IsMusicClipCodePlaying(music));

  audio.SetSourcePositionTo(step, {5, 5, 0});
  EXPECT_EQ(FindByName("Audio 3D source")->Position(), Vec3(5, 5, 0));
  // The melody is a 2D sound, so this ends in an error line and no exception.
  audio.SetSourcePositionTo(music, {});
  EXPECT_EQ(errors, std::vector<std::string>{"try control 2d sound as 3d sound"});
  audio.StopPlayingClip(step);
  // Stopping a code twice is allowed.
  audio.StopPlayingClip(step);
  world.Step();
  EXPECT_FALSE(FindByName("Audio 3D source"));
}

TEST_F(SoundManagerTest, TheMenuMelodyWaitsForTheGame) {
  const ClipPtr menu = SilentClip("menu", 60), game = SilentClip("game", 60), winter = SilentClip("winter", 60);
  BackgroundMusic::PlayMainMenuBackgroundMusic(menu);  // before there is anything to play with
  MakeObject("manager").Add<AudioManager>();
  MakeObject("music").Add<BackgroundMusic>();
  world.Step();
  const auto heard = [] {
    std::vector<std::string> names;
    for (const auto& one : FindByName("AUDIO")->GetBelow<PlayedSound>())
      if (one->source.IsPlaying()) names.push_back(one->source.clip->Name());
    return names;
  };
  using Names = std::vector<std::string>;
  BackgroundMusic::PlayMainMenuBackgroundMusic(menu);
  const auto melody = FindByName("AUDIO")->Get<PlayedSound>();
  // The menu melody gets 3 s before the game interrupts it. After 3 s of game it resumes at 3, not
  // at 0 or 6.
  StepFor(3);
  BackgroundMusic::PlayGameBackgroundMusic(game);
  EXPECT_EQ(heard(), Names{"game"});
  const auto plays = WorldSounds().Plays().size();
  // A null clip means keeping the current melody: nothing new is started.
  BackgroundMusic::PlayGameBackgroundMusic(ClipPtr());
  EXPECT_EQ(WorldSounds().Plays().size(), plays) << "it goes on";
  StepFor(3);
  BackgroundMusic::PlayMainMenuBackgroundMusic(menu);
  EXPECT_EQ(heard(), Names{"menu"});
  EXPECT_NEAR(melody->source.Seconds(), 3, 0.1) << "where it had stopped";
  // A different menu clip silences the earlier one instead of playing beside it.
  BackgroundMusic::PlayMainMenuBackgroundMusic(winter);
  EXPECT_EQ(heard(), Names{"winter"});
  BackgroundMusic::PauseAllBackgroundMusics();
  EXPECT_EQ(heard(), Names{});

  std::vector<bool> told;
  // The event tells whether music is heard, so muting with true sends false.
  BackgroundMusic::SoundEndableSwitched->Add([&](bool isHeard) { told.push_back(isHeard); });
  BackgroundMusic::MuteBackgroundMusic(true);
  EXPECT_TRUE(BackgroundMusic::IsBackgroundMusicMuted());
  EXPECT_EQ(told, std::vector<bool>{false});
}

TEST_F(SoundManagerTest, OneVoiceAndOneMelodyAtATime) {
  const auto audio = std::make_shared<AudioController>();
  const int first = SoundEffect::PlayVoice(audio, SilentClip("one", 9)),
            bee = SoundEffect::PlaySound(audio, SilentClip("bee", 9));
  // A new voice cuts off the one before, while the bee, played as a sound, survives this and
  // StopAllVoice.
  const int second = SoundEffect::PlayVoice(audio, SilentClip("two", 9));
  EXPECT_FALSE(audio->IsAudioClipCodePlaying(first));
  SoundEffect::StopAllVoice(audio);
  EXPECT_FALSE(audio->IsAudioClipCodePlaying(second));
  EXPECT_TRUE(audio->IsAudioClipCodePlaying(bee));

  const int melody = SoundEffect::PlayMusic(audio, SilentClip("melody", 9));
  // A melody of the same name that already plays is left alone, and -111 is returned instead of a
  // code. Another name stops it.
  EXPECT_EQ(SoundEffect::PlayMusic(audio, SilentClip("melody", 9)), -111);
  EXPECT_TRUE(audio->IsMusicClipCodePlaying(melody));
  SoundEffect::PlayMusic(audio, SilentClip("other", 9));
  EXPECT_FALSE(audio->IsMusicClipCodePlaying(melody));
}

}  // namespace
}  // namespace toolkit
