/*
 * Makes real films with the ffmpeg program, plays them by stepping a clock and reads back from the
 * pixels which frame is shown. NumberIn turns a picture into its frame number, so that the tests
 * can compare what is seen with what the player's Frame() claims. The films are made once for the
 * whole suite and shared; tests that need a damaged or special one add it to the same folder.
 * Without a sound device the time given to Step moves the film, while the last test opens a device
 * and expects the film to follow the sound. Errors that are logged gather in the fixture, where
 * tests count them.
 */
#include "engine/machine/film.h"

#include <gtest/gtest.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/media.h"
#include "engine/machine/packs.h"
#include "engine/machine/sound.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/world.h"
#include "engine/screen/film_screen.h"

namespace engine {
namespace {

// A content folder with films in it. In their pictures the frame's number can be read: it is written in eight patches
// from left to right, white for 1, the lowest digit first.
class FilmTest : public testing::Test {
 protected:
  // Films are looked up without their ending, so the second "short" is renamed to "web" to have a
  // name of its own. "-g 20" puts a key frame at least every 20 frames, and "-bf 2" adds frames
  // that are decoded in another order than they are shown.
  static void SetUpTestSuite() {
    std::filesystem::create_directories(folder_);
    Make("short.mp4", 25, 60, "-c:v libx264 -preset ultrafast -bf 2 -g 20 -c:a aac");
    Make("short.webm", 30, 60, "-c:v libvpx-vp9 -deadline realtime -cpu-used 8 -g 20 -c:a libopus");
    std::filesystem::rename(folder_ / "short.webm", folder_ / "web.webm");
    // "faststart" moves the index to the front. Cut to 60 percent, the file then still opens and
    // only runs out of pictures on the way; with the index at the end it would be lost altogether.
    Make("cut.mp4", 25, 60, "-c:v libx264 -preset ultrafast -g 20 -c:a aac -movflags faststart");
    std::filesystem::resize_file(folder_ / "cut.mp4", std::filesystem::file_size(folder_ / "cut.mp4") * 6 / 10);
  }
  static void TearDownTestSuite() { std::filesystem::remove_all(folder_); }
  static void Make(const std::string& file, int rate, int frames, const std::string& how) {
    const std::string seconds = std::to_string(static_cast<double>(frames) / rate);
    // floor(X/32) is the patch, 0 to 7, and the rest of the formula picks that binary digit of the
    // frame number N. Frame 5 is 101 in binary, so patches 0 and 2 are white.
    const std::string pictures = "color=black:s=256x64:r=" + std::to_string(rate) + ":d=" + seconds +
                                 ",geq=lum='255*mod(floor(N/pow(2,floor(X/32))),2)':cb=128:cr=128";
    const std::string command = "ffmpeg -v error -y -f lavfi -i \"" + pictures +
                                "\" -f lavfi -i sine=440:d=" + seconds + " -pix_fmt yuv420p " + how + " " +
                                (folder_ / file).string();
    // ASSERT_EQ returns from Make alone: the suite's setup goes on with the next film after a
    // failure.
    ASSERT_EQ(std::system(command.c_str()), 0);
  }

  FilmTest() { SetContentFolder(folder_); }
  // The sound device belongs to the process, so one left open would change how the next test's
  // films keep time.
  ~FilmTest() override { CloseSoundDevice(); }

  // Looks at the middle of each patch: row 32, column digit * 32 + 16, in rows of 256 pixels with
  // 4 bytes each. The threshold of 128 leaves room for what compression does to black and white.
  // No picture gives -1, which can't be mistaken for frame 0.
  static int NumberIn(const std::shared_ptr<const FilmPicture>& picture) {
    if (!picture) return -1;
    int number = 0;
    for (int digit = 0; digit < 8; ++digit)
      if (picture->colours[static_cast<std::size_t>((32 * 256 + digit * 32 + 16) * 4)] > 128) number |= 1 << digit;
    return number;
  }
  static void Run(FilmPlayer& player, double seconds) {
    // Counts whole steps, since adding up sixtieths until a limit is reached could take one step
    // too many or too few.
    for (long i = std::lround(seconds * 60); i > 0; --i) player.Step(1.0 / 60);
  }

