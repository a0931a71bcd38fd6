// The catalogue of the maker's other apps, as a server would offer it: content/shelf/apps.json says what each is called
// and which things of the picture package its icon and its banner show.
#include <cairo.h>
#include <librsvg/rsvg.h>

#include <set>

#include "content/sources.h"
#include "engine/base/json.h"

namespace content {
namespace {

using engine::Json;

const fs::path kApps = "content/shelf/apps.json";
const std::string kWebSite = "https://www.pexovark.example.com/apps/";

void WritePng(const std::string& svg, int width, int height, const fs::path& file) {
  RsvgHandle* const picture =
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr);
  if (!picture) throw std::runtime_error("Can't draw " + file.string());
  cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
  cairo_t* const sheet = cairo_create(surface);
  const RsvgRectangle whole{0, 0, double(width), double(height)};
  const bool isDrawn = rsvg_handle_render_document(picture, sheet, &whole, nullptr) &&
                       cairo_surface_write_to_png(surface, file.c_str()) == CAIRO_STATUS_SUCCESS;
  cairo_destroy(sheet);
  cairo_surface_destroy(surface);
  g_object_unref(picture);
  if (!isDrawn) throw std::runtime_error("Can't draw " + file.string());
}

// A thing of so many units, by its upper left corner.
std::string Thing(const Json& name, double x, double y, double size) {
  const std::string svg = ReadFile("build/content/things/" + name.Text() + ".svg");
  const auto from = svg.find('>') + 1;
  return "<g transform=\"translate(" + std::to_string(x) + " " + std::to_string(y) + ") scale(" +
         std::to_string(size / 32) + ")\">" + svg.substr(from, svg.rfind("</svg>") - from) + "</g>";
}

std::string Svg(int width, int height, const Json& app, const std::string& things) {
  const std::string w = std::to_string(width), h = std::to_string(height), corner = std::to_string(height / 6);
  return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + w + "\" height=\"" + h +
         "\"><clipPath id=\"card\"><rect width=\"" + w + "\" height=\"" + h + "\" rx=\"" + corner +
         "\"/></clipPath><g clip-path=\"url(#card)\"><rect width=\"" + w + "\" height=\"" + h + "\" fill=\"#" +
         app["ground"].Text() + "\"/><ellipse cx=\"" + std::to_string(width * 0.4) + "\" cy=\"" +
         std::to_string(height * 1.25) + "\" rx=\"" + std::to_string(width * 0.9) + "\" ry=\"" +
         std::to_string(height * 0.6) + "\" fill=\"#" + app["hill"].Text() + "\"/>" + things + "</g></svg>";
}

void WriteShelf(const fs::path& folder) {
  fs::create_directories(folder);
  const Json source = Json::ReadFile(kApps);
  std::set<std::string> languages;
  for (const Json& app : source["apps"].Items())
    for (const auto& [language, title] : app["title"].Members()) languages.insert(language);

  for (const Json& app : source["apps"].Items()) {
    const Json& things = app["things"];
    const std::string name = APP_IDENTIFIER "." + app["id"].Text();
    WritePng(Svg(384, 384, app, Thing(things.Items().at(0), 64, 60, 256)), 384, 384, folder / (name + "-icon.png"));
    WritePng(Svg(1024, 480, app,
                 Thing(things.Items().at(1), 70, 150, 240) + Thing(things.Items().at(0), 342, 60, 340) +
                     Thing(things.Items().at(2), 716, 160, 230)),
             1024, 480, folder / (name + "-banner.png"));
  }
  WritePng(
      "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"96\" height=\"96\"><circle cx=\"48\" cy=\"48\" r=\"48\" "
      "fill=\"#FFF8EA\"/>"
      "<circle cx=\"48\" cy=\"48\" r=\"41\" fill=\"#F2545B\"/><path d=\"M48 28V68M28 48H68\" stroke=\"#FFFFFF\" "
      "stroke-width=\"11\" stroke-linecap=\"round\"/></svg>",
      96, 96, folder / "badge.png");

  for (const std::string& language : languages) {
    Json::List apps{Json::Object{{"bundleId", APP_IDENTIFIER},
                                 {"title", ""},
                                 {"icon", "badge.png"},
                                 {"banner", "badge.png"},
                                 {"url", kWebSite}}};  // this app itself: where it can be rated
    for (const Json& app : source["apps"].Items()) {
      const std::string name = APP_IDENTIFIER "." + app["id"].Text();
      const auto text = [&](const char* key) { return app[key].TextOr(language, app[key]["en"].Text()); };
      apps.push_back(Json::Object{{"bundleId", name},
                                  {"title", text("title")},
                                  {"description", text("description")},
                                  {"icon", name + "-icon.png"},
                                  {"banner", name + "-banner.png"},
                                  {"url", kWebSite + app["id"].Text()},
                                  {"score", app["score"]}});
    }
    const std::string content = Json(Json::Object{{"badge", "badge.png"}, {"apps", apps}}).Write(1),
                      file = "apps." + language + ".json";
    WriteFile(folder / file, content);
    WriteFile(folder / ("metadata." + language + ".json"),
              Json(Json::Object{{"md5", Fingerprint(content)}, {"root", "."}, {"data", file}}).Write(1));
  }
}

}  // namespace

Jobs FillShelf() {
  if (!fs::exists(kApps)) return {};
  return {{"server/shelf/v3/" APP_STORE, ReadFile(kApps), WriteShelf}};
}

}  // namespace content
