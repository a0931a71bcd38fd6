/*
 * Leads the child through one present after the other. StartIteration shows the present and opens
 * the first half of its zipper; the completion event of each half starts what follows, first the
 * other half, then the toy's flight. After that ChangeIteration either ends the game or slides in
 * the next friend and calls StartIteration again. Two indices, for the iteration and for the half,
 * decide what Current() and CurrentTracing() mean, so they have to change before the next step
 * asks for them.
 */
#include "episodes/christmas/game3/game.h"

#include "engine/base/log.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace christmas::game3 {

static const Registered<LevelManager> kLevelManager("christmas.game3/LevelManager");
constexpr float kToyInArms = 1.5f;  // times what a hand holds

void LevelManager::Fields(FieldList& f) {
  f("_gameView", _gameView)("_gameData", _gameData)("_soundData", _soundData)("_shuffleIterations", _shuffleIterations);
  f("_hintManager", _hintManager)("_toyTransition", _toyTransition)("_audioSource", _audioSource);
}

Task<> LevelManager::Introduction() {
  co_await NextFrame();
  MultiTouchManager::EnableMultiTouches(true);
}

Task<> LevelManager::InitializeStates() {
  InitializeScripts();
  ShuffleIterations();
  co_await StartIteration();
}

// Has to run before StartIteration, which uses the controllers without asking whether they are
// there.
void LevelManager::InitializeScripts() {
  _iterationController.emplace(_gameData, _gameView);
  _boxController.emplace(_gameData);
  _toyController.emplace(_gameData);
  _audioSource->clip = _soundData->ZipperSound;
}

void LevelManager::ShuffleIterations() {
  IterationController::ShuffleIteration(_gameView, _shuffleIterations);
  ShuffleTracing();
  // Comes after both shuffles, because the layers depend on which half is now the first.
  CustomChangeLayer();
}

void LevelManager::ShuffleTracing() {
  // The halves are shuffled in any case; _shuffleIterations decides only about the order of the
  // friends.
  for (const auto& iteration : _gameView->Iterations) Shuffle(iteration->BezierTracings);
}

// The half that is pulled first lies under the other one.
void LevelManager::CustomChangeLayer() {
  const auto& tracings = Current().BezierTracings;
  // Only the first half is asked, so if it has a sorting group, the second one must exist and have
  // one too.
  if (!tracings.at(0)->HasSortingGroup) return;
  tracings.at(0)->Object().Get<SortingGroup>()->order = 4;
  tracings.at(1)->Object().Get<SortingGroup>()->order = 5;
}

// ---- a present is brought

Task<> LevelManager::StartIteration() {
  CharacterAnimationController::PlayIdleAnimation(Current().CharacterSkeletonAnimation, Current().IdleAnimation);
  co_await _iterationController->StartIteration(_currentIterationIndex);
  // exchange sets the flag and answers with its old value, so the intro is spoken for the first
  // present only. It is awaited, and the box appears after it.
  if (!std::exchange(_isIntroPlayed, true)) co_await PlayVoiceOver(_soundData->IntroVoice);
  // If showing the box fails, the error is logged and the zipper can be pulled all the same.
  co_await GoOnAfter([this] {
    PlaySoundEffect(_soundData->BoxAppearSound);
    return All(Together({_toyTransition->BlockGameView()}),
               _boxController->ShowBox(Current().BoxTransform, Current().BoxSprite));
  });
  EnableTracing();
}

// ---- its zipper is opened

void LevelManager::EnableTracing() {
  StartTracing();
  // Both handlers belong to the first half, which is current at this moment. The second half gets
  // no StopHint here, since HideCurrentIterationBoxAsync stops the hint itself.
  CurrentTracing()->onCompleteEvent.Add(this, &LevelManager::EnableNextTracing);
  CurrentTracing()->onCompleteEvent.Add(_hintManager.Get(), &HintManager::StopHint);
}

void LevelManager::EnableNextTracing() {
  // Set first, because StartTracing and the line after it look up the half by this index.
  _internalTracingIndex = 1;
  StartTracing();
  CurrentTracing()->onCompleteEvent.Add(this, &LevelManager::HideCurrentIterationBox);
}

void LevelManager::StartTracing() {
  // Not awaited, so the child can pull while the task is still being spoken. As each half comes
  // through here, the task is heard twice for each present.
  PlayVoiceOver(_soundData->TaskVoice);
  CurrentTracing()->InitializeTracing();
}

