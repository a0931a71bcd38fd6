// Films lie in the folder "films" of their episode, one script each: video-part-1.json. tools/films/main.cpp says how
// they are written. Their spoken lines stand beside them, as those of games do.
#include <regex>
#include <set>

#include "content/sources.h"
#include "engine/base/json.h"

namespace content {
namespace {

const fs::path kHeroes = "content/figures/heroes.json";

// Those of this film. Others may change and join the cast, without all films being made anew.
std::string HeroesOf(const std::string& script) {
  static const engine::Json heroes = engine::Json::ReadFile(kHeroes);
  std::string all;
  for (const auto& [name, hero] : heroes.Members())
    if (script.find('"' + name + '"') != std::string::npos) all += hero.Write();
  return all;
}

// The pictures, figures and sounds by which the film would look or sound different.
std::string SourcesOf(const std::string& script) {
  std::set<fs::path> files;
  for (const fs::path& file : FilesBelow("content/figures"))
    if (file != kHeroes) files.insert(file);
  for (const fs::path& file : FilesBelow("tools/films")) files.insert(file);
  for (const fs::path& file : FilesBelow("src/engine"))  // what draws the figures
    if (std::regex_search(file.filename().string(), std::regex("^(figure|particle|picture)"))) files.insert(file);
  const std::regex mention("\"((episodes/[a-z0-9_/]+/)?(pictures|sounds)/[a-z0-9/-]+)");
  for (std::sregex_iterator found(script.begin(), script.end(), mention), end; found != end; ++found)
    for (const char* folder : {"content/", "src/"})
      for (const char* ending : {".svg", ".json"})
        if (const fs::path file = folder + found->str(1) + ending; fs::exists(file)) files.insert(file);
  std::string all = HeroesOf(script);
  for (const fs::path& file : files) all += Fingerprint(ReadFile(file));
  return all;
}

// Those that the episode's films speak, the built-in one first: "en=build/content", "de=build/spoken/german".
std::vector<std::string> LanguagesOf(const Place& place) {
  std::vector<std::string> languages = {kBuiltInLanguage + "=build/content"};
  for (const fs::path& file : FilesBelow(place.source)) {
    const std::string name = file.filename();
    if (!name.starts_with("voices.")) continue;
    const std::string code = name.substr(7, name.size() - 12);
    if (code != kBuiltInLanguage) languages.push_back(code + "=build/spoken/" + LanguageId(code));
  }
  return languages;
}

void MakeFilm(const fs::path& script, const fs::path& to, const std::vector<std::string>& languages) {
  const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "films";
  const fs::path film = to.string() + ".mp4";  // the format follows from the name
  std::vector<std::string> words = {program, script, film};
  words.insert(words.end(), languages.begin(), languages.end());
  const int result = Run(words);
  if (result == 3) SayOnce("There is neither an H.264 nor a VP9 encoder: films are made in a coarser format.");
  if (result != 0 && result != 3) throw std::runtime_error("The film could not be made from " + script.string());
  fs::rename(film, to);
}

}  // namespace

std::vector<Place> FindFilms() {
  std::vector<Place> places;
  if (!fs::exists("src/episodes")) return places;
  for (const auto& episode : fs::directory_iterator("src/episodes"))
    if (fs::exists(episode.path() / "films"))
      places.push_back({episode.path() / "films", "episodes/" + episode.path().filename().string() + "/films/"});
  return places;
}

Jobs MakeFilms(const Jobs& made) {
  Jobs jobs;
  for (const Place& place : FindFilms()) {
    std::string lines;
    for (const Job& job : made)
      if (job.path.find("/" + place.result) != std::string::npos) lines += job.path + job.madeFrom;
    for (const fs::path& file : FilesBelow(place.source)) {
      if (file.extension() != ".json" || file.filename().string().starts_with("voices.")) continue;
      const std::string script = ReadFile(file);
      jobs.push_back({"content/" + place.result + file.stem().string() + ".mp4", script + lines + SourcesOf(script),
                      [=, languages = LanguagesOf(place)](const fs::path& to) { MakeFilm(file, to, languages); }});
    }
  }
  return jobs;
}

}  // namespace content