  // The process number keeps apart two runs on the same machine, each of which removes its folder
  // at the end.
  static inline const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("film_test_" + std::to_string(getpid()));
  std::vector<std::string> errors_;
  LogListener listener_{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors_.push_back(line);
  }};
};

TEST_F(FilmTest, KnowsItsMeasuresWithoutPlaying) {
  const struct {
    const char* path;
    int frames;
    double rate;
  } cases[] = {{"short", 60, 25}, {"web", 60, 30}};
  for (const auto& [path, frames, rate] : cases) {
    SCOPED_TRACE(path);
    const FilmClipPtr film = FindFilm(path);
    ASSERT_TRUE(film);
    EXPECT_EQ(film->Frames(), frames);
    EXPECT_EQ(film->FramesPerSecond(), rate);
    EXPECT_NEAR(film->Seconds(), frames / rate, 1e-9);
    EXPECT_EQ(film->Width(), 256);
    EXPECT_EQ(film->Height(), 64);
    // While the first pointer is held, a second search must give the same clip and not another
    // copy.
    EXPECT_EQ(film, FindFilm(path));
  }
  // A film that isn't there is a plain null without an error line.
  EXPECT_EQ(FindFilm("nowhere"), nullptr);
  EXPECT_TRUE(errors_.empty());
}

TEST_F(FilmTest, ShowsExactlyTheFrameOfTheClock) {
  for (const char* path : {"short", "web"}) {
    SCOPED_TRACE(path);
    FilmPlayer player;
    int told = 0, ended = 0;
    player.onReady = [&] { ++told; };
    player.onEnd = [&] { ++ended; };
    player.SetClip(FindFilm(path));
    player.Prepare();
    // Listeners are called from Step: Prepare only begins the work, and the very next step must
    // tell, once.
    EXPECT_EQ(told, 0);
    player.Step(1.0 / 60);
    EXPECT_EQ(told, 1);
    player.Play();
    const double rate = player.Clip()->FramesPerSecond();
    for (int step = 1; step <= 40; ++step) {
      player.Step(1.0 / 60);
      // The frame is the clock's time rounded down: step 7 at 25 a second is 7 * 25 / 60 = 2.9, so
      // frame 2. The picture is compared as well, because Frame() alone wouldn't show one that
      // comes late.
      const int frame = static_cast<int>(step * rate / 60 + 1e-6);
      ASSERT_EQ(player.Frame(), frame);
      ASSERT_EQ(NumberIn(player.Picture()), frame);
    }
    player.Pause();
    // Jumps forwards, backwards, to both ends and around frame 20, where a new key frame is due.
    // Going back from 20 to 19 means decoding again from an earlier key frame.
    for (const int frame : {47, 3, 59, 0, 20, 19, 21, 59}) {
      player.SetFrame(frame);
      EXPECT_EQ(NumberIn(player.Picture()), frame);
      Run(player, 0.5);
      EXPECT_EQ(NumberIn(player.Picture()), frame) << "it stands still";
    }
    // Places outside the film are held to its ends: 1000 becomes 59, and -1 the beginning, from
    // which the next run is timed.
    player.SetFrame(1000);
    EXPECT_EQ(player.Frame(), 59);
    player.SetFrame(-1);
    player.Play();
    // At 25 a second the film lasts 2.4 seconds. 2.38 seconds are 143 steps, just before the end,
    // and 6 more go past it. The last picture must stay up afterwards.
    Run(player, 60 / rate - 0.02);
    EXPECT_EQ(ended, 0);
    Run(player, 0.1);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(NumberIn(player.Picture()), 59);
    player.Play();
    Run(player, 0.2);
    EXPECT_EQ(NumberIn(player.Picture()), static_cast<int>(0.2 * rate + 1e-6)) << "it begins again";
  }
  EXPECT_TRUE(errors_.empty());
}

// A small tablet has little memory left, and an episode has several large parts.
TEST_F(FilmTest, ALargeFilmTakesHardlyMoreMemory) {
  constexpr std::uint32_t kMegabytes = 120;
  const std::filesystem::path film = folder_ / "large.mp4", packed = folder_ / "large.video";
  std::filesystem::copy(folder_ / "short.mp4", film);
  // An MP4 file is a row of boxes, each with its length in four bytes, highest first, and a
  // four-letter name. Here 120 << 20 is 07 80 00 00, followed by "free", which readers skip. The
  // string gets its length of 6 explicitly, as it begins with zero bytes.
  const std::uint32_t empty = kMegabytes << 20;  // a part of the file without a meaning
  std::ofstream(film, std::ios::binary | std::ios::app)
      << static_cast<char>(empty >> 24) << static_cast<char>(empty >> 16) << std::string("\0\0free", 6);
  // The length in a box counts its own 8 bytes of header, which are already written; the rest is
  // filled with zeros.
  std::filesystem::resize_file(film, std::filesystem::file_size(film) + empty - 8);
  // Stored without compression, so that places in the film can be reached without unpacking all
  // that lies before them. libzip reads the film and writes the archive only in zip_close.
  zip_t* zip = zip_open(packed.c_str(), ZIP_CREATE, nullptr);
  zip_set_file_compression(zip, zip_file_add(zip, "large.mp4", zip_source_file(zip, film.c_str(), 0, -1), 0),
                           ZIP_CM_STORE, 0);
  ASSERT_EQ(zip_close(zip), 0);

  // The second number in statm is the resident memory in pages. 25,600 pages of 4096 bytes give
  // 100 megabytes.
  const auto usedMegabytes = [] {
    std::size_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)) >> 20;
  };
  const std::size_t before = usedMegabytes();
  const PackRef pack = OpenPack("large.video", packed);
  ASSERT_TRUE(pack);
  FilmPlayer player;
  player.SetClip(std::make_shared<FilmClip>("large", pack->Open("large.mp4")));
  player.Play();
  Run(player, 1);
  EXPECT_EQ(NumberIn(player.Picture()), player.Frame());
  // One second at 25 a second leads to about frame 25, which proves that the film was really
  // played before memory is measured.
  EXPECT_GT(player.Frame(), 20);
  // Half the size of the padding: anyone who loads the whole film goes over it.
  EXPECT_LT(usedMegabytes(), before + kMegabytes / 2);
}

