// Runs the content build on a small project of its own.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zip.h>

#include <chrono>
#include <map>
#include <thread>

#include "content/names.h"
#include "content/recording.h"
#include "content/work.h"
#include "engine/base/json.h"

using namespace content;
using engine::Json;

namespace {

const fs::path kGame = "src/episodes/sea/game2", kFilm = "src/episodes/sea/films/video-part-1.json";
const fs::path kProgram = fs::read_symlink("/proc/self/exe").replace_filename("content");  // built beside the tests

// Each test builds a small project in a temporary folder named after the process, so that test
// programs running at once do not meet. The content program runs there as a child process, and the
// tests judge it by its exit code, its output and the files below build.
class ContentTest : public testing::Test {
 protected:
  ContentTest() : project_(fs::temp_directory_path() / ("content-test-" + std::to_string(getpid()))) {
    fs::remove_all(project_);
    Write(kGame / "scene.json", "{}");
    Write(kGame / "pictures/boat.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'/>");
    Write(kGame / "voices.en.json", R"({"lines": {"intro": "Hello there.", "thanks": "Thank you."}})");
    Write(kGame / "voices.de.json", R"({"lines": {"intro": "Hallo.", "thanks": "Danke."}})");
    Write("content/voices/speakers.json",
          R"({"narrator": {"festival": {"halftones": 0, "size": 0.45, "pace": 1, "liveliness": 1},
                           "espeak": {"variant": "f2", "pitch": 50, "wordsAMinute": 150}}})");
    // French shares the english localization and has none of its own. The test of mistakes rests
    // on that: a file of French voices has to be refused.
    Write("content/settings/available-localizations.json",
          R"({"LocalizationsList": [{"LanguageCode": "en", "LocalizationID": "english"},
                                    {"LanguageCode": "de", "LocalizationID": "german"},
                                    {"LanguageCode": "fr", "LocalizationID": "english"}]})");
    Write("content/sounds/instruments.json", R"({"bell": {"tones": [[1, 1, 1]]}})");
    Write("content/sounds/ding.json", R"({"layers": [{"instrument": "bell", "notes": "C5 E5"}]})");
    Write("content/sounds/loop.json", R"({"loop": true, "layers": [{"instrument": "bell", "notes": "C5 E5:1.5"}]})");
  }
  ~ContentTest() override { fs::remove_all(project_); }

  void Write(const fs::path& file, const std::string& text) {
    fs::create_directories((project_ / file).parent_path());
    WriteFile(project_ / file, text);
  }

  // The length is passed as text and not as a number, so that 0.1 and 0.10 can be told apart in
  // the file. The film names a background, so that picture is written along with it.
  void WriteFilm(const std::string& seconds) {
    Write(kFilm, R"({"background": "pictures/sky", "cast": [], "steps": [{"pause": )" + seconds + "}]}");
    Write("content/pictures/sky.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'/>");
    Write("content/figures/heroes.json", "{}");
  }

  pid_t Start() {
    const pid_t id = fork();
    if (id == 0) {
      // The folder is changed first, so that output.txt lands in the project; the error stream
      // then joins it. Code 9 marks a child that could not start, apart from the 0 and 1 that the
      // tests expect. _exit leaves at once, without running the clean-up inherited from the test
      // program.
      if (chdir(project_.c_str()) != 0 || !freopen("output.txt", "w", stdout) || dup2(1, 2) < 0) _exit(9);
      execl(kProgram.c_str(), kProgram.c_str(), nullptr);
      _exit(9);
    }
    return id;
  }

  int Run() {
    int status = 0;
    waitpid(Start(), &status, 0);
    // A child ended by a signal has no exit code; -1 stands for that and matches no expected
    // result.
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

  std::string Output() { return ReadFile(project_ / "output.txt"); }

  // All that was made, and when.
  std::map<std::string, fs::file_time_type> Made() {
    std::map<std::string, fs::file_time_type> made;
    for (const char* folder : {"content", "spoken", "server"})
      for (const fs::path& file : FilesBelow(project_ / "build" / folder))
        made[file.lexically_relative(project_ / "build")] = fs::last_write_time(file);
    return made;
  }

  std::vector<std::string> NamesIn(const std::string& pack) {
    std::vector<std::string> names;
    zip_t* zip = zip_open((project_ / "build" / pack).c_str(), ZIP_RDONLY, nullptr);
    // A pack that cannot be opened gives an empty list, so a missing one shows up as a failed
    // comparison.
    for (zip_int64_t i = 0; zip && i < zip_get_num_entries(zip, 0); ++i) names.push_back(zip_get_name(zip, i, 0));
    if (zip) zip_discard(zip);
    return names;
  }

  const fs::path project_;
};

