#include "episodes/nature/game1/game.h"

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "minigame/kit/first_of.h"
#include "minigame/multi_touch_manager.h"

namespace nature::game1 {
namespace {

const Registered<NatureGame1> kGame("nature.game1/NatureGame1");

constexpr float kWrongVoicePause = 2.5f;

}  // namespace

void NatureGame1::Fields(FieldList& f) {
  f("_itemList", _itemList)("_taskShelf", _taskShelf)("_progressShelf", _progressShelf)("_photoList", _photoList);
  f("_environmentSkeletons", _environmentSkeletons)("_photosPosition", _photosPosition)("_frame", _frame);
  f("_album", _album)("_blackout", _blackout)("_intro", _intro)("_outro", _outro)("_wrongList", _wrongList);
  f("_complimentsList", _complimentsList)("_roundTaskList", _roundTaskList)("_moveFrame", _moveFrame);
  f("_makePhoto", _makePhoto)("_rotationPhoto", _rotationPhoto)("_right", _right)("_star", _star);
  f("_appearPhoto", _appearPhoto)("_tapHint", _tapHint);
}

void NatureGame1::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);  // a second finger is known as such, and takes no photos
  _tapHint->StopHint();
  _frame->SetActive(false);
  _blackout->SetActive(false);
  for (const auto& photo : _photoList) photo->Hide();
}

Task<> NatureGame1::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(_intro);
  co_await Seconds(0.2f);
  NextIteration();
}

Task<> NatureGame1::NextIteration() {
  if (++_currentIteration > static_cast<int>(_itemList.size())) {
    _tapHint->StopHint();
    HandleGameCompleted();
    co_return;
  }
  _taskShelf->ShowShelf();
  PlaySoundEffect(_commonGameSounds->ShelfAppearSound);
  co_await Seconds(0.5f);
  _taskShelf->ShowTask(_currentIteration);
  PlaySoundEffect(_taskShelf->_itemTaskAppear);
  co_await Seconds(0.5f);
  _isTouchEnable = true;
  PlayVoiceOver(_roundTaskList.Next());
  for (const auto& item : _itemList)
    if (item->_id == _taskShelf->GetActualTaskItemID(_currentIteration))
      _tapHint->UpdateTapPositions(item->Object().Position());
}

// ---- fingers. Only the first one plays, and only where it comes down. The buttons in the corners are no photos.

void NatureGame1::OnUpdate() {
  const auto& touches = Input::Now().Touches();
  if (!_isTouchEnable || touches.empty() || touches.front().phase != TouchPhase::Began) return;
  if (RaycastHelper::IsPointerOverUIObject()) return;
  HandleTouch(Camera::Main()->ToWorld(touches.front().place));
}

void NatureGame1::HandleTouch(Vec2 point) {
  _isTouchEnable = false;
  const auto touched = TopmostColliderAt(point);
  const auto item = touched ? touched->Object().Get<NatureGame1Item>() : nullptr;
  if (!item || item->_id != _taskShelf->GetActualTaskItemID(_currentIteration)) {
    ActionWrong(point);
    return;
  }
  _tapHint->StopHint();
  PlaySoundEffect(_commonGameSounds->RightSoundEffect);
  MakePhoto(item, point);
}

void NatureGame1::ShowFrame(Vec2 place) {
  _frame->SetPosition(place);
  _frame->SetActive(true);
  PlaySoundEffect(_moveFrame);
  ScaleTo(_frame, 1.05f, 0.25f).Then([this] { ScaleTo(_frame, 1, 0.25f); });
}