// The library that paints works in blocks, and 1080 does not fit them: it goes past the last row.
TEST_F(FilmTest, AnyWidthStaysInItsMemory) {
  const std::string file = (folder_ / "wide.mp4").string();
  ASSERT_EQ(std::system(("ffmpeg -v error -y -f lavfi -i testsrc=s=1080x540:r=25:d=0.2 -pix_fmt yuv420p -c:v libx264 "
                         "-preset ultrafast " +
                         file)
                            .c_str()),
            0);
  const auto bytes = InFile(file);
  const FilmMeasures film = PictureReader::Open(bytes)->Measure();
  std::vector<std::uint8_t> picture;
  ASSERT_EQ(PictureReader::Open(bytes)->Read(film, picture), 0);
  // The first read shows how much the reader reserves behind the picture. That spare room is all
  // it may write to beyond the last row.
  const std::size_t size = picture.size(), room = picture.capacity() - size;

  constexpr std::size_t kMarked = 4096;
  // Made longer, filled with a mark and shortened again: a vector keeps its memory when it
  // shrinks, so the marks remain behind its end.
  std::vector<std::uint8_t> marked(size + kMarked, 0xa5);
  const std::uint8_t* behind = marked.data() + size;
  marked.resize(size);
  ASSERT_EQ(PictureReader::Open(bytes)->Read(film, marked), 0);
  // Had the vector moved to other memory, the pointer would be stale and the marks would say
  // nothing.
  ASSERT_EQ(marked.data() + size, behind);
  std::size_t written = 0;
  // Ends up one past the last mark that changed, so it is the number of bytes reached behind the
  // picture.
  for (std::size_t i = 0; i < kMarked; ++i)
    if (behind[i] != 0xa5) written = i + 1;
  EXPECT_LE(written, room);
}

