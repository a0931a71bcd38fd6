// Rows, columns and grids that place their children by themselves.
//
//   {"name": "tabs", "Row": {"spacing": 24, "padding": [40, 0, 40, 0], "align": "Left"}}
//
// A group places the children that are active and have a Rectangle, in their order, by their upper left corners. It
// does so once a frame after all steps, and only when its children, their sizes or its own size have changed. After a
// change of its settings by code, call AskForLayout.
#pragma once

#include <vector>

#include "engine/screen/canvas.h"

namespace engine {

// How much room something would like along an axis (0: width, 1: height). Below 0: it does not mind.
struct Wish {
  float min = -1, preferred = -1;
  float flexible = -1;  // its share of the room that is left
};
class HasWish {
 public:
  virtual Wish WishAlong(int axis) const = 0;

 protected:
  ~HasWish() = default;
};
Wish WishOf(const SceneObject& object, int axis);  // all its components together; never below 0
inline Vec2 PreferredSize(const SceneObject& object) {
  return {WishOf(object, 0).preferred, WishOf(object, 1).preferred};
}

void AskForLayout(Ref<SceneObject> object);  // in this frame
void LayOutNow(Ref<SceneObject> object);     // with all that is below it

// Says what its object wants, against what its picture or text would say.
class LayoutElement final : public Component, public HasWish {
 public:
  void Fields(FieldList& f) override {
    f("ignored", ignored)("minWidth", width.min)("preferredWidth", width.preferred)("flexibleWidth", width.flexible);
    f("minHeight", height.min)("preferredHeight", height.preferred)("flexibleHeight", height.flexible);
  }
  Wish WishAlong(int axis) const override { return axis == 0 ? width : height; }

  bool ignored = false;  // groups leave it where it is
  Wish width, height;
};

struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;  // can be negative
};
template <>
struct FieldOf<Padding> : PlainCopy {  // [left, top, right, bottom], or one number for all
  static void Read(Padding& v, const Json& j, const ReadPlace&);
};

enum class Align { UpperLeft, Upper, UpperRight, Left, Centre, Right, LowerLeft, Lower, LowerRight };
template <>
struct EnumNames<Align> {
  static constexpr const char* kNames[] = {"UpperLeft", "Upper",     "UpperRight", "Left",      "Centre",
                                           "Right",     "LowerLeft", "Lower",      "LowerRight"};
};

class LayoutGroup : public Component, public HasWish {
 public:
  void OnEnabled() override;
  void OnDisabled() override { AskForLayout(Object()); }  // another one may take its place
  void Fields(FieldList& f) override { f("padding", padding)("align", align); }

  Padding padding;
  Align align = Align::UpperLeft;  // of the children in the room that they leave

  virtual void PlaceAlong(int axis) = 0;

 protected:
  friend class Layouts;
  std::vector<Ref<Rectangle>> Placed() const;
  float Before(int axis) const { return axis == 0 ? padding.left : padding.top; }
  float Around(int axis) const { return axis == 0 ? padding.left + padding.right : padding.top + padding.bottom; }
  // The free room before things of this length, by the alignment.
  float Start(int axis, float length) const;
  static void Put(Rectangle& child, int axis, float start, float size);

 private:
  std::vector<Ref<Rectangle>> seen_;
};

// Children side by side, or one below the other.
class LineLayout : public LayoutGroup {
 public:
  explicit LineLayout(bool isColumn = false) : isColumn(isColumn) {}
  void Fields(FieldList& f) override {
    LayoutGroup::Fields(f);
    f("spacing", spacing)("setsWidth", setsSize[0])("setsHeight", setsSize[1]);
    f("spreadsWidth", spreads[0])("spreadsHeight", spreads[1]);
  }
  Wish WishAlong(int axis) const override;
  void PlaceAlong(int axis) override;

  bool isColumn;
  float spacing = 0;                  // can be negative
  bool setsSize[2] = {false, false};  // gives the children the width, the height that they wish for
  bool spreads[2] = {false, false};   // gives each child a share of the free room, whether it wants it or not

 private:
  Wish WishOfChild(const Rectangle& child, int axis) const;
};
class Row : public LineLayout {};
class Column : public LineLayout {
 public:
  Column() : LineLayout(true) {}
};

// Cells of one size, row by row.
class Grid : public LayoutGroup {
 public:
  void Fields(FieldList& f) override {
    LayoutGroup::Fields(f);
    f("cell", cell)("spacing", spacing)("columns", columns)("rows", rows);
  }
  Wish WishAlong(int axis) const override;
  void PlaceAlong(int axis) override;

  Vec2 cell{100, 100}, spacing;
  int columns = 0;  // 0: as many as fit into the width...
  int rows = 0;     // ...or as many as so many rows need

 private:
  int ColumnsFor(int count) const;
};

// Gives its own rectangle the size that its content prefers.
class FitContent final : public Component {
 public:
  void OnEnabled() override { AskForLayout(Object()); }
  void Fields(FieldList& f) override { f("width", width)("height", height); }
  bool width = false, height = false;
};

// ---- for the canvases
void RunLayouts();
void AskForLayoutAfterResize(SceneObject& object);

}  // namespace engine
