// The beach: what does not belong there is found (finding.h), and then it all goes onto the big lorry (lorry.h).
#pragma once

#include "episodes/littering/game2/finding.h"
#include "episodes/littering/game2/lorry.h"
#include "minigame/common_game_class.h"

namespace littering::game2 {

class LitteringGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  Ref<LitteringGame2Mini1> game1;
  Ref<LitteringGame2Mini2> game2;
  ClipPtr intro_1, intro_2, round_intro_2, round_task_2, outro_outro_2;
};

}  // namespace littering::game2
