/*
 * Tests the check at the start of the app that compares the server's list of bundle hashes with
 * the list kept from the last start, and deletes downloads whose entry is new, changed or gone.
 * Check plays one such start with all bundles on the device, and Gone then tells which are
 * missing. The kept list, checksum.json in the data folder, is the memory between starts, so a
 * test writes it beforehand or calls Check several times.
 */
#include "content_server.h"
#include "delivery/episode_bundle_cache_checker.h"
#include "engine/machine/packs.h"

using namespace engine;
using namespace delivery;
using Names = std::vector<std::string>;

namespace {

class CacheChecker : public DeliveryTest {
 protected:
  // Gone reports in this order, so the expected lists of the tests have to follow it too.
  const Names all = {"ants_1-scene",      "ants_game1_german-audio", "ants_2-scene",
                     "bees_1-scene",      "wasps_1-scene",           "ants_1_480p.video",
                     "ants_1_720p.video", "game-ants_2_480p.video",  "ants.video"};

  static std::string FileOf(const std::string& bundle) {
    return bundle.ends_with(".video") ? DataPath(bundle) : PackCacheFile(bundle);
  }
  Names Gone() {
    Names gone;
    for (const std::string& bundle : all)
      if (!HasData(FileOf(bundle))) gone.push_back(bundle);
    return gone;
  }
  // One start of the app.
  void Check(const std::string& serverList) {
    // Every start begins with all bundles present, so what is missing afterwards was deleted by
    // this start and not by an earlier one.
    for (const std::string& bundle : all) WriteData(FileOf(bundle), "bytes");
    server.Put("checksum.json", serverList);
    SceneObject& object = MakeObject("checker");
    object.Add<EpisodeBundleCacheChecker>().Init({.UrlFromS3 = server.url});
    // The wait for the server comes first, because before the request has begun nothing is under
    // way and the second wait would end at once.
    WaitUntil([&] { return !server.Asked().empty(); });
    WaitUntil([] { return !WebRequest::IsAnyUnderWay(); });
    Step(), Step();  // the answer is taken over, and read
    Destroy(object);
    Step();
  }
};

// The helpers put JSON together from pieces: Ants(Scenes("ants_1", "a")) gives an episode "ants"
// with one scene "ants_1" of hash "a" and no videos. Only Voices writes "game_audios"; with the
// others that key is absent.
std::string Ants(const std::string& lists) { return R"({"id": "ants", )" + lists + "}"; }
std::string Scenes(const std::string& name, const std::string& hash) {
  return R"("scenes": [{"name": ")" + name + R"(", "hash": ")" + hash + R"("}], "videos": [])";
}
std::string Videos(const std::string& names) { return R"("scenes": [], "videos": [)" + names + "]"; }
std::string Voices(const std::string& name, const std::string& hash) {
  return R"("scenes": [], "videos": [], "game_audios": [{"name": ")" + name + R"(", "hash": ")" + hash + R"("}])";
}

TEST_F(CacheChecker, DropsWhatTheMakerHasReplaced) {
  const std::string bees = R"({"id": "bees", "scenes": [{"name": "bees_1", "hash": "a"}], "videos": []})";
  // A name without a resolution means the film as this device loads it: at 1280 x 720, "ants_1"
  // stands for ants_1_720p.video.
  const std::string old = R"({"name": "ants_1_480p", "hash": "a"}, {"name": "ants_1", "hash": "a"},
                             {"name": "game-ants_2_480p", "hash": "a"})";
  struct Case {
    const char* what;
    std::string before, now;  // the lists of two starts; none before: the first start
    Names gone;               // beside "ants.video", which an earlier version left
    bool isKept = true;       // the new list, for the next time
  };
  // A changed scene takes the voices of its game with it. An episode that vanishes from the list
  // keeps its downloads, but one that appears in it loses them, as they may be of any age. A list
  // with an unreadable part deletes nothing, not even for the changed entry in front of that part.
  // Of a name listed twice the first hash counts, and entries behind it are still compared.
  const Case cases[] = {
      {"the first start", "", Ants(Scenes("ants_1", "a")), {}},
      {"nothing new", Ants(Scenes("ants_1", "a")), Ants(Scenes("ants_1", "a")), {"ants.video"}},
      {"a game, with its voices",
       Ants(Scenes("ants_1", "a")),
       Ants(Scenes("ants_1", "b")),
       {"ants_1-scene", "ants_game1_german-audio", "ants.video"}},
      {"a film in one resolution",
       Ants(Videos(old)),
       Ants(Videos(R"({"name": "ants_1", "hash": "a"},
       {"name": "game-ants_2_480p", "hash": "a"})")),
       {"ants_1_480p.video", "ants.video"}},
      {"films, one as this device has it",
       Ants(Videos(old)),
       Ants(Videos(R"({"name": "ants_1_480p", "hash": "a"})")),
       {"ants_1_720p.video", "game-ants_2_480p.video", "ants.video"}},
      {"voices",
       Ants(Voices("ants_game1_german", "a")),
       Ants(Voices("ants_game1_german", "b")),
       {"ants_game1_german-audio", "ants.video"}},
      {"voices that were not listed before",
       Ants(Scenes("ants_1", "a")),
       Ants(Voices("ants_game1_german", "b")),
       {"ants_1-scene", "ants_game1_german-audio", "ants.video"}},
      {"an episode that is new in the list",
       bees,
       bees + "," + Ants(Scenes("ants_2", "a")),
       {"ants_2-scene", "ants.video"}},
      {"an episode that is not listed any more",
       bees + "," + Ants(Scenes("ants_1", "a")),
       Ants(Scenes("ants_1", "a")),
       {"ants.video"}},
      {"no list", Ants(Scenes("ants_1", "a")), "<html>Please log in</html>", {}, false},
      {"an entry that can't be read, behind one that has changed",
       Ants(Scenes("ants_1", "a")),
       Ants(Scenes("ants_1", "b")) + R"(,{"id": "bees", "scenes": 5, "videos": []})",
       {},
       false},
      {"a bundle without a hash",
       Ants(Scenes("ants_1", "a")),
       Ants(Scenes("ants_1", "b")) + R"(,{"id": "bees", "scenes": [{"name": "bees_1"}], "videos": []})",
       {},
       false},
      {"a name twice", Ants(Videos(old)), Ants(Videos(old + R"(, {"name": "ants_1", "hash": "b"})")), {"ants.video"}},
      {"a name twice, and one behind it that has changed",
       Ants(Videos(old)) + "," + bees,
       Ants(Videos(old + R"(, {"name": "ants_1", "hash": "b"})")) +
           R"(,{"id": "bees", "scenes": [{"name": "bees_1", "hash": "b"}], "videos": []})",
       {"bees_1-scene", "ants.video"}},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    // Removes the list that the case before has left; without one, the check sees a first start.
    DeleteData("checksum.json");
    if (!one.before.empty()) WriteData("checksum.json", "[" + one.before + "]");
    // The HTML page is served as it is, while the other lists, readable or not, get the brackets
    // of an array.
    const std::string now = one.isKept ? "[" + one.now + "]" : one.now[0] == '<' ? one.now : "[" + one.now + "]";
    Check(now);
    EXPECT_EQ(Gone(), one.gone);
    const Json kept = Json::Parse(*ReadData("checksum.json"));
    // After a refused list the earlier one must still be there, so that the next start compares
    // with it.
    const Json expected = Json::Parse(one.isKept ? now : "[" + one.before + "]");
    // Looks for each episode instead of comparing whole lists, because the kept list may also hold
    // episodes that the new one leaves out. Exactly 1 also rules out an episode kept twice.
    for (const Json& episode : expected.Items())
      EXPECT_EQ(std::ranges::count(kept.Items(), episode), 1) << episode.Write();
  }
}

// Whatever one faulty list leaves out, the next right one finds all downloads as they were.
TEST_F(CacheChecker, AFaultyListCostsNothing) {
  const std::string ants = Ants(Scenes("ants_1", "a")),
                    bees = R"({"id": "bees", "scenes": [{"name": "bees_1", "hash": "a"}], "videos": []})";
  const std::string right = "[" + ants + "," + bees + "]";
  for (const std::string& faulty : {std::string("[]"), "[" + bees + "]"}) {
    SCOPED_TRACE(faulty);
    WriteData("checksum.json", right);
    Check(faulty);
    // This start puts all bundles back, so the result shows only whether the right list is
    // compared correctly after a faulty one. Had the faulty list erased the memory of "ants", its
    // bundles would now look new and be deleted.
    Check(right);
    EXPECT_EQ(Gone(), Names{"ants.video"});
  }
}

// A list that came later would delete what was fetched meanwhile, even the game that is being played.
TEST_F(CacheChecker, AsksOnceAStartWhateverComes) {
  server.Put("checksum.json", "[" + Ants(Scenes("ants_1", "a")) + "]");
  for (const Network network : {Network::Local, Network::None}) {  // what is given up may still reach the server late
    Device().network = network;
    server.mode = ContentServer::Mode::Refuses;
    MakeObject("checker").Add<EpisodeBundleCacheChecker>().Init({.UrlFromS3 = server.url});
    WaitUntil([] { return !WebRequest::IsAnyUnderWay(); });
    // From here on both obstacles are gone, so a checker that tried again during the wait would
    // succeed, be counted by the server and leave a list behind.
    server.mode = ContentServer::Mode::Works;
    Device().network = Network::Local;
    Wait(200);
    // One request is the refused one; without a network there may be none. Asked empties its
    // record, so each round counts for itself.
    EXPECT_LE(server.Asked().size(), 1u);
    EXPECT_FALSE(HasData("checksum.json"));
  }
}

TEST_F(CacheChecker, NamesFromOutsideReachNothingElse) {
  WriteData("keep/me.video", "mine");
  // Joined to the data folder, "ants_1_/../keep/me" with ".video" would lead to the file above.
  // The other odd names have no film number or something wrong behind it; only the last is a
  // proper name.
  const std::string names = R"({"name": "ants_1_/../keep/me", "hash": "a"}, {"name": "../keep/me", "hash": "a"},
      {"name": "ants_", "hash": "a"}, {"name": "ants_1x", "hash": "a"}, {"name": "ants_1_480p", "hash": "a"})";
  WriteData("checksum.json", "[" + Ants(Videos(names)) + "," + R"({"id": "../keep/me", "scenes": [], "videos": []}])");
  // The new list has no films, so every name above counts as dropped, yet only the proper one may
  // lead to a deletion.
  Check("[" + Ants(Videos("")) + "," + R"({"id": "../keep/me", "scenes": [], "videos": []}])");
  EXPECT_EQ(Gone(), (Names{"ants_1_480p.video", "ants.video"}));
  EXPECT_TRUE(HasData("keep/me.video"));
}

}  // namespace
