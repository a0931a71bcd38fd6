/*
 * Plays generated tones and checks the bookkeeping of sounds first without and then with a device.
 * Without one, the time given to Sounds::Step alone decides when a sound ends, so those tests can
 * count exact frames and need no waiting. The later tests open SDL's disk driver, which writes
 * what would be played to a file, and measure loudness, sides and repetition in it. Tones come
 * from the ffmpeg program, in a content folder that lives as long as the fixture, and the
 * fixture's destructor closes the device. Logged errors are collected and counted.
 */
#include "engine/machine/sound.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <thread>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "temporary_folder.h"

namespace engine {
namespace {

constexpr double kFrame = 1.0 / 60;

// A content folder with sounds in it, for as long as the test runs.
class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    std::filesystem::create_directories(folder_ / "sounds");
    SetContentFolder(folder_.path);
  }
  ~SoundTest() override { CloseSoundDevice(); }

  // A tone; the ending of the name says in which format.
  void Make(const std::string& file, double seconds, const std::string& more = "") {
    const std::string command =
        "ffmpeg -v error -y -f lavfi -i sine=frequency=440:sample_rate=44100:duration=" + std::to_string(seconds) +
        " " + more + " " + folder_ / "sounds/" + file;
    ASSERT_EQ(std::system(command.c_str()), 0);
  }
  // The length in milliseconds is part of the name, so Tone(0.5) is "tone500": clips are found
  // again by name, and two lengths under one name would be mixed up.
  ClipPtr Tone(double seconds) {
    const std::string name = "tone" + std::to_string(static_cast<int>(std::lround(seconds * 1000)));
    Make(name + ".wav", seconds);
    return LoadClip("sounds/" + name);
  }
  // Rounds to whole frames, so 0.15 seconds are exactly 9 steps.
  void Run(Sounds& sounds, double seconds) {
    for (long i = std::lround(seconds / kFrame); i > 0; --i) sounds.Step(kFrame);
  }

  TemporaryFolder folder_;
  std::vector<std::string> errors_;
  LogListener listener_{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors_.push_back(line);
  }};
};

TEST_F(SoundTest, KnowsTheLengthOfEveryFormatWithoutADevice) {
  // MP3 fills up whole blocks, 1152 samples or 26 ms at this rate, so its length may be further
  // off than that of the others.
  const struct {
    const char *file, *how;
    double tolerance;
  } cases[] = {{"a.wav", "", 1e-3},
               {"b.ogg", "-c:a libvorbis", 1e-3},
               {"c.opus", "-c:a libopus", 0.01},
               {"d.mp3", "", 0.06},
               {"e.flac", "", 1e-3},
               {"f.ogg", "-c:a libvorbis -ac 2 -ar 22050", 1e-3}};
  for (const auto& [file, how, tolerance] : cases) {
    SCOPED_TRACE(file);
    Make(file, 0.73, how);
    // The clip is asked for without its ending, so only the first letter of the file is used.
    const ClipPtr clip = LoadClip(std::string("sounds/") + file[0]);
    EXPECT_EQ(clip->Name(), std::string(1, file[0]));
    EXPECT_NEAR(clip->Seconds(), 0.73, tolerance);
    EXPECT_EQ(clip, FindClip(std::string("sounds/") + file[0]));
  }
  EXPECT_TRUE(errors_.empty());
}

