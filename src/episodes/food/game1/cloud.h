// A cloud puffs up and giggles when the frisbee flies through it.
#pragma once

#include "engine/physics/colliders.h"
#include "minigame/kit/once.h"

namespace food::game1 {
using namespace engine;
class FoodGame1;

class FoodGame1Cloud : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override { _collider->SetActive(false); }
  void OnCollision(Contact& contact) override;

 private:
  Ref<FoodGame1> _gameManager;
  Ref<SceneObject> _collider;  // there while it reacts: its face
  minigame::Once isReacting_;
};

}  // namespace food::game1