TEST_F(ContentTest, MakesOnlyWhatChanged) {
  ASSERT_EQ(Run(), 0) << Output();
  const auto first = Made();
  const std::string clip = "content/episodes/sea/game2/voices/";
  for (const std::string& name : {clip + "intro.ogg", clip + "thanks.ogg", std::string("content/sounds/ding.ogg")}) {
    ASSERT_TRUE(first.contains(name)) << name;
    EXPECT_GT(ReadRecording(project_ / "build" / name).Seconds(), 0.3) << name;
  }
  EXPECT_TRUE(first.contains("content/licences/fonts-noto-core.txt"));
  EXPECT_EQ(ReadRecording(project_ / "build/content/sounds/loop.ogg").samples.size(), 12000u);  // to the sample

  // Nothing has changed, so the second run must leave each file with its old time; the comparison
  // covers names and times together.
  ASSERT_EQ(Run(), 0);
  EXPECT_EQ(Made(), first);

  // One line stays, one goes and one is new. The clip of the lost line has to vanish, and the kept
  // one must not be made again although the file that both came from has changed.
  Write(kGame / "voices.en.json", R"({"lines": {"intro": "Hello there.", "bye": "Bye."}})");
  ASSERT_EQ(Run(), 0) << Output();
  auto then = Made();
  EXPECT_FALSE(then.contains(clip + "thanks.ogg"));
  EXPECT_TRUE(then.contains(clip + "bye.ogg"));
  EXPECT_EQ(then[clip + "intro.ogg"], first.at(clip + "intro.ogg"));
}

TEST_F(ContentTest, ARecordingTakesTheSynthesizersPlace) {
  const fs::path recording = project_ / kGame / "voices/de/intro.ogg";
  const fs::path clips = "build/spoken/german/episodes/sea/game2/voices";
  fs::create_directories(recording.parent_path());
  // 1600 samples at 16000 a second are 0.1 s. Synthesized clips are longer than 0.3 s, so the
  // length checked at the end shows that the synthesizer has taken over again.
  WriteOgg({16000, 1, std::vector<float>(1600, 0.1f)}, recording);
  ASSERT_EQ(Run(), 0) << Output();
  EXPECT_EQ(ReadFile(project_ / clips / "intro.ogg"), ReadFile(recording));
  EXPECT_GT(ReadRecording(project_ / clips / "thanks.ogg").Seconds(), 0.3);

  fs::remove(recording);
  ASSERT_EQ(Run(), 0) << Output();
  EXPECT_GT(ReadRecording(project_ / clips / "intro.ogg").Seconds(), 0.3);
}

TEST_F(ContentTest, PacksHaveTheNamesThatTheAppAsksFor) {
  ASSERT_EQ(Run(), 0) << Output();
  const std::string server = kServerFolder, folder = "episodes/sea/game2/";
  EXPECT_EQ(NamesIn(server + "sea/sea_game2_german.audio"),
            (std::vector<std::string>{folder + "voices/intro.ogg", folder + "voices/thanks.ogg"}));
  // The scene pack carries the English voices itself, while the German ones are found in their
  // audio pack alone.
  EXPECT_EQ(NamesIn(server + "sea/sea_2.scene"),
            (std::vector<std::string>{folder + "pictures/boat.svg", folder + "scene.json", folder + "voices/intro.ogg",
                                      folder + "voices/thanks.ogg"}));

  const auto episode = [&] { return Json::ReadFile(project_ / "build" / server / "checksum.json").Items().at(0); };
  const Json before = episode();
  EXPECT_EQ(before["id"].Text(), "sea");
  EXPECT_EQ(before["scenes"].Items().at(0)["name"].Text(), "sea_2");
  EXPECT_EQ(before["game_audios"].Items().at(1)["name"].Text(), "sea_game2_german");
  // Nobody speaks French yet: the app asks for a pack all the same, and finds its own lines when that one has none.
  EXPECT_EQ(before["game_audios"].Items().at(0)["name"].Text(), "sea_game2_english");
  EXPECT_EQ(NamesIn(server + "sea/sea_game2_english.audio"), std::vector<std::string>{folder + "voices/none"});
  Write(kGame / "voices.de.json", R"({"lines": {"intro": "Guten Tag."}})");
  ASSERT_EQ(Run(), 0) << Output();
  // The German lines are no part of the scene pack, so its entry must stay the same while that of
  // the audio pack changes.
  EXPECT_EQ(episode()["scenes"], before["scenes"]);
  EXPECT_NE(episode()["game_audios"], before["game_audios"]);
}

