// The interface: canvases that lie over the world, and the rectangles on them.
//
//   {"name": "menu", "Canvas": {"order": 10}, "CanvasRaycaster": {}},
//   {"name": "menu/home", "at": [99, -93], "Rectangle": {"anchors": [0, 1], "size": [120, 120]},
//    "Image": {"picture": "buttons/disc"}, "Button": {"onClick": "/menu:GoHome"}}
//
// Units are the canvas's own: usually the screen is 1080 high, whatever its pixels. y points up. Children are drawn in
// their order, the last one on top. See also canvas_items.h (pictures, texts), controls.h (buttons) and layout.h (rows).
#pragma once

#include <array>

#include "engine/pictures/drawn.h"
#include "engine/scene/scene.h"
#include "engine/scene/tweens.h"
#include "engine/screen/input.h"

namespace engine {

class Canvas;
class CanvasGroup;
class CanvasRaycaster;
class RectangleMask;

// The points of the parent to which a rectangle holds, from (0, 0) at its lower left to (1, 1) at its upper right.
// In files [x, y] for one point, [left, bottom, right, top] for a rectangle that stretches with its parent.
struct Anchors {
  Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
  friend bool operator==(const Anchors&, const Anchors&) = default;
};
constexpr Anchors kWholeParent{{0, 0}, {1, 1}};
template <>
struct FieldOf<Anchors> : PlainCopy {
  static void Read(Anchors& v, const Json& j, const ReadPlace&);
};

// Gives its object a size, and keeps it where its anchors are while the parent changes. The "at" of its object in a
// file is the anchored place: from the anchors to the pivot.
class Rectangle final : public Component {
 public:
  void OnCreated() override;
  void OnNewParent(Keep keep) override;
  void Fields(FieldList& f) override {
    f("anchors", anchors_)("pivot", pivot_)("size", sizeDelta_);
    f("anchorPlace", anchorPlace_);  // the last one: for copies
  }

  Vec2 Size() const;
  void SetSize(Vec2 size);  // with the anchors as they are
  Vec2 AnchoredPlace() const;
  void SetAnchoredPlace(Vec2 place);
  Vec2 SizeDelta() const { return sizeDelta_; }  // how much larger than the room between its anchors
  void SetSizeDelta(Vec2 delta);
  const Anchors& GetAnchors() const { return anchors_; }
  void SetAnchors(const Anchors& anchors);  // the anchored place and the size delta stay
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot);
  Vec2 OffsetMin() const;  // from the lower left anchor to the lower left corner
  Vec2 OffsetMax() const;  // from the upper right anchor to the upper right corner
  void SetOffsets(Vec2 min, Vec2 max);
  void FillParent() { SetAnchors(kWholeParent), SetOffsets({}, {}); }

  Box Local() const { return {-(Size() * pivot_), Size() * (Vec2{1, 1} - pivot_)}; }  // around its object's place
  std::array<Vec2, 4> Corners() const;              // in the world: lower left, upper left, upper right, lower right
  Box Bounds() const { return BoundsOf(Local()); }  // in the world
  Box BoundsOf(const Box& local) const;
  bool Contains(Vec2 worldPoint) const { return Local().Contains(Object().FromWorld(worldPoint)); }
  // A point of another rectangle, seen from this one.
  Vec2 PointFrom(const Rectangle& other, Vec2 point) const {
    return Object().FromWorld(other.Object().ToWorld().Apply(point));
  }

  Ref<Rectangle> Above() const;  // the parent's; none when it has none
  Ref<Canvas> OnCanvas() const;  // the outermost one, which decides about units
  Vec2 ToScreen(Vec2 localPoint) const;
  Vec2 FromScreen(Vec2 pixels) const;

 private:
  Vec2 SizeNow() const;
  Vec2 AnchorPlaceNow() const;
  void Settle();  // after a change of the anchors, the size or the parent

  Anchors anchors_;
  Vec2 pivot_{0.5f, 0.5f}, sizeDelta_{100, 100};
  Vec2 anchorPlace_;  // the share of the object's local place that comes from the anchors
  Vec2 size_, settledPivot_;
  bool settled_ = false, awaitsTelling_ = false;
  friend class Canvases;
};

// Anything that a canvas shows.
class CanvasItem : public Component {
 public:
  void OnCreated() override;
  void Fields(FieldList& f) override { f("colour", colour)("catchesFingers", catchesFingers); }

  Colour colour = kWhite;
  bool catchesFingers = true;  // whatever its alpha, but for what a tween has faded out: that takes no new presses
  bool fadedOut = false;       // by a tween; counts while the alpha is 0

