// Painting in scenes: a brush brings the picture of a sprite in, or rubs it off.
//
//   {"name": "leaf", "Sprite": {"picture": "./pictures/leaf"}, "PaintSurface": {"onProgress": "/game:Painted"}}
//   {"name": "skin", "Sprite": {"picture": "./pictures/skin"}, "PaintSurface": {"rubsOff": true, "brush": "/knife"}}
//
//   if (skin->LeftToDo() <= 0.1f) ...
//
// Switched off it still shows what was painted. The sprite is like any other: it can fade, and lie behind a mask.
#pragma once

#include <optional>

#include "engine/pictures/paint.h"
#include "engine/scene/scene.h"

namespace engine {

class PaintSurface : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnLateUpdate() override;

  PictureRef picture;      // none: the sprite's. Its opaque parts are what there is to do.
  bool rubsOff = false;    // begins with the picture instead of blank
  Ref<SceneObject> brush;  // paints wherever it is while it is active; none: fingers do
  float radius = 0.5f;     // of a stroke, in units of the object
  float softness = 0.4f;   // the part of the radius over which it fades out

  void Begin(PictureRef fresh);  // all anew, with another picture
  void Fill(Colour tint);        // with the picture in that tint; a transparent one empties it
  float LeftToDo() const;        // from 1 to 0; 1 as long as there is nothing to count
  WiredEvent<float> onProgress;  // told the part that is done, whenever it grows

 private:
  friend float LeftToPaint(const std::vector<Ref<PaintSurface>>& surfaces);
  void Stroke(Vec2 from, Vec2 to);  // in the world
  void PaintWithBrush();
  void PaintWithFingers();
  void Show();
  float PixelsPerUnit() const;  // of the picture

  std::optional<PaintLayer> layer_;
  std::shared_ptr<Picture> shown_;
  std::optional<Vec2> brushBefore_;
  int leftBefore_ = 0;
};

// On all of them together. An empty list means all that are at work.
float LeftToPaint(const std::vector<Ref<PaintSurface>>& surfaces);

}  // namespace engine