void LevelManager::ActivateHint() {
  // Starts where the slider is now, so after a half-finished pull the hint shows just the rest of
  // the way.
  _hintManager->ShowPathDragHint(CurrentTracing()->draggableObject->Position(),
                                 CurrentTracing()->GetLastPathPosition());
}

void LevelManager::PlayZipperSound() {
  // Can be called again during a pull without the sound starting over.
  if (!_audioSource->IsPlaying()) _audioSource->Play();
}

// ---- the toy flies out

void LevelManager::HideCurrentIterationBox() {
  ChangeCurrentIterationCharacterAnimationToFinal();
  HideCurrentIterationBoxAsync();
}

void LevelManager::ChangeCurrentIterationCharacterAnimationToFinal() {
  CharacterAnimationController::PlayFinalIdle(Current().CharacterSkeletonAnimation, Current().IdleFinalAnimation);
}

Task<> LevelManager::HideCurrentIterationBoxAsync() {
  // Back to the first half, for the next present.
  _internalTracingIndex = 0;
  _hintManager->StopHint();
  const bool isOpen = co_await GoOnAfter([this] {
    const Iteration& now = Current();
    // The friend and the toy are captured by value, because the callback runs at the end of the
    // flight, when the reference `now` is gone.
    const auto takeToy = [who = now.CharacterSkeletonAnimation, toy = now.ToySprite] {
      who->SetPart("item", toy->picture, kToyInArms);
    };
    for (const auto& particles : _gameView->Particles) particles->Play();
    _toyTransition->UnblockGameView();
    PlayVoiceOver(now.RoundCompleteVoice);
    PlaySoundEffect(_soundData->WinSound);
    // The step lasts until the box, the teeth and the toy are all done, so the next friend does
    // not come while the toy is still flying.
    return All(_boxController->HideBox(now.BoxTransform, now.BoxSprite), HideZigZag(),
               Together({_toyController->ScaleToyPhases(now.ToyTransform, now.ToySprite, now.ToyInitialScale,
                                                        now.ToyFinalScale(), now.ToyFinalPosition(),
                                                        now.ToyFinalRotation(), takeToy)}));
  });
  if (isOpen) ChangeIteration();
}

Task<> LevelManager::HideZigZag() {
  std::vector<Tween> fades;
  for (const auto& teeth : Current().TracingZigZag) fades.push_back(FadeTo(teeth, 0, 0.5f));
  return Together(std::move(fades));
}

// ---- the next friend comes

Task<> LevelManager::ChangeIteration() {
  PlaySoundEffect(Current().CharacterSound);
  // Awaited before the index moves on, as Current() would otherwise already mean the next friend.
  co_await CharacterAnimationController::PlayFunAnimation(Current().CharacterSkeletonAnimation, Current().FunAnimation);
  IncrementIndex();
  // Has to be asked before Current() is used again, whose at() throws beyond the end. With three
  // friends the index goes from 2 to 3 after the last one, and the game ends.
  if (_currentIterationIndex == _maxIterations()) {
    Log("Game Finished");
    EndGame();
    co_return;
  }
  // The next friend is already moving when the group slides into view.
  CharacterAnimationController::PlayIdleAnimation(Current().CharacterSkeletonAnimation, Current().IdleAnimation);
  PlaySoundEffect(_soundData->ScreenChange);
  co_await GoOnAfter([this] { return _iterationController->ChangeIteration(_previousIndex, _currentIterationIndex); });
  // Puts the group in place once more without delay, so the friend stands right even if the slide
  // failed.
  co_await StartIteration();
}

void LevelManager::IncrementIndex() {
  _previousIndex = _currentIterationIndex;
  _currentIterationIndex = IterationController::IncrementIndex(_currentIterationIndex);
}

// Takes a function and not a running task, so that what is thrown while the step is being put
// together, such as by at() in Current(), is caught as well. Only exceptions derived from
// std::exception are caught.
Task<bool> LevelManager::GoOnAfter(std::function<Task<>()> step) {
  try {
    co_await step();
    co_return true;
  } catch (const std::exception& error) {
    LogError("Error during iteration change: " + std::string(error.what()));
  }
  co_return false;
}

}  // namespace christmas::game3
