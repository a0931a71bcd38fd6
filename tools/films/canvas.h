// What a film's pictures are drawn on, with cairo: here is no window.
#pragma once

#include <cairo.h>

#include <map>
#include <tuple>

#include "engine/pictures/pictures.h"

namespace films {

class Canvas {
 public:
  Canvas(int width, int height);
  ~Canvas();
  Canvas(const Canvas&) = delete;

  // The world as seen from there: 10.8 units are as high as the picture, or fewer when the zoom is larger than 1.
  void Look(engine::Vec2 at, float zoom);
  // `place` takes picture units to the world.
  void Draw(const engine::PictureRef& picture, const engine::Affine& place, const engine::Colour& tint);

  // What is drawn between these two fades as one picture.
  void BeginLayer();
  void EndLayer(float alpha);

  const std::uint8_t* Pixels();
  int BytesInRow() const { return cairo_image_surface_get_stride(target_); }

 private:
  cairo_surface_t* Surface(const engine::PictureRef& picture, float pixelsPerUnit, const engine::Colour& tint);

  const int width_, height_;
  cairo_surface_t* target_;
  cairo_t* cairo_;
  std::map<std::tuple<engine::PictureRef, float, float, float, float>, cairo_surface_t*> surfaces_;
  engine::Affine view_;
};

}  // namespace films
