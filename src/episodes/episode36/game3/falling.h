// What falls from the trees: drops of honey, and now and then a stone.
#pragma once

#include <vector>

#include "engine/physics/colliders.h"
#include "engine/scene/tweens.h"
#include "episodes/episode36/game3/settings.h"

namespace episode36::game3 {

// On each drop and stone.
class MovingObjects : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;  // begins to fall

  bool IsHoney() const { return _isHoney; }
  void StopMoving(Ref<SceneObject> parent);  // a drop jumps into the jar
  void StopMovingStone(bool isLeft);         // a stone bounces off

 private:
  void BeCaught();
  std::shared_ptr<Episode36Game3> _episode36Game3Settings;
  bool _isHoney = false;
  Ref<Body> _rigidbody2D;
  Ref<SceneObject> _jumpPosition;  // in the jar
  Ref<SceneObject> _leftJumpPositionStone, _rightJumpPositionStone;
};

// Where things begin to fall: a row of places above the screen.
class Positions : public Component {
 public:
  void Fields(FieldList& f) override;
  void CreatePositionsAsync();
  Vec3 GetPosition(int nextItemInterval);  // so many places from the one before, to either side
  int Count() const { return static_cast<int>(_positionsList.size()); }

 private:
  float _distanceBetweenObjects = 1.5f, _yPos = 7, _leftPadding = 1.5f, _rightPadding = 1.5f;
  bool _isFirstTime = false;  // the first one falls in the middle
  std::vector<Vec3> _positionsList;
  int _previousIndex = 0;
};

class ObjectSpawner : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  void SpawnObject(bool isHoney, Vec3 position);

 private:
  int GetStoneIndex();
  Ref<SceneObject> _honeyDrop;
  std::vector<Ref<SceneObject>> _stones;
  bool _isShufflStones = false;
  int _stoneCounter = 0;
};

}  // namespace episode36::game3
