/*
 * Places rectangles relative to their parents, fits canvases to the screen, draws what lies on
 * them and finds what a finger touches. A rectangle settles as soon as its own values change and
 * passes that down to its children; once a frame the canvases are fitted, layouts run and the
 * components of resized objects are told. For drawing and for fingers a canvas flattens its tree
 * into items from back to front, and an item points to a rule that sums up the groups, masks,
 * canvases and raycasters above it. Rules stand after the one they build on, so a single pass in
 * order decides them.
 */
#include "engine/screen/canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/pictures/draw.h"
#include "engine/scene/camera.h"
#include "engine/scene/guard.h"
#include "engine/scene/world.h"
#include "engine/screen/layout.h"

namespace engine {
namespace {

const Registered<Rectangle> kRectangle("Rectangle");
const Registered<Canvas> kCanvas("Canvas");
const Registered<CanvasRaycaster> kCanvasRaycaster("CanvasRaycaster");
const Registered<CanvasGroup> kCanvasGroup("CanvasGroup");
const Registered<RectangleMask> kRectangleMask("RectangleMask");

}  // namespace

// Two numbers make both anchors the same point, so the rectangle keeps its size; four let it
// stretch with its parent.
void FieldOf<Anchors>::Read(Anchors& v, const Json& j, const ReadPlace&) {
  const auto n = ReadNumbers(j, {2, 4}, "anchors as [x, y] or [left, bottom, right, top]");
  v.min = {n[0], n[1]};
  v.max = n.size() == 4 ? Vec2{n[2], n[3]} : v.min;
}

// What happens once a frame for all canvases of a world.
class Canvases {
 public:
  Canvases() {
    World::Now().At(Phase::Layout, [this](float) {
      // The loop below calls through the Refs without a test, so the empty ones have to go first.
      std::erase(canvases_, nullptr);
      for (const auto& canvas : canvases_)
        if (canvas->IsWorking()) canvas->Fit();
      RunLayouts();
      // Whoever hears of a new size may change others: all that before anybody sees it. The rest waits for a frame.
      for (int round = 0; round < 3 && !resized_.empty(); ++round) {
        TellSizes();
        RunLayouts();
      }
    });
  }
  static Canvases& Now() { return World::Now().Service<Canvases>(); }

  void Add(Ref<Canvas> canvas) {
    if (std::ranges::find(canvases_, canvas) == canvases_.end()) canvases_.push_back(canvas);
  }
  std::vector<Ref<Canvas>> Sheets() const {  // those over everything last, by their order
    // False sorts before true, so a canvas seen by the camera with order 5 still comes before one
    // over everything with order -1. With equal keys upper_bound keeps the order in which they
    // were added.
    const auto place = [](const auto& canvas) { return std::pair(!canvas->throughCamera, canvas->order); };
    std::vector<Ref<Canvas>> sheets;
    for (const auto& canvas : canvases_)
      if (canvas && canvas->IsWorking() && canvas->IsSheet())
        sheets.insert(std::ranges::upper_bound(sheets, place(canvas), {}, place), canvas);
    return sheets;
  }

  void Resized(Rectangle& rectangle) {
    // The flag keeps a rectangle in the queue once, however often it changes before it is told.
    if (!std::exchange(rectangle.awaitsTelling_, true)) resized_.push_back(rectangle);
  }

 private:
  void TellSizes() {
    // The queue is taken out first: what the hooks resize goes into a fresh one for the next round
    // and does not disturb this loop.
    for (const auto& rectangle : std::exchange(resized_, {})) {
      if (!rectangle) continue;
      // Cleared before the hooks run, so that a rectangle resized by one of them can queue again.
      // An inactive object loses its turn; it is not told later for this change.
      rectangle->awaitsTelling_ = false;
      if (!rectangle->Object().IsActive()) continue;
      for (const auto& component : rectangle->Object().Components())
        if (component && component->IsWorking())
          Guarded(*component, Hook::SizeChanged, [&] { component->OnSizeChanged(); });
    }
  }