TEST_F(SoundTest, AMissingOrBrokenSoundIsOneErrorAndASecondOfSilence) {
  std::ofstream(folder_ / "sounds/broken.ogg") << "this is no sound at all, whatever its name says";
  // A playlist would have other files opened, and servers asked.
  Make("listed.wav", 0.73, "");
  std::ofstream(folder_ / "sounds/playlist.ogg") << "ffconcat version 1.0\nfile listed.wav\n";
  std::ofstream(folder_ / "sounds/greedy.wav", std::ios::binary)  // claims 1,476,460,612 samples a second
      << std::string(
             "RIFF\x64\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x44\xe0\x00\x58\x88\xc0\x01\xb0\x02\0\x10\0data\x40\0\0\0",
             44)
      << std::string(64, '\x20');
  // The file named in the playlist exists and is fine: a loader that followed it would give 0.73
  // seconds and no error.
  for (const char* path : {"sounds/nowhere", "sounds/broken", "sounds/playlist", "sounds/greedy"}) {
    errors_.clear();
    const ClipPtr clip = LoadClip(path);
    EXPECT_EQ(errors_.size(), 1u) << path;
    Sounds sounds;
    // The replacement is a real clip and ends by the clock like any other: still playing after 0.9
    // seconds, over after 1.1.
    const int id = sounds.Play(clip);
    Run(sounds, 0.9);
    EXPECT_TRUE(sounds.IsPlaying(id));
    Run(sounds, 0.2);
    EXPECT_FALSE(sounds.IsPlaying(id));
  }
  // LoadClip gives a replacement, whereas FindClip tells that there is nothing.
  EXPECT_EQ(FindClip("sounds/nowhere"), nullptr);
}

TEST_F(SoundTest, SoundsEndByTheClock) {
  const ClipPtr half = Tone(0.5);
  Sounds sounds;
  const int once = sounds.Play(half), loop = sounds.Play(half, SoundKind::Music, {.loop = true});
  const int cut = sounds.Play(half), fading = sounds.Play(half, SoundKind::Sound, {.loop = true});
  EXPECT_EQ((std::vector{once, loop, cut, fading}), (std::vector{0, 1, 2, 3}));
  // Without a time a sound stops at once, with one it fades first. Ids that were not given out are
  // ignored.
  sounds.Stop(cut);
  sounds.Stop(fading, 0.1);
  sounds.Stop(-1);
  sounds.Stop(99);
  EXPECT_FALSE(sounds.IsPlaying(cut));
  Run(sounds, 0.15);
  EXPECT_FALSE(sounds.IsPlaying(fading));
  // The 5 seconds of the pause must not count towards any sound's length.
  sounds.PauseAll();
  Run(sounds, 5);
  sounds.ResumeAll();
  // 9 steps before the pause and 20 now make 29. The half second is full at step 30, which is the
  // next one.
  Run(sounds, 0.35 - kFrame);
  EXPECT_TRUE(sounds.IsPlaying(once));
  Run(sounds, kFrame);
  EXPECT_FALSE(sounds.IsPlaying(once));
  Run(sounds, 60);
  EXPECT_TRUE(sounds.IsPlaying(loop));
  EXPECT_EQ(sounds.Play(half), 4) << "an id is never used again";
  std::vector<bool> stopped;
  // "stopped" is set by Stop, not by reaching the end: the first sound is over and still has
  // false.
  for (const PlayRecord& play : sounds.Plays()) stopped.push_back(play.stopped);
  EXPECT_EQ(stopped, (std::vector{false, false, true, true, false}));
}

TEST_F(SoundTest, OnlySoundsThatSurviveOutliveTheScene) {
  const ClipPtr clip = Tone(1);
  Sounds sounds;
  SoundSource source(sounds);
  source.clip = clip;
  source.Play();
  const int stays = sounds.Play(clip, SoundKind::Interface, {.survivesScene = true}), goes = sounds.Play(clip);
  sounds.EndScene();
  EXPECT_TRUE(sounds.IsPlaying(stays));
  EXPECT_FALSE(sounds.IsPlaying(goes));
  // A source's sound belongs to the source and not to the scene, so it plays on without the flag.
  EXPECT_TRUE(source.IsPlaying());
}

