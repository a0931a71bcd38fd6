// Pexo has lost his friends. The road between them lies in pieces: each tap turns a tile, and where the road is whole
// again, the three friends hop on, until they are with him.
#pragma once

#include "engine/screen/figure_actor.h"
#include "engine/screen/input.h"
#include "episodes/lost/game2/path.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"

namespace lost::game2 {
using namespace minigame;

class LostGame2Rig : public Component {
 public:
  void Fields(FieldList& f) override { f("Sad", Sad)("Jump", Jump)("LocalPositionInCell", LocalPositionInCell); }
  void OnStart() override;

  Task<> PlaySadAnimation();
  void PlayHappyAnimation() { Skeleton()->Play(0, "happy", kLoop); }
  void PlayJumpAnimation();

  ClipPtr Sad, Jump;
  Vec2 LocalPositionInCell;  // so that three can stand in one

 private:
  Ref<Actor> Skeleton() const { return Object().Get<Actor>(); }
};

class LostGame2 : public CommonGameClass {
 public:
  using Cell = Ref<LostGame2Cell>;
  using Rig = Ref<LostGame2Rig>;

  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  void OnPointerDown(Pointer& finger) override;

  Rig _pexo, _zumel, _ravinna, _hippo;
  CellList _row1ListCells, _row2ListCells, _row3ListCells, _row4ListCells, _row5ListCells;  // columns
  Ref<Sprite> _cellEmptyTemplate, _startPointTemplate, _endPointTemplate;
  std::vector<Ref<Sprite>> _roadTemplates;  // one for each TypeOfCell, standing right
  ClipPtr _intro, _task, _compliment, _outro, _appearObject, _flip, _happy;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  IdleHint hint;

  CellList _path;
  bool isOpen = false;  // tiles can be turned

 private:
  void GeneratePath();
  Task<> StartIteration();
  Task<> MixRoadCells();
  Task<> RotateCell(Cell cell);
  Task<> MoveNextRoad(Cell cell);
  Task<> HopInto(Cell cell, float pause);
  Task<> Hop(std::vector<Rig> friends, float part, float pause);
  Task<> HopToPexo();
  Task<> CheckHalfOfPath();
  Task<> HandleGameCompleted();
  Task<> CelebrateUpClose();
  Task<> PauseForTapHeroes();
  std::vector<Rig> FriendsInOrder(TypeOfCell cell) const;
  void ShowHint();

  std::size_t _currentRoadIndex = 1;  // the cell that the friends enter next
  bool _isPauseForAnimationHeroes = false;
  bool isTurning_ = false;  // a tile: one at a time
};

}  // namespace lost::game2
