#include "films/canvas.h"

#include <cmath>

namespace films {

using namespace engine;

Canvas::Canvas(int width, int height)
    : width_(width),
      height_(height),
      target_(cairo_image_surface_create(CAIRO_FORMAT_RGB24, width, height)),
      cairo_(cairo_create(target_)) {}

Canvas::~Canvas() {
  for (auto& [key, surface] : surfaces_) cairo_surface_destroy(surface);
  cairo_destroy(cairo_);
  cairo_surface_destroy(target_);
}

void Canvas::Look(Vec2 at, float zoom) {
  const float scale = static_cast<float>(height_) / 10.8f * zoom;
  view_ = {scale,
           0,
           0,
           -scale,
           static_cast<float>(width_) / 2 - at.x * scale,
           static_cast<float>(height_) / 2 + at.y * scale};
}

void Canvas::Draw(const PictureRef& picture, const Affine& place, const Colour& tint) {
  const Affine toScreen = view_ * place;
  const float scale = std::sqrt(std::fabs(toScreen.a * toScreen.d - toScreen.b * toScreen.c));
  if (!picture || scale < 1e-3f) return;
  cairo_surface_t* surface = Surface(picture, std::exp2(std::ceil(std::log2(scale) * 2) / 2), tint);
  const float width = static_cast<float>(cairo_image_surface_get_width(surface)),
              height = static_cast<float>(cairo_image_surface_get_height(surface));
  const Vec2 size = picture->Size();
  const Affine all =
      toScreen * Affine{size.x / width, 0, 0, -size.y / height, picture->Area().min.x, picture->Area().max.y};
  const cairo_matrix_t matrix{all.a, all.b, all.c, all.d, all.tx, all.ty};
  cairo_set_matrix(cairo_, &matrix);
  cairo_set_source_surface(cairo_, surface, 0, 0);
  cairo_pattern_set_filter(cairo_get_source(cairo_), CAIRO_FILTER_BILINEAR);  // it is of nearly the right size
  cairo_paint_with_alpha(cairo_, tint.a);
}

void Canvas::BeginLayer() {
  cairo_identity_matrix(cairo_);
  cairo_push_group(cairo_);
}

void Canvas::EndLayer(float alpha) {
  cairo_identity_matrix(cairo_);
  cairo_pop_group_to_source(cairo_);
  cairo_paint_with_alpha(cairo_, alpha);
}

const std::uint8_t* Canvas::Pixels() {
  cairo_surface_flush(target_);
  return cairo_image_surface_get_data(target_);
}

cairo_surface_t* Canvas::Surface(const PictureRef& picture, float pixelsPerUnit, const Colour& tint) {
  cairo_surface_t*& surface = surfaces_[{picture, pixelsPerUnit, tint.r, tint.g, tint.b}];
  if (surface) return surface;
  const engine::Pixels pixels = picture->Draw(pixelsPerUnit);
  surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels.width, pixels.height);
  std::uint8_t* rows = cairo_image_surface_get_data(surface);
  const auto times = [](std::uint8_t value, float by) { return static_cast<std::uint8_t>(std::lround(value * by)); };
  for (int y = 0; y < pixels.height; ++y)
    for (int x = 0; x < pixels.width; ++x) {
      const std::uint8_t* from = &pixels.rgba[(static_cast<std::size_t>(y) * pixels.width + x) * 4];
      std::uint8_t* to = rows + y * cairo_image_surface_get_stride(surface) + x * 4;
      to[0] = times(from[2], tint.b), to[1] = times(from[1], tint.g), to[2] = times(from[0], tint.r), to[3] = from[3];
    }
  cairo_surface_mark_dirty(surface);
  return surface;
}

}  // namespace films