TEST_F(SoundTest, ASourceGoesOnWhereItPaused) {
  Sounds sounds;
  {
    SoundSource source(sounds);
    source.Play();  // without a clip: nothing
    EXPECT_FALSE(source.IsPlaying());
    source.clip = Tone(1);
    source.loop = true;
    source.Play();
    // 1.3 seconds of a loop of one second lead to the place 0.3, where the pause holds it.
    Run(sounds, 1.3);
    source.Pause();
    EXPECT_FALSE(source.IsPlaying());
    Run(sounds, 2);
    EXPECT_NEAR(source.Seconds(), 0.3, 1e-6);
    source.Resume();
    // Works on the sound that is already playing: from 0.3 it reaches 0.9 after the first run and
    // passes its end in the second.
    source.loop = false;
    Run(sounds, 0.6);
    EXPECT_TRUE(source.IsPlaying());
    Run(sounds, 0.2);
    EXPECT_FALSE(source.IsPlaying());
    // Twice the pitch takes half the time: the clip of one second plays at 0.4 and is over before
    // 0.6.
    source.pitch = 2;
    source.PlayOnce(source.clip);
    Run(sounds, 0.4);
    EXPECT_TRUE(source.IsPlaying());
    Run(sounds, 0.2);
    EXPECT_FALSE(source.IsPlaying());
    // Still playing when the scope ends, so that the source is destroyed with a sound of its own.
    source.Play();
  }
  Run(sounds, 0.1);
  EXPECT_TRUE(sounds.Plays().back().stopped) << "a source takes its sound along";
  EXPECT_EQ(sounds.Play(Tone(1)), 0) << "sources use up no ids";
}

// With a device that writes what it plays into a file.
class HeardTest : public SoundTest {
 protected:
  HeardTest() {
    setenv("SDL_DISKAUDIOFILE", (folder_ / "heard").c_str(), 1);
    OpenDisk();
  }
  // SDL reads the driver's name when the device is opened. It is set back to the dummy at once, so
  // that a later OpenSoundDevice doesn't write over the file.
  void OpenDisk() {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    opened_ = OpenSoundDevice();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }
  // Steps at the pace of a real clock, because the device writes its file in the background at
  // that pace.
  void RunLive(Sounds& sounds, double seconds) {
    for (long i = std::lround(seconds / kFrame); i > 0; --i) {
      sounds.Step(kFrame);
      std::this_thread::sleep_for(std::chrono::duration<double>(kFrame));
    }
  }
  // The loudest sample on the left and on the right of all that was heard since the last call.
  std::pair<int, int> Peaks() {
    std::ifstream file(folder_ / "heard", std::ios::binary);
    file.seekg(heard_);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    // One moment is two samples of 2 bytes, left and right. Only whole groups of 4 bytes are
    // passed over, so a half-written one is read again next time and the sides don't change
    // places.
    heard_ += static_cast<std::streamoff>(bytes.size() / 4 * 4);
    const auto* samples = reinterpret_cast<const std::int16_t*>(bytes.data());
    std::pair<int, int> peaks{0, 0};
    for (std::size_t i = 0; i + 1 < bytes.size() / 2; i += 2) {
      peaks.first = std::max(peaks.first, std::abs(samples[i]));
      peaks.second = std::max(peaks.second, std::abs(samples[i + 1]));
    }
    return peaks;
  }
  bool opened_ = false;
  std::streamoff heard_ = 0;
};

TEST_F(HeardTest, TheDevicePlaysWhatTheClockSays) {
  if (!opened_) GTEST_SKIP() << "SDL was built without its disk driver";
  constexpr int kFull = 4000;  // the tone's own peak is 4096
  Sounds sounds;
  // Soon: the device plays in real time, and a busy machine may be late.
  const auto isHeard = [&](const std::function<bool(int left, int right)>& wanted) {
    for (int tries = 0; tries < 50; ++tries) {
      RunLive(sounds, 0.1);
      const auto [left, right] = Peaks();
      if (wanted(left, right)) return true;
    }
    return false;
  };
  const auto isSilent = [&] { return isHeard([](int left, int right) { return left == 0 && right == 0; }); };

  const int loop = sounds.Play(Tone(0.1), SoundKind::Music, {.loop = true});
  EXPECT_TRUE(isHeard([](int left, int) { return left > kFull; }));
  sounds.SetVolume(SoundKind::Music, 0.5f);
  // Half of the tone's peak is 2048, and 100 either way around 2000 lets it through.
  EXPECT_TRUE(isHeard([](int left, int) { return std::abs(left - kFull / 2) < 100; }));
  sounds.PauseAll();
  EXPECT_TRUE(isSilent());
  sounds.ResumeAll();
  // The volume is still a half, so 2048 is expected and a third of 4000 is enough.
  EXPECT_TRUE(isHeard([](int left, int) { return left > kFull / 3; }));
  sounds.Stop(loop);
  EXPECT_TRUE(isSilent());

  SoundSource source(sounds);
  source.clip = Tone(0.5);
  source.loop = true;
  source.pitch = 1.5f;
  // The sound stands to one side but not wholly: the left must be heard, and the right be more
  // than twice as loud.
  source.place = SoundPlace{{12, 0}};
  source.Play();
  EXPECT_TRUE(isHeard([](int left, int right) { return left > 0 && right > 2 * left; })) << "it stands on the right";
  source.Pause();
  EXPECT_TRUE(isSilent());
  source.Resume();
  source.muted = true;
  EXPECT_TRUE(isSilent());
}