Task<> NatureGame1::ActionWrong(Vec2 finger) {
  if (Time() >= wrongVoiceAt_) {
    wrongVoiceAt_ = Time() + kWrongVoicePause;
    PlayVoiceOver(_wrongList.Next());
  }
  ShowFrame(finger);
  co_await Seconds(1);
  PlaySoundEffect(_commonGameSounds->WrongSoundEffect);
  const auto frame = _frame->Get<Sprite>();
  const Colour usual = frame->colour;
  frame->colour = {1, 0, 0, 1};
  co_await MoveXTo(_frame, finger.x - 0.1f, 0.15f).Ease(Ease::Linear);
  co_await MoveXTo(_frame, finger.x + 0.1f, 0.3f).Ease(Ease::Linear);
  co_await MoveXTo(_frame, finger.x, 0.15f).Ease(Ease::Linear);
  _frame->SetActive(false);
  frame->colour = usual;
  _isTouchEnable = true;
}

// ---- a photo

Task<> NatureGame1::MakePhoto(Ref<NatureGame1Item> item, Vec2 finger) {
  co_await Seconds(0.5f);
  ShowFrame(finger);
  MoveTo(_frame, item->Object().Position().XY(), 0.5f);
  co_await Seconds(static_cast<float>(_moveFrame->Seconds()) + 0.3f);
  PlaySoundEffect(_makePhoto);
  co_await ScaleTo(_frame, 0.75f, 0.4f);
  co_await ScaleTo(_frame, 1, 0.4f);
  _blackout->SetActive(true);
  _frame->SetActive(false);
  ShowPhoto(item);
}

Task<> NatureGame1::ShowPhoto(Ref<NatureGame1Item> item) {
  PlayPauseAllAnimations(false);
  const auto photo =
      FirstOf(_photoList, "photo of " + item->Object().name, [&](const auto& one) { return one->_id == item->_id; });
  _taskShelf->HideShelf();
  _taskShelf->HideTask(_currentIteration);
  photo->Object().SetActive(true);
  TurnBy(photo->Object(), 1080, 1.5f);
  ScaleTo(photo->Object(), 1, 1.5f);
  PlaySoundEffect(_rotationPhoto);
  co_await Seconds(1);
  co_await PlaySoundEffectAsync(_right);
  FinishCurrentIteration(photo, item);
}

Task<> NatureGame1::FinishCurrentIteration(Ref<NatureGame1TaskItem> photo, Ref<NatureGame1Item> item) {
  co_await PlayVoiceOver(_complimentsList.Next());
  co_await photo->Fade(0, 0.5f);
  photo->Object().SetScale(0);
  _progressShelf->AppearMark(_currentIteration);
  PlaySoundEffect(_star);
  _blackout->SetActive(false);
  item->PlayAnimation();
  const float seconds = item->StartFinalAction();
  PlaySoundEffect(item->_sound);
  PlayPauseAllAnimations(true);
  co_await Seconds(seconds);
  NextIteration();
}

void NatureGame1::PlayPauseAllAnimations(bool play) {
  for (const auto& item : _itemList)
    if (item->IsActive) play ? item->PlayAnimation() : item->PauseAnimation();
  for (const auto& skeleton : _environmentSkeletons) skeleton->timeScale = play ? 1.0f : 0.0f;
}

// ---- the end

Task<> NatureGame1::HandleGameCompleted() {
  co_await Seconds(0.5f);
  _progressShelf->HideShelf();
  FadeTo(_album, 1, 0.5f);
  Shuffle(_photoList);
  for (std::size_t i = 0; i < _photoList.size(); ++i) {
    SceneObject& photo = _photoList[i]->Object();
    photo.SetActive(true);
    photo.SetPosition(_photosPosition.at(i)->Position());
    photo.SetAngle(_photosPosition[i]->Angle());
    ScaleTo(photo, 0.5f, 0.5f).Ease(Ease::OutBack, 0.3f);
    _photoList[i]->Fade(1, 0.5f);
    PlaySoundEffect(_appearPhoto);
    co_await Seconds(0.2f);
  }
  co_await Seconds(0.2f * static_cast<float>(_photoList.size()));
  Celebrate();
  co_await PlayVoiceOver(_outro);
  co_await Seconds(0.5f);
  EndGame();
}

}  // namespace nature::game1