  Rectangle& Area() const;
  // In units of its own object; `alpha` is what the groups above it leave.
  virtual void Draw(Painter& painter, float alpha) = 0;
  virtual Box Bounds() const { return Area().Bounds(); }  // what it draws, in its canvas's world
  virtual float Sunk() const { return 0; }                // pressed down so far, with all that is on it
  virtual Vec2 OwnSize() const { return {100, 100}; }     // of its rectangle when the scene gives it none

 private:
  mutable Ref<Rectangle> area_;
};

// Over everything, sorted by `order` among its kind; or seen by the main camera, sorted with the pictures. Its objects'
// places in the world are pixels of the screen in the first case, and places like all others in the second.
// A canvas inside another is drawn in its turn, unless it has an order of its own. Switched off it hides what is on it.
class Canvas final : public Drawn {
 public:
  void OnCreated() override;
  void Fields(FieldList& f) override {
    Drawn::Fields(f);
    f("throughCamera", throughCamera)("referenceSize", referenceSize)("match", match)("ownOrder", ownOrder);
  }

  bool throughCamera = false;
  bool ownOrder = false;  // of a canvas inside another
  Vec2 referenceSize{1920, 1080};
  float match = 1;  // 0: the width of the screen is that of the reference, 1: the height, between: mixed

  float Scale() const;              // pixels for one unit
  Vec2 ToScreen(Vec2 place) const;  // a place in this canvas's world
  Vec2 FromScreen(Vec2 pixels) const;

  void Draw(Painter& painter) override;  // as the camera sees it
  Box Bounds() const override;

  // ---- for the layer
  bool IsSheet() const { return ownOrder || !IsInside(); }  // drawn on its own
  void Fit();                                               // takes the size of the screen
  void DrawItems(Painter& painter, const Affine& view);
  void FindAt(Vec2 pixels, const Component& raycaster, Hit hit, std::vector<Hit>& hits);

 private:
  // What stands above an item and decides about it.
  struct Rule {
    int above = -1;
    Ref<CanvasGroup> group;
    Ref<RectangleMask> mask;
    Ref<Canvas> canvas;
    Ref<CanvasRaycaster> raycaster;
    Ref<CanvasItem> ground;
    Vec2 sunk;
    float alpha = 1;
    bool fingers = true, shown = true, clips = false;
    Box clip;  // in this canvas's world
  };
  struct Item {
    Ref<CanvasItem> item;
    int rule;
  };
  bool IsInside() const;
  void Refresh();
  int AddRule(const SceneObject& object, int above);
  void AddItems(const SceneObject& object, int rule);
  void Decide(Rule& rule) const;

  std::vector<Rule> rules_{Rule()};  // those above before those below
  std::vector<Item> items_;          // from back to front
  std::uint32_t seenTree_ = 0;
};

// All that lie over everything; after the world, as the last thing in a frame.
void DrawCanvases(Painter& painter);

// Fingers reach what is on the canvas, as far as the next raycaster below. Switched off, new presses pass through.
class CanvasRaycaster final : public Raycaster {
 public:
  void Find(Vec2 screenPoint, std::vector<Hit>& hits) override;
};

// For everything on and below its object.
class CanvasGroup final : public Component {
 public:
  void Fields(FieldList& f) override {
    f("alpha", alpha)("catchesFingers", catchesFingers)("ignoresParents", ignoresParents);
  }
  float alpha = 1;
  bool fadedOut = false;  // by a tween: until it is seen again nothing on it takes new presses
  bool catchesFingers = true;
  bool ignoresParents = false;  // the groups above it do not count
};

// Shows, and lets fingers reach, only what lies inside of its rectangle.
class RectangleMask final : public Component {};

// ---- tweens; ended by KillTweens(object) like all moves
Tween MoveAnchoredTo(Ref<SceneObject> object, Vec2 place, float seconds);
Tween MoveAnchoredXTo(Ref<SceneObject> object, float x, float seconds);
Tween MoveAnchoredYTo(Ref<SceneObject> object, float y, float seconds);
Tween SizeTo(Ref<SceneObject> object, Vec2 size, float seconds);  // the size delta
Tween FadeTo(Ref<CanvasGroup> group, float alpha, float seconds);
Tween FadeTo(Ref<CanvasItem> item, float alpha, float seconds);
Tween TintTo(Ref<CanvasItem> item, Colour colour, float seconds);
inline void KillTweens(Ref<CanvasGroup> group) { KillFades(group); }
inline void KillTweens(Ref<CanvasItem> item) { KillFades(item); }

}  // namespace engine
