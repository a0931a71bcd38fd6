/*
 * Builds zip archives in memory, writes them to a temporary folder and checks the packs that are
 * opened from them. Zip makes the bytes, the fixture's Open puts them into a file and hands it to
 * OpenPack, and the tests then read, mount or cache the result. An archive is either taken whole
 * or refused with an empty reference and a single error line, which the fixture's listener
 * collects. Data and content folders are set to subfolders of the temporary one before each test,
 * so that mounted packs and the cache have files of their own to work with.
 */
#include "engine/machine/packs.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <fstream>
#include <thread>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "temporary_folder.h"

using namespace engine;

namespace {

using FileList = std::vector<std::pair<std::string, std::string>>;

std::string Zip(const FileList& files) {
  zip_error_t error;
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
  // zip_close gives up the archive's hold on the buffer. This second one keeps it alive, so that
  // the finished bytes can be read back; zip_source_free lets it go.
  zip_source_keep(target);
  zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
  for (const auto& [name, bytes] : files) {
    if (name.ends_with('/')) {
      zip_dir_add(archive, name.c_str(), 0);
      continue;
    }
    const auto place =
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
    // Films are stored as they are, while other files keep libzip's default compression, so that
    // tests can have both kinds in one archive.
    if (name.ends_with(".mp4")) zip_set_file_compression(archive, place, ZIP_CM_STORE, 0);
  }
  // Only now are the files' bytes read, through the pointers given above, so the list has to live
  // until here.
  zip_close(archive);
  zip_source_open(target);
  zip_source_seek(target, 0, SEEK_END);
  std::string packed(zip_source_tell(target), '\0');
  zip_source_seek(target, 0, SEEK_SET);
  zip_source_read(target, packed.data(), packed.size());
  zip_source_close(target);
  zip_source_free(target);
  return packed;
}

// A zip names each file twice, before its data and in the directory at the end, so all places are
// replaced. In an archive both names need the same length, or the offsets after them would be
// wrong. The search goes on behind the inserted text and so can't find it again.
std::string Replace(std::string text, const std::string& from, const std::string& to) {
  for (auto at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
  return text;
}

class Packs : public testing::Test {
 protected:
  TemporaryFolder folder;
  std::vector<std::string> errors;
  LogListener listener{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  }};

  void SetUp() override {
    SetDataFolder(folder / "data");
    SetContentFolder(folder / "content");
  }
  // The same file is replaced each time. A test may still hold a pack from the call before, which
  // must go on giving its own bytes.
  PackRef Open(const std::string& bytes) {
    ReplaceFile(folder / "a.zip", bytes);
    return OpenPack("a", folder / "a.zip");
  }
};

TEST_F(Packs, AreReadByNameAndKeepWorkingWhenTheFileGoes) {
  const auto pack = Open(Zip({{"episodes/", ""},
                              {"episodes/ants/game2/scene.json", "{}"},
                              {"episodes/ants/game2/voices/intro.ogg", std::string(100'000, 'v')},
                              {"empty", ""}}));
  ASSERT_TRUE(pack);
  std::filesystem::remove(folder / "a.zip");
  // The folder's entry isn't counted, the empty file is. Reading tells them apart too: "" for the
  // empty file, no value for a folder.
  EXPECT_EQ(pack->Files().size(), 3u);
  EXPECT_EQ(pack->Read("empty"), "");
  EXPECT_EQ(pack->Read("episodes"), std::nullopt);
  // A file is found by its bare name, without folder or ending; if the ending asked for doesn't
  // fit, the answer is an empty text.
  EXPECT_EQ(pack->Find("intro"), "episodes/ants/game2/voices/intro.ogg");
  EXPECT_EQ(pack->Find("intro", ".png"), "");
  EXPECT_EQ(pack->Scenes(), std::vector<std::string>{"episodes/ants/game2/scene"});
  std::vector<std::thread> readers;
  // Four threads read the same entry of one pack at once, so the pack may not share a reading
  // position between them.
  for (int i = 0; i < 4; ++i)
    readers.emplace_back([&] {
      for (int n = 0; n < 20; ++n) EXPECT_EQ(pack->Read(pack->Find("intro")), std::string(100'000, 'v'));
    });
  for (auto& reader : readers) reader.join();
  EXPECT_TRUE(errors.empty());
}

TEST_F(Packs, GiveFilmsPieceByPiece) {
  std::string up, down;
  // The pattern moves on by one every 256 bytes: byte 0 is 0, but byte 256 is 1. A piece read 256
  // bytes too far therefore looks wrong. "down" has every bit turned round, so mixing up the two
  // films shows in each byte.
  for (unsigned i = 0; i < 300'000; ++i) up += static_cast<char>(i + i / 256), down += static_cast<char>(~up.back());
  const auto pack = Open(Zip({{"up.mp4", up}, {"down.mp4", down}, {"compressed", up}}));
  ASSERT_TRUE(pack);
  const std::pair<BytesRef, std::string> files[] = {
      {pack->Open("up.mp4"), up}, {pack->Open("down.mp4"), down}, {pack->Open("compressed"), up}, {InMemory(up), up}};
  EXPECT_FALSE(pack->Open("none"));
  // Goes back and forth and reads all the files at each place, so a position remembered from the
  // last read would show. From 299,950 only 50 bytes are left, and from 300,000 none.
  for (const std::size_t from : {0, 100, 299'950, 7, 150'000, 150'100, 300'000})
    for (const auto& [file, all] : files) {
      std::string piece(100, '\0');
      piece.resize(file->Read(from, piece.data(), piece.size()));
      EXPECT_EQ(piece, all.substr(from, 100)) << from;
    }
}

TEST_F(Packs, OpenWholeOrNotAtAll) {
  std::string noise;  // does not compress, so that its bytes lie in the archive as they are
  // The low bits of such a generator repeat after a few numbers, so higher ones are taken.
  for (unsigned i = 0, n = 1; i < 5000; ++i) noise += static_cast<char>((n = n * 1103515245 + 12345) >> 16);
  const std::string good = Zip({{"one.bin", noise}, {"two.txt", "2"}});
  ASSERT_TRUE(Open(good));
  std::string flipped = good;
  // The noise makes up nearly the whole archive, so the middle lies in its data. The structure
  // stays intact and only the checksum can tell.
  flipped[good.size() / 2] ^= 1;

  // Losing 30 bytes takes away the end record by which a zip is opened. "two.txt" and "one.bin"
  // are equally long, so that archive is sound but for its double name. In "leads out" a good file
  // comes first and must not be kept.
  const std::pair<const char*, std::string> cases[] = {
      {"cut off", good.substr(0, good.size() - 30)},
      {"cut in half", good.substr(0, good.size() / 2)},
      {"one bit wrong", flipped},
      {"no archive", "<html>Not found</html>"},
      {"nothing", ""},
      {"twice the same name", Replace(good, "two.txt", "one.bin")},
      {"leads out", Zip({{"good", "1"}, {"../x", "2"}})},
      {"leads out in the middle", Zip({{"a/../../x", "2"}})},
      {"from the root", Zip({{"/abs.txt", "2"}})},
      {"backslash", Zip({{"a\\b", "2"}})},
      {"drive", Zip({{"c:b", "2"}})},
      {"empty part", Zip({{"a//b", "2"}})},
      {"dot", Zip({{"./b", "2"}})},
  };
  for (const auto& [what, bytes] : cases) {
    SCOPED_TRACE(what);
    errors.clear();
    EXPECT_FALSE(Open(bytes));
    EXPECT_EQ(errors.size(), 1u);
  }
  errors.clear();
  EXPECT_FALSE(OpenPack("none", folder / "not there"));
  EXPECT_EQ(errors.size(), 1u);
}

TEST_F(Packs, MountedPacksLieOverTheContentFolder) {
  ReplaceFile(folder / "content/voices/a.ogg", "built in");
  ReplaceFile(folder / "secret", "s");
  const auto first = Open(Zip({{"voices/a.ogg", "first"}, {"voices/b.ogg", "b"}}));
  const auto second = Open(Zip({{"voices/a.ogg", "second"}}));
  MountPack(first);
  MountPack(second);
  // The pack mounted last is asked first, and what it doesn't have comes from the one below.
  EXPECT_EQ(ReadContent("voices/a.ogg"), "second");
  EXPECT_EQ(ReadContent("voices/b.ogg"), "b");
  MountPack(first);
  EXPECT_EQ(ReadContent("voices/a.ogg"), "first") << "mounted again, it is the newest";
  UnmountPack(first);
  UnmountPack(second);
  EXPECT_EQ(ReadContent("voices/a.ogg"), "built in");
  EXPECT_FALSE(HasContent("voices/b.ogg"));
  // The file exists beside the content folder, yet a path that leads out of it gives nothing.
  EXPECT_EQ(ReadContent("../secret"), std::nullopt);
}

TEST_F(Packs, AreCachedByNameAndVersion) {
  UsePackCache("old");
  ASSERT_TRUE(WriteData(PackCacheFile("game1"), Zip({{"a", "1"}})));
  UsePackCache("episodes");
  EXPECT_TRUE(IsPackCacheReady());
  ASSERT_TRUE(WriteData(PackCacheFile("game1", "2"), Zip({{"a", "2"}})));
  // Whether a pack is cached depends on the file alone. That this one can't be opened comes out
  // only in Take.
  ASSERT_TRUE(WriteData(PackCacheFile("game2"), "rubbish"));
  ASSERT_TRUE(WriteData("episodes/game1/notes.json", "{}"));
  EXPECT_TRUE(IsPackCached("game1"));
  EXPECT_TRUE(IsPackCached("game1", "2"));
  EXPECT_FALSE(IsPackCached("game1", "3"));
  // The older cache does hold such a file, but a name may not lead there.
  EXPECT_FALSE(IsPackCached("../old/game1"));

  PackOpening good("game1", PackCacheFile("game1", "2")), bad("game2", PackCacheFile("game2"));
  while (!good.IsDone() || !bad.IsDone()) std::this_thread::yield();
  // The bad pack has failed by now, but its error is logged only when the result is taken.
  EXPECT_TRUE(errors.empty());
  const auto pack = good.Take();
  ASSERT_TRUE(pack);
  EXPECT_EQ(pack->Read("a"), "2");
  EXPECT_FALSE(bad.Take());
  EXPECT_EQ(errors.size(), 1u);

  // Clears every version of that name and leaves other names alone.
  ClearCachedPack("game1");
  EXPECT_FALSE(IsPackCached("game1"));
  EXPECT_FALSE(IsPackCached("game1", "2"));
  EXPECT_TRUE(IsPackCached("game2"));
  ClearPackCache();
  EXPECT_FALSE(IsPackCached("game2"));
  EXPECT_TRUE(HasData("episodes/game1/notes.json")) << "only packs go";
}

}  // namespace