TEST_F(HeardTest, ALongMelodyBeginsAgainWithoutAGap) {
  if (!opened_) GTEST_SKIP() << "SDL was built without its disk driver";
  // 16 seconds at 48,000 a second on two sides: 1,536,000 samples. The file is made at the same
  // rate, so that the repetitions can be equal sample for sample.
  constexpr std::size_t kMelody = 16 * 48000 * 2;             // samples
  Make("melody.wav", 16, "-af vibrato=f=0.1:d=1 -ar 48000");  // it does not repeat itself before its end
  const ClipPtr melody = LoadClip("sounds/melody");
  // The delay is read on opening, so the device from the constructor has to be closed and opened
  // again.
  CloseSoundDevice();
  setenv("SDL_DISKAUDIODELAY", "0", 1);  // as quickly as it goes
  OpenDisk();
  unsetenv("SDL_DISKAUDIODELAY");
  Sounds sounds;
  sounds.Play(melody, SoundKind::Music, {.loop = true});
  // One step starts the music; after that the device has to repeat it by itself, without any more
  // steps.
  sounds.Step(kFrame);
  // In samples: whole groups of 4 bytes, two samples in each.
  const auto size = [&] { return std::filesystem::file_size(folder_ / "heard") / 4 * 2; };
  // The stretch compared below starts half a melody in and is two long, so it ends at 2.5; three
  // leave some to spare.
  const std::size_t begin = size(), enough = begin + 3 * kMelody;
  for (int tries = 0; tries < 10000 && size() < enough; ++tries)
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  CloseSoundDevice();
  ASSERT_GE(size(), enough);

  std::vector<std::int16_t> heard(2 * kMelody);
  std::ifstream file(folder_ / "heard", std::ios::binary);
  // From the middle of the first round, the two melodies read here contain the places where it
  // begins again. A gap there would shift the second half against the first.
  file.seekg(std::streamoff((begin + kMelody / 2) * 2));
  file.read(reinterpret_cast<char*>(heard.data()), std::streamoff(heard.size() * 2));
  const auto second = heard.begin() + kMelody;
  // Two stretches of silence would be equal too, so there must be a tone first.
  EXPECT_GT(*std::max_element(heard.begin(), second), 4000);
  EXPECT_TRUE(std::equal(heard.begin(), second, second));
}

TEST_F(HeardTest, TheDeviceMayCloseInTheMiddleOfEverything) {
  const ClipPtr clip = Tone(0.5);
  for (int i = 0; i < 5; ++i) {
    Sounds sounds;
    SoundSource source(sounds);
    source.clip = clip;
    source.Play();
    // Many sounds at once, every second one a loop, so that the device closes while it is mixing.
    for (int play = 0; play < 100; ++play) sounds.Play(clip, SoundKind::Sound, {.loop = play % 2 == 0});
    // Waits 0 to 0.08 seconds, to close at another moment in each round. The clip lasts half a
    // second, so the source must still be playing by the clock without a device.
    RunLive(sounds, 0.02 * i);
    CloseSoundDevice();
    sounds.Step(kFrame);
    EXPECT_TRUE(source.IsPlaying());
    // Sounds that went on meanwhile meet a new device here, and the next step has to cope with
    // that without an error.
    OpenSoundDevice();
    sounds.Step(kFrame);
  }
  EXPECT_TRUE(errors_.empty());
}

}  // namespace
}  // namespace engine
