#include "engine/pictures/sprite.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

const Registered<Sprite> kSprite("Sprite");
const Registered<SpriteMask> kSpriteMask("SpriteMask");

PerRun<std::vector<Ref<SpriteMask>>> g_masks;

Sprite& AsSprite(Tracked& t) { return static_cast<Sprite&>(t); }
const char kSpriteColour = 0;
const Property kTint{&kSpriteColour, 4,
                     [](Tracked& t, float* n) {
                       const Colour c = AsSprite(t).colour;
                       n[0] = c.r, n[1] = c.g, n[2] = c.b, n[3] = c.a;
                     },
                     [](Tracked& t, const float* n) {
                       AsSprite(t).colour = {n[0], n[1], n[2], n[3]};
                       AsSprite(t).fadedOut = n[3] <= 0;
                     }};

}  // namespace

void Sprite::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("picture", picture)("colour", colour)("masking", masking)("flipX", flipX)("flipY", flipY)("blend", blend);
  f("grey", grey);
  f("blur", blur)("size", size_);
}

void Sprite::OnCreated() {
  if (picture) picture->Prepare(std::max(Object().WorldScale().x, 0.1f));
}

void Sprite::SetPicture(PictureRef fresh) {
  picture = std::move(fresh);
  if (picture) picture->Prepare();
}

Vec2 Sprite::Size() const {
  if (size_ != Vec2{}) return size_;
  return picture ? picture->Size() / 100 : Vec2{};
}

Box Sprite::OwnArea() const {
  if (!picture) return Box::Around({}, size_ * 100);
  const Box area = picture->Area();
  const Vec2 times{(flipX ? -1.0f : 1.0f) * (size_.x > 0 ? size_.x * 100 / area.Size().x : 1),
                   (flipY ? -1.0f : 1.0f) * (size_.y > 0 ? size_.y * 100 / area.Size().y : 1)};
  return {area.min * times, area.max * times};
}

Box Sprite::Bounds() const {
  const Box area = OwnArea();
  return Object().ToWorld().ApplyToBox({area.min / 100, area.max / 100});
}

void Sprite::Draw(Painter& painter) {
  const Affine place = Object().ToWorld() * kUnitsToWorld;
  if (blur > 0) return painter.BlurBehind(OwnArea(), place, blur * colour.a);
  if (picture && colour.a > 0) painter.Draw(*picture, OwnArea(), place, {.tint = colour, .blend = blend, .grey = grey});
}

Tween FadeTo(Ref<Sprite> sprite, float alpha, float seconds) {
  return TweenTo(sprite, kTint, {0, 0, 0, alpha}, seconds, 0b1000);
}
Tween TintTo(Ref<Sprite> sprite, Colour c, float seconds) {
  return TweenTo(sprite, kTint, {c.r, c.g, c.b, c.a}, seconds);
}

// ---- masks

void SpriteMask::OnEnabled() {
  if (std::ranges::find(*g_masks, Ref<SpriteMask>(this)) == g_masks->end()) g_masks->push_back(this);
}

void SpriteMask::Fields(FieldList& f) {
  f("picture", picture)("hasRange", hasRange)("layer", layer)("backOrder", backOrder)("frontOrder", frontOrder);
}

void SpriteMask::Draw(Painter& painter) const {
  if (picture) painter.Draw(*picture, Object().ToWorld() * kUnitsToWorld);
}

bool SpriteMask::Reaches(const Drawn& drawn) const {
  return !hasRange || (drawn.layer == layer && drawn.order > backOrder && drawn.order <= frontOrder);
}

namespace {

// The masks that count for one thing; most things of a scene share them, so they are drawn once.
std::vector<const SpriteMask*> MasksFor(const Drawn& drawn) {
  std::vector<const SpriteMask*> masks;
  for (const auto& mask : *g_masks)
    if (mask->IsWorking() && mask->Reaches(drawn)) masks.push_back(mask.Get());
  return masks;
}

}  // namespace

void DrawWorld(Painter& painter) {
  const auto camera = Camera::Main();
  if (!camera) return;
  painter.SetView(camera->ViewToClip());
  std::erase_if(*g_masks, [](const auto& mask) { return !mask; });
  std::vector<const SpriteMask*> drawnMasks;
  bool hasMasks = false;
  const Vec2 half = camera->HalfView(), middle = camera->Object().Position().XY();
  const Box seen{middle - half, middle + half};
  for (const auto& drawn : InDrawingOrder()) {
    if (drawn->masking != Masking::None) {
      if (!drawn->Bounds().Overlaps(seen)) continue;
      auto masks = MasksFor(*drawn);
      if (!hasMasks || masks != drawnMasks) {
        painter.SetMasking(Masking::None);
        painter.BeginMasks();
        for (const SpriteMask* mask : masks) mask->Draw(painter);
        painter.EndMasks();
        drawnMasks = std::move(masks);
        hasMasks = true;
      }
    }
    painter.SetMasking(drawn->masking);
    drawn->Draw(painter);
  }
  painter.SetMasking(Masking::None);
}

}  // namespace engine
