// Sparks that follow an item while it is held. Beside the item:  "minigame/DragParticlesPlayer": {}
#pragma once

#include "engine/screen/particle_sprite.h"
#include "minigame/dragsystem/draggable_item.h"

namespace minigame::DragSystem {

// On the root of a template, beside a ParticleSprite.
class DragParticles : public Component {
 public:
  void OnUpdate() override;

  void Play() { System().emitter.Play(); }
  void Stop() { System().emitter.Stop(); }  // those in the air live on
  void SetSorting(Layer sortingLayer, int sortingOrder);
  void FollowTo(Ref<SceneObject> target) { followTarget_ = target; }
  void DisableFollowing() { followTarget_ = nullptr; }
  Task<> DestroyLater(float seconds);

 private:
  ParticleSprite& System() const { return *Object().Get<ParticleSprite>(); }
  Ref<SceneObject> followTarget_;
};

class DragParticlesPlayer : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

  void DragHold();
  void DragRelease();

 private:
  void TryInstantiateParticles();
  void InstantiateParticles(const Template& original);
  int sortingOrder_ = 0;
  std::shared_ptr<const Template> customDragParticlesTemplate_;  // none: that of the settings
  Ref<DragParticles> dragParticles_;
};

}  // namespace minigame::DragSystem
