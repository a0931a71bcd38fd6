// A layer that fingers paint on: colour a picture in, or rub a cover off, and know how much is left to do.
//
//   PaintLayer drawing(1000, 800);             // blank: the brush brings the picture in
//   drawing.UsePicture(butterfly);
//   drawing.Watch(butterfly, &butterfly);      // done where it looks like the butterfly
//
//   PaintLayer skin(potatoSkin);               // a cover: the brush takes it off
//   skin.UseRubber();
//   skin.Watch(potatoSkin);                    // done where nothing is left
//
//   skin.Stroke(before, now, {.radius = 60});
//   if (LeftToDo({&skin}) <= 0.1f) ...
//
// Places are pixels, (0, 0) at the upper left corner. Pictures of another size are stretched over the layer.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/pictures/pictures.h"

namespace engine {

struct PaintBrush {
  float radius = 50;
  float softness = 0.4f;  // the part of the radius over which it fades out
};

class PaintLayer {
 public:
  PaintLayer(int width, int height);
  explicit PaintLayer(Pixels start);

  // What the brush leaves behind. At first it is a rubber.
  void UsePicture(const Pixels& picture);
  void UseColour(Colour colour);
  void UseRubber() { UseColour({0, 0, 0, 0}); }

  // A stroke without gaps, however fast the finger was. Equal ends make a dot.
  void Stroke(Vec2 from, Vec2 to, const PaintBrush& brush = {});
  void Fill(const Pixels& picture, Colour tint = kWhite);  // a transparent tint empties the layer

  // Counts, from now on, the pixels under the opaque parts of `mask` that differ from the reference in any channel by
  // more than `threshold` (0 to 1). Without a reference: from nothing at all.
  void Watch(const Pixels& mask, const Pixels* reference = nullptr, float threshold = 0.1f);
  int Differing() const { return differing_; }
  int Watched() const { return watched_; }  // 0 until Watch() is called

  const Pixels& Now() const { return pixels_; }
  PixelBox TakeChanged();  // what has changed since the last call: only that needs to go to the screen

 private:
  Pixels Fitted(const Pixels& picture) const;
  void Blend(std::size_t pixel, int part);
  void Look(std::size_t pixel);
  bool Differs(std::size_t pixel) const;
  void LookAtAll();

  Pixels pixels_;
  Pixels picture_;  // empty: the brush has one colour
  std::uint8_t colour_[4] = {};
  Pixels reference_;                  // empty: nothing at all
  std::vector<std::uint8_t> states_;  // of each pixel: not watched, done or still different
  int threshold_ = 0, differing_ = 0, watched_ = 0;
  PixelBox changed_;
};

// The share, 0 to 1, that still differs on all these layers together. While nothing is watched there is all to do: 1.
float LeftToDo(const std::vector<const PaintLayer*>& layers);

}  // namespace engine
