// Pexo walks to Tulma's picnic through a maze of wafers that is made anew each time. Sweets lie along the way out, and
// he takes with him what he passes.
#pragma once

#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/maze.h"

namespace candict::game3 {
using namespace minigame;

using CandictGame3CellState = MazeCell;
using CandictGame3NavAgent = MazeWalker;
using CandictGame3HintController = RouteHint;
using CandictGame3TabletSize = TabletSize;

class CandictGame3 : public MazeGame {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnUpdate() override;

  void FillRoadWithCandies();
  Task<> OnFinalTargetReached();

  std::vector<PictureRef> candiesCover;
  std::vector<Ref<SceneObject>> candies;  // along the way
  float candySize = 0.8f;
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;
  ClipPtr intro, task, outro, onCandyTouchedSound;

 private:
  void TakeCandies();
};

}  // namespace candict::game3
