#include <librsvg/rsvg.h>

#include <regex>
#include <set>

#include "content/sources.h"
#include "engine/base/json.h"

namespace content {
namespace {

using engine::Json;

const fs::path kPackages = "build/packages/node_modules";
const fs::path kPackage = kPackages / "@iconify-json/fluent-emoji-flat/icons.json";

void CheckPicture(const std::string& svg) {
  GError* error = nullptr;
  RsvgHandle* picture = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
  if (picture) return g_object_unref(picture);
  const std::string what = error->message;
  g_error_free(error);
  throw std::runtime_error(what);
}

// Finds mistakes here, where they name the file, and not in front of a child.
void Check(const fs::path& file, const std::string& bytes) {
  if (file.extension() == ".svg") CheckPicture(bytes);
  if (file.extension() == ".json") Json::Parse(bytes, file);
}

void AddCopy(Jobs& jobs, const fs::path& file, const std::string& result) {
  const std::string bytes = ReadFile(file);
  jobs.push_back({"content/" + result, bytes, [=](const fs::path& to) {
                    Check(file, bytes);
                    WriteFile(to, bytes);
                  }});
}

std::string Svg(const std::string& body) {
  return "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 32 32\">" + body + "</svg>\n";
}

void WriteThings(const fs::path& folder) {
  fs::create_directories(folder);
  const auto write = [&](const std::string& name, const std::string& body) {
    WriteFile(folder / (name + ".svg"), Svg(body));
  };
  const Json package = Json::ReadFile(kPackage);
  const Json& pictures = package["icons"];
  for (const auto& [name, picture] : pictures.Members()) write(name, picture["body"].Text());
  if (package.Has("aliases"))
    for (const auto& [name, alias] : package["aliases"].Members())
      if (const Json* picture = pictures.Find(alias["parent"].Text())) write(name, (*picture)["body"].Text());
}

// The hand that shows a child what to do has a white rim, to be seen on everything.
void WriteHintHand(const fs::path& file) {
  const std::string hand = Json::ReadFile(kPackage)["icons"]["backhand-index-pointing-up"]["body"].Text();
  WriteFile(file,
            "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"200\" height=\"200\" viewBox=\"-1 -1 34 34\">"
            "<g stroke=\"#FFFFFF\" stroke-width=\"2.4\" stroke-linejoin=\"round\">" +
                hand + "</g>" + hand + "</svg>\n");
}

// The package only names its licence. The text stands in the one that it needs itself.
void WriteLicence(const fs::path& file) {
  const Json about = Json::ReadFile(kPackage.parent_path() / "info.json");
  if (about["license"]["spdx"].Text() != "MIT") throw std::runtime_error("The pictures have another licence now");
  const std::string text = ReadFile(kPackages / "@iconify/types/license.txt");
  WriteFile(file, about["name"].Text() + "\n\nCopyright (c) " + about["author"]["name"].Text() + "\n\n" +
                      text.substr(text.find("Permission is hereby granted")) + "\n");
}

void WritePlainHand(const fs::path& file) {
  WriteFile(file,
            "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"200\" height=\"200\" viewBox=\"-1 -1 34 34\">"
            "<path d=\"M12 3a3 3 0 0 1 6 0v11h6a4 4 0 0 1 4 4v5a8 8 0 0 1-8 8h-4a8 8 0 0 1-7-4l-5-9a2.6 2.6 0 0 1 "
            "4-3l4 3Z\" fill=\"#FFC93C\" stroke=\"#FFFFFF\" stroke-width=\"1.2\"/></svg>\n");
}

// Every "things/banana" in the scenes and the code.
std::set<std::string> ThingsInUse() {
  std::set<std::string> names;
  const std::regex mention("things/([a-z0-9-]+)");
  for (const char* folder : {"src", "content"})
    for (const fs::path& file : FilesBelow(folder)) {
      const std::string text = ReadFile(file);
      for (std::sregex_iterator found(text.begin(), text.end(), mention), end; found != end; ++found)
        names.insert((*found)[1]);
    }
  return names;
}

void WriteLabels(const fs::path& folder) {
  SayOnce("The picture package is not installed (npm): things are shown as labels.");
  fs::create_directories(folder);
  for (const std::string& name : ThingsInUse())
    WriteFile(folder / (name + ".svg"),
              Svg("<rect x=\"2\" y=\"2\" width=\"28\" height=\"28\" rx=\"7\" fill=\"#FFC93C\"/>"
                  "<text x=\"16\" y=\"17.5\" font-family=\"Noto Sans\" font-weight=\"bold\" font-size=\"4\" "
                  "text-anchor=\"middle\" textLength=\"24\" lengthAdjust=\"spacingAndGlyphs\" fill=\"#2B2233\">" +
                  name + "</text>"));
}

}  // namespace

std::vector<std::pair<Game, Place>> FindGames() {
  std::vector<std::pair<Game, Place>> games;
  if (!fs::exists("src/episodes")) return games;
  for (const auto& episode : fs::directory_iterator("src/episodes")) {
    if (!episode.is_directory()) continue;
    for (const auto& folder : fs::directory_iterator(episode)) {
      const std::string name = folder.path().filename();
      if (!folder.is_directory() || !std::regex_match(name, std::regex("game[0-9]+"))) continue;
      const Game game{episode.path().filename(), std::stoi(name.substr(4))};
      games.push_back({game, {folder.path(), game.Folder()}});
    }
  }
  return games;
}

Jobs CopyFiles() {
  Jobs jobs;
  const auto isVoices = [](const fs::path& file) { return file.filename().string().starts_with("voices."); };
  for (const fs::path& file : FilesBelow("content")) {
    const std::string path = file.lexically_relative("content");
    if (!path.starts_with("voices/") && !path.starts_with("sounds/")) AddCopy(jobs, file, path);
  }
  for (const auto& [game, place] : FindGames())
    for (const fs::path& file : FilesBelow(place.source))
      if ((file.extension() == ".json" || file.extension() == ".svg") && !isVoices(file))
        AddCopy(jobs, file, place.result + file.lexically_relative(place.source).string());
  // Fonts and the English voice ask for this. The pictures' licence comes with them.
  for (const std::string package : {"fonts-noto-core", "fonts-noto-cjk", "festvox-us-slt-hts"})
    AddCopy(jobs, "/usr/share/doc/" + package + "/copyright", "licences/" + package + ".txt");
  const std::string facts = engine::Json(engine::Json::Object{{"appVersionCode", APP_BUILD}}).Write() + "\n";
  jobs.push_back({"content/android-runtime-config.json", facts, [facts](const fs::path& to) { WriteFile(to, facts); }});
  return jobs;
}

Jobs DrawThings() {
  if (fs::exists(kPackage)) {
    const std::string package = ReadFile(kPackage);
    return {{"content/things", package, WriteThings},
            {"content/pictures/hint-hand.svg", package, WriteHintHand},
            {"content/licences/pictures.txt", package, WriteLicence}};
  }
  std::string names;
  for (const std::string& name : ThingsInUse()) names += name + " ";
  return {{"content/things", names, WriteLabels}, {"content/pictures/hint-hand.svg", "", WritePlainHand}};
}

}  // namespace content