TEST_F(FilmTest, ABrokenFilmIsOneErrorAndEndsNormally) {
  std::ofstream(folder_ / "none.mp4") << "this is no film";
  std::filesystem::copy(folder_ / "web.webm", folder_ / "holed.webm");
  std::fstream holed(folder_ / "holed.webm", std::ios::in | std::ios::out | std::ios::binary);
  const auto size = static_cast<std::streamoff>(std::filesystem::file_size(folder_ / "holed.webm"));
  // The second half becomes zeros while the length stays, so the beginning of the file still
  // describes a whole film.
  holed.seekp(size / 2);
  holed << std::string(static_cast<std::size_t>(size / 2), '\0');
  holed.close();
  for (const char* path : {"cut", "none", "holed"}) {
    SCOPED_TRACE(path);
    errors_.clear();
    FilmPlayer player;
    bool ended = false;
    player.onEnd = [&] { ended = true; };
    player.SetClip(FindFilm(path));
    // Both damaged films had 60 frames. The measure must count what can be read, not what the file
    // promises.
    EXPECT_LT(player.Clip()->Frames(), 50);
    player.Play();
    // 150 steps are 2.5 seconds, longer than either film was when whole, so the end must have come
    // whatever the damage.
    for (int i = 0; i < 150; ++i) {
      player.Step(1.0 / 60);
      player.Picture();
    }
    EXPECT_TRUE(ended);
    // One line for the whole film: an error for each frame that can't be read would flood the log.
    EXPECT_EQ(errors_.size(), 1u) << testing::PrintToString(errors_);
  }
}

TEST_F(FilmTest, SpeaksTheWantedLanguage) {
  const std::filesystem::path file = folder_ / "languages.mp4";
  // The first track is a tone marked as English, the second is silence marked as German, so
  // silence tells which one was chosen.
  const std::string command =
      "ffmpeg -v error -y -f lavfi -i sine=440:d=0.5 -f lavfi -i anullsrc=d=0.5 -map 0 -map 1 -c:a aac "
      "-metadata:s:a:0 language=eng -metadata:s:a:1 language=deu " +
      file.string();
  ASSERT_EQ(std::system(command.c_str()), 0);
  const auto bytes = InFile(file);
  const auto isSilent = [&](const std::string& language) {
    std::vector<std::int16_t> samples;
    for (const auto reader = SoundReader::Open(bytes, language); reader->Read(samples);) {}
    // Below 100 counts as silent, as a lossy format needn't give back exact zeros.
    return std::all_of(samples.begin(), samples.end(), [](std::int16_t one) { return std::abs(one) < 100; });
  };
  EXPECT_TRUE(isSilent(LanguageIso3("de-AT")));
  EXPECT_FALSE(isSilent(LanguageIso3("en")));
  EXPECT_FALSE(isSilent(LanguageIso3("fr"))) << "who isn't there is replaced by the main one";
  EXPECT_FALSE(isSilent(""));
}

TEST_F(FilmTest, ListenersMayDoAnything) {
  auto player = std::make_unique<FilmPlayer>();
  player->SetClip(FindFilm("short"));
  // Seeking from inside the listener also shortens the film: only the last ten frames are left to
  // play.
  player->onReady = [&] { player->SetFrame(50); };
  // Replaces the clip and the very listener that is running, and the next one destroys the player
  // in the middle of its own Step. After calling a listener, Step can't count on its clip, its
  // listeners or itself still being there.
  player->onEnd = [&] {  // the next part, and when that ends the player goes
    player->SetClip(FindFilm("web"));
    player->onEnd = [&] { player = nullptr; };
    player->Play();
  };
  player->Play();
  // The player is looked at before each step, as the last one may have destroyed it. 600 steps are
  // 10 seconds, ample for both films.
  for (int i = 0; i < 600 && player; ++i) player->Step(1.0 / 60);
  EXPECT_EQ(player, nullptr);
}

