// The pieces of the path as a child sees them. A tap turns one by a quarter.
#pragma once

#include <vector>

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "episodes/ants/game2/character_view.h"
#include "episodes/ants/game2/maze_generator.h"
#include "minigame/hint_timers.h"

namespace ants::game2 {

struct MazeSettings {
  Vec2 StartPositionScreen, ItemSize{1, 1};  // the first cell's middle; a cell
  float RotationDelay = 0;                   // seconds in which the whole path is shown
  void Fields(FieldList& f) {
    f("StartPositionScreen", StartPositionScreen)("ItemSize", ItemSize)("RotationDelay", RotationDelay);
  }
  Vec2 PlaceOf(Cell cell) const {
    return StartPositionScreen + ItemSize * Vec2{static_cast<float>(cell.x), static_cast<float>(-cell.y)};
  }
};

struct MazeRotationSettings {
  float RotationDuration = 0.25f;                      // seconds of a turn
  float RightScale = 1.1f, RightScaleDuration = 0.1f;  // a piece that has come right swells; seconds to and fro, each
  void Fields(FieldList& f) {
    f("RotationDuration", RotationDuration)("RightScale", RightScale)("RightScaleDuration", RightScaleDuration);
  }
};

class MazeItemView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnPointerDown(Pointer&) override;

  Task<> InitAsync(PictureRef sprite, int rotationZ, std::vector<int> correctRotationZ, float rotationDelay);
  Task<> Rotate(float rotation, bool withSounds);
  bool IsCorrectRotation() const;
  bool IsCompleted() const;  // the ant has been here: it turns no more
  void Complete();

  Event<> OnTurn, OnComplete;

 private:
  std::shared_ptr<GameSounds> _gameSounds;
  MazeRotationSettings _mazeRotationSettings;
  std::vector<int> _correctRotationZ;
  CancelSource _rotateCancellation;
  bool isTurning_ = false;
};

class MazeView : public Component {
 public:
  void Fields(FieldList& f) override;
  Task<> InitMaze(MazePath mazePath, Ref<TapHint> tapHint);
  bool IsWhole() const { return !WrongPiece(); }  // the ant can walk home
  Ref<Actor> Ant() const { return _characterView->Ant(); }
  Event<> OnMazeFinished;

 private:
  void GenerateConnections(const MazePath& mazePath);
  void OnItemTurn();
  void OnItemComplete();
  void ResetHint();
  Ref<MazeItemView> WrongPiece() const;  // the first one, or none
  Task<> HandleMazeCompleted();

  MazeSettings _mazeSettings;
  Ref<MazeItemView> _mazeItemTemplate;
  Ref<SceneObject> _mazeConnectionStart, _mazeConnectionEnd;  // upright pieces of path
  Ref<CharacterView> _characterView;
  std::shared_ptr<GameSounds> _gameSounds;
  std::vector<Ref<MazeItemView>> _mazeItems;
  Ref<TapHint> _tapHint;
};

}  // namespace ants::game2