TEST_F(ContentTest, FamiliesKeepAFilmUntilItLooksOtherwise) {
  const auto list = [&] { return ReadFile(project_ / "build" / kServerFolder / "checksum.json"); };
  WriteFilm("0.1");
  ASSERT_EQ(Run(), 0) << Output();
  const std::string before = list();
  EXPECT_NE(before.find("sea_1_1080p"), std::string::npos) << before;
  WriteFilm("0.10");
  ASSERT_EQ(Run(), 0) << Output();
  EXPECT_EQ(list(), before) << "it was only written otherwise";
  WriteFilm("0.5");
  ASSERT_EQ(Run(), 0) << Output();
  EXPECT_NE(list(), before);
}

TEST_F(ContentTest, AMistakeIsToldWithItsFileAndStopsNothingElse) {
  WriteFilm("0.1");
  // Each file in turn is cut short and then restored, so that one mistake is tested at a time. In
  // the first round nothing has been built before, so loop.ogg must come from the very run that
  // failed.
  for (const fs::path& file :
       {kGame / "scene.json", kGame / "voices.en.json", fs::path("content/sounds/ding.json"), kFilm}) {
    const std::string right = ReadFile(project_ / file);
    Write(file, "{\"half\": ");
    EXPECT_EQ(Run(), 1) << file;
    EXPECT_NE(Output().find(file.filename()), std::string::npos) << Output();
    EXPECT_TRUE(Made().contains("content/sounds/loop.ogg"));
    Write(file, right);
    EXPECT_EQ(Run(), 0) << Output();
  }
  Write(kGame / "voices.fr.json", R"({"lines": {"intro": "Bonjour."}})");  // the app would never ask for these
  EXPECT_EQ(Run(), 1);
  EXPECT_NE(Output().find("LocalizationID"), std::string::npos) << Output();
}

TEST_F(ContentTest, AKilledRunLeavesNoHalfFiles) {
  std::string notes;
  // Each sound gets 30 notes of 10 beats, far more than those of the fixture, so that there is
  // work to interrupt.
  for (int i = 0; i < 30; ++i) notes += "C5:10 ";
  for (int i = 0; i < 12; ++i)
    Write("content/sounds/long" + std::to_string(i) + ".json",
          R"({"layers": [{"instrument": "bell", "notes": ")" + notes + "\"}]}");
  // After a kill some sounds may be missing, but one that is there must be whole, which means
  // longer than 29 s. The count matters after the last, full run alone.
  const auto checkAll = [&] {
    int count = 0;
    for (const fs::path& file : FilesBelow(project_ / "build/content/sounds"))
      if (file.stem().string().starts_with("long")) {
        ++count;
        EXPECT_GT(ReadRecording(file).Seconds(), 29) << file;
      }
    return count;
  };
  for (int milliseconds : {30, 100, 200}) {
    const pid_t run = Start();
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
    // SIGKILL cannot be caught, so the program gets no chance to tidy up. Waiting for it makes
    // sure that it is gone before the files are read.
    kill(run, SIGKILL);
    waitpid(run, nullptr, 0);
    checkAll();
  }
  // What three broken runs left behind must not hinder the next one, which has to complete all
  // twelve.
  ASSERT_EQ(Run(), 0) << Output();
  EXPECT_EQ(checkAll(), 12);
}

}  // namespace
