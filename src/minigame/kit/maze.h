// A maze that is carved anew each time, with exactly one way between any two cells. Column 0 is on the left, row 0 at
// the top; the way in and the way out lie in the middle row.
//
//   void AutumnGame3::StartGame() { DrawOnCell(); OpenInitAndFinalDoors(); ...; }
//   Task<> AutumnGame3::Introduction() { Run(EnteringAnimation()); ...; InitializeNavMesh(); ...; }
//   Task<> AutumnGame3::OnFinalTargetReached() { co_await RunToTarget(target->Position().XY()); ...; EndGame(); }
//
// The walls of the template are children of the cell with a Wall each: two cells side by side have one each on the edge
// between them.
#pragma once

#include "engine/screen/input.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/walker.h"

namespace minigame {

class MazeCell : public Component {
 public:
  enum Direction { Top, Right, Bottom, Left };

  void Fields(FieldList& f) override;
  void OnCreated() override;  // all walls stand
  void SetWall(Direction direction, bool setWall) { Wall(direction)->SetActive(setWall); }
  Ref<SceneObject> Wall(Direction direction) const;

  int x = 0, y = 0;
  bool visited = false;
  Ref<SceneObject> topWall, rightWall, bottomWall, leftWall;
};

// Walks until it is near the target.
class MazeWalker : public FingerWalker {
 public:
  void Fields(FieldList& f) override;
  void OnUpdate() override;

  Ref<SceneObject> _target;
  float arrivalRadius = 0;  // 0: half of the target's width
  Event<> onArrived;        // once

 private:
  bool finishGame_ = false;
};

class MazeGame : public WalkingGame {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;

  // ---- carving
  void CreateMaze(int rows, int columns);
  void DrawOnCell();
  Routine DrawOnCellWithDelay();                          // the same, to watch
  void OpenInitAndFinalDoors();                           // the hero waits one cell before the way in
  Ref<MazeCell> CheckNeighbours(int x, int y) const;      // any that was not visited yet, or none
  void RemoveWall(Ref<MazeCell> from, Ref<MazeCell> to);  // they lie side by side
  void InitializeNavMesh();                               // after the last wall has gone

  // ---- what the hero does by himself
  virtual Routine EnteringAnimation();  // looks, and runs in. From then on the child leads him
  Task<> RunToTarget(Vec2 place);       // nobody leads him any more, and he is glad to be there

  void Steer(const Touch& touch);  // he walks to this finger, until it is lifted

  // ---- finding the way out, into pathStack. From the way out itself it is empty
  void GetPathToTarget();  // from the way in
  void GetPathToTarget(int x, int y);
  void FindShortestPath();
  Ref<MazeCell> GetOpenRoad(int x, int y) const;
  Ref<MazeCell> FindCellWithHero() const;
  Routine ShowHint();

  int GetCellIndex(int x, int y) const;  // -1 outside
  Ref<MazeCell> EnterCell() const { return cells.at(GetCellIndex(0, rowNumber / 2)); }
  Ref<MazeCell> ExitCell() const { return cells.at(GetCellIndex(columnNumber - 1, rowNumber / 2)); }

  int rowNumber = 2, columnNumber = 2;
  float animationSpeed = 0.01f;   // seconds for a step of DrawOnCellWithDelay
  Ref<SceneObject> cellTemplate;  // as large as its sprite
  Vec2 cellSize;
  Ref<SceneObject> mazeField;        // holds all cells
  std::vector<Ref<MazeCell>> cells;  // row by row
  Ref<MazeCell> currentCell, finalCell;
  std::vector<Ref<MazeCell>> pathStack;

  Ref<WalkGround> navSurface;
  Ref<MazeWalker> _navAgent;
  Ref<SceneObject> _pexoObject, target;
  ClipPtr pexoFinish;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  Ref<RouteHint> _hint;
  bool hasGameStarted = false, hasGameEnd = false;  // between the two the child plays

 private:
  std::vector<Ref<MazeCell>> Unvisited(int x, int y, bool throughWalls) const;
  bool Step(Ref<MazeCell> next);
};

// On tablets the camera sees more.
class TabletSize : public Component {
 public:
  void Fields(FieldList& f) override { f("_tabletPhoneCameraSize", _tabletPhoneCameraSize); }
  void OnStart() override { Run(Adjust()); }
  float _tabletPhoneCameraSize = 5.4f;

 private:
  Routine Adjust();
};

}  // namespace minigame
