#include "engine/screen/figure_actor.h"

#include "engine/pictures/draw.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

const Registered<Actor> kActor("Actor");
const Registered<FigureSprite> kFigureSprite("FigureSprite");
const Registered<FigureImage> kFigureImage("FigureImage");

const char kAlphaName = 0;
const Property kFigureAlpha{&kAlphaName, 1, [](Tracked& t, float* n) { *n = static_cast<Actor&>(t).alpha; },
                            [](Tracked& t, const float* n) {
                              static_cast<Actor&>(t).alpha = *n;
                              static_cast<Actor&>(t).fadedOut = *n <= 0;
                            }};

}  // namespace

void Actor::Fields(FieldList& f) {
  f("figure", drawing)("plays", plays)("wears", wears)("alpha", alpha)("timeScale", timeScale)("moments", moments);
}

void Actor::OnCreated() {
  SeedBlinks(static_cast<unsigned>(RandomInt(1, 1 << 30)));
  if (!plays.empty() && !Playing(0)) Play(0, plays, kLoop);
  if (drawing) drawing->Prepare(std::fabs(Object().WorldScale().y));
}

void Actor::OnUpdate() { Step(FrameSeconds()); }

Affine Actor::ToWorld() const {
  const auto area = Object().Get<Rectangle>();
  if (!area) return Object().ToWorld();
  const Box box = area->Local();  // a canvas counts in picture units
  return Object().ToWorld() * Affine::Place({box.Centre().x, box.min.y}, 0, {100, 100});
}

std::optional<Vec2> Actor::BoneInWorld(const std::string& bone) const {
  const auto point = BonePoint(bone);
  return point ? std::optional(ToWorld().Apply(*point)) : std::nullopt;
}

std::optional<Vec2> Actor::SlotInWorld(const std::string& slot) const {
  const auto point = SlotPoint(slot);
  return point ? std::optional(ToWorld().Apply(*point)) : std::nullopt;
}

Box Actor::BoundsInWorld() const { return ToWorld().ApplyToBox(DrawnArea()); }

void Actor::Draw(Painter& painter, const Colour& tint) const {
  const float visible = alpha * tint.a;
  if (!(visible > 0)) return;
  const bool isFaint = visible < 1;
  if (isFaint) painter.BeginLayer(BoundsInWorld());
  const Affine place = ToWorld();
  for (const FigureLayer& layer : Layers()) {
    const Colour& own = layer.tint;
    painter.Draw(*layer.picture, place * layer.place,
                 {.tint = {own.r * tint.r, own.g * tint.g, own.b * tint.b, own.a}});
  }
  if (isFaint) painter.EndLayer(visible);
}

// ---- who shows it

void FigureSprite::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("colour", colour);
}

void FigureSprite::Draw(Painter& painter) {
  if (const auto actor = Object().Get<Actor>()) actor->Draw(painter, colour);
}

Box FigureSprite::Bounds() const {
  if (const auto actor = Object().Get<Actor>()) return actor->BoundsInWorld();
  const Vec2 at = Object().Position().XY();
  return {at, at};
}

void FigureImage::Draw(Painter& painter, float alpha) {
  if (const auto actor = Object().Get<Actor>()) actor->Draw(painter, colour.WithAlpha(colour.a * alpha));
}

Box FigureImage::Bounds() const {
  const auto actor = Object().Get<Actor>();
  return actor ? actor->BoundsInWorld() : CanvasItem::Bounds();
}

Tween FadeTo(Ref<Actor> actor, float alpha, float seconds) { return TweenTo(actor, kFigureAlpha, {alpha}, seconds); }

}  // namespace engine
