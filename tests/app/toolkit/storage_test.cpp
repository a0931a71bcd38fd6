/*
 * Checks what the storage classes leave on disk and what they read back, all inside a temporary
 * data folder. AppPreferences builds its names from app, section and key, AppStorage writes files
 * into a folder for the section, and FileStorage keeps typed values whose loads see the saves
 * started before them. One test kills a forked writer again and again to show that a reader finds
 * whole files. GameEvent is tested last, with listeners that come and go.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "await.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/scene/world.h"
#include "temporary_folder.h"
#include "toolkit/storage/app_preferences.h"
#include "toolkit/storage/app_storage.h"
#include "toolkit/storage/game_event.h"
#include "workshop/file_storage.h"

using namespace engine;
using namespace toolkit;
using namespace workshop;

namespace {

class StorageTest : public testing::Test {
 protected:
  StorageTest() {
    SetDataFolder(folder_.path);
    preferences::Open(folder_ / "preferences");
  }
  bool Said(const std::string& text) const {
    for (const auto& line : lines_)
      if (line.find(text) != std::string::npos) return true;
    return false;
  }

  const TemporaryFolder folder_;
  World world_;
  std::vector<std::string> lines_;
  // Declared after lines_, so it stops listening before they are gone.
  LogListener listener_{[this](LogLevel, const std::string& line) { lines_.push_back(line); }};
};

TEST_F(StorageTest, PreferencesAreNamedBySectionAndKey) {
  const auto name = Device().appName;
  // The device is shared by all tests, so the name is put back once the fixed keys are checked.
  // Blanks are dropped from it: "Two Words" becomes TwoWords.
  Device().appName = "Two Words";
  EXPECT_EQ(AppPreferences::GetKey(AppSection::Core, AppStorageKey::MusicVolume),
            "PexoVark-[TwoWords]-[Core]-[MusicVolume]-[]");

  AppPreferences::SetFloat(AppSection::Core, AppStorageKey::MusicVolume, 0.5f);
  EXPECT_EQ(preferences::Float("PexoVark-[TwoWords]-[Core]-[MusicVolume]-[]"), 0.5f);
  EXPECT_EQ(lines_.back(), "AppPreferences =[SetFloat]= Key: PexoVark-[TwoWords]-[Core]-[MusicVolume]-[] value: 0.5");
  Device().appName = name;

  AppPreferences::DisableLogs();
  lines_.clear();
  AppPreferences::AddString(AppSection::Parental, AppStorageKey::ImagesMd5, "a");
  AppPreferences::AddString(AppSection::Parental, AppStorageKey::ImagesMd5, "b");
  EXPECT_EQ(AppPreferences::GetString(AppSection::Parental, AppStorageKey::ImagesMd5, ""), "a,b,");
  EXPECT_EQ(AppPreferences::GetInt(AppSection::Core, AppStorageKey::ThematicMode, -1), -1);
  EXPECT_TRUE(lines_.empty());
}

TEST_F(StorageTest, TextsAndPicturesAreKeptBySection) {
  // Names become lower case on disk, so "DATA" finds what "Data" saved.
  AppStorage::SaveJSON(AppSection::Parental, "Data", "{}");
  EXPECT_TRUE(std::filesystem::exists(folder_ / "parental/data.json"));
  EXPECT_EQ(AppStorage::LoadJSON(AppSection::Parental, "DATA"), "{}");
  EXPECT_EQ(AppStorage::LoadJSON(AppSection::Parental, "other"), std::nullopt);
  EXPECT_TRUE(Said("NO such a file: " + folder_ / "parental/other.json"));

  const Pixels red{2, 1, {255, 0, 0, 255, 255, 0, 0, 255}};
  // The ending is added even to a name that has one: pic.png.png. The loaded picture keeps the
  // name as it was asked for.
  AppStorage::SaveTexture(AppSection::Parental, "Pic.png", PictureFromPixels("red", red));
  EXPECT_TRUE(std::filesystem::exists(folder_ / "parental/pic.png.png"));
  const auto loaded = AppStorage::LoadTexture(AppSection::Parental, "Pic.png");
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->Name(), "Pic.png");
  EXPECT_EQ(loaded->Draw(1).rgba, red.rgba);

  WriteData("parental/broken.png", "no picture at all");
  EXPECT_FALSE(AppStorage::LoadTexture(AppSection::Parental, "broken"));
  EXPECT_FALSE(AppStorage::LoadTexture(AppSection::Parental, "missing"));
}

TEST_F(StorageTest, NamesThatLeaveTheFolderAreRefused) {
  // Saving throws, while loading treats such a name like a missing file.
  for (const char* name : {"../core/data", "a/b", "..", ""}) {
    EXPECT_THROW(AppStorage::SaveJSON(AppSection::Parental, name, "{}"), std::invalid_argument) << name;
    EXPECT_EQ(AppStorage::LoadJSON(AppSection::Parental, name), std::nullopt) << name;
    EXPECT_THROW(FileStorage{name}, std::invalid_argument) << name;
  }
  FileStorage storage("values");
  storage.SaveAsync("../outside", 1);
  // Waiting for a load lets the save started before it finish, so the check for the file comes
  // late enough.
  Await(storage.LoadAsync<int>("../outside"));
  EXPECT_FALSE(std::filesystem::exists(folder_ / "outside"));
}

struct Progress {
  int stars = 0;
  std::vector<std::string> games;
  std::optional<float> best;
  // Lists each field with its name, for the storage to write and read.
  template <class Visitor>
  void Members(Visitor&& v) {
    v("stars", stars)("games", games)("best", best);
  }
};

TEST_F(StorageTest, ValuesAreFilesInBase64) {
  FileStorage storage("values");
  storage.SaveAsync("first", Progress{3, {"ants"}, 1.5f});  // not awaited: the load still sees it
  const auto loaded = Await(storage.LoadAsync<Progress>("first"));
  EXPECT_EQ(loaded.stars, 3);
  EXPECT_EQ(loaded.games, std::vector<std::string>{"ants"});
  EXPECT_EQ(loaded.best, 1.5f);

  Await(storage.LoadAsync<int>("none"));
  EXPECT_TRUE(Said("File " + storage.GetFullPath("none") + " does not exist."));

  storage.SaveAsync(std::string("hi"));
  storage.SaveAsync("flag", true);
  Await(storage.LoadAsync<bool>("flag"));
  // The file starts with the UTF-8 byte order mark. The literal is split because the d that
  // follows would otherwise count as a digit of the last hex escape.
  EXPECT_EQ(ReadWholeFile(storage.GetFullPath("flag")),
            "\xEF\xBB\xBF"
            "dHJ1ZQ==");

  ReplaceFile(storage.GetFullPath("flag"), "edited by hand");
  lines_.clear();
  EXPECT_FALSE(Await(storage.LoadAsync<bool>("flag")));
  EXPECT_FALSE(lines_.empty());
}

// Writes texts of one letter each, until it is killed. Says through a pipe when the first are there.
[[noreturn]] void WriteUntilKilled(int pipe) {
  close(1), close(2);  // thousands of lines
  FileStorage storage("values");
  for (int i = 0;; ++i) {
    // Sizes run from 20000 to 50000 in steps of 5000 and letters from a to z; i = 8 gives 25000
    // times the letter i. A cut text can show in its size, a mixed one in its letters.
    const std::string text(20000u + static_cast<unsigned>(i % 7) * 5000, static_cast<char>('a' + i % 26));
    AppStorage::SaveJSON(AppSection::Parental, "data", text);
    storage.SaveAsync("key", text);
    if (i == 0 && write(pipe, "", 1) != 1) _exit(1);
  }
}

TEST_F(StorageTest, AKillLeavesEveryFileWhole) {
  std::minstd_rand random(7);
  const auto expectWhole = [](const std::string& text) {
    EXPECT_TRUE(text.size() >= 20000 && text.size() % 5000 == 0) << text.size();
    EXPECT_EQ(text.find_first_not_of(text.front()), std::string::npos);
  };
  int found = 0;
  for (int round = 0; round < 30; ++round) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    if (child == 0) WriteUntilKilled(ends[1]);
    // Without this the read below would wait forever if the child died before writing.
    close(ends[1]);
    char begun;
    EXPECT_EQ(read(ends[0], &begun, 1), 1);
    close(ends[0]);
    // Kills at a random point of the writing, less than 10 ms after the signal.
    usleep(random() % 10000);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    lines_.clear();
    if (const auto text = ReadData("parental/data.json")) ++found, expectWhole(*text);
    FileStorage storage("values");
    if (Await(storage.IsExistsAsync("key"))) ++found, expectWhole(Await(storage.LoadAsync<std::string>("key")));
  }
  // Each round must find data.json, which the child saved before its signal; the key's file may
  // still be missing. So at least 30 of at most 60.
  EXPECT_GE(found, 30);
}

TEST_F(StorageTest, SavingNothingDeletesTheFile) {
  FileStorage storage("values");
  using Maybe = std::optional<int>;
  storage.SaveAsync("key", Maybe(5));
  EXPECT_EQ(Await(storage.LoadAsync<Maybe>("key")), 5);
  EXPECT_TRUE(Await(storage.IsExistsAsync("key")));
  storage.SaveAsync("key", Maybe());
  EXPECT_EQ(Await(storage.LoadAsync<Maybe>("key")), std::nullopt);
  EXPECT_FALSE(Await(storage.IsExistsAsync("key")));
  storage.SaveAsync("key", Maybe());  // without a file it is a value like others
  EXPECT_EQ(Await(storage.LoadAsync<Maybe>("key")), std::nullopt);
  EXPECT_TRUE(Await(storage.IsExistsAsync("key")));
}

TEST(GameEvent, AnswersFromTheLastListenerToTheFirst) {
  World world;
  const auto event = std::make_shared<GameEvent>();
  event->Invoke();
  std::string answers;
  std::vector<Ref<GameEventListener>> listeners;
  for (const char* name : {"A", "B", "C"}) {
    auto& object = MakeObject(name);
    // Switched off while the fields are filled; switching on makes the listener join its event.
    object.SetActive(false);
    auto& listener = object.Add<GameEventListener>();
    listener._event = event;
    listener._response.Add([&answers, name] { answers += name; });
    object.SetActive(true);
    listeners.push_back(listener);
  }
  // Adding a listener twice must not make it answer twice.
  event->AddListener(listeners[0]);  // a second time
  event->Invoke();
  EXPECT_EQ(answers, "CBA");

  answers.clear();
  listeners[2]->_response.Add([&] {  // takes itself and another one out while the event is on its way
    listeners[2]->Object().SetActive(false);
    listeners[1]->Object().SetActive(false);
  });
  // First C answers and switches off itself and B, then A answers; the second call reaches only A.
  // Together CAA.
  event->Invoke();
  event->Invoke();
  EXPECT_EQ(answers, "CAA");
}

}  // namespace
