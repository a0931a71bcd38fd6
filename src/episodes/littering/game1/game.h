// The park: three tasks side by side, and a party at the end of the way.
//
// Litter goes into its bins (bins.h), paths are swept (paths.h), steps are put in order for the ducks (ducks.h). From
// one to the next Pexo walks along, and the camera with him (environment.h).
#pragma once

#include "engine/physics/colliders.h"
#include "episodes/littering/game1/bins.h"
#include "episodes/littering/game1/ducks.h"
#include "episodes/littering/game1/environment.h"
#include "episodes/littering/game1/paths.h"
#include "minigame/common_game_class.h"

namespace littering::game1 {

class LitteringGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { EnableTouch(false); }
  Task<> Introduction() override;

  Ref<PhysicsRaycaster> _physics2DRaycaster;
  Ref<LitteringGame1Enviroment> environment;
  Ref<LitteringGame1Mini1> game1;
  Ref<LitteringGame1Mini2Controller> game2;
  Ref<LitteringGame1Mini3> game3;
  ClipPtr intro, outro;
  ClipPtr funPexo, finalSoundEffect_1;

 private:
  Task<> StartNextRound();
  void EnableTouch(bool enabled) { _physics2DRaycaster->SetOn(enabled); }
  int roundID = 0;
};

}  // namespace littering::game1
