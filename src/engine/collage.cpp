/*
 * Draws several pictures into one with Cairo and rounds the corners of the whole. Collage hands
 * Picture a function that draws the pieces anew at whatever resolution it is called with.
 * DrawCollage makes the sheet, and PutPiece renders, tints and places one piece after another,
 * later ones over earlier ones. Cairo works directly on the pixel buffers, so the channels are
 * swapped before a piece is used and again on the finished sheet.
 */
#include "engine/collage.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float kFinerForTurns = 1.5f;  // pieces are drawn larger than they are shown: turned edges stay soft

struct CollageEnd {
  void operator()(cairo_surface_t* s) const { cairo_surface_destroy(s); }
  void operator()(cairo_t* c) const { cairo_destroy(c); }
};
using CollageSurface = std::unique_ptr<cairo_surface_t, CollageEnd>;

// Cairo keeps blue first, pictures red.
void SwapEnds(Pixels& pixels) {
  for (std::size_t i = 0; i < pixels.rgba.size(); i += 4) std::swap(pixels.rgba[i], pixels.rgba[i + 2]);
}

void TintPixels(Pixels& pixels, const Colour& tint) {
  // The pixels are premultiplied, so the tint's alpha goes into the colours too: red 1, green 0,
  // blue 0 with alpha 0.5 turns opaque white into 128, 0, 0, 128.
  const float parts[] = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};
  for (std::size_t i = 0; i < pixels.rgba.size(); ++i)
    pixels.rgba[i] = static_cast<std::uint8_t>(std::lround(static_cast<float>(pixels.rgba[i]) * parts[i % 4]));
}

// `toSheet` takes the collage's units to pixels, y down.
void PutPiece(cairo_t* sheet, const CollagePiece& piece, const Affine& toSheet) {
  const Affine place = toSheet * piece.place;
  const float scale = std::max(std::hypot(place.a, place.b), std::hypot(place.c, place.d));
  // Written as a negation so that a scale that is not a number is turned away along with zero.
  if (!piece.picture || !(scale > 0)) return;
  Pixels pixels = piece.picture->Draw(scale * kFinerForTurns);
  if (pixels.rgba.empty()) return;
  if (piece.tint != kWhite) TintPixels(pixels, piece.tint);
  SwapEnds(pixels);
  // The surface borrows the memory of `pixels`, which must neither move nor end before it.
  const CollageSurface drawn(cairo_image_surface_create_for_data(pixels.rgba.data(), CAIRO_FORMAT_ARGB32, pixels.width,
                                                                 pixels.height, pixels.width * 4));
  const Box& area = piece.picture->Area();
  const float perPixelX = area.Size().x / static_cast<float>(pixels.width),
              perPixelY = area.Size().y / static_cast<float>(pixels.height);
  // Pixel rows run down while units run up, hence the minus. Pixel (0, 0) lands on the area's top
  // left corner; with 2 units drawn 100 pixels high, each row lies 0.02 units lower.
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
  const auto corner = [&](float x, float y, double quarter) {
    // With y down, angles grow clockwise: quarter 2 sweeps from 180 to 270 degrees, the top left
    // corner. Cairo joins each arc to the one before with a straight line, which makes the edges.
    cairo_arc(sheet, x, y, radius, quarter * kPi / 2, (quarter + 1) * kPi / 2);
  };
  corner(radius, radius, 2);
  corner(size.x - radius, radius, 3);
  corner(size.x - radius, size.y - radius, 0);
  corner(radius, size.y - radius, 1);
  cairo_close_path(sheet);
}

Pixels DrawCollage(Vec2 size, float corners, const std::vector<CollagePiece>& pieces, float pixelsPerUnit) {
  // The 0.01 keeps rounding noise from costing a pixel: 100.004 gives 100, but 100.5 gives 101.
  Pixels pixels{std::max(1, static_cast<int>(std::ceil(size.x * pixelsPerUnit - 0.01f))),
                std::max(1, static_cast<int>(std::ceil(size.y * pixelsPerUnit - 0.01f))), {}};
  pixels.rgba.resize(static_cast<std::size_t>(pixels.width) * static_cast<std::size_t>(pixels.height) * 4);
  const Vec2 full{static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  // Taken from the rounded size, so that the pieces reach the sheet's edge: 2.5 units at 3 pixels
  // each make 8 pixels, and the scale becomes 3.2.
  const Vec2 scale{full.x / size.x, full.y / size.y};
  const CollageSurface surface(cairo_image_surface_create_for_data(pixels.rgba.data(), CAIRO_FORMAT_ARGB32, pixels.width,
                                                                   pixels.height, pixels.width * 4));
  const std::unique_ptr<cairo_t, CollageEnd> sheet(cairo_create(surface.get()));
  // All pieces together get the round corners: cut one by one, those below would shine through at the edge.
  cairo_push_group(sheet.get());
  for (const CollagePiece& piece : pieces)
    PutPiece(sheet.get(), piece, {scale.x, 0, 0, -scale.y, full.x / 2, full.y / 2});
  cairo_pop_group_to_source(sheet.get());
  RoundTheCorners(sheet.get(), full, corners * pixelsPerUnit);
  cairo_fill(sheet.get());
  // Cairo must be done with the buffer before its bytes are changed directly.
  cairo_surface_flush(surface.get());
  SwapEnds(pixels);
  return pixels;
}

}  // namespace

PictureRef Collage(std::string name, Vec2 size, float corners, std::vector<CollagePiece> pieces) {
  return std::make_shared<Picture>(std::move(name), Box::Around({}, size),
                                   [size, corners, pieces = std::move(pieces)](float pixelsPerUnit) {
                                     return DrawCollage(size, corners, pieces, pixelsPerUnit);
                                   });
}

}  // namespace engine
