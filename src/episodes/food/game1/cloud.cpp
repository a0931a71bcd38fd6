#include "episodes/food/game1/cloud.h"

#include "engine/scene/tweens.h"
#include "episodes/food/game1/game.h"

namespace food::game1 {
namespace {
const Registered<FoodGame1Cloud> kCloud("food.game1/FoodGame1Cloud");
}

void FoodGame1Cloud::Fields(FieldList& f) { f("_gameManager", _gameManager)("_collider", _collider); }

void FoodGame1Cloud::OnCollision(Contact& contact) {
  if (contact.other.Object().tag != "Player" || !_gameManager->IsPlayGame || !isReacting_.FirstTime()) return;
  _collider->SetActive(true);
  const Ref<SceneObject> cloud = Object();
  const Vec2 size = cloud->Scale();
  ScaleTo(cloud, size * 1.1f, 0.15f).Then([=, this] {
    ScaleTo(cloud, size, 5).Then([this] {
      _collider->SetActive(false);
      isReacting_.Again();
    });
  });
}

}  // namespace food::game1
