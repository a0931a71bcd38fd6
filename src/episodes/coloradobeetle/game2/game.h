// A potato patch, by taps: three potatoes are planted, three plants dug out, and three new potatoes jump into a bucket.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/idle_hint.h"

namespace coloradobeetle::game2 {
using namespace minigame;

class ColoradoBeetleGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnPointerDown(Pointer& finger) override;

  // What is tapped in each round. Its animator knows "plant", or its parent's "dig" and "shovel-fade-in".
  std::vector<Ref<SceneObject>> sceneObjects_1, sceneObjects_2, sceneObjects_3, allShovels;
  Ref<Sprite> bucket;             // its front: potatoes land behind it
  Ref<SceneObject> bucketParent;  // all its pictures
  Ref<PhysicsRaycaster> _physics2DRaycaster;
  ClipPtr intro, compliment, round_1_intro, round_1_task, round_2_intro, round_2_task, round_2_outro;
  ClipPtr round_3_intro, round_3_task, round_3_outro, tapPlantSound, digSound, getSoundEffect, bucketAppearSound;
  std::vector<ClipPtr> potatoIntoSound;

 private:
  void Plant(Ref<SceneObject> potato);
  void Dig(Ref<SceneObject> plant);
  Task<> ActionOnTarget(Ref<SceneObject> potato);
  Task<> GameOneEnd(float delay);
  Task<> GameTwoEnd(float delay);
  void ChooseToShowHint();
  bool IsAllObjectsInstalled() const;
  std::function<bool()> WhileSomeAreLeft() const;  // of those whose turn it is now
  void EnableTouch(bool enabled);

  enum class Round { Planting, Digging, Collecting } gameCounter = Round::Planting;
  std::vector<Ref<SceneObject>> currentListObjects;
  int potatoCounter = 0;
  IdleHint hint;
};

}  // namespace coloradobeetle::game2
