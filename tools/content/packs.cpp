// Zip archives for the content server: each game's scene with its pictures, each game's voices in each other language,
// and the list by which the app finds out what has changed. Inside a pack files have the names they have in the content.
#include <zip.h>

#include <map>
#include <set>

#include "content/sources.h"
#include "engine/json.h"

namespace content {
namespace {

using engine::Json;

struct Entry {
  std::string name;  // in the pack
  fs::path file;     // none: it is empty
};

void WritePack(const std::vector<Entry>& entries, const fs::path& to) {
  int error = 0;
  zip_t* pack = zip_open(to.c_str(), ZIP_CREATE | ZIP_EXCL, &error);
  if (!pack) throw std::runtime_error("Can't write a pack");
  for (const Entry& entry : entries) {
    zip_source_t* bytes = entry.file.empty() ? zip_source_buffer(pack, "", 0, 0)
                                             : zip_source_file(pack, entry.file.c_str(), 0, -1);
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

const fs::path kCatalogue = "content/catalogue/content.json";

// Games that come with the app bring their other languages along.
bool IsBuiltIn(const Game& game) {
  static const Json catalogue = fs::exists(kCatalogue) ? Json::ReadFile(kCatalogue) : Json::Object{};
  for (const char* list : {"builtInEpisodes", "builtInGames"}) {
    if (!catalogue.Has(list)) continue;
    for (const Json& one : catalogue[list].Items())
      if (one.IsText() ? one.Text() == game.episode
                       : one["episode"].Text() == game.episode && one["gameIndex"].Whole() == game.number)
        return true;
  }
  return false;
}

const Json::List& OfferedLanguages() {
  static const fs::path kOffered = "content/settings/available-localizations.json";
  static const Json offered = fs::exists(kOffered) ? Json::ReadFile(kOffered) : Json::Object{};
  static const Json::List kNone;
  return offered.Has("LocalizationsList") ? offered["LocalizationsList"].Items() : kNone;
}

// The ids under which the app asks for voices.
std::set<std::string> VoiceIds() {
  std::set<std::string> ids;
  for (const Json& language : OfferedLanguages())
    if (!(language["LanguageCode"].Text() + "-").starts_with(kBuiltInLanguage + "-"))
      ids.insert(language["LocalizationID"].Text());
  return ids;
}

}  // namespace

std::string LanguageId(const std::string& code) {
  for (const Json& language : OfferedLanguages()) {
    if (!(language["LanguageCode"].Text() + "-").starts_with(code + "-")) continue;
    const std::string& id = language["LocalizationID"].Text();
    if (id == kBuiltInVoices)
      throw std::runtime_error("Give \"" + code + "\" a LocalizationID of its own in available-localizations.json");
    return id;
  }
  return code;
}

Jobs Pack(const Jobs& made) {
  struct Contents {
    std::vector<Entry> entries;
    std::string madeFrom;
  };
  std::map<std::string, Json> episodes;  // for the list
  Jobs packs;
  const auto add = [&](const Game& game, const char* list, const catalogue::BundleName& name, const std::string& from) {
    Contents contents;
    for (const Job& job : made)
      if (job.path.starts_with(from + game.Folder())) {
        contents.entries.push_back({job.path.substr(from.size()), "build/" + job.path});
        contents.madeFrom += job.path + " " + Fingerprint(job.madeFrom) + "\n";
      }
    // Where nobody has spoken a language yet, the app's own lines are heard; but it asks for a pack all the same.
    const bool isEmpty = contents.entries.empty();
    if (isEmpty && name.kind != "audio") return;
    if (isEmpty) contents = {{{game.Folder() + "voices/none", ""}}, "no lines"};
    const auto pack = [entries = contents.entries](const fs::path& to) { WritePack(entries, to); };
    packs.push_back({kServerFolder + game.episode + "/" + name.FileName(), contents.madeFrom, pack});
    if (name.kind == "audio" && !isEmpty && IsBuiltIn(game))
      packs.push_back({std::string("content/") + catalogue::kBuiltInBundles + name.FileName(), contents.madeFrom, pack});
    Json& episode = episodes[game.episode];
    if (episode.IsNull())
      episode = Json::Object{
          {"id", game.episode}, {"scenes", Json::List{}}, {"videos", Json::List{}}, {"game_audios", Json::List{}}};
    Json entries = episode[list];
    entries.Add(Json::Object{{"name", name.stem}, {"hash", Fingerprint(contents.madeFrom)}});
    episode.Set(list, entries);
  };

  for (const auto& [game, place] : FindGames()) {
    add(game, "scenes", catalogue::SceneBundle(game.episode, game.number), "content/");
    for (const std::string& id : VoiceIds())
      add(game, "game_audios", catalogue::VoiceBundle(game.episode, game.number, id), "spoken/" + id + "/");
  }

  Json list = Json::List{};
  for (const auto& [name, episode] : episodes) list.Add(episode);
  const std::string text = list.Write(1) + "\n";
  packs.push_back({kServerFolder + catalogue::kChecksumFile, text, [text](const fs::path& to) { WriteFile(to, text); }});
  return packs;
}

}  // namespace content
