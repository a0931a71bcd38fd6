// A little planet has lost its gems. It follows the finger, and catches them on its two turning rings.
#pragma once

#include "engine/pictures/sprite.h"
#include "minigame/common_game_class.h"

namespace gravity::game2 {
using namespace minigame;

// Each slot takes the gem of its name. The slots lie on the rings, and stay upright.
class GravityGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnUpdate() override;

  Ref<SceneObject> orbit;  // the planet with its rings
  Ref<SceneObject> smallCirle, bigCircle;
  std::vector<Ref<SceneObject>> items;  // one gem of each kind, to be copied
  std::vector<Ref<SceneObject>> slots;
  ClipPtr introAC, taskAC, outroAC, rightSoundEffect, appeareanceSoundEffect;

 private:
  Task<> SpawnDiamonds();
  void Steer();
  void CatchDiamonds();
  void Catch(Ref<SceneObject> diamond, Ref<SceneObject> slot);
  Task<> FinalGameAnimation();

  std::vector<Ref<SceneObject>> itemsActive;  // in flight
  std::vector<Ref<SceneObject>> emptySlots_;
  int counter = 0;  // gems so far
  Vec2 movement;    // where the planet goes
  bool gameEnd = false;
};

}  // namespace gravity::game2
