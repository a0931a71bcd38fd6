/*
 * Strokes go into a PaintLayer in pixels, and a Picture made for this surface carries the result
 * to the Sprite beside it. Begin sets up both; each late update turns the movement of the brush or
 * the fingers into strokes, and Show passes on the changed pixels and the progress. Until Begin
 * has run there is no layer, and updates and Fill do nothing.
 */
#include "engine/screen/paint_surface.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"

namespace engine {
namespace {

const Registered<PaintSurface> kPaintSurface("PaintSurface");

constexpr float kMostPaintPixels = 1000;      // along the longer side: soft strokes need no more
constexpr float kMostPaintPixelsPerUnit = 2;  // small things may be shown large

}  // namespace

void PaintSurface::Fields(FieldList& f) {
  f("picture", picture)("rubsOff", rubsOff)("brush", brush)("radius", radius)("softness", softness);
  f("onProgress", onProgress);
}

void PaintSurface::OnCreated() {
  const auto sprite = Object().Get<Sprite>();
  if (!sprite) return LogError(Describe() + " needs a Sprite beside it");
  if (const PictureRef whole = picture ? picture : sprite->picture) Begin(whole);
}

void PaintSurface::Begin(PictureRef fresh) {
  // Must come first, as PixelsPerUnit measures this picture.
  picture = std::move(fresh);
  const Pixels whole = picture->Draw(PixelsPerUnit());
  if (rubsOff) {
    layer_.emplace(whole);
    layer_->Watch(whole);
  } else {
    layer_.emplace(whole.width, whole.height);
    layer_->UsePicture(whole);
    layer_->Watch(whole, &whole);
  }
  shown_ = std::make_shared<Picture>(picture->Name(), picture->Area(), nullptr);
  shown_->SetPixels(layer_->Now());
  // All pixels have just been handed over, so the changes noted so far are dropped. Taking the
  // count next keeps the setup from being told as progress.
  layer_->TakeChanged();
  leftBefore_ = layer_->Differing();
  brushBefore_.reset();
  if (const auto sprite = Object().Get<Sprite>()) sprite->picture = shown_;
}

void PaintSurface::Fill(Colour tint) {
  if (!layer_) return;
  layer_->Fill(tint.a > 0 ? picture->Draw(PixelsPerUnit()) : Pixels{}, tint);
  Show();
}

void PaintSurface::OnLateUpdate() {
  if (!layer_) return;
  if (brush) PaintWithBrush();
  else PaintWithFingers();
  Show();
}

void PaintSurface::PaintWithBrush() {
  // Forgetting the place makes a brush that comes back begin with a dot, not with a line from
  // where it went away.
  if (!brush->IsActive()) return brushBefore_.reset();
  const Vec2 now = brush->Position().XY();
  if (brushBefore_ != now) Stroke(brushBefore_.value_or(now), now);
  brushBefore_ = now;
}

void PaintSurface::PaintWithFingers() {
  const auto camera = Camera::Main();
  if (!camera) return;
  for (const Touch& touch : Input::Now().Touches())
    if (touch.phase == TouchPhase::Began || touch.moved != Vec2{})
      Stroke(camera->ToWorld(touch.place - touch.moved), camera->ToWorld(touch.place));
}

void PaintSurface::Stroke(Vec2 from, Vec2 to) {
  const auto sprite = Object().Get<Sprite>();
  if (!sprite || sprite->Size().x <= 0 || sprite->Size().y <= 0) return;
  const Vec2 pixels{static_cast<float>(layer_->Now().width), static_cast<float>(layer_->Now().height)};
  const Vec2 flip{sprite->flipX ? -1.0f : 1.0f, sprite->flipY ? -1.0f : 1.0f};
  const Box area = picture->Area();
  const auto toPixels = [&](Vec2 place) {
    // The place becomes a part of the sprite's size, and y turns over as pixel rows go down. In a
    // sprite of 4 by 2 with its middle at 0 and 400 by 200 pixels, (1, 0.5) becomes (0.75, 0.25),
    // which is pixel (300, 50).
    const Vec2 part = Object().FromWorld(place) * flip * Vec2{1 / sprite->Size().x, 1 / sprite->Size().y};
    const Vec2 middle = area.Centre() * Vec2{1 / area.Size().x, 1 / area.Size().y};
    return Vec2{0.5f + part.x - middle.x, 0.5f - part.y + middle.y} * pixels;
  };
  layer_->Stroke(toPixels(from), toPixels(to), {radius * pixels.x / sprite->Size().x, softness});
}

void PaintSurface::Show() {
  const PixelBox changed = layer_->TakeChanged();
  if (changed.IsEmpty()) return;
  shown_->ChangePixels(layer_->Now(), changed);
  // onProgress is told when the count changes in either direction, so also from within Fill.
  if (layer_->Differing() == std::exchange(leftBefore_, layer_->Differing())) return;
  onProgress(1 - LeftToDo());
}

float PaintSurface::PixelsPerUnit() const {
  // A picture 2000 long gets 0.5 pixels per unit, one of 300 gets the most, 2. The 1 keeps an
  // empty picture from dividing by zero.
  return std::min(kMostPaintPixelsPerUnit, kMostPaintPixels / std::max({picture->Size().x, picture->Size().y, 1.0f}));
}

float PaintSurface::LeftToDo() const { return layer_ ? engine::LeftToDo({&*layer_}) : 1; }

float LeftToPaint(const std::vector<Ref<PaintSurface>>& surfaces) {
  std::vector<const PaintLayer*> layers;
  const auto add = [&](const Ref<PaintSurface>& one) {
    if (one && one->layer_) layers.push_back(&*one->layer_);
  };
  for (const auto& one : surfaces) add(one);
  // Asks for the list as given, so one that holds only nulls does not turn into all surfaces.
  // Those named in a list count even when switched off.
  if (surfaces.empty())
    for (const auto& root : World::Now().Roots())
      for (const auto& one : root->GetBelow<PaintSurface>())
        if (one->IsWorking()) add(one);
  return LeftToDo(layers);
}

}  // namespace engine
