/*
 * Carries out what the game decides for one draggable element: it starts the tweens on the
 * element's object, sets its drawing orders and keeps its status. OnStart records the place and
 * angle that later ways home go back to, and finds the collider that SetAsInstalled switches off,
 * so it has to run before either is asked for. Changes of phase go through SetLayer, which gives
 * the same order to the element's own sprite and its pieces and tells listeners.
 */
#include "minigame/draggable_element.h"

#include "engine/base/log.h"
#include "minigame/draggable_pieces.h"
#include "minigame/wobble.h"

namespace minigame::CommonDragAndDropSystem {

static const Registered<CommonDraggableElement> kElement("minigame/CommonDraggableElement");

void CommonDraggableElement::Fields(FieldList& f) {
  f("slotObjects", slotObjects)("initPositionTransform", initPositionTransform)("finalTransform", finalTransform);
  f("putInPlaceSortingLayer", putInPlaceSortingLayer)("defaultSortingLayer", defaultSortingLayer);
  f("movingByScriptSortingLayer", movingByScriptSortingLayer)("draggingSortingLayer", draggingSortingLayer);
  f("wrongSortingLayer", wrongSortingLayer)("initScale", initScale)("finalScaleValue", finalScaleValue);
  f("spriteRenderer", spriteRenderer)("multipleItemsHolder", multipleItemsHolder);
}

// A shelf measures its elements before they start.
void CommonDraggableElement::OnCreated() {
  if (!spriteRenderer) spriteRenderer = Object().Get<Sprite>();
}

void CommonDraggableElement::OnStart() {
  // The place can come from another object, but the angle is that of the element itself.
  initPosition_ = (initPositionTransform ? initPositionTransform : Ref(Object()))->Position();
  initRotation_ = Object().Angle();
  collider_ = Object().GetOrAdd<BoxCollider>();
  // Looks again, for a sprite that was not there yet in OnCreated. It has to come before SetLayer,
  // or the default order would not reach it.
  if (!spriteRenderer) spriteRenderer = Object().Get<Sprite>();
  SetLayer(defaultSortingLayer);
}

void CommonDraggableElement::SetAsInstalled() {
  if (collider_) collider_->SetOn(false);
  installedStatus_ = InstalledStatus::Installed;
}

// Without a final transform the element keeps the angle it started with.
float CommonDraggableElement::GetFinalRotation() const {
  if (finalTransform) return finalTransform->Angle();
  Log("finalPositionTranform is null");
  return initRotation_;
}

// ---- drawing order

void CommonDraggableElement::SetLayer(int order) {
  if (spriteRenderer) spriteRenderer->order = order;
  if (multipleItemsHolder) multipleItemsHolder->SetObjectsLayer(order);
  ItemLayerChanged(order);
}

void CommonDraggableElement::SetObjectLayerWhenDragging() {
  // The status changes first, so that listeners of ItemLayerChanged already find the element
  // dragged.
  SetAsDragging();
  SetLayer(draggingSortingLayer);
}

void CommonDraggableElement::DecreaseLastTouchedObjectLayer() {
  if (!IsDragged()) return;
  constexpr int kStep = 1;
  // All pieces follow the first one: with that at 100, each of them goes to 99, whatever order it
  // had.
  if (multipleItemsHolder && !multipleItemsHolder->rendObjects.empty())
    multipleItemsHolder->SetObjectsLayer(multipleItemsHolder->rendObjects.front()->order - kStep);
  if (!spriteRenderer) return;
  spriteRenderer->order -= kStep;
  ItemLayerChanged(spriteRenderer->order);
}

// ---- moves

void CommonDraggableElement::Rotate(float rotation, float duration, Ease ease) {
  TurnTo(Object(), rotation, duration).Ease(ease);
}

void CommonDraggableElement::Scale(float scale, float duration, Ease ease) {
  ScaleTo(Object(), scale, duration).Ease(ease);
}

void CommonDraggableElement::AnimateScalingWithIntermediateValue(float factor, float scale, float time) {
  const Ref<SceneObject> object = Object();
  // With scale 1, factor 1.05 and time 0.2 it grows to 1.05 in 0.1 seconds and is back at 1 after
  // another 0.1.
  ScaleTo(object, scale * factor, time / 2).Then([=] { ScaleTo(object, scale, time / 2); });
}

void CommonDraggableElement::MoveItem(Vec3 target, float duration, Ease ease, Callback<> onComplete) {
  MoveTo(Object(), target, duration).Ease(ease).Then(std::move(onComplete));
}

void CommonDraggableElement::MoveItemWithJump(Vec3 target, float duration, const JumpMoveSettings& jumpSettings,
                                              Callback<> onHalf, Callback<> onComplete) {
  JumpTo(Object(), target, jumpSettings.jumpPower, jumpSettings.jumpNumbs, duration)
      .EachStep([half = duration / 2, onHalf = std::move(onHalf)](float seconds) mutable {
        // Steps go on after the middle, so the callback is swapped for an empty one as it is
        // called and runs only once. A jump of 0.5 seconds calls it at the first step at or after
        // 0.25.
        if (seconds >= half) std::exchange(onHalf, {})();
      })
      .Then(std::move(onComplete))
      .Then({this, [this] { actionWhenPlaced(); }});
}

void CommonDraggableElement::PlayAsWrong(Callback<> onComplete) {
  // A move or turn still under way would pull against the wobble.
  KillTweens(Object());
  // The drag rotation is an angle in the world, the wobble wants one within the parent. With 30 in
  // the world and 10 locally the parent stands at 20, so a drag rotation of 0 becomes -20.
  const float parentRotation = Object().Angle() - Object().LocalAngle();
  WobbleUntilTaken(Object(), {.about = dragRotation_ - parentRotation}, std::move(onComplete));
}

void CommonDraggableElement::Fade(float alpha, float duration, Callback<> onComplete) {
  // The pieces take the place of the own sprite, they do not join it. When there is no sprite at
  // all, onComplete never comes.
  const auto sprites = multipleItemsHolder ? multipleItemsHolder->rendObjects : std::vector{spriteRenderer};
  for (const auto& sprite : sprites)
    if (sprite) FadeTo(sprite, alpha, duration).Then(onComplete);
}

// Unlike the Scale with an ease, this one scales the object of each sprite, so pieces swell around
// their own middles and the element keeps its scale.
void CommonDraggableElement::Scale(float scale, float duration, Callback<> onComplete) {
  const auto sprites = multipleItemsHolder ? multipleItemsHolder->rendObjects : std::vector{spriteRenderer};
  for (const auto& sprite : sprites)
    if (sprite) ScaleTo(sprite->Object(), scale, duration).Then(onComplete);
}

}  // namespace minigame::CommonDragAndDropSystem
