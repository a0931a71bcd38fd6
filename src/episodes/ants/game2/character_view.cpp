#include "episodes/ants/game2/character_view.h"

#include "episodes/ants/game2/maze_view.h"

namespace ants::game2 {

static const Registered<CharacterView> kCharacterView("ants.game2/CharacterView");

void CharacterView::Fields(FieldList& f) {
  f("_skeletonAnimation", _skeletonAnimation)("_characterSettings", _characterSettings)("_gameSounds", _gameSounds);
}

void CharacterView::Stand() {
  _skeletonAnimation->Play(0, _characterSettings.IdleAnimation, kLoop);
  _idleSoundId = PlaySoundEffect(_gameSounds->AntIdle, true);
}

// A walk that goes on finds out by itself that the path has grown.
void CharacterView::TryMove(const Points& points) {
  if (_moveTask.IsOver() && CanMove(points)) _moveTask = Move(points);
}

bool CharacterView::CanMove(const Points& points) const {
  const std::size_t next = _currentPointIndex + 1;
  return next < points.size() && points[next]->IsCorrectRotation() && !points[next]->IsCompleted();
}

Task<> CharacterView::Move(Points points) {
  StopSoundEffect(_idleSoundId);
  const int steps = PlaySoundEffect(_gameSounds->AntMove, true);
  _skeletonAnimation->Play(0, _characterSettings.GoAnimation, kLoop);
  while (CanMove(points)) {
    const Ref<MazeItemView> next = points[_currentPointIndex + 1];
    next->Complete();
    co_await StepTo(next->Object().Position().XY());
    ++_currentPointIndex;
  }
  StopSoundEffect(steps);
  if (_currentPointIndex + 2 < points.size()) {
    Stand();
  } else {
    co_await StepTo(points.back()->Object().Position().XY());
    PlayFinalAnimation();
  }
}

Task<> CharacterView::StepTo(Vec2 point) {
  FlipToPoint(point);
  co_await MoveTo(Object(), point, _characterSettings.StepDuration).Ease(Ease::Linear);
}

void CharacterView::FlipToPoint(Vec2 nextPoint) {
  Object().SetScale({nextPoint.x < Object().Position().x - 0.01f ? -1.0f : 1.0f, 1});
}

void CharacterView::PlayFinalAnimation() {
  _skeletonAnimation->Play(0, _characterSettings.OutAnimation, kLoop);
  PlaySoundEffect(_gameSounds->AntFun);
}

}  // namespace ants::game2
