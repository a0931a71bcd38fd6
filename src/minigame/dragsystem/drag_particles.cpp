#include "minigame/dragsystem/drag_particles.h"

#include "engine/draw.h"

namespace minigame::DragSystem {

static const Registered<DragParticles> kParticles("minigame/DragParticles");
static const Registered<DragParticlesPlayer> kPlayer("minigame/DragParticlesPlayer");

void DragParticles::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("particles", particles_);
}

void DragParticles::OnCreated() {
  if (const auto preset = ParticlePreset(particles_)) emitter_.settings = *preset;
  picture_ = LoadPicture(emitter_.settings.picture);
}

void DragParticles::OnUpdate() {
  if (followTarget_) Object().SetPosition(followTarget_->Position());
  emitter_.Step(FrameSeconds(), Object().ToWorld(), World::Now().Random());
}

void DragParticles::Draw(Painter& painter) {
  const Blend blend = emitter_.settings.additive ? Blend::Add : Blend::Normal;
  for (const Particle& one : emitter_.Particles()) {
    const float scale = one.size * 100 / picture_->Size().y;
    painter.Draw(*picture_, Affine::Place(one.place, one.degrees, {scale, scale}) * kUnitsToWorld,
                 {.tint = one.colour, .blend = blend});
  }
}

Box DragParticles::Bounds() const { return Box::Around(Object().Position().XY(), {}); }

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
void DragParticlesPlayer::OnDisabled() {
  const auto item = Object().Get<DraggableItem>();
  item->OnDragHold.Remove(this, &DragParticlesPlayer::DragHold);
  item->OnDragRelease.Remove(this, &DragParticlesPlayer::DragRelease);
}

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
  made.SetPosition(Object().Position());
  made.SetAngle(Object().Angle());
  dragParticles_ = made.Get<DragParticles>();
  const auto group = Object().GetAbove<SortingGroup>();
  dragParticles_->SetSorting(group ? group->layer : Layer{}, sortingOrder_);
  dragParticles_->FollowTo(Object());
}

}  // namespace minigame::DragSystem
