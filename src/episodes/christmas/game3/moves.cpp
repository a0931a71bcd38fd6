/*
 * Builds the tweens that move the groups, presents and toys of an iteration, and plays the
 * friends' moves. Small methods make one tween each from the durations and eases in GameData; the
 * larger ones bundle them to run together or one after the other. The controllers keep no progress
 * of their own: the caller passes in the objects or the index and awaits the result before it
 * takes the next step.
 */
#include "episodes/christmas/game3/moves.h"

#include "minigame/kit/steps.h"

namespace christmas::game3 {
using minigame::Together;

static const Registered<ToyTransition> kToyTransition("christmas.game3/ToyTransition");

// ---- groups

void IterationController::ShuffleIteration(Ref<GameView> gameView, bool shuffleIterations) {
  // Shuffles the view's own list in place. Iterations are looked up by index, so this has to
  // happen before the first one is used.
  if (shuffleIterations) Shuffle(gameView->Iterations);
}

Task<> IterationController::StartIteration(int iterationIndex) const {
  return Together({MoveIterationContainer(iterationIndex, GameData::InOfScreenPosition, 0)});
}

Task<> IterationController::ChangeIteration(int previousIndex, int currentIndex) const {
  const float seconds = _gameData->IterationContainerMoveDuration;
  // Both groups get the same duration and ease, so the old one is gone just as the new one has
  // arrived.
  return Together({MoveIterationContainer(previousIndex, _gameData->OutOfScreenPosition, seconds),
                   MoveIterationContainer(currentIndex, GameData::InOfScreenPosition, seconds)});
}

Tween IterationController::MoveIterationContainer(int iterationIndex, Vec2 destination, float moveDuration) const {
  // at() throws for an index outside the list, so the caller has to check for the end of the game
  // first.
  const auto& iteration = _gameView->Iterations.at(static_cast<std::size_t>(iterationIndex));
  return MoveLocalTo(iteration->IterationTransformContainer, Vec3(destination, 0), moveDuration)
      .Ease(_gameData->IterationContainerMoveEase);
}

// ---- presents

Task<> BoxController::ShowBox(Ref<SceneObject> box, Ref<Sprite> boxSpriteRenderer) const {
  // The three tweens start together but have durations of their own, so the present is ready when
  // the longest is over.
  return Together(
      {ScaleBox(box, _gameData->BoxScaleAmount), MoveBox(box), FadeBox(boxSpriteRenderer, _gameData->BoxFadeAmount)});
}

Task<> BoxController::HideBox(Ref<SceneObject> box, Ref<Sprite> boxSpriteRenderer) const {
  // Shares its durations and the ease with ShowBox and differs in the amounts. The box is not
  // moved back; it scales and fades where it stands.
  return Together(
      {ScaleBox(box, _gameData->BoxFinalScaleOutAmount), FadeBox(boxSpriteRenderer, _gameData->BoxFadeOutAmount)});
}

Tween BoxController::ScaleBox(Ref<SceneObject> box, float scaleAmount) const {
  return ScaleTo(box, scaleAmount, _gameData->BoxScaleDuration).Ease(_gameData->BoxScaleEase);
}
Tween BoxController::FadeBox(Ref<Sprite> boxSpriteRenderer, float boxFadeAmount) const {
  return FadeTo(boxSpriteRenderer, boxFadeAmount, _gameData->BoxFadeDuration);
}
Tween BoxController::MoveBox(Ref<SceneObject> box) const {
  return MoveTo(box, Vec3(_gameData->BoxFinalPosition, 0), _gameData->BoxMoveDuration).Ease(_gameData->BoxMoveEase);
}

// ---- toys

Sequence ToyController::ScaleToyPhases(Ref<SceneObject> toy, Ref<Sprite> toySprite, float initialScale, Vec2 finalScale,
                                       Vec3 targetPost, float rotation, Callback<> arrived) const {
  // The order is what the child sees: the toy swells, rests, flies and fades.
  Sequence phases;
  phases.Add(InitialScale(toy, initialScale));
  // The setting is in milliseconds and the pause in seconds: 1500 gives 1.5.
  phases.Pause(static_cast<float>(_gameData->DelayBeforeFinalAnimation) / 1000);
  // Join lets the move and the turn run beside the scaling, each with its own duration.
  phases.Add(FinalScaleToy(toy, finalScale)).Join(PositionToy(toy, targetPost)).Join(RotateToy(toy, rotation));
  // The callback comes before the fade. LevelManager uses it to put the toy's picture into the
  // friend's hands, so the toy is seen there before the flying one has vanished.
  phases.Call(std::move(arrived)).Add(FadeToy(toySprite));
  return phases;
}

Tween ToyController::InitialScale(Ref<SceneObject> toy, float targetScale) const {
  // One number for both axes, so the toy keeps its shape while it swells. FinalScaleToy takes a
  // Vec2 and can scale each axis differently.
  return ScaleTo(toy, targetScale, _gameData->ToyInitialScaleDuration).Ease(_gameData->ToyInitialScaleEase);
}
Tween ToyController::FinalScaleToy(Ref<SceneObject> toy, Vec2 scale) const {
  return ScaleTo(toy, scale, _gameData->ToyFinalScaleDuration).Ease(_gameData->ToyScaleEase);
}
Tween ToyController::PositionToy(Ref<SceneObject> toy, Vec3 position) const {
  return MoveTo(toy, position, _gameData->ToyMoveDuration).Ease(_gameData->ToyMoveEase);
}
Tween ToyController::RotateToy(Ref<SceneObject> toy, float rotation) const {
  return TurnLocalTo(toy, rotation, _gameData->ToyRotationDuration);
}
Tween ToyController::FadeToy(Ref<Sprite> toySpriteRenderer) const {
  return FadeTo(toySpriteRenderer, 0, _gameData->ToyFadeDuration);
}

// ---- friends

void CharacterAnimationController::PlayIdleAnimation(Ref<Actor> component, const CharacterAnimation& animation) {
  // Track 0 is used for all of the friend's moves, so a new one takes the place of the one before.
  component->Play(0, animation.AnimationName, animation.Loop);
}

Task<> CharacterAnimationController::PlayFunAnimation(Ref<Actor> component, CharacterAnimation fun) {
  PlayIdleAnimation(component, fun);
  // Waits for the length of one pass and not for the end of the move, since a looping one would
  // never end. The move itself is not stopped afterwards.
  co_await Seconds(Figure::Seconds(fun.AnimationName));
}

Task<> CharacterAnimationController::PlayFinalIdle(Ref<Actor> component, CharacterAnimation idleFinal) {
  // Starts the move even if the returned task is not awaited, which LevelManager relies on: the
  // friend changes while the box is still going.
  return PlayFunAnimation(component, std::move(idleFinal));
}

void ToyTransition::Fields(FieldList& f) {
  f("_transitionSprite", _transitionSprite)("_fadeAmount", _fadeAmount);
  f("_showDuration", _showDuration)("_hideDuration", _hideDuration);
}

}  // namespace christmas::game3
