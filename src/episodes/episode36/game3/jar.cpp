/*
 * Moves the jar, judges what falls into it and shows how full it is. JarInteraction passes a catch
 * to ProgressBar, which keeps the count and hands it to JarProgress, and that picks the picture
 * and stops the game when the jar is full. Once the game is finished, neither finger nor catches
 * have an effect.
 */
#include "episodes/episode36/game3/jar.h"

#include "episodes/episode36/game3/falling.h"
#include "episodes/episode36/game3/game.h"

namespace episode36::game3 {
namespace {

const Registered<JarMover> kJarMover("episode36.game3/JarMover");
const Registered<JarProgress> kJarProgress("episode36.game3/JarProgress");
const Registered<ProgressBar> kProgressBar("episode36.game3/ProgressBar");
const Registered<JarInteraction> kJarInteraction("episode36.game3/JarInteraction");

// 0 to 4 is empty, 5 to 11 half full, 12 full. _totalIncrements must be above s_stepTwo, or the
// count stops short and the game never ends.
constexpr int s_stepOne = 4, s_stepTwo = 11;  // up to these the jar looks empty, and half full

}  // namespace

// ---- it follows the finger

void JarMover::Fields(FieldList& f) { f("_jar", _jar)("_gameController", _gameController); }

void JarMover::OnUpdate() {
  if (_gameController->IsGameFinished()) return catcher_.Stop();
  const auto touch = finger_.Look();
  if (!touch) return;
  // As long as a finger is found the hint starts over, so its time runs only while the jar is left
  // alone.
  _gameController->ResetHint();
  catcher_.SlideTo(touch->place, this, Object(), _jar);
}

// ---- it catches

void JarInteraction::Fields(FieldList& f) { f("_progressBar", _progressBar)("_gameController", _gameController); }

void JarInteraction::OnTriggerEnter(Collider& other) {
  const auto thing = other.Object().Get<MovingObjects>();
  if (!thing || _gameController->IsGameFinished()) return;
  if (thing->IsHoney()) {
    // The sound comes before the count, because the last drop ends the game inside IncrementFill,
    // and the final scene waits for lines that have already begun.
    _gameController->PlayRightAudio();
    _progressBar->IncrementFill();
    thing->StopMoving(Object());
  } else {
    _gameController->PlayWrongAudio();
    _progressBar->DecrementFill();
    const float middle = Object().Get<Collider>()->Bounds().Centre().x;
    // The side is worked out before StopMovingStone switches the stone's collider off. With the
    // middle at 2, a nearest point at 1.6 sends the stone to the left.
    thing->StopMovingStone(other.ClosestPoint(Object().Position().XY()).x < middle);
  }
}

// ---- it fills

void ProgressBar::IncrementFill() {
  if (_currentIncrement == _totalIncrements) return;
  ++_currentIncrement;
  Show();
}
void ProgressBar::DecrementFill() {
  if (_currentIncrement == 0) return;
  --_currentIncrement;
  Show();
}
void ProgressBar::Show() {
  // The casts keep the fraction: 3 of 12 fills 0.25, where whole numbers would give 0.
  FillTo(_fillImage, static_cast<float>(_currentIncrement) / static_cast<float>(_totalIncrements), 0.25f);
  _jarProgress->ShowJarProgress(_currentIncrement);
}

void JarProgress::ShowJarProgress(int progress) {
  if (progress > s_stepTwo) _gameController->StopGame();
  _base->SetOn(progress <= s_stepOne);
  _halfFull->SetOn(progress > s_stepOne && progress <= s_stepTwo);
  _full->SetOn(progress > s_stepTwo);
}

// ---- from the scene

void JarProgress::Fields(FieldList& f) {
  f("_gameController", _gameController)("_base", _base)("_halfFull", _halfFull)("_full", _full);
}
void ProgressBar::Fields(FieldList& f) {
  f("_fillImage", _fillImage)("_jarProgress", _jarProgress)("_totalIncrements", _totalIncrements);
}

}  // namespace episode36::game3
