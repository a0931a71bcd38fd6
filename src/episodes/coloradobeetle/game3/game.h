// Potato crisps are made in four stages: peeling.h, cutting.h, frying.h, seasoning.h. One follows the other.
#pragma once

#include "engine/physics/colliders.h"
#include "minigame/common_game_class.h"

namespace coloradobeetle::game3 {
using namespace minigame;

class ColoradoBeetleGame3;

class ColoradoBeetleGame3Stage : public Component {
 public:
  virtual void Launch(Ref<ColoradoBeetleGame3> gameController) { _gameController = gameController; }
  void End() { OnCompleted.Set(); }  // the next stage begins inside this call
  Completion<> OnCompleted;

 protected:
  void EnableTouch(bool enabled);
  void Celebrate();

 private:
  Ref<ColoradoBeetleGame3> _gameController;
};

class ColoradoBeetleGame3 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override { co_return; }  // each stage has its own

  std::vector<Ref<ColoradoBeetleGame3Stage>> _gameStages;  // inactive until their turn comes
  Ref<PhysicsRaycaster> _physics2DRaycaster;

 private:
  Task<> PlayStages();
};

}  // namespace coloradobeetle::game3
