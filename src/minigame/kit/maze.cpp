#include "minigame/kit/maze.h"

#include <algorithm>
#include <limits>

#include "engine/base/log.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "minigame/kit/any_of.h"
#include "toolkit/device/screen_utils.h"

namespace minigame {

// ---- cells

void MazeCell::Fields(FieldList& f) {
  f("topWall", topWall)("rightWall", rightWall)("bottomWall", bottomWall)("leftWall", leftWall);
}

void MazeCell::OnCreated() {
  for (const Direction side : {Top, Right, Bottom, Left}) SetWall(side, true);
}

Ref<SceneObject> MazeCell::Wall(Direction direction) const {
  const Ref<SceneObject> walls[] = {topWall, rightWall, bottomWall, leftWall};
  return walls[direction];
}

void MazeGame::Fields(FieldList& f) {
  WalkingGame::Fields(f);
  f("rowNumber", rowNumber)("columnNumber", columnNumber)("animationSpeed", animationSpeed);
  f("cellTemplate", cellTemplate)("navSurface", navSurface)("_navAgent", _navAgent)("_pexoObject", _pexoObject);
  f("_hint", _hint)("target", target)("pexoFinish", pexoFinish);
}

void MazeGame::OnCreated() {
  mazeField = MakeObject("maze-field");
  cellSize = cellTemplate->Get<Sprite>()->Size() * cellTemplate->Scale();
  CreateMaze(rowNumber, columnNumber);
  currentCell = cells.front();
}

void MazeGame::CreateMaze(int rows, int columns) {
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < columns; ++x) {
      SceneObject& made = Copy(cellTemplate, mazeField);
      const Vec2 fromMiddle{static_cast<float>(x) - static_cast<float>(columns - 1) / 2,
                            static_cast<float>(rows - 1) / 2 - static_cast<float>(y)};
      made.SetPosition(Vec3{fromMiddle * cellSize, 0});
      const auto cell = made.Get<MazeCell>();
      cell->x = x;
      cell->y = y;
      cells.push_back(cell);
    }
}

int MazeGame::GetCellIndex(int x, int y) const {
  const bool isInside = x >= 0 && y >= 0 && x < columnNumber && y < rowNumber;
  return isInside ? x + y * columnNumber : -1;
}

// ---- carving: a walk that breaks through to any new cell, and goes back where there is none

void MazeGame::DrawOnCell() {
  do currentCell->visited = true;
  while (Step(CheckNeighbours(currentCell->x, currentCell->y)));
}

Routine MazeGame::DrawOnCellWithDelay() {
  Ref<MazeCell> next;
  do {
    currentCell->visited = true;
    next = CheckNeighbours(currentCell->x, currentCell->y);
    co_await Seconds(animationSpeed);
  } while (Step(next));
}

bool MazeGame::Step(Ref<MazeCell> next) {
  if (next) {
    RemoveWall(currentCell, next);
    pathStack.push_back(next);
    currentCell = next;
    return true;
  }
  if (pathStack.empty()) return false;
  currentCell = pathStack.back();
  pathStack.pop_back();
  return true;
}

void MazeGame::RemoveWall(Ref<MazeCell> from, Ref<MazeCell> to) {
  const auto open = [&](MazeCell::Direction side, MazeCell::Direction opposite) {
    from->SetWall(side, false);
    to->SetWall(opposite, false);
  };
  if (to->x == from->x + 1) open(MazeCell::Right, MazeCell::Left);
  if (to->x == from->x - 1) open(MazeCell::Left, MazeCell::Right);
  if (to->y == from->y + 1) open(MazeCell::Bottom, MazeCell::Top);
  if (to->y == from->y - 1) open(MazeCell::Top, MazeCell::Bottom);
}

// Nobody walks out where he came in: there the wall only looks open.
void MazeGame::OpenInitAndFinalDoors() {
  for (const auto& hedge : EnterCell()->leftWall->GetBelow<Sprite>()) hedge->SetOn(false);
  ExitCell()->SetWall(MazeCell::Right, false);
  _pexoObject->SetPosition(EnterCell()->Object().Position().XY() - Vec2{cellSize.x, 0});
}

void MazeGame::InitializeNavMesh() {
  Log("nav!");
  navSurface->Bake();
}

// ---- what the hero does by himself

Routine MazeGame::EnteringAnimation() {
  _navAgent->StartIdleAnimation(true);
  co_await Seconds(1);
  _navAgent->StartMoveAnimation();
  MoveTo(_pexoObject, EnterCell()->Object().Position(), 2).Ease(Ease::Linear);
  co_await Seconds(2);
  _navAgent->StartIdleAnimation(false);
  hasGameStarted = true;
}

