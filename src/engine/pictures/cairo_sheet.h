// Cairo, drawing onto pixels of ours:
//
//   Pixels pixels{width, height, {}};
//   DrawOnto(pixels, [](cairo_t* cairo) { cairo_paint(cairo); });
#pragma once

#include <cairo.h>

#include <memory>
#include <utility>

#include "engine/pictures/pictures.h"

namespace engine {

struct CairoEnd {
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};
using CairoSurface = std::unique_ptr<cairo_surface_t, CairoEnd>;

// Cairo keeps blue first, everybody else red.
inline void SwapRedAndBlue(Pixels& pixels) {
  for (std::size_t i = 0; i < pixels.rgba.size(); i += 4) std::swap(pixels.rgba[i], pixels.rgba[i + 2]);
}

// The pixels stay where they are, and must outlive it.
inline CairoSurface SurfaceOver(Pixels& pixels) {
  return CairoSurface(cairo_image_surface_create_for_data(pixels.rgba.data(), CAIRO_FORMAT_ARGB32, pixels.width,
                                                          pixels.height, pixels.width * 4));
}

// The pixels are still empty, or have no size yet: what is in them already would come out with its colours swapped.
template <class Draw>
void DrawOnto(Pixels& pixels, Draw draw) {
  pixels.rgba.resize(std::size_t(pixels.width) * std::size_t(pixels.height) * 4);
  const CairoSurface surface = SurfaceOver(pixels);
  draw(std::unique_ptr<cairo_t, CairoEnd>(cairo_create(surface.get())).get());
  cairo_surface_flush(surface.get());
  SwapRedAndBlue(pixels);
}

}  // namespace engine
