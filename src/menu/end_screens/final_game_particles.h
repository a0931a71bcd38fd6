// Celebrates the end of a game: the screen darkens, stars fly, and more of them wherever a finger touches it.
// "templates/CanvasEndGameParticles"; a season may bring its own.
#pragma once

#include <vector>

#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/particle_sprite.h"

namespace menu {

class FinalGameParticles : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnEnabled() override;
  void OnPointerDown(engine::Pointer& pointer) override;

  void PlayRandomParticles();       // those that come by themselves
  engine::Task<> FadeCompletely();  // until nothing of the game is seen any more

 private:
  // At a place of the canvas, from its middle.
  void PlayEffect(engine::Vec2 place, bool isEntryEffect);

  std::vector<engine::Ref<engine::ParticleImage>> _particleSystems;
  std::vector<engine::ClipPtr> _particleSounds;
  engine::Ref<engine::Rectangle> _canvasRectTransform;
  engine::Ref<engine::Image> _fadeImage;
  int _entryParticleCount = 3;
};

}  // namespace menu
