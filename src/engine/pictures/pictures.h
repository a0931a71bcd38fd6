// Pictures: loaded once, shared, measured without a screen.
//
//   PictureRef banana = LoadPicture("things/banana");   // Size() is 200 x 200 picture units
//   banana->Prepare();                                  // its pixels are ready before the first frame that shows it
//
// Drawings keep their shapes and get their pixels for the size at which they are shown: they are sharp on any screen.
// One that reaches its very edge looks jagged when it is turned: leave it a unit of air.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/fields.h"

namespace engine {

// Red, green, blue, alpha, a byte each; the colours are premultiplied. The top row comes first.
struct Pixels {
  int width = 0, height = 0;
  std::vector<std::uint8_t> rgba;
};

struct PixelBox {  // right and bottom are the first column and row outside
  int left = 0, top = 0, right = 0, bottom = 0;
  bool IsEmpty() const { return left >= right || top >= bottom; }
  void Include(const PixelBox& o);
};

class Picture {
 public:
  using Drawer = std::function<Pixels(float pixelsPerUnit)>;
  Picture(std::string name, Box area, Drawer draw);
  ~Picture();
  Picture(const Picture&) = delete;

  const std::string& Name() const { return name_; }
  Vec2 Size() const { return area_.Size(); }  // in picture units; 100 are 1 world unit
  const Box& Area() const { return area_; }   // around its origin, which is the middle unless said otherwise; y up

  Pixels Draw(float pixelsPerUnit) const { return draw_ ? draw_(pixelsPerUnit) : pixels_; }  // needs no window

  // Makes the pixels for the screen now. `scale`: the largest at which it will be shown. Without a window: nothing.
  bool Prepare(float scale = 1) const;  // false: there was nothing to do

  // What painting and films do. The size in picture units stays.
  void SetPixels(Pixels pixels);
  // Takes over what has changed in pixels of the same size. Only that goes to the graphics card.
  void ChangePixels(const Pixels& all, const PixelBox& changed);

  // For the painter: the texture, first row on top, fit for being shown with so many pixels for each unit.
  unsigned Texture(float pixelsPerUnit) const;

 private:
  friend class Sheet;
  void MakeTexture(float pixelsPerUnit) const;

  std::string name_;
  Box area_;
  Drawer draw_;  // none: it has only these pixels
  Pixels pixels_;
  bool moves_ = false;  // they are set again and again
  mutable unsigned texture_ = 0, window_ = 0;
  mutable float pixelsPerUnit_ = 0;
  mutable PixelBox stale_;  // of the texture
};
using PictureRef = std::shared_ptr<const Picture>;

// By its content path without the ending: an SVG, or else a PNG. The same object for everybody while anybody holds it.
// What is missing or broken gives one error line and a grey card with its name on it.
// "shape/things/banana" is the white shape of a banana, to be tinted: a shadow, or the place where a banana belongs.
PictureRef LoadPicture(const std::string& path);
template <>
PictureRef LoadAsset<Picture>(const std::string& path);

// `origin` is a point of the drawing's own coordinates (y down), such as the joint of a limb; none: the middle.
// One unit of the drawing is one picture unit.
PictureRef PictureFromSvg(const std::string& name, const std::string& svg, std::optional<Vec2> origin = {});

std::shared_ptr<Picture> PictureFromPixels(const std::string& name, Pixels pixels, float unitsPerPixel = 1);

// How round a card is: the radii of its corners, in picture units.
struct Corners {
  float topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
  float Largest() const { return std::max({topLeft, topRight, bottomRight, bottomLeft}); }
  friend auto operator<=>(const Corners&, const Corners&) = default;
};

// The graphics card may still need the texture of a picture that is gone: it goes when the frame is drawn.
void FreeOldTextures();

std::optional<Pixels> DecodePng(const std::string& bytes);  // none when they are no picture
std::string EncodePng(const Pixels& pixels);

}  // namespace engine
