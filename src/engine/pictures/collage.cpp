/*
 * Draws several pictures into one with Cairo. A collage is a picture whose drawing function keeps
 * the pieces and paints them from back to front at the resolution it is asked for. Pixels are
 * premultiplied throughout, and change from red first to blue first just before Cairo reads them.
 */
#include "engine/pictures/collage.h"

#include <algorithm>
#include <cmath>

#include "engine/pictures/cairo_sheet.h"
#include "engine/pictures/figures.h"

namespace engine {
namespace {

constexpr float kFinerForTurns = 1.5f;  // pieces are drawn larger than they are shown: turned edges stay soft

// The colours are multiplied by the tint's alpha too, as they are premultiplied: white at alpha
// 0.5 turns 200, 100, 0, 255 into 100, 50, 0, 128.
void TintPixels(Pixels& pixels, const Colour& tint) {
  const float parts[] = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};
  for (std::size_t i = 0; i < pixels.rgba.size(); ++i)
    pixels.rgba[i] = static_cast<std::uint8_t>(std::lround(static_cast<float>(pixels.rgba[i]) * parts[i % 4]));
}

// `toSheet` takes the collage's units to pixels, y down.
void PutPiece(cairo_t* sheet, const CollagePiece& piece, const Affine& toSheet) {
  const Affine place = toSheet * piece.place;
  const float scale = place.LargerScale();
  if (!piece.picture || !(scale > 0)) return;
  Pixels pixels = piece.picture->Draw(scale * kFinerForTurns);
  if (pixels.rgba.empty()) return;
  if (piece.tint != kWhite) TintPixels(pixels, piece.tint);
  // After the tint, which counts on red being first.
  SwapRedAndBlue(pixels);
  const CairoSurface drawn = SurfaceOver(pixels);
  const Box& area = piece.picture->Area();
  const float perPixelX = area.Size().x / static_cast<float>(pixels.width),
              perPixelY = area.Size().y / static_cast<float>(pixels.height);
  // Pixel (0, 0) lands on the left top of the area, and rows run down from there, hence the minus.
  const Affine fromPixels = place * Affine{perPixelX, 0, 0, -perPixelY, area.min.x, area.max.y};
  cairo_matrix_t matrix;
  cairo_matrix_init(&matrix, fromPixels.a, fromPixels.b, fromPixels.c, fromPixels.d, fromPixels.tx, fromPixels.ty);
  cairo_save(sheet);
  cairo_transform(sheet, &matrix);
  cairo_set_source_surface(sheet, drawn.get(), 0, 0);
  cairo_pattern_set_filter(cairo_get_source(sheet), CAIRO_FILTER_GOOD);
  cairo_paint(sheet);
  cairo_restore(sheet);
}

void RoundTheCorners(cairo_t* sheet, Vec2 size, float radius) {
  // With y down, quarter 2 runs from the left to the top, so the four arcs go round clockwise and
  // Cairo joins them with straight edges.
  const auto corner = [&](float x, float y, double quarter) {
    cairo_arc(sheet, x, y, radius, quarter * kPi / 2, (quarter + 1) * kPi / 2);
  };
  corner(radius, radius, 2);
  corner(size.x - radius, radius, 3);
  corner(size.x - radius, size.y - radius, 0);
  corner(radius, size.y - radius, 1);
  cairo_close_path(sheet);
}

Pixels DrawCollage(Vec2 size, float corners, const std::vector<CollagePiece>& pieces, float pixelsPerUnit) {
  // The 0.01 keeps a rounding error from adding a pixel: 100.004 gives 100, but 100.5 gives 101.
  Pixels pixels{std::max(1, static_cast<int>(std::ceil(size.x * pixelsPerUnit - 0.01f))),
                std::max(1, static_cast<int>(std::ceil(size.y * pixelsPerUnit - 0.01f))),
                {}};
  const Vec2 full{static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  // Taken from the rounded size, so that the pieces fill the last pixel as well: 10.5 units on 11
  // pixels are scaled by 11 / 10.5.
  const Vec2 scale{full.x / size.x, full.y / size.y};
  DrawOnto(pixels, [&](cairo_t* sheet) {
    // All pieces together get the round corners: cut one by one, those below would shine through at the edge.
    cairo_push_group(sheet);
    for (const CollagePiece& piece : pieces) PutPiece(sheet, piece, {scale.x, 0, 0, -scale.y, full.x / 2, full.y / 2});
    cairo_pop_group_to_source(sheet);
    RoundTheCorners(sheet, full, corners * pixelsPerUnit);
    cairo_fill(sheet);
  });
  return pixels;
}

}  // namespace

PictureRef Collage(std::string name, Vec2 size, float corners, std::vector<CollagePiece> pieces) {
  return std::make_shared<Picture>(std::move(name), Box::Around({}, size),
                                   [size, corners, pieces = std::move(pieces)](float pixelsPerUnit) {
                                     return DrawCollage(size, corners, pieces, pixelsPerUnit);
                                   });
}

Figure FigureInMove(const std::string& name, const std::string& move) {
  constexpr float kPartOfMove = 0.3f;
  Figure figure(name);
  // No blending in, so that the pose after the one step below is the move's own.
  figure.Play(0, move)->mixSeconds = 0;
  figure.Step(Figure::Seconds(move) * kPartOfMove);
  return figure;
}

void AddFigure(std::vector<CollagePiece>& pieces, const Figure& figure, const Affine& place) {
  for (const FigureLayer& layer : figure.Layers()) pieces.push_back({layer.picture, place * layer.place, layer.tint});
}

}  // namespace engine