Task<> MazeGame::RunToTarget(Vec2 place) {
  hasGameEnd = true;
  _navAgent->StartMoveAnimation();
  LookCloser(place);
  MoveTo(_pexoObject, place, 1).Ease(Ease::Linear);
  co_await Seconds(1);
  PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
  PlaySoundEffect(pexoFinish);
  Celebrate();
  _navAgent->StartHappyAnimation();
}

void MazeGame::Steer(const Touch& touch) {
  if (touch.phase == TouchPhase::Began || touch.phase == TouchPhase::Moved) {
    idle.Restart();
    _hint->StopHint();
    _navAgent->MoveToPoint(Camera::Main()->ToWorld(touch.place));
  } else if (touch.phase == TouchPhase::Ended) {
    _navAgent->StopMoveToPoint();
  }
}

// ---- finding the way out: the same walk through the open sides

std::vector<Ref<MazeCell>> MazeGame::Unvisited(int x, int y, bool throughWalls) const {
  constexpr int kRight[] = {0, 1, 0, -1}, kDown[] = {-1, 0, 1, 0};
  std::vector<Ref<MazeCell>> found;
  for (const auto side : {MazeCell::Top, MazeCell::Right, MazeCell::Bottom, MazeCell::Left}) {
    const int index = GetCellIndex(x + kRight[side], y + kDown[side]);
    if (index < 0 || cells[index]->visited) continue;
    if (throughWalls || !cells[GetCellIndex(x, y)]->Wall(side)->IsActiveSelf()) found.push_back(cells[index]);
  }
  return found;
}

Ref<MazeCell> MazeGame::CheckNeighbours(int x, int y) const { return AnyOf(Unvisited(x, y, true)); }
Ref<MazeCell> MazeGame::GetOpenRoad(int x, int y) const { return AnyOf(Unvisited(x, y, false)); }

void MazeGame::GetPathToTarget() { GetPathToTarget(EnterCell()->x, EnterCell()->y); }

void MazeGame::GetPathToTarget(int x, int y) {
  for (const auto& cell : cells) cell->visited = false;
  currentCell = cells.at(GetCellIndex(x, y));
  finalCell = ExitCell();
  pathStack = {currentCell};
  FindShortestPath();
}

void MazeGame::FindShortestPath() {
  for (;;) {
    currentCell->visited = true;
    if (const auto road = GetOpenRoad(currentCell->x, currentCell->y)) {
      if (std::ranges::find(pathStack, currentCell) == pathStack.end()) pathStack.push_back(currentCell);
      currentCell = road;
      if (road == finalCell) return pathStack.push_back(road);
    } else if (pathStack.empty()) {
      return;
    } else {
      currentCell = pathStack.back();
      pathStack.pop_back();
    }
  }
}

Ref<MazeCell> MazeGame::FindCellWithHero() const {
  Ref<MazeCell> closest;
  float least = std::numeric_limits<float>::max();
  for (const auto& cell : cells) {
    const float distance = Distance(cell->Object().Position().XY(), _pexoObject->Position().XY());
    if (distance >= least) continue;
    least = distance;
    closest = cell;
  }
  if (closest) Log("closestCell: " + std::to_string(closest->x) + " - " + std::to_string(closest->y));
  else Log("I don't know what happened to the hero position!");
  return closest;
}

Routine MazeGame::ShowHint() {
  const auto cell = FindCellWithHero();
  GetPathToTarget(cell->x, cell->y);
  co_await Seconds(0.5f);
  if (hasGameEnd) co_return;
  std::vector<Vec3> way;
  for (const auto& next : pathStack) way.push_back(next->Object().Position());
  _hint->ShowHint(way);
}

// ---- who walks in it

void MazeWalker::Fields(FieldList& f) {
  FingerWalker::Fields(f);
  f("_target", _target)("arrivalRadius", arrivalRadius);
}

void MazeWalker::OnUpdate() {
  if (finishGame_) return;
  const float near = arrivalRadius > 0 ? arrivalRadius : _target->Get<Sprite>()->Size().x / 2;
  if (Distance(Object().Position().XY(), _target->Position().XY()) >= near) return FingerWalker::OnUpdate();
  finishGame_ = true;
  agent_->Stay();
  onArrived();
}

Routine TabletSize::Adjust() {
  const auto camera = Camera::Main();
  co_await Seconds(0.05f);
  if (!toolkit::ScreenUtils::IsTablet()) co_return;
  Log("IsTablet");
  camera->size = _tabletPhoneCameraSize;
}

}  // namespace minigame
