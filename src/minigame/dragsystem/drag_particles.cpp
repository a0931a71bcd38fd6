/*
 * Gives an item one particle object, made at the first hold and used again for later ones: each
 * hold plays its emitter and each release stops it. The player sits beside the item and listens to
 * its events, while the particles copy the item's position every frame.
 */
#include "minigame/dragsystem/drag_particles.h"

namespace minigame::DragSystem {

static const Registered<DragParticles> kParticles("minigame/DragParticles");
static const Registered<DragParticlesPlayer> kPlayer("minigame/DragParticlesPlayer");

void DragParticles::OnUpdate() {
  if (followTarget_) Object().SetPosition(followTarget_->Position());
}

void DragParticles::SetSorting(Layer sortingLayer, int sortingOrder) {
  System().layer = sortingLayer;
  System().order = sortingOrder;
}

Task<> DragParticles::DestroyLater(float seconds) {
  co_await Seconds(seconds);
  Destroy(Object());
}

// ---- beside the item

void DragParticlesPlayer::Fields(FieldList& f) {
  f("sortingOrder", sortingOrder_)("customDragParticlesTemplate", customDragParticlesTemplate_);
}

void DragParticlesPlayer::OnEnabled() {
  const auto item = Object().Get<DraggableItem>();
  item->OnDragHold.Add(this, &DragParticlesPlayer::DragHold);
  item->OnDragRelease.Add(this, &DragParticlesPlayer::DragRelease);
}
// Mirrors OnEnabled, so that switching off and on again does not leave the listeners added twice.
void DragParticlesPlayer::OnDisabled() {
  const auto item = Object().Get<DraggableItem>();
  item->OnDragHold.Remove(this, &DragParticlesPlayer::DragHold);
  item->OnDragRelease.Remove(this, &DragParticlesPlayer::DragRelease);
}

// The particles get a last span of seven seconds, so that those still in the air can fade instead
// of vanishing with the item.
void DragParticlesPlayer::OnDestroyed() {
  constexpr float kLongestLife = 7;  // of what is in the air, in seconds
  if (dragParticles_) dragParticles_->DestroyLater(kLongestLife);
}

void DragParticlesPlayer::DragHold() {
  TryInstantiateParticles();
  if (dragParticles_) dragParticles_->Play();
}
void DragParticlesPlayer::DragRelease() {
  if (dragParticles_) dragParticles_->Stop();
}

// An item's own template goes before that of the settings. With neither, nothing is made, and the
// callers' checks for null turn hold and release into no-ops.
void DragParticlesPlayer::TryInstantiateParticles() {
  if (dragParticles_) return;
  const auto scope = Object().Get<DraggableItem>()->Scope();
  const auto original = customDragParticlesTemplate_
                            ? customDragParticlesTemplate_
                            : scope->dragSettings->DefaultDragParticlesSettings.DragParticlesTemplate;
  if (original) InstantiateParticles(*original);
}

void DragParticlesPlayer::InstantiateParticles(const Template& original) {
  SceneObject& made = Copy(original);
  // Place and angle are set before the first Play, so that nothing starts at the template's own
  // place. Later only the position is followed, not the angle.
  made.SetPosition(Object().Position());
  made.SetAngle(Object().Angle());
  dragParticles_ = made.Get<DragParticles>();
  const auto group = Object().GetAbove<SortingGroup>();
  dragParticles_->SetSorting(group ? group->layer : Layer{}, sortingOrder_);
  dragParticles_->FollowTo(Object());
}

}  // namespace minigame::DragSystem
