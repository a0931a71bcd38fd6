/*
 * Lets copies of drops and stones fall and takes them away again. ObjectSpawner makes a copy at a
 * place that Positions has picked, and once started the copy falls by a tween and destroys itself
 * at the bottom. If it is caught before that, one of the two StopMoving methods ends the fall and
 * starts a jump that also ends in Destroy. CreatePositionsAsync has to run before the first
 * GetPosition.
 */
#include "episodes/episode36/game3/falling.h"

#include "engine/scene/camera.h"

namespace episode36::game3 {

static const Registered<MovingObjects> kMovingObjects("episode36.game3/MovingObjects");
static const Registered<Positions> kPositions("episode36.game3/Positions");
static const Registered<ObjectSpawner> kObjectSpawner("episode36.game3/ObjectSpawner");

// ---- a drop or a stone

void MovingObjects::OnStart() {
  const auto& settings = *_episode36Game3Settings;
  MoveYTo(Object(), settings.MovingObjectsFinalPosition,
          _isHoney ? settings.MovingHoneyDuration : settings.MovingStoneDuration)
      .Ease(settings.MovingObjectsEase)
      .Then([this] { Destroy(Object()); });
}

// Both ways of being caught begin here. The fall must stop before the jump starts, or two tweens
// would pull at the same height, and without its collider the thing cannot be caught twice.
void MovingObjects::BeCaught() {
  KillTweens(Object());
  Object().Get<Collider>()->SetOn(false);
  Destroy(_rigidbody2D);
}

void MovingObjects::StopMoving(Ref<SceneObject> parent) {
  const float seconds = _episode36Game3Settings->JarObjectsScaleDuration;
  BeCaught();
  // As a child of the jar, the drop jumps to a local place and so stays with the jar while that
  // moves on.
  Object().SetParent(parent);
  JumpLocalTo(Object(), _jumpPosition->LocalPosition(), 1, 1, seconds);
  ScaleTo(Object(), 0, seconds).Ease(Ease::Linear).Then([this] { Destroy(Object()); });
}

void MovingObjects::StopMovingStone(bool isLeft) {
  const float seconds = _episode36Game3Settings->JarStoneScaleDuration;
  const auto place = isLeft ? _leftJumpPositionStone : _rightJumpPositionStone;
  BeCaught();
  // Unlike a drop, the stone keeps its parent and jumps to a world position read once, so later
  // moves of the jar do not carry it along.
  JumpTo(Object(), place->Position(), 1, 1, seconds).Ease(Ease::OutSine);
  TurnBy(Object(), isLeft ? 180 : -180, seconds).Ease(Ease::OutSine);
  ScaleTo(Object(), 0, seconds).Ease(Ease::OutSine).Then([this] { Destroy(Object()); });
}

// ---- where they come from

void Positions::CreatePositionsAsync() {
  const float half = Camera::Main()->HalfView().x;
  // The cast drops a part of a place. With half = 9 and the default paddings and distance, (18 -
  // 3) / 1.5 gives 10 places, from x = -7.5 to 6.
  const int count = static_cast<int>((2 * half - _leftPadding - _rightPadding) / _distanceBetweenObjects);
  for (int i = 0; i < count; ++i)
    _positionsList.emplace_back(_leftPadding - half + _distanceBetweenObjects * static_cast<float>(i), _yPos, 0.0f);
}

Vec3 Positions::GetPosition(int nextItemInterval) {
  // A step to the left is likelier than one to the right.
  if (std::exchange(_isFirstTime, false)) _previousIndex = Count() / 2;
  else _previousIndex += RandomInt(0, 9) < 6 ? -nextItemInterval : nextItemInterval;
  // Wraps around at both ends: of 10 places, 1 - 2 = -1 becomes 9. It needs at least one place,
  // and a step no longer than the row.
  _previousIndex = (_previousIndex + Count()) % Count();
  return _positionsList.at(static_cast<std::size_t>(_previousIndex));
}

void ObjectSpawner::OnStart() {
  if (_isShufflStones) Shuffle(_stones);
}

void ObjectSpawner::SpawnObject(bool isHoney, Vec3 position) {
  const auto kind = isHoney ? _honeyDrop : _stones.at(static_cast<std::size_t>(GetStoneIndex()));
  SceneObject& thing = Copy(kind, Object());
  thing.SetPosition(position);
  thing.SetActive(true);
}

int ObjectSpawner::GetStoneIndex() {
  if (_stoneCounter < static_cast<int>(_stones.size())) return _stoneCounter++;
  return _stoneCounter = 0;
}

// ---- from the scene

void MovingObjects::Fields(FieldList& f) {
  f("_episode36Game3Settings", _episode36Game3Settings)("_isHoney", _isHoney)("_rigidbody2D", _rigidbody2D);
  f("_jumpPosition", _jumpPosition)("_leftJumpPositionStone", _leftJumpPositionStone);
  f("_rightJumpPositionStone", _rightJumpPositionStone);
}
void Positions::Fields(FieldList& f) {
  f("_distanceBetweenObjects", _distanceBetweenObjects)("_yPos", _yPos)("_leftPadding", _leftPadding);
  f("_rightPadding", _rightPadding)("_isFirstTime", _isFirstTime);
}
void ObjectSpawner::Fields(FieldList& f) {
  f("_honeyDrop", _honeyDrop)("_stones", _stones)("_isShufflStones", _isShufflStones);
}

}  // namespace episode36::game3
