// Sparks that follow an item while it is held. Beside the item:  "minigame/DragParticlesPlayer": {}
#pragma once

#include "engine/drawn.h"
#include "engine/particles.h"
#include "engine/pictures.h"
#include "minigame/dragsystem/draggable_item.h"

namespace minigame::DragSystem {

// On the root of a template.
class DragParticles : public Drawn {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnUpdate() override;
  void Draw(Painter& painter) override;
  Box Bounds() const override;

  void Play() { emitter_.Play(); }
  void Stop() { emitter_.Stop(); }  // those in the air live on
  void SetSorting(Layer sortingLayer, int sortingOrder) { layer = sortingLayer, order = sortingOrder; }
  void FollowTo(Ref<SceneObject> target) { followTarget_ = target; }
  void DisableFollowing() { followTarget_ = nullptr; }
  Task<> DestroyLater(float seconds);

 private:
  std::string particles_ = "sparkles";
  ParticleEmitter emitter_;
  PictureRef picture_;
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
