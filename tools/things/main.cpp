// Draws sheets with all things and their names into build/things/, to choose from. Run it in the project's folder, after
// the content build:
//
//   ninja -C build/test things && build/test/things
#include <cairo.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <regex>
#include <vector>

namespace fs = std::filesystem;

// Pixels, except for the first two: a sheet holds 140 things and measures 1540 by 1568.
constexpr int kColumns = 10, kRows = 14, kCell = 154, kHeight = 112, kPicture = 84;
constexpr double kLargestName = 14;

// The cell's upper left corner is (x, y). The picture takes the rows from y + 4 to y + 88, the
// baseline of the name is at y + 104.
static void Draw(cairo_t* sheet, const fs::path& thing, int x, int y) {
  // A picture that can't be loaded leaves its place empty, but the name still appears.
  if (RsvgHandle* const picture = rsvg_handle_new_from_file(thing.c_str(), nullptr)) {
    const RsvgRectangle place{x + (kCell - kPicture) / 2.0, y + 4.0, kPicture, kPicture};
    rsvg_handle_render_document(picture, sheet, &place, nullptr);
    g_object_unref(picture);
  }
  const std::string name = thing.stem();
  cairo_text_extents_t size;
  cairo_set_font_size(sheet, kLargestName);
  cairo_text_extents(sheet, name.c_str(), &size);
  // Long names shrink to the cell less 3 pixels on each side: one 200 wide gets 148 / 200 = 0.74
  // of the font size. Short ones aren't enlarged.
  const double shrink = std::min(1.0, (kCell - 6) / size.width);
  cairo_set_font_size(sheet, kLargestName * shrink);
  cairo_move_to(sheet, x + (kCell - size.width * shrink) / 2, y + kHeight - 8);
  cairo_show_text(sheet, name.c_str());
}

extern "C" int __lsan_is_turned_off() { return 1; }  // fontconfig keeps its fonts to the end

int main() {
  const std::regex skinTones(".*-(light|medium|dark)");  // of people; each also has a picture without
  std::vector<fs::path> things;
  // The whole stem has to match, so only an ending counts: "x-dark" is left out, "dark-x" stays.
  for (const auto& file : fs::directory_iterator("build/content/things"))
    if (!std::regex_match(file.path().stem().string(), skinTones)) things.push_back(file.path());
  // Directories are read in no particular order, but each sheet is named after its first and last
  // thing.
  std::ranges::sort(things);

  const fs::path folder = "build/things";
  // Sheets of an earlier run may have other names and wouldn't be overwritten.
  fs::remove_all(folder);
  fs::create_directories(folder);
  // 300 things make sheets of 140, 140 and 20.
  for (std::size_t first = 0; first < things.size(); first += kColumns * kRows) {
    const std::size_t count = std::min<std::size_t>(kColumns * kRows, things.size() - first);
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_RGB24, kColumns * kCell, kRows * kHeight);
    cairo_t* const sheet = cairo_create(surface);
    // A new surface is black, as the names will be.
    cairo_set_source_rgb(sheet, 1, 1, 1);
    cairo_paint(sheet);
    cairo_set_source_rgb(sheet, 0, 0, 0);
    cairo_select_font_face(sheet, "Noto Sans", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    // Row by row: i = 23 gets column 3 and row 2, at (462, 224).
    for (std::size_t i = 0; i < count; ++i)
      Draw(sheet, things[first + i], static_cast<int>(i % kColumns) * kCell, static_cast<int>(i / kColumns) * kHeight);
    const fs::path file =
        folder / (things[first].stem().string() + " to " + things[first + count - 1].stem().string() + ".png");
    cairo_surface_write_to_png(surface, file.c_str());
    cairo_destroy(sheet);
    cairo_surface_destroy(surface);
    std::cout << file.string() << "\n";
  }
}
