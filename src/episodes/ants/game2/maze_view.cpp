#include "episodes/ants/game2/maze_view.h"

#include <algorithm>
#include <cmath>

namespace ants::game2 {

static const Registered<MazeView> kMazeView("ants.game2/MazeView");
static const Registered<MazeItemView> kMazeItemView("ants.game2/MazeItemView");

// ---- all pieces

void MazeView::Fields(FieldList& f) {
  f("_mazeSettings", _mazeSettings)("_mazeItemTemplate", _mazeItemTemplate)("_gameSounds", _gameSounds);
  f("_mazeConnectionStart", _mazeConnectionStart)("_mazeConnectionEnd", _mazeConnectionEnd);
  f("_characterView", _characterView);
}

// It ends when the pieces begin to turn away.
Task<> MazeView::InitMaze(MazePath mazePath, Ref<TapHint> tapHint) {
  _tapHint = tapHint;
  std::vector<Task<>> tasks;
  for (const MazeItem& item : mazePath.Items) {
    const Ref<MazeItemView> view = Copy(_mazeItemTemplate->Object(), Object()).Get<MazeItemView>();
    view->Object().SetPosition(_mazeSettings.PlaceOf(item.Position));
    view->OnTurn.Add(this, &MazeView::OnItemTurn);
    view->OnComplete.Add(this, &MazeView::OnItemComplete);
    _mazeItems.push_back(view);
    tasks.push_back(view->InitAsync(item.Sprite, item.RotationZ, item.CorrectRotationZ, _mazeSettings.RotationDelay));
  }
  GenerateConnections(mazePath);
  co_await All(tasks);
  _mazeItems.front()->Complete();
  _mazeItems.back()->Complete();
  PlaySoundEffect(_gameSounds->TurnItem);
  ResetHint();
}

// The way in is the upper left cell, and the way out the lower right one.
void MazeView::GenerateConnections(const MazePath& mazePath) {
  const auto join = [&](Ref<SceneObject> piece, const MazeItem& end, const MazeItem& next, float way) {
    const bool isUpright = end.Position.x == next.Position.x;
    SceneObject& made = Copy(piece, Object());
    const Vec2 away = (isUpright ? Vec2{0, -way} : Vec2{way, 0}) * _mazeSettings.ItemSize.x;
    made.SetLocalPosition(_mazeSettings.PlaceOf(end.Position) + away);
    if (!isUpright) made.SetLocalAngle(90);
  };
  const auto& items = mazePath.Items;
  join(_mazeConnectionStart, items.front(), items[1], 0.45f);
  join(_mazeConnectionEnd, items.back(), items[items.size() - 2], -0.5f);
}

void MazeView::OnItemTurn() {
  ResetHint();
  _characterView->TryMove(_mazeItems);
}

void MazeView::ResetHint() {
  if (const auto wrong = WrongPiece()) _tapHint->UpdateTapPositions(wrong->Object().Position());
}

Ref<MazeItemView> MazeView::WrongPiece() const {
  const auto wrong = std::ranges::find_if(_mazeItems, [](const auto& item) { return !item->IsCorrectRotation(); });
  return wrong == _mazeItems.end() ? Ref<MazeItemView>() : *wrong;
}

void MazeView::OnItemComplete() {
  if (std::ranges::all_of(_mazeItems, [](const auto& item) { return item->IsCompleted(); })) HandleMazeCompleted();
}

Task<> MazeView::HandleMazeCompleted() {
  co_await Seconds(1);
  _tapHint->StopHint();
  OnMazeFinished();
}

// ---- one piece

void MazeItemView::Fields(FieldList& f) {
  f("_gameSounds", _gameSounds)("_mazeRotationSettings", _mazeRotationSettings);
}

Task<> MazeItemView::InitAsync(PictureRef sprite, int rotationZ, std::vector<int> correctRotationZ,
                               float rotationDelay) {
  _correctRotationZ = correctRotationZ;
  Object().Get<Sprite>()->SetPicture(sprite);
  Object().SetAngle(static_cast<float>(_correctRotationZ.front()));
  co_await Seconds(rotationDelay);
  Rotate(static_cast<float>(rotationZ), false);
}

void MazeItemView::OnPointerDown(Pointer&) {
  _rotateCancellation.Cancel();  // it is at its end now: two quick taps are two quarters
  Rotate(Object().Angle() - 90, true);
}

Task<> MazeItemView::Rotate(float rotation, bool withSounds) {
  _rotateCancellation.Renew();
  isTurning_ = true;
  if (withSounds) PlaySoundEffect(_gameSounds->TurnItem);
  const Tween turn = TurnTo(Object(), rotation, _mazeRotationSettings.RotationDuration);
  const bool wasCancelled = co_await turn.With(_rotateCancellation.Token()).OrCancelled();
  isTurning_ = false;
  Object().SetAngle(rotation);
  if (wasCancelled) co_return;
  if (IsCorrectRotation()) {
    const float half = _mazeRotationSettings.RightScaleDuration;
    Sequence().Add(ScaleTo(Object(), _mazeRotationSettings.RightScale, half)).Add(ScaleTo(Object(), 1, half));
    if (withSounds) PlaySoundEffect(_gameSounds->CompleteItem);
  }
  OnTurn();
}

bool MazeItemView::IsCorrectRotation() const {
  if (isTurning_) return false;
  return std::ranges::any_of(_correctRotationZ, [&](int angle) {
    return std::fabs(std::remainder(Object().Angle() - static_cast<float>(angle), 360.0f)) < 0.01f;
  });
}

bool MazeItemView::IsCompleted() const { return !Object().Get<BoxCollider>()->IsOn(); }

void MazeItemView::Complete() {
  Object().Get<BoxCollider>()->SetOn(false);
  _rotateCancellation.Cancel();
  OnComplete();
}

}  // namespace ants::game2