TEST_F(FilmTest, ScreensShowItAndWaitWhileTheyAreHidden) {
  World world;
  SceneObject& wall = MakeObject("wall");
  auto& sprite = wall.Add<Sprite>();
  auto& screen = wall.Add<FilmScreen>();
  int ended = 0;
  screen.onEnd.Add([&] { ++ended; });
  screen.SetClip(FindFilm("short"));
  screen.Play();
  for (int i = 0; i < 30; ++i) world.Step();
  // Draws the sprite's picture and dresses it as a film picture, so that NumberIn checks what
  // reaches the screen and not just what was decoded.
  const auto number = [&] {
    const Pixels now = sprite.picture->Draw(1);
    return NumberIn(std::make_shared<FilmPicture>(FilmPicture{0, now.width, now.height, now.rgba}));
  };
  ASSERT_TRUE(sprite.picture);
  // 256 by 64 pixels at 100 pixels to a unit.
  EXPECT_EQ(sprite.Size(), Vec2(2.56f, 0.64f));
  EXPECT_EQ(number(), screen.Frame());
  const int frame = screen.Frame();
  wall.SetActive(false);
  for (int i = 0; i < 30; ++i) world.Step();
  EXPECT_EQ(screen.Frame(), frame);
  wall.SetActive(true);
  for (int i = 0; i < 10; ++i) world.Step();
  EXPECT_GT(number(), frame);
  // A second listener destroys the screen during its own event. The first must still have counted
  // once, and no object may be left alive.
  screen.onEnd.Add([&] { DestroyNow(wall); });
  for (int i = 0; i < 150; ++i) world.Step();
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(world.LiveObjects(), 0);
}

// ---- with a device, in real time

TEST_F(FilmTest, KeepsToItsSound) {
  // SDL's disk driver writes to a file what would be played. The variable matters only while the
  // device is opened, so it is set back at once and later devices are silent ones.
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", (folder_ / "heard").c_str(), 1);
  const bool opened = OpenSoundDevice();
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  if (!opened) GTEST_SKIP() << "SDL was built without its disk driver";
  // Sleeps for a real sixtieth each step, since the device takes its sound in real time. With
  // clockRate the player is told less time than has really passed.
  const auto live = [](FilmPlayer& player, double seconds, double clockRate = 1) {
    for (long i = std::lround(seconds * 60); i > 0; --i) {
      std::this_thread::sleep_for(std::chrono::duration<double>(1.0 / 60));
      player.Step(clockRate / 60);
      player.Picture();
    }
  };
  FilmPlayer player;
  player.SetClip(FindFilm("short"));
  player.Play();
  for (int i = 0; i < 100 && !player.IsReady(); ++i) live(player, 0.1);  // a busy machine takes its time
  ASSERT_TRUE(player.IsReady());
  player.SetFrame(0);
  double byClock = 0;  // where the clock alone would be
  // The clock runs at a quarter: each round adds 0.1 * 0.25 * 25 = 0.625 frames to byClock, while
  // the sound moves about 2.5. A film that follows its sound is 6 frames ahead after a few rounds;
  // one that follows the clock stops the loop at 20 and fails below.
  while (byClock < 20 && player.Frame() < byClock + 6) {
    live(player, 0.1, 0.25);
    byClock += 0.1 * 0.25 * player.Clip()->FramesPerSecond();
  }
  EXPECT_GE(player.Frame(), byClock + 6);
  player.Pause();
  live(player, 0.1);
  // Decoding may lag behind on a busy machine, so the picture gets time to catch up to within two
  // frames.
  for (int i = 0; i < 100 && std::abs(NumberIn(player.Picture()) - player.Frame()) > 2; ++i) live(player, 0.1);
  EXPECT_NEAR(NumberIn(player.Picture()), player.Frame(), 2);
  // The size after the pause divides the file: before it there must be sound somewhere, behind it
  // only zeros.
  const auto before = std::filesystem::file_size(folder_ / "heard");
  live(player, 0.1);
  std::ifstream file(folder_ / "heard", std::ios::binary);
  const std::string heard(std::istreambuf_iterator<char>(file), {});
  EXPECT_NE(heard.substr(0, before).find_first_not_of('\0'), std::string::npos);
  EXPECT_EQ(heard.substr(before).find_first_not_of('\0'), std::string::npos) << "a film that stands is silent";

  // Whatever it is doing, it can be sought, changed and destroyed.
  for (int i = 0; i < 40; ++i) {
    FilmPlayer hurried;
    hurried.SetClip(FindFilm(i % 2 ? "short" : "web"));
    hurried.Play();
    // 0 to 6 steps and a sleep of 0 to 4 milliseconds make each player go at another moment of its
    // work, and the seeks up to frame 45 keep it busy.
    for (int step = 0; step < i % 7; ++step) {
      hurried.Step(1.0 / 60);
      hurried.SetFrame(step * 9);
      hurried.Picture();
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(i % 5));
  }
  EXPECT_TRUE(errors_.empty());
}

}  // namespace
}  // namespace engine
