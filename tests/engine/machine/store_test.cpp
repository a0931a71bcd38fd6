/*
 * These tests run preferences and data files against real temporary folders, and count what
 * reaches the error log. Preferences are one shared store behind free functions, so each test
 * first calls Open to point it at its own file. SetInt, SetFloat and SetText change the store,
 * Flush writes it out, and a second Open shows what a new start of the app would read back. The
 * later tests cover the data folder: which paths it accepts, who may hold it, and the checksum.
 */
#include "engine/machine/store.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <random>

#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "temporary_folder.h"

using namespace engine;

namespace {

// Gathers the error lines logged while it lives. The listener holds this object's address, so an
// instance must stay where it was made; lines is declared first so that it exists before the
// listener and outlives it.
struct Errors {
  std::vector<std::string> lines;
  LogListener listener{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) lines.push_back(line);
  }};
};

void Overwrite(const std::string& path, const std::string& text) { std::ofstream(path, std::ios::binary) << text; }

TEST(Preferences, KeepValuesByKeyAndKind) {
  TemporaryFolder folder;
  // Nothing here creates "deep", so Flush has to make the missing folder itself.
  preferences::Open(folder / "deep/preferences.json");
  preferences::SetInt("zero", 0);
  preferences::SetFloat("whole", 1.0f);
  // A third has no exact decimal form, and the later check is for equality, so the text in the
  // file must carry enough digits to give back the same float.
  preferences::SetFloat("third", 1.0f / 3);
  preferences::SetText("words", "Füße \"und\"\n日本");
  preferences::SetInt("gone", 3);
  preferences::Delete("gone");
  ASSERT_TRUE(preferences::Flush());

  preferences::Open(folder / "deep/preferences.json");
  EXPECT_TRUE(preferences::Has("zero"));
  EXPECT_EQ(preferences::Int("zero", 7), 0);
  EXPECT_EQ(preferences::Float("whole", 7), 1.0f);
  EXPECT_EQ(preferences::Float("third", 7), 1.0f / 3);
  EXPECT_EQ(preferences::Text("words"), "Füße \"und\"\n日本");
  EXPECT_FALSE(preferences::Has("gone"));
  EXPECT_FALSE(preferences::Has("Zero"));
  EXPECT_EQ(preferences::Int("whole", 7), 7) << "another kind counts as absent";
  EXPECT_EQ(preferences::Text("zero", "none"), "none");

  preferences::DeleteAll();
  preferences::Flush();
  preferences::Open(folder / "deep/preferences.json");
  EXPECT_FALSE(preferences::Has("words"));
}

TEST(Preferences, AreWrittenOnlyAfterAChange) {
  TemporaryFolder folder;
  const std::string path = folder / "preferences.json";
  preferences::Open(path);
  preferences::SetInt("a", 1);
  preferences::Flush();
  // The removed file is the detector: had either call below counted as a change, Flush would
  // create it again. Setting an equal value and deleting an absent key do not count, and Flush
  // with nothing to do still returns true.
  std::filesystem::remove(path);
  preferences::SetInt("a", 1);
  preferences::Delete("b");
  EXPECT_TRUE(preferences::Flush());
  EXPECT_FALSE(std::filesystem::exists(path));

  Errors errors;
  preferences::SetFloat("volume", std::nanf(""));
  EXPECT_FALSE(preferences::Has("volume"));
  EXPECT_EQ(errors.lines.size(), 1u);
}

TEST(Preferences, ADamagedFileCostsOneChangeAtMost) {
  TemporaryFolder folder;
  const std::string path = folder / "preferences.json";
  preferences::Open(path);
  // Each Flush keeps the state before it beside the new one: after three rounds the file holds 3
  // and ".earlier" holds 2, the value the damaged cases fall back to.
  for (int i = 1; i <= 3; ++i) {
    preferences::SetInt("episode", i);
    preferences::Flush();
  }
  const std::string whole = *ReadWholeFile(path);
  const std::string cut = whole.substr(0, whole.size() / 2);
  // Broken JSON, no content at all, and valid JSON that is not an object all count as damage.
  for (const std::string& damaged : {cut, std::string(), std::string("[1]")}) {
    SCOPED_TRACE(damaged);
    Overwrite(path, damaged);
    Errors errors;
    preferences::Open(path);
    EXPECT_EQ(errors.lines.size(), 1u);
    EXPECT_EQ(preferences::Int("episode"), 2);
    EXPECT_EQ(ReadWholeFile(path + ".damaged"), damaged);
    preferences::Open(path);  // killed before the first frame ended
    EXPECT_EQ(preferences::Int("episode"), 2);
  }
  // With both copies broken the store starts empty, and that is still reported by one error, not
  // two.
  Overwrite(path, cut);
  Overwrite(path + ".earlier", cut);
  Errors errors;
  preferences::Open(path);
  EXPECT_FALSE(preferences::Has("episode"));
  EXPECT_EQ(errors.lines.size(), 1u);
}

// A later version of the app may have left it, when an update was taken back.
TEST(Preferences, AnOddValueCostsNothingElse) {
  TemporaryFolder folder;
  const std::string path = folder / "preferences.json";
  // 3000000000 is above 2147483647, the largest 32-bit int, and 1e200 is above the float range of
  // about 3.4e38. Such entries are passed over one by one, without an error, and count as absent.
  Overwrite(path, R"({"flag": true, "nothing": null, "large": 3000000000, "huge": 1e200, "list": [3], "episode": 3})");
  Errors errors;
  preferences::Open(path);
  EXPECT_EQ(preferences::Int("episode"), 3);
  for (const char* odd : {"flag", "nothing", "large", "huge", "list"}) EXPECT_FALSE(preferences::Has(odd)) << odd;
  EXPECT_TRUE(errors.lines.empty());
}

