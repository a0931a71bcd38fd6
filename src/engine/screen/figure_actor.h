// Figures in scenes: an Actor plays its part, and a FigureSprite in the world or a FigureImage on a canvas shows it.
//
//   {"name": "pexo", "at": [-5, -4], "scale": 1.6,
//    "Actor": {"figure": "pexo", "plays": "idle"}, "FigureSprite": {"order": 5}}
//
//   Ref<Actor> pexo;
//   pexo->Play(1, "fun");          // all that figures.h says
//   pexo->Queue(1, "idle", kLoop);
#pragma once

#include "engine/pictures/drawn.h"
#include "engine/pictures/figures.h"
#include "engine/screen/canvas.h"

namespace engine {

class Actor : public Component, public Figure {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnUpdate() override;

  bool fadedOut = false;  // by a tween: until he is seen again he takes no new presses

  std::string plays;  // looping on track 0 from the beginning, unless the game was quicker

  // In the world, or on the actor's canvas.
  Affine ToWorld() const;
  std::optional<Vec2> BoneInWorld(const std::string& bone) const;
  std::optional<Vec2> SlotInWorld(const std::string& slot) const;
  Box BoundsInWorld() const;

  void Draw(Painter& painter, const Colour& tint) const;
};

// On the actor's own object. Switched off it hides the figure, which goes on moving.
class FigureSprite : public Drawn {
 public:
  void Fields(FieldList& f) override;
  void Draw(Painter& painter) override;
  Box Bounds() const override;
  Colour colour = kWhite;
};

// The figure stands on the lower edge of its rectangle, in the middle, and is as high as the scale of its object says.
class FigureImage : public CanvasItem {
 public:
  FigureImage() { catchesFingers = false; }
  void Draw(Painter& painter, float alpha) override;
  Box Bounds() const override;
};

Tween FadeTo(Ref<Actor> actor, float alpha, float seconds);
inline void KillTweens(Ref<Actor> actor) { KillFades(actor); }

}  // namespace engine
