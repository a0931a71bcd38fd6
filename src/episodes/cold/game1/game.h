// Brosker cooks soup. He thinks of a vegetable, the child taps it, and it jumps into the pot and colours the soup.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/particle_sprite.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"
#include "minigame/kit/thought_bubble.h"

namespace cold::game1 {
using namespace minigame;

class ColdGame1 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Wrong(Ref<SceneObject> thing) override;

  Ref<SceneObject> tableTransform, slot;  // the table with all that lies on it; the middle of the pot's rim
  std::vector<Ref<SceneObject>> shadows, potBubbles;
  Ref<Sprite> water;
  Ref<ThoughtBubble> bubble;
  std::vector<Ref<SceneObject>> bowls;  // of soup, for the end
  Ref<Actor> rig;
  Ref<PhysicsRaycaster> _physics2DRaycaster;
  Ref<SceneObject> redLight, greenLight;  // of the cooker
  std::vector<Colour> vegetablesColor;    // of the soup, after each vegetable
  std::vector<Ref<ParticleSprite>> _particles;
  Ref<ParticleSprite> _bubles, _smoke;
  Ref<AudioSource> _audioSourceWater;
  ClipPtr introVO, outroVO, joySO, bubbleInSO, _objectInWater, appearSoundEffect, fliesSoundEffect;
  std::vector<ClipPtr> tasksVO, happySO, wrongSO;

 private:
  Task<> TableEnter();
  Task<> AnimateBubble();
  Task<> EnableBubble(Ref<SceneObject> vegetable, ClipPtr task);
  Task<> OnTapCorrectItemAction(Ref<SceneObject> vegetable);
  Ref<SceneObject> GetItemsShadow(Ref<SceneObject> vegetable) const;
  void React(const std::string& move);
  void ColourSoup(Colour colour);
  void EnableTouch(bool enable) { _physics2DRaycaster->SetOn(enable); }

  double _wrongTapAt = 0;  // from then on another wrong tap is answered
  Colour activeColor;      // of the bubbles in the pot
};

}  // namespace cold::game1
