// A picture in the world.
#pragma once

#include "engine/pictures/draw.h"
#include "engine/pictures/drawn.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/tweens.h"

namespace engine {

class Sprite : public Drawn {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void Draw(Painter& painter) override;
  Box Bounds() const override;  // in the world

  PictureRef picture;
  Colour colour;
  bool fadedOut = false;  // by a tween: until it is seen again it takes no new presses
  bool flipX = false, flipY = false;
  Blend blend = Blend::Normal;
  bool grey = false;
  float blur = 0;  // above 0 it shows what lies behind it, blurred so far (picture units) as it is opaque

  // In world units, before any scaling: its picture's own size, unless it was given another.
  Vec2 Size() const;
  void SetSize(Vec2 size) { size_ = size; }
  void SetPicture(PictureRef fresh);
  float Alpha() const { return colour.a; }
  void SetAlpha(float alpha) { colour.a = alpha; }

 private:
  Box OwnArea() const;  // around its object, in picture units
  Vec2 size_;           // 0: the picture's own
};
template <>
struct EnumNames<Masking> {
  static constexpr const char* kNames[] = {"None", "Inside", "Outside"};
};
template <>
struct EnumNames<Blend> {
  static constexpr const char* kNames[] = {"Normal", "Add", "Erase"};
};

// Sprites that are drawn through masks look at these. Masks with a range of orders only reach what lies in it.
class SpriteMask : public Component {
 public:
  void OnEnabled() override;
  void Fields(FieldList& f) override;
  void Draw(Painter& painter) const;
  bool Reaches(const Drawn& drawn) const;

  PictureRef picture;
  bool hasRange = false;  // from backOrder (not it) up to frontOrder, in one layer
  Layer layer;
  int backOrder = 0, frontOrder = 0;
};

Tween FadeTo(Ref<Sprite> sprite, float alpha, float seconds);
Tween TintTo(Ref<Sprite> sprite, Colour colour, float seconds);
inline void KillTweens(Ref<Sprite> sprite) { KillFades(sprite); }

// Draws all that the main camera sees. The program and picture tests call it; canvases come after it.
void DrawWorld(Painter& painter);

}  // namespace engine
