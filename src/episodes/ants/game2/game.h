// An ant wants to go home, but the path lies there in pieces. The child turns them until it is whole.
#pragma once

#include "episodes/ants/game2/maze_view.h"
#include "minigame/common_game_class.h"

namespace ants::game2 {

struct GameVoices {
  ClipPtr Intro, Task, Outro;
  void Fields(FieldList& f) { f("Intro", Intro)("Task", Task)("Outro", Outro); }
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { _mazeView->OnMazeFinished.Add(this, &GameController::HandleGameCompleted); }
  Task<> Introduction() override;
  Task<> GenerateMaze();
  Task<> HandleGameCompleted();

  MazeGenerationSettings _mazeGenerationSettings;
  MazeItemSettings _mazeItemSettings;
  Ref<MazeView> _mazeView;
  Ref<PhysicsRaycaster> _raycaster;
  GameVoices _gameVoices;
  Ref<TapHint> _tapHint;
};

}  // namespace ants::game2
