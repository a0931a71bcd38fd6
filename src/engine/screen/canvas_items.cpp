/*
 * Draws pictures and texts in the units of their own object and tells layouts what size they would
 * like. An image draws its edge first and then its face, which is a plain box, a mesh with round
 * corners, or a picture that is filled, stretched or drawn as it is. A text is laid out when it is
 * first needed and kept until its words, its style or the size of its rectangle change. The tweens
 * at the end write fields that the next drawing reads.
 */
#include "engine/screen/canvas_items.h"

#include <algorithm>

namespace engine {
namespace {

const Registered<Image> kImage("Image");
const Registered<Label> kLabel("Label");

Colour Shaded(Colour c, float shade) { return {c.r * shade, c.g * shade, c.b * shade, c.a}; }

// A card with round corners, plain or with a picture on it. Its border fades out over one unit, so that it looks smooth.
// Its points: for each corner an arc inside of that border, then the arcs outside of it, then the middles of the arcs.
constexpr int kSteps = 10, kArcPoints = kSteps + 1, kRing = 4 * kArcPoints, kMiddles = 2 * kRing;

// With 11 points to an arc, the inner ring has the numbers 0 to 43, the outer 44 to 87 and the
// middles 88 to 91. The order in which DrawCard puts its points has to match.
std::vector<std::uint16_t> CardTriangles() {
  std::vector<std::uint16_t> all;
  const auto add = [&](int a, int b, int c) {
    for (const int i : {a, b, c}) all.push_back(static_cast<std::uint16_t>(i));
  };
  for (int i = 0; i < kRing; ++i) {
    const int next = (i + 1) % kRing, corner = i / kArcPoints, nextCorner = next / kArcPoints;
    // Two triangles for the soft border, one from the arc to the middle of its corner, and where
    // the next corner begins one more that closes the side between both middles.
    add(i, kRing + i, kRing + next);
    add(i, kRing + next, next);
    add(kMiddles + corner, i, next);
    if (nextCorner != corner) add(kMiddles + corner, next, kMiddles + nextCorner);
  }
  // The four-sided rest between the middles.
  add(kMiddles, kMiddles + 1, kMiddles + 2);
  add(kMiddles, kMiddles + 2, kMiddles + 3);
  return all;
}

void DrawCard(Painter& painter, const Picture* picture, const Box& box, const Corners& corners, const Affine& place,
              const Look& look) {
  static const auto kTriangles = CardTriangles();
  static const auto kArc = [] {
    std::array<Vec2, kArcPoints> arc;
    for (int i = 0; i < kArcPoints; ++i) {
      const float turn = kPi / 2 * static_cast<float>(i) / kSteps;
      arc[static_cast<std::size_t>(i)] = {std::cos(turn), std::sin(turn)};
    }
    return arc;
  }();

  const Vec2 size = box.Size();
  if (!(size.x > 0 && size.y > 0)) return;
  // No radius exceeds half the shorter side, and none is below the soft border. In a box of 100 by
  // 40 a radius of 50 becomes 20, and 0 becomes 0.5. As soft is at most most, the clamp below has
  // a valid range.
  const float most = std::min(size.x, size.y) / 2, soft = std::min(0.5f, most);
  // Both lists go round in the same order, so that neighbours in the ring are neighbours on the
  // card.
  const float radii[] = {corners.topRight, corners.topLeft, corners.bottomLeft, corners.bottomRight};
  const Vec2 ways[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  MeshPoint points[kMiddles + 4];
  const auto put = [&](int i, Vec2 at, float alpha) {
    points[i] = {at, (at - box.min) * Vec2{1 / size.x, 1 / size.y}, {1, 1, 1, alpha}};
  };
  for (int corner = 0; corner < 4; ++corner) {
    const float radius = std::clamp(radii[corner], soft, most);
    const Vec2 way = ways[corner], middle = box.Centre() + (size / 2 - Vec2{radius, radius}) * way;
    put(kMiddles + corner, middle, 1);
    for (int step = 0; step <= kSteps; ++step) {
      // Every second quarter runs backwards, so that the whole goes round in one sense.
      const Vec2 arc = kArc[static_cast<std::size_t>(corner % 2 == 0 ? step : kSteps - step)] * way;
      const int i = corner * kArcPoints + step;
      put(i, middle + arc * (radius - soft), 1);
      // At the smallest radius the inner arc is a single point. Pushing all outer points along the
      // diagonal keeps such a corner square, where an arc would round it.
      put(kRing + i, middle + (radius > soft ? arc : way) * (radius + soft), 0);
    }
  }
  painter.DrawMesh(picture, points, kTriangles, place, look);
}

}  // namespace

void FieldOf<Corners>::Read(Corners& v, const Json& j, const ReadPlace&) {
  auto n = ReadNumbers(j, {1, 4}, "one radius or four");
  // A single radius is used for all four corners.
  n.resize(4, n[0]);
  v = {n[0], n[1], n[2], n[3]};
}

void FieldOf<Box>::Read(Box& v, const Json& j, const ReadPlace&) {
  const auto n = ReadNumbers(j, {4}, "a box as [left, bottom, right, top]");
  v = {{n[0], n[1]}, {n[2], n[3]}};
}

// ---- pictures

void Image::Draw(Painter& painter, float alpha) {
  const Box box = Area().Local();
  const Colour tint = Shaded(colour, shade);
  Look look{.tint = tint.WithAlpha(colour.a * alpha), .blend = blend, .grey = grey};
  if (edge > 0) {
    const Colour below = edgeColour.a > 0 ? edgeColour : Shaded(colour, 0.84f);
    // What still shows below the face: an edge of 8 sunk by 5 leaves 3. Where the canvas has moved
    // the item down by those 5, the foot of the edge stays in place.
    const float seen = edge - Sunk();
    DrawCard(painter, nullptr, {box.min - Vec2{0, seen}, box.max - Vec2{0, seen}}, corners, Object().ToWorld(),
             {.tint = below.WithAlpha(below.a * look.tint.a)});
  }
  DrawFace(painter, box, look);
}

Box Image::Bounds() const {
  Box box = Area().Local();
  // The canvas leaves out what lies outside its view by these bounds, so the edge has to count.
  box.min.y -= edge;
  return Area().BoundsOf(box);
}

// The first case that fits wins: a partly filled picture ignores border and corners, and a border
// ignores the corners.
void Image::DrawFace(Painter& painter, Box box, const Look& asked) const {
  const Affine& place = Object().ToWorld();
  const PictureRef& shown = shownInstead ? shownInstead : picture;
  const bool isRound = corners.Largest() > 0;
  if (!shown) {
    if (fill.amount < 1) {  // bars grow along a line; a plain card has no round filling
      // An amount below 0 counts as empty. Growing to the right, 200 wide at 0.25 leaves the left
      // 50.
      const Vec2 size = box.Size() * std::max(fill.amount, 0.0f);
      if (fill.way == Fill::Right) box.max.x = box.min.x + size.x;
      if (fill.way == Fill::Left) box.min.x = box.max.x - size.x;
      if (fill.way == Fill::Up) box.max.y = box.min.y + size.y;
      if (fill.way == Fill::Down) box.min.y = box.max.y - size.y;
    }
    return isRound ? DrawCard(painter, nullptr, box, corners, place, asked) : painter.DrawBox(box, place, asked.tint);
  }
  if (keepsShape) {
    const Vec2 own = shown->Size(), room = box.Size();
    // The smaller factor fits all of it in: a picture of 200 by 100 in a room of 100 by 100
    // becomes 100 by 50, centred.
    box = Box::Around(box.Centre(), own * std::min(room.x / own.x, room.y / own.y));
  }
  Look look = asked;
  look.part = part;
  if (covers) {
    const Vec2 own = shown->Size(), room = box.Size();
    const float scale = std::max(room.x / own.x, room.y / own.y);
    // The larger factor fills the room and cuts the rest: 200 by 100 in 100 by 100 shows the
    // middle half of its width. The part that was set is not used here.
    look.part = Box::Around({0.5f, 0.5f}, {room.x / (own.x * scale), room.y / (own.y * scale)});
  } else if (part.min.x < 0 || part.min.y < 0 || part.max.x > 1 || part.max.y > 1) {
    // A part beyond the picture leaves that share of the box empty. From -0.5 to 1 over a box of
    // 150, one whole picture is 100 wide, so it is drawn from 50 to 150. Wholly outside, nothing
    // is left to draw.
    const Vec2 stretch = box.Size() * Vec2{1 / part.Size().x, 1 / part.Size().y};
    const auto inside = [](Vec2 p) { return Vec2{std::clamp(p.x, 0.0f, 1.0f), std::clamp(p.y, 0.0f, 1.0f)}; };
    look.part = {inside(part.min), inside(part.max)};
    box = {box.min + (look.part.min - part.min) * stretch, box.max + (look.part.max - part.max) * stretch};
    if (!(look.part.Size().x > 0 && look.part.Size().y > 0)) return;
  }
  if (fill.amount < 1) return painter.DrawFilled(*shown, box, place, fill, look);
  if (border > 0) return painter.DrawStretched(*shown, border, box, place, look);
  if (isRound) return DrawCard(painter, shown.get(), box, corners, place, look);
  painter.Draw(*shown, box, place, look);
}

Wish Image::WishAlong(int axis) const {
  // Asks the picture itself, so one shown instead for a while does not change the layout.
  if (!picture) return {};
  return {.preferred = axis == 0 ? picture->Size().x : picture->Size().y};
}

// ---- texts

void Label::SetText(std::string text) {
  if (text_ == text) return;
  text_ = std::move(text);
  // Dropped here and laid out again by the next call of Shown.
  shown_ = nullptr;
  AskForLayoutAfterResize(Object());
}
void Label::SetStyle(TextStyle style) {
  style_ = std::move(style);
  shown_ = nullptr;
  AskForLayoutAfterResize(Object());
}

const Text& Label::Shown() const {
  // The rectangle's size goes into a copy, so the style that was set stays as it is. The result
  // holds until the next change of text, style or size; do not keep the reference.
  if (const Vec2 box = Area().Size(); !shown_ || box != shownBox_) {
    TextStyle style = style_;
    style.box = shownBox_ = box;
    shown_ = LayOut(text_, style);
  }
  return *shown_;
}

void Label::Draw(Painter& painter, float alpha) {
  if (text_.empty()) return;
  const Vec2 middle = Area().Local().Centre();
  // A laid out text has its origin in its middle, so it is moved to the centre of the rectangle.
  // LinkAt takes off the same centre and must change along with this.
  painter.Draw(*Shown().Shown(), Object().ToWorld() * Affine{1, 0, 0, 1, middle.x, middle.y},
               {.tint = colour.WithAlpha(colour.a * alpha)});
}

Wish Label::WishAlong(int axis) const {
  TextStyle style = style_;
  style.smallest = 0;
  // The width is asked without a box, the height for the width that the rectangle has now, so the
  // width has to be set first. Rounded up, so that the room is never a fraction too small.
  style.box = axis == 0 ? Vec2{} : Vec2{Area().Size().x, 0};
  const Vec2 size = LayOut(text_, style)->Size();
  return {.preferred = std::ceil(axis == 0 ? size.x : size.y)};
}

std::optional<Text::Link> Label::LinkAt(Vec2 pixels) const {
  return Shown().LinkAt(Area().FromScreen(pixels) - Area().Local().Centre());
}

// ---- tweens

namespace {
const char kFill = 0, kPart = 0;
const Property kFillAmount{&kFill, 1, [](Tracked& t, float* n) { n[0] = static_cast<Image&>(t).fill.amount; },
                           [](Tracked& t, const float* n) { static_cast<Image&>(t).fill.amount = n[0]; }};
const Property kPartShown{
    &kPart, 4,
    [](Tracked& t, float* n) {
      const Box part = static_cast<Image&>(t).part;
      n[0] = part.min.x, n[1] = part.min.y, n[2] = part.max.x, n[3] = part.max.y;
    },
    [](Tracked& t, const float* n) { static_cast<Image&>(t).part = {{n[0], n[1]}, {n[2], n[3]}}; }};
}  // namespace

Tween FillTo(Ref<Image> image, float amount, float s) { return TweenTo(image, kFillAmount, {amount}, s); }
Tween PartTo(Ref<Image> image, Box p, float s) {
  // The part may run past the picture on the way: at 0.5 to 1.5 DrawFace shows the right half of
  // the picture in the left half of the box.
  return TweenTo(image, kPartShown, {p.min.x, p.min.y, p.max.x, p.max.y}, s);
}

}  // namespace engine
