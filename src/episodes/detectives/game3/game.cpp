#include "episodes/detectives/game3/game.h"

#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace detectives::game3 {

static const Registered<GameController> kGameController("detectives.game3/GameController");
static const Registered<DragAndDropHandler> kDragAndDropHandler("detectives.game3/DragAndDropHandler");
static const Registered<FinalAnimation> kFinalAnimation("detectives.game3/FinalAnimation");
static const Registered<GameBoyParticles> kGameBoyParticles("detectives.game3/GameBoyParticles");

void GameController::SetupItems() {
  _dragAndDropHandler->UpdateSlotList(_slots);
  for (std::size_t i = 0; i < _items.size(); ++i) {
    const auto slot = _slots.at(i);
    _items[i]->slotObjects.push_back(slot);
    _items[i]->actionWhenPlaced = {this, [slot] { slot->SetActive(false); }};
  }
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await SayInTurn({_audio->IntroVO, _audio->TaskVO}, [this] { return !IsTidy(); });  // the child may be quicker
  if (!IsTidy()) StartHint();
}

void GameController::OnItemRegistered() {
  StopHint();
  ++_completedItems;
  if (IsTidy()) HandleGameCompleted();
  else StartHint();
}

Task<> GameController::HandleGameCompleted() {
  _dragAndDropHandler->BlockTouch(true);
  co_await _finalAnimation->AnimateCenterItems();
  PlaySoundEffect(_audio->GameWinSFX);
  Cheer();
  co_await _finalAnimation->PlayGameBoyAnimation();
  Celebrate();
  co_await PlayVoiceOver(_audio->OutroVO);
  co_await Seconds(1);
  EndGame();
}

void GameController::Cheer() {
  hero->Play(0, "fun");
  hero->Queue(0, "idle", kLoop);
}

// ---- the child's hand

void DragAndDropHandler::CustomActionWhenPointerDown() { _gameController->StopHint(); }
void DragAndDropHandler::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement>) {
  _gameController->StartHint();
}
void DragAndDropHandler::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement>, Ref<SceneObject>) {
  _gameController->OnItemRegistered();
}

// ---- what was lost is found

Task<> FinalAnimation::AnimateCenterItems() {
  const float seconds = _settings->CenterItemsMoveAnimationDuration;
  const Ease ease = _settings->CenterItemsMoveAnimationEase;
  MoveTo(_jam, _jamFinalPos->Position(), seconds).Ease(ease);
  co_await MoveTo(_containers, _containersFinalPos->Position(), seconds).Ease(ease);
}

Task<> FinalAnimation::PlayGameBoyAnimation() {
  _particles->Object().SetActive(true);
  co_await MoveItemWithJump();
  const float seconds = _settings->GameBoyAnimation.ScaleAnimDuration;
  FadeTo(_fader, _settings->FinalFade, seconds);
  ScaleTo(_gameBoy, _gameBoyFinalPos->Scale(), seconds);
  _particles->ScaleItems(_settings->ParticlesFinalScale, seconds);
  co_await MoveTo(_gameBoy, _gameBoyFinalPos->Position(), seconds);
}

Task<> FinalAnimation::MoveItemWithJump() {
  const auto& toy = _settings->GameBoyAnimation;
  co_await JumpTo(_gameBoy, _gameBoy->Position(), toy.JumpPower, toy.JumpNumbs, toy.JumpDuration)
      .EachStep({this, [this](float seconds) {
                   const auto& animation = _settings->GameBoyAnimation;
                   if (seconds >= animation.JumpDuration / 2) _gameBoyRend->order = animation.FinalOrder;
                 }});
}

void GameBoyParticles::ScaleItems(float value, float duration) {
  for (const auto& particle : _particles) ScaleTo(particle, value, duration);
}

// ---- from the scene

void DragAndDropHandler::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("_gameController", _gameController);
}
void GameAudio::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("OutroVO", OutroVO)("TaskVO", TaskVO)("GameWinSFX", GameWinSFX);
}
void GameBoyAnimation::Fields(FieldList& f) {
  f("FinalOrder", FinalOrder)("ScaleAnimDuration", ScaleAnimDuration)("JumpDuration", JumpDuration);
  f("JumpPower", JumpPower)("JumpNumbs", JumpNumbs);
}
void GameSettings::Fields(FieldList& f) {
  f("CenterItemsMoveAnimationDuration", CenterItemsMoveAnimationDuration);
  f("CenterItemsMoveAnimationEase", CenterItemsMoveAnimationEase)("ParticlesFinalScale", ParticlesFinalScale);
  f("FinalFade", FinalFade)("GameBoyAnimation", GameBoyAnimation);
}
void FinalAnimation::Fields(FieldList& f) {
  f("_jam", _jam)("_jamFinalPos", _jamFinalPos)("_containers", _containers)("_containersFinalPos", _containersFinalPos);
  f("_gameBoyRend", _gameBoyRend)("_gameBoy", _gameBoy)("_gameBoyFinalPos", _gameBoyFinalPos)("_fader", _fader);
  f("_settings", _settings)("_particles", _particles);
}
void GameController::Fields(FieldList& f) {
  f("_finalAnimation", _finalAnimation)("_dragAndDropHandler", _dragAndDropHandler)("_hintManager", _hintManager);
  f("_audio", _audio)("_items", _items)("_slots", _slots)("hero", hero);
}

}  // namespace detectives::game3