  std::vector<Ref<Canvas>> canvases_;
  std::vector<Ref<Rectangle>> resized_;
};

// ---- rectangles

Ref<Rectangle> Rectangle::Above() const {
  const auto parent = Object().Parent();
  return parent ? parent->Get<Rectangle>() : nullptr;
}

// The room between the anchors plus the delta. In a parent of 400 by 200, anchors [0, 0, 1, 0.5]
// and a delta of (-20, 10) give 380 by 110. Without a rectangle above, the delta alone is the
// size.
Vec2 Rectangle::SizeNow() const {
  if (anchors_.min == anchors_.max) return sizeDelta_;
  const auto above = Above();
  return above ? above->Size() * (anchors_.max - anchors_.min) + sizeDelta_ : sizeDelta_;
}

// The point between the anchors at the share of the own pivot, measured from the parent's pivot,
// where local places begin. For a parent of 400 by 200 with its pivot in the middle, the anchor
// point (0, 1) lies at (-200, 100).
Vec2 Rectangle::AnchorPlaceNow() const {
  const auto above = Above();
  if (!above) return {};
  return above->Size() * (anchors_.min + (anchors_.max - anchors_.min) * pivot_ - above->pivot_);
}

// The object's own place is the truth: whoever moves it by hand or tween has moved the rectangle. When the anchors go
// somewhere else, the object goes with them.
void Rectangle::Settle() {
  // Swaps the old share of the anchors for the new one, which leaves the anchored place as it was.
  // At x = -101 with a share of -200 that place is 99; if the parent grows and the share becomes
  // -300, the object goes to -201, still 99 from its anchor.
  if (const Vec2 anchor = AnchorPlaceNow(); anchor != anchorPlace_) {
    Object().SetLocalPosition(Object().LocalPosition().XY() - anchorPlace_ + anchor);
    anchorPlace_ = anchor;
  }
  const Vec2 size = SizeNow();
  // Children depend only on the size and the pivot of their parent, so the way down ends where
  // neither has changed. A new pivot alone moves the children but is not told as a resize.
  if (settled_ && size == size_ && pivot_ == settledPivot_) return;
  const bool isResized = !settled_ || size != size_;
  // Stored before the children settle, because they read this size and pivot to find their own.
  settled_ = true;
  size_ = size;
  settledPivot_ = pivot_;
  for (const auto& child : Object().Children())
    if (const auto below = child->Get<Rectangle>()) below->Settle();
  if (!isResized) return;
  Canvases::Now().Resized(*this);
  AskForLayoutAfterResize(Object());
}

void Rectangle::OnCreated() {
  Settle();
  // Needed also when the parent has settled this one before and Settle returns early; the flag
  // refuses a second entry.
  Canvases::Now().Resized(*this);
}
void Rectangle::OnNewParent(Keep keep) {
  // With the new parent's share taken as already applied, Settle finds nothing to move: the place
  // in the world stays and the anchored place changes. Otherwise Settle moves the object and the
  // anchored place stays.
  if (keep == Keep::World && settled_) anchorPlace_ = AnchorPlaceNow();
  Settle();
}

Vec2 Rectangle::Size() const { return settled_ ? size_ : SizeNow(); }
// Changes the delta by what is missing. At a size of 380 with a delta of -20, asking for 300 gives
// a delta of -100.
void Rectangle::SetSize(Vec2 size) { SetSizeDelta(sizeDelta_ + size - SizeNow()); }
void Rectangle::SetSizeDelta(Vec2 delta) {
  sizeDelta_ = delta;
  Settle();
}
Vec2 Rectangle::AnchoredPlace() const { return Object().LocalPosition().XY() - anchorPlace_; }
void Rectangle::SetAnchoredPlace(Vec2 place) {
  // Settles first, so that the place is added to the present share of the anchors and not to an
  // old one.
  Settle();
  if (AnchoredPlace() != place) Object().SetLocalPosition(anchorPlace_ + place);
}
void Rectangle::SetAnchors(const Anchors& anchors) {
  anchors_ = anchors;
  Settle();
}
// With a single anchor point the object stays where it is and the rectangle shifts around it: 100
// wide, it reaches from -50 to 50 with a pivot of 0.5 and from 0 to 100 with a pivot of 0.
void Rectangle::SetPivot(Vec2 pivot) {
  pivot_ = pivot;
  Settle();
}
Vec2 Rectangle::OffsetMin() const { return AnchoredPlace() - sizeDelta_ * pivot_; }
Vec2 Rectangle::OffsetMax() const { return AnchoredPlace() + sizeDelta_ * (Vec2{1, 1} - pivot_); }
// The size goes first, as the place is worked out from the new delta. Offsets of (10, 10) and
// (-10, -10) give a delta of -20 and, with the pivot in the middle, an anchored place of 0: a
// margin of 10 all round.
void Rectangle::SetOffsets(Vec2 min, Vec2 max) {
  SetSizeDelta(max - min);
  SetAnchoredPlace(min + sizeDelta_ * pivot_);
}

std::array<Vec2, 4> Rectangle::Corners() const {
  const Box box = Local();
  const Affine& place = Object().ToWorld();
  return {place.Apply(box.min), place.Apply({box.min.x, box.max.y}), place.Apply(box.max),
          place.Apply({box.max.x, box.min.y})};
}
Box Rectangle::BoundsOf(const Box& local) const { return Object().ToWorld().ApplyToBox(local); }

Ref<Canvas> Rectangle::OnCanvas() const {
  Ref<Canvas> outermost;
  // Goes on to the root and keeps the last canvas found, which is the outermost.
  for (Ref<SceneObject> o = Object(); o; o = o->Parent())
    if (const auto canvas = o->Get<Canvas>()) outermost = canvas;
  return outermost;
}
Vec2 Rectangle::ToScreen(Vec2 localPoint) const {
  const Vec2 place = Object().ToWorld().Apply(localPoint);
  const auto canvas = OnCanvas();
  // Without a canvas, places in the world are taken for pixels.
  return canvas ? canvas->ToScreen(place) : place;
}
Vec2 Rectangle::FromScreen(Vec2 pixels) const {
  const auto canvas = OnCanvas();
  return Object().FromWorld(canvas ? canvas->FromScreen(pixels) : pixels);
}

void CanvasItem::OnCreated() { Area(); }

// Also before its object was ever active.
Rectangle& CanvasItem::Area() const {
  if (!area_) area_ = Object().Get<Rectangle>();
  // Only a rectangle made here takes the item's own size; one that the object already has keeps
  // what it was given.
  if (!area_) {
    area_ = Object().Add<Rectangle>();
    area_->SetSizeDelta(OwnSize());
  }
  return *area_;
}

// ---- canvases

bool Canvas::IsInside() const {
  const auto parent = Object().Parent();
  return parent && parent->GetAbove<Canvas>();
}

void Canvas::OnCreated() {
  Canvases::Now().Add(this);
  Object().GetOrAdd<Rectangle>();
  // Fitted at once, so that it has its size before the next layout phase.
  Fit();
}

float Canvas::Scale() const {
  if (IsInside()) return Object().GetOrAdd<Rectangle>().OnCanvas()->Scale();
  const Vec2 screen = ScreenSize();
  // Mixed as powers of two, so that twice as wide and half as high cancel out: 3840 by 540 against
  // 1920 by 1080 gives 1 and -1, and a match of 0.5 makes a scale of 1, where a plain average
  // would give 1.25.
  const float byWidth = std::log2(screen.x / referenceSize.x), byHeight = std::log2(screen.y / referenceSize.y);
  return std::exp2(Lerp(byWidth, byHeight, match));
}

void Canvas::Fit() {
  // The rectangle of a canvas inside another is placed by its anchors like any other.
  if (IsInside()) return;
  const Vec2 screen = ScreenSize();
  const float scale = Scale();
  Vec2 place = screen / 2;
  float worldScale = scale;
  if (throughCamera) {
    const auto camera = Camera::Main();
    // Without a main camera it keeps its last size and place, and tries again next frame.
    if (!camera) return;
    place = camera->Object().Position().XY();
    // The height of the screen covers twice the camera's size in the world. With 1080 pixels, a
    // size of 5.4 and a scale of 1, one canvas unit is 0.01 in the world.
    worldScale = scale * 2 * camera->size / screen.y;
  }
  auto& area = Object().GetOrAdd<Rectangle>();
  // This and the next two are written only when they differ, so an unchanged screen causes no new
  // layout. The size comes first because the middle is worked out from it.
  if (const Vec2 size = screen / scale; area.SizeDelta() != size) area.SetSizeDelta(size);
  if (Object().Scale() != Vec2{worldScale, worldScale}) Object().SetScale(worldScale);
  // Puts the middle of the rectangle on the place, whatever the pivot: 1920 wide at a scale of 1
  // with a pivot of 0, the object goes to 960 - 960 = 0.
  const Vec2 middle = place + area.Size() * worldScale * (area.Pivot() - Vec2{0.5f, 0.5f});
  if (Object().Position().XY() != middle) Object().SetPosition(middle);
}

Vec2 Canvas::ToScreen(Vec2 place) const {
  const auto camera = throughCamera ? Camera::Main() : nullptr;
  return camera ? camera->ToScreen(place) : place;
}
Vec2 Canvas::FromScreen(Vec2 pixels) const {
  const auto camera = throughCamera ? Camera::Main() : nullptr;
  return camera ? camera->ToWorld(pixels) : pixels;
}
Box Canvas::Bounds() const { return Object().Get<Rectangle>()->Bounds(); }

// The lists are made anew only when something has changed in the tree; what groups and masks say is asked each time.
void Canvas::Refresh() {
  if (const auto tree = World::Now().TreeChanges(); tree != seenTree_) {
    seenTree_ = tree;
    // The first rule stays as the root: it has nothing above it, and Decide leaves its defaults
    // alone.
    rules_.resize(1);
    items_.clear();
    std::vector<const SceneObject*> above;
    // Groups and masks above the canvas count too, above all for an inner canvas with its own
    // order. They are gathered upwards and added from the root down, as a rule may only point to
    // an earlier one.
    for (auto o = Object().Parent(); o; o = o->Parent()) above.push_back(o.Get());
    int rule = 0;
    for (auto o = above.rbegin(); o != above.rend(); ++o) rule = AddRule(**o, rule);
    AddItems(Object(), rule);
  }
  for (Rule& rule : rules_) Decide(rule);
}

int Canvas::AddRule(const SceneObject& object, int above) {
  Rule rule;
  rule.above = above;
  rule.group = object.Get<CanvasGroup>();
  rule.mask = object.Get<RectangleMask>();
  rule.canvas = object.Get<Canvas>();
  rule.raycaster = object.Get<CanvasRaycaster>();
  if (object.ChildCount() > 0) rule.ground = object.Get<CanvasItem>();
  // An object that decides nothing adds no rule, and what is below it uses the rule above
  // directly.
  if (!rule.group && !rule.mask && !rule.canvas && !rule.raycaster && !rule.ground) return above;
  rules_.push_back(rule);
  return static_cast<int>(rules_.size()) - 1;
}

// An object comes before its children and these in their order, which is the order of drawing. An
// inactive object leaves out all that is below it; a canvas drawn on its own is left out as well
// and makes its own list.
void Canvas::AddItems(const SceneObject& object, int rule) {
  if (!object.IsActive()) return;
  rule = AddRule(object, rule);
  for (const auto& component : object.Components())
    if (auto* item = dynamic_cast<CanvasItem*>(component.Get())) items_.push_back({item, rule});
  for (const auto& child : object.Children()) {
    const auto canvas = child->Get<Canvas>();
    if (!canvas || !canvas->IsSheet()) AddItems(*child, rule);
  }
}

void Canvas::Decide(Rule& rule) const {
  if (rule.above < 0) return;
  const Rule& above = rules_[static_cast<std::size_t>(rule.above)];
  rule.sunk = above.sunk;
  // The depth is in units of the item, so it is carried into the world with its scale and turn: 6
  // at a scale of 2 sinks by 12. Depths add up on the way down.
  if (const float depth = rule.ground ? rule.ground->Sunk() : 0; depth != 0)
    rule.sunk += rule.ground->Object().ToWorld().ApplyToDirection({0, -depth});
  rule.alpha = above.alpha;
  rule.fingers = above.fingers;
  rule.shown = above.shown && (!rule.canvas || rule.canvas->IsWorking());
  rule.clips = above.clips;
  rule.clip = above.clip;
  if (!rule.raycaster) rule.raycaster = above.raycaster;
  if (rule.group && rule.group->IsWorking()) {
    const bool alone = rule.group->ignoresParents;
    // A group of 0.5 below one of 0.8 leaves 0.4, or 0.5 when it ignores its parents. Ignoring
    // them covers alpha and fingers only; a canvas switched off above still hides it.
    rule.alpha = rule.group->alpha * (alone ? 1 : above.alpha);
    // An alpha of 0 set by hand still takes fingers. Both are tested because the flag may outlast
    // the fade when the alpha is then set by hand.
    const bool isGone = rule.group->fadedOut && rule.group->alpha <= 0;
    rule.fingers = rule.group->catchesFingers && !isGone && (alone || above.fingers);
  }
  if (rule.mask && rule.mask->IsWorking()) {
    // Masks inside each other leave what they share: 0 to 100 and 60 to 200 leave 60 to 100.
    // Bounds are upright boxes, so a turned mask clips by the box around it.
    const Box own = rule.mask->Object().GetOrAdd<Rectangle>().Bounds();
    rule.clip = rule.clips ? Box{{std::fmax(own.min.x, rule.clip.min.x), std::fmax(own.min.y, rule.clip.min.y)},
                                 {std::fmin(own.max.x, rule.clip.max.x), std::fmin(own.max.y, rule.clip.max.y)}}
                           : own;
    rule.clips = true;
  }
}

// ---- drawing

void Canvas::Draw(Painter& painter) {
  const auto camera = Camera::Main();
  // One over everything is left to DrawCanvases, and one without an order of its own to the canvas
  // around it.
  if (throughCamera && IsSheet() && camera) DrawItems(painter, camera->ViewToClip());
}

void Canvas::DrawItems(Painter& painter, const Affine& view) {
  Refresh();
  painter.SetView(view);
  Vec2 sunk;
  const Box seen{FromScreen({0, 0}), FromScreen(ScreenSize())};
  std::optional<Box> clip;
  for (const Item& one : items_) {
    const Rule& rule = rules_[static_cast<std::size_t>(one.rule)];
    if (!rule.shown || rule.alpha <= 0 || !one.item->IsWorking() || one.item->colour.a <= 0) continue;
    const Box bounds = one.item->Bounds();
    if (!bounds.Overlaps(seen) || (rule.clips && !bounds.Overlaps(rule.clip))) continue;
    if (const auto wanted = rule.clips ? std::optional(rule.clip) : std::nullopt; wanted != clip) {
      // The clip box is in the canvas's world without any sinking, so the plain view is set before
      // it. The shift is then forgotten, and the test below sets it again where it is needed.
      painter.SetView(view);
      painter.SetClip(clip = wanted);
      sunk = {};
    }
    if (rule.sunk != sunk) {
      sunk = rule.sunk;
      painter.SetView(view * Affine{1, 0, 0, 1, sunk.x, sunk.y});
    }
    one.item->Draw(painter, rule.alpha);
  }
  // Leaves neither clip nor shift behind for whoever draws next.
  if (clip) painter.SetClip({});
  painter.SetView(view);
}

void DrawCanvases(Painter& painter) {
  const Vec2 screen = ScreenSize();
  // Brings pixels to the range from -1 to 1: on a screen 1920 wide, x = 0 becomes -1 and x = 1920
  // becomes 1.
  for (const auto& canvas : Canvases::Now().Sheets())
    if (!canvas->throughCamera) canvas->DrawItems(painter, {2 / screen.x, 0, 0, 2 / screen.y, -1, -1});
}

// ---- fingers

void CanvasRaycaster::Find(Vec2 screenPoint, std::vector<Hit>& hits) {
  int number = 0;
  for (const auto& canvas : Canvases::Now().Sheets()) {
    Hit hit;
    if (canvas->throughCamera) hit.place = PlaceOf(*canvas);
    else hit.canvas = number++;
    if (canvas->Object().IsBelow(Object()) || Object().IsBelow(canvas->Object()))
      canvas->FindAt(screenPoint, *this, hit, hits);
  }
}

// What has shrunk to nothing is nowhere.
static bool HasExtent(const SceneObject& object) {
  // The determinant tells how much an area grows. A canvas scaled by 0.01 gives 0.0001 and passes;
  // a button on it shrunk to 0.05 gives 0.00000025 and counts as nothing.
  const Affine& place = object.ToWorld();
  return std::fabs(place.a * place.d - place.b * place.c) > 1e-6f;
}

void Canvas::FindAt(Vec2 pixels, const Component& raycaster, Hit hit, std::vector<Hit>& hits) {
  Refresh();
  const Vec2 place = FromScreen(pixels);
  for (const Item& one : items_) {
    // Counts items that are passed over as well, so that it stays the place in the drawing order.
    // All items under the finger are added, not just the top one.
    ++hit.drawnAfter;
    const Rule& rule = rules_[static_cast<std::size_t>(one.rule)];
    if (!rule.fingers || !rule.shown || rule.raycaster.Get() != &raycaster) continue;
    if (rule.clips && !rule.clip.Contains(place)) continue;
    if (!one.item->IsWorking() || !one.item->catchesFingers || !HasExtent(one.item->Object())) continue;
    if (one.item->fadedOut && one.item->colour.a <= 0) continue;
    // Tested where the item stands without sinking, so a press near its rim does not lose it as it
    // goes down.
    if (!one.item->Area().Contains(place)) continue;
    hit.object = one.item->Object();
    hits.push_back(hit);
  }
}

// ---- tweens

namespace {

// The rectangle is fetched, not added: an object must have one before its anchored place or size
// is tweened.
Rectangle& AreaOf(Tracked& t) { return *static_cast<SceneObject&>(t).Get<Rectangle>(); }
// Only the addresses matter, as marks of what a property changes. The anchored place uses the mark
// of ordinary moves, and a group's alpha shares one with an item's colour.
const char kSize = 0, kAlpha = 0;

const Property kAnchoredPlace{&Property::kPlace, 2,
                              [](Tracked& t, float* n) {
                                const Vec2 p = AreaOf(t).AnchoredPlace();
                                n[0] = p.x, n[1] = p.y;
                              },
                              [](Tracked& t, const float* n) { AreaOf(t).SetAnchoredPlace({n[0], n[1]}); }};
const Property kSizeDelta{&kSize, 2,
                          [](Tracked& t, float* n) {
                            const Vec2 s = AreaOf(t).SizeDelta();
                            n[0] = s.x, n[1] = s.y;
                          },
                          [](Tracked& t, const float* n) { AreaOf(t).SetSizeDelta({n[0], n[1]}); }};
const Property kGroupAlpha{&kAlpha, 1, [](Tracked& t, float* n) { n[0] = static_cast<CanvasGroup&>(t).alpha; },
                           [](Tracked& t, const float* n) {
                             static_cast<CanvasGroup&>(t).alpha = n[0];
                             // Set by a fade that reaches 0 and cleared by the first step above
                             // it; writing alpha directly leaves it alone.
                             static_cast<CanvasGroup&>(t).fadedOut = n[0] <= 0;
                           }};
const Property kItemColour{&kAlpha, 4,
                           [](Tracked& t, float* n) {
                             const Colour c = static_cast<CanvasItem&>(t).colour;
                             n[0] = c.r, n[1] = c.g, n[2] = c.b, n[3] = c.a;
                           },
                           [](Tracked& t, const float* n) {
                             static_cast<CanvasItem&>(t).colour = {n[0], n[1], n[2], n[3]};
                             static_cast<CanvasItem&>(t).fadedOut = n[3] <= 0;
                           }};

}  // namespace

Tween MoveAnchoredTo(Ref<SceneObject> o, Vec2 p, float s) { return TweenTo(o, kAnchoredPlace, {p.x, p.y}, s); }
// The bits choose which numbers are tweened, the lowest being the first. For y alone the 0 before
// it only fills the place of x.
Tween MoveAnchoredXTo(Ref<SceneObject> o, float x, float s) { return TweenTo(o, kAnchoredPlace, {x}, s, 0b01); }
Tween MoveAnchoredYTo(Ref<SceneObject> o, float y, float s) { return TweenTo(o, kAnchoredPlace, {0, y}, s, 0b10); }
Tween SizeTo(Ref<SceneObject> o, Vec2 size, float s) { return TweenTo(o, kSizeDelta, {size.x, size.y}, s); }
Tween FadeTo(Ref<CanvasGroup> group, float alpha, float s) { return TweenTo(group, kGroupAlpha, {alpha}, s); }
Tween FadeTo(Ref<CanvasItem> item, float alpha, float s) {
  // Bit 3 is the alpha; the three zeros are not a colour to go to.
  return TweenTo(item, kItemColour, {0, 0, 0, alpha}, s, 0b1000);
}
Tween TintTo(Ref<CanvasItem> item, Colour c, float s) { return TweenTo(item, kItemColour, {c.r, c.g, c.b, c.a}, s); }

}  // namespace engine
