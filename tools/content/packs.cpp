// Zip archives for the content server: each game's scene with its pictures, each game's voices in each other language,
// and the list by which the app finds out what has changed. Inside a pack files have the names they have in the content.
#include <zip.h>

#include <map>

#include "content/sources.h"
#include "engine/json.h"

namespace content {
namespace {

using engine::Json;

struct Entry {
  std::string name;  // in the pack
  fs::path file;
};

void WritePack(const std::vector<Entry>& entries, const fs::path& to) {
  int error = 0;
  zip_t* pack = zip_open(to.c_str(), ZIP_CREATE | ZIP_EXCL, &error);
  if (!pack) throw std::runtime_error("Can't write a pack");
  for (const Entry& entry : entries) {
    zip_source_t* bytes = zip_source_file(pack, entry.file.c_str(), 0, -1);
    const auto index = zip_file_add(pack, entry.name.c_str(), bytes, ZIP_FL_ENC_UTF_8);
    if (index < 0) {
      zip_source_free(bytes);
      zip_discard(pack);
      throw std::runtime_error("Can't pack " + entry.name);
    }
    if (entry.name.ends_with(".ogg")) zip_set_file_compression(pack, index, ZIP_CM_STORE, 0);
  }
  if (zip_close(pack) == 0) return;
  const std::string what = zip_strerror(pack);
  zip_discard(pack);
  throw std::runtime_error(what);
}

}  // namespace

Jobs Pack(const Jobs& made) {
  struct Contents {
    std::vector<Entry> entries;
    std::string madeFrom;
  };
  std::map<std::string, Json> episodes;  // for the list
  Jobs packs;
  const auto add = [&](const Game& game, const char* list, const std::string& name, const std::string& ending,
                       const std::string& from) {
    Contents contents;
    for (const Job& job : made)
      if (job.path.starts_with(from + game.Folder())) {
        contents.entries.push_back({job.path.substr(from.size()), "build/" + job.path});
        contents.madeFrom += job.path + " " + Fingerprint(job.madeFrom) + "\n";
      }
    if (contents.entries.empty()) return;
    packs.push_back({kServerFolder + game.episode + "/" + name + ending, contents.madeFrom,
                     [entries = contents.entries](const fs::path& to) { WritePack(entries, to); }});
    Json& episode = episodes[game.episode];
    if (episode.IsNull())
      episode = Json::Object{
          {"id", game.episode}, {"scenes", Json::List{}}, {"videos", Json::List{}}, {"game_audios", Json::List{}}};
    Json entries = episode[list];
    entries.Add(Json::Object{{"name", name}, {"hash", Fingerprint(contents.madeFrom)}});
    episode.Set(list, entries);
  };

  std::map<std::string, std::string> languages;  // "german": "spoken/german/"
  for (const Job& job : made)
    if (job.path.starts_with("spoken/")) {
      const std::string id = job.path.substr(7, job.path.find('/', 7) - 7);
      languages[id] = "spoken/" + id + "/";
    }
  for (const auto& [game, place] : FindGames()) {
    add(game, "scenes", ScenePack(game), kSceneEnding, "content/");
    for (const auto& [id, folder] : languages) add(game, "game_audios", VoicePack(game, id), kVoiceEnding, folder);
  }

  Json list = Json::List{};
  for (const auto& [name, episode] : episodes) list.Add(episode);
  const std::string text = list.Write(1) + "\n";
  packs.push_back({kChecksums, text, [text](const fs::path& to) { WriteFile(to, text); }});
  return packs;
}

}  // namespace content
