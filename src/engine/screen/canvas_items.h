// What stands on a canvas: pictures, cards and texts.
//
//   {"name": "menu/panel", "Rectangle": {"size": [1020, 870]},
//    "Image": {"colour": "#fff8ea", "corners": 66, "edge": 9, "edgeColour": "#1f5069"}},
//   {"name": "menu/panel/title", "at": [0, 330], "Rectangle": {"size": [900, 90]},
//    "Label": {"text": "Hello", "size": 45, "colour": "#2b2233"}}
//
// A fader over the whole screen is an Image without a picture that fills its parent: FadeTo(fader, 1, 0.5f).
#pragma once

#include <string>

#include "engine/pictures/draw.h"
#include "engine/pictures/pictures.h"
#include "engine/pictures/text.h"
#include "engine/screen/canvas.h"
#include "engine/screen/layout.h"

namespace engine {

template <>
struct FieldOf<Corners> : PlainCopy {  // one radius, or four from the upper left one clockwise
  static void Read(Corners& v, const Json& j, const ReadPlace&);
};
template <>
struct FieldOf<Box> : PlainCopy {  // [left, bottom, right, top]
  static void Read(Box& v, const Json& j, const ReadPlace&);
};
template <>
struct EnumNames<Fill::Way> {
  static constexpr const char* kNames[] = {"Right", "Left", "Up", "Down", "Clockwise", "CounterClockwise"};
};
template <>
struct EnumNames<TextFace> {
  static constexpr const char* kNames[] = {"Child", "Page"};
};
template <>
struct EnumNames<TextAlign> {
  static constexpr const char* kNames[] = {"Centre", "Left", "Right", "Start"};
};
template <>
struct EnumNames<TextRise> {
  static constexpr const char* kNames[] = {"Middle", "Top", "Bottom"};
};

// A picture that fills its rectangle, or without one a card in plain colour.
class Image : public CanvasItem, public HasWish {
 public:
  void Fields(FieldList& f) override {
    CanvasItem::Fields(f);
    f("picture", picture)("corners", corners)("edge", edge)("edgeColour", edgeColour)("border", border);
    f("keepsShape", keepsShape)("covers", covers)("part", part)("grey", grey);
    f("fill", fill.amount)("fillWay", fill.way)("fillFrom", fill.from);
  }
  void Draw(Painter& painter, float alpha) override;
  Box Bounds() const override;
  float Sunk() const override { return isPressed ? edge * 0.7f : 0; }
  Vec2 OwnSize() const override { return picture ? picture->Size() : CanvasItem::OwnSize(); }
  Wish WishAlong(int axis) const override;

  void TakeOwnSize() { Area().SetSize(OwnSize()); }

  PictureRef picture;
  Corners corners;                // radii; more than half of the height makes round ends
  float edge = 0;                 // so much of a hard edge looks out below the rectangle, as of a thick button
  Colour edgeColour{0, 0, 0, 0};  // transparent: the shaded side of its own colour
  float border = 0;               // above 0: only the middle is stretched
  bool keepsShape = false;        // of the picture: as large as the rectangle allows
  bool covers = false;            // keeps it too, but fills the rectangle: what is left over on two sides is cut off
  Box part{{0, 0}, {1, 1}};       // of the picture; what lies outside of it shows nothing
  bool grey = false;
  Blend blend = Blend::Normal;  // of the picture with what is below it
  Fill fill;                    // how much of it is shown, and where it grows

  // What a button shows for a while, without touching the above.
  PictureRef shownInstead;
  float shade = 1;
  bool isPressed = false;  // its face sinks onto its edge

 private:
  void DrawFace(Painter& painter, Box box, const Look& look) const;
};

class Label : public CanvasItem, public HasWish {
 public:
  Label() { catchesFingers = false; }
  void Fields(FieldList& f) override {
    CanvasItem::Fields(f);
    f("text", text_)("face", style_.face)("size", style_.size)("smallest", style_.smallest)("wrap", style_.wrap);
    f("align", style_.align)("rise", style_.rise)("lineSpacing", style_.lineSpacing)("language", style_.language);
    f("asStored", style_.asStored);
  }
  void Draw(Painter& painter, float alpha) override;
  Wish WishAlong(int axis) const override;

  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  const TextStyle& Style() const { return style_; }  // its box is the rectangle
  void SetStyle(TextStyle style);

  const Text& Shown() const;                            // as it is laid out now
  std::optional<Text::Link> LinkAt(Vec2 pixels) const;  // a tap's place on the screen

 private:
  std::string text_;
  TextStyle style_;
  mutable TextRef shown_;
  mutable Vec2 shownBox_;
};

Tween FillTo(Ref<Image> image, float amount, float seconds);
Tween PartTo(Ref<Image> image, Box part, float seconds);

}  // namespace engine
