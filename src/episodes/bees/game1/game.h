// Pexo and Ravina go through the bee garden to Zaf, who has honey for them. The child leads them with a finger; near
// the bees they go on tiptoe. Each time another labyrinth of the list is shown.
#pragma once

#include <vector>

#include "engine/physics/walking.h"
#include "episodes/bees/game1/agents.h"
#include "episodes/bees/game1/labyrinth.h"
#include "minigame/common_game_class.h"

namespace bees::game1 {

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void InstantiateLabyrinth();
  Task<> EndGameAsync();

  std::vector<Ref<LabyrinthManager>> _labyrinthManagers;  // one after the other
  Ref<AgentController> _agentController;
  Ref<WalkGround> navigationSurface;
  Ref<SceneObject> _labyrinthParent;
  std::shared_ptr<GameAudio> _gameAudio;
};

}  // namespace bees::game1