TEST(Preferences, AFullDiskIsSaidOnceAndTriedAgain) {
  TemporaryFolder folder;
  Overwrite(folder / "blocked", "a file where a folder should be");
  preferences::Open(folder / "blocked/preferences.json");
  preferences::SetInt("a", 1);
  Errors errors;
  for (int frame = 0; frame < 100; ++frame) EXPECT_FALSE(preferences::Flush());
  EXPECT_EQ(errors.lines.size(), 1u);
  std::filesystem::remove(folder / "blocked");
  bool isWritten = false;
  // Flush need not try the disk on each call, so success may come some calls after the obstacle is
  // gone.
  for (int frame = 0; frame < 600 && !isWritten; ++frame) isWritten = preferences::Flush();
  EXPECT_TRUE(isWritten);
}

// The child plays frames, setting several values in each, and says through a pipe which frame has ended.
[[noreturn]] void PlayUntilKilled(const std::string& path, int pipe) {
  preferences::Open(path);
  for (int frame = preferences::Int("frame") + 1;; ++frame) {
    preferences::SetInt("frame", frame);
    for (int i = 0; i < 30; ++i) preferences::SetText("value " + std::to_string(i), std::to_string(frame));
    preferences::Flush();
    // The number goes out only after Flush has returned, so whatever the parent reads stands for a
    // finished write. _exit leaves without running the test program's own cleanup in the forked
    // child.
    if (write(pipe, &frame, sizeof frame) != sizeof frame) _exit(1);
  }
}

TEST(Preferences, HoldEveryFinishedFrameAfterAKill) {
  TemporaryFolder folder;
  const std::string path = folder / "preferences.json";
  std::minstd_rand random(7);
  int finished = 0;
  for (int kill = 0; kill < 50; ++kill) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    if (child == 0) PlayUntilKilled(path, ends[1]);
    // While the parent held this end open, the draining loop below would never see the end of the
    // pipe and would block.
    close(ends[1]);
    int frame = 0;
    // Waits for one finished frame before the kill. The child goes on from the stored number, so
    // finished grows by at least one in each round.
    ASSERT_EQ(read(ends[0], &frame, sizeof frame), static_cast<ssize_t>(sizeof frame));
    usleep(random() % 6000);
    ::kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    do finished = std::max(finished, frame);
    while (read(ends[0], &frame, sizeof frame) == static_cast<ssize_t>(sizeof frame));
    close(ends[0]);

    Errors errors;
    preferences::Open(path);
    ASSERT_EQ(errors.lines, std::vector<std::string>());
    const int stored = preferences::Int("frame");
    ASSERT_GE(stored, finished);
    // The kill may fall between Flush and the write to the pipe: with 12 as the last number read,
    // the file may hold 12 or 13.
    ASSERT_LE(stored, finished + 1);
    // All thirty values must carry the stored frame's number; a mixture would mean a half-written
    // frame.
    for (int i = 0; i < 30; ++i) ASSERT_EQ(preferences::Text("value " + std::to_string(i)), std::to_string(stored));
  }
  EXPECT_GT(finished, 50);
}

TEST(Files, StayInTheDataFolder) {
  TemporaryFolder folder;
  SetDataFolder(folder / "data/");
  // The length is given because a plain C string would end at the zero byte.
  ASSERT_TRUE(WriteData("shelf/icon.png", std::string("a\0b", 3)));
  EXPECT_EQ(ReadData("shelf/icon.png"), std::string("a\0b", 3));
  EXPECT_EQ(ReadData(folder / "data/shelf/icon.png"), std::string("a\0b", 3)) << "by its full path";
  ASSERT_TRUE(WriteData("shelf/icon.png", ""));
  EXPECT_EQ(ReadData("shelf/icon.png"), "");
  EXPECT_EQ(ListData("shelf"), std::vector<std::string>{"icon.png"}) << "nothing else is left behind";
  EXPECT_EQ(ReadData("shelf"), std::nullopt);

  Overwrite(folder / "secret", "s");
  // Refusal goes by the form of the path, not only by where it leads: "shelf//icon.png" stays
  // inside the folder and is refused as well. The three calls below log one error each.
  for (const char* path : {"../secret", "shelf/../../secret", "/etc/passwd", "shelf//icon.png", "a\\b", "c:x", "shelf/",
                           "./shelf", "a\nb"}) {
    SCOPED_TRACE(path);
    Errors errors;
    EXPECT_EQ(ReadData(path), std::nullopt);
    EXPECT_FALSE(WriteData(path, "x"));
    EXPECT_FALSE(DeleteData(path));
    EXPECT_EQ(errors.lines.size(), 3u);
  }
  EXPECT_TRUE(std::filesystem::exists(folder / "secret"));

  EXPECT_TRUE(DeleteData("shelf"));
  EXPECT_TRUE(DeleteData("shelf")) << "already gone";
  EXPECT_FALSE(HasData("shelf/icon.png"));
}

TEST(Files, TheDataFolderBelongsToOneCopyOfTheApp) {
  TemporaryFolder folder;
  SetDataFolder(folder / "data/");
  EXPECT_TRUE(HoldDataFolder());
  // The second call comes from the same process and must fail too.
  EXPECT_FALSE(HoldDataFolder());
}

TEST(Files, Checksums) { EXPECT_EQ(Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"); }

}  // namespace
