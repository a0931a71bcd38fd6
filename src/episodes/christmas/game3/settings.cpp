#include "episodes/christmas/game3/settings.h"

#include "episodes/christmas/game3/zipper.h"

namespace christmas::game3 {

static const Registered<Iteration> kIteration("christmas.game3/Iteration");
static const Registered<GameView> kGameView("christmas.game3/GameView");

void GameData::Fields(FieldList& f) {
  f("_iterationContainerMoveDuration", IterationContainerMoveDuration);
  f("_iterationContainerMoveEase", IterationContainerMoveEase)("outOfScreenPosition", OutOfScreenPosition);
  f("_boxFadeDuration", BoxFadeDuration)("_boxFadeAmount", BoxFadeAmount)("_boxFadeOutAmount", BoxFadeOutAmount);
  f("_boxScaleDuration", BoxScaleDuration)("_boxScaleAmount", BoxScaleAmount);
  f("_boxScaleOutAmount", BoxFinalScaleOutAmount)("_boxFinalPosition", BoxFinalPosition);
  f("_boxMoveDuration", BoxMoveDuration)("_boxMoveEase", BoxMoveEase)("_boxScaleEase", BoxScaleEase);
  f("_bezierPathFadeDuration", BezierPathFadeDuration)("_autoCompletionTracingAmount", AutoCompletionTracingAmount);
  f("_toyInitialScaleDuration", ToyInitialScaleDuration)("_toyFinalScaleDuration", ToyFinalScaleDuration);
  f("_toyMoveDuration", ToyMoveDuration)("_toyRotationDuration", ToyRotationDuration);
  f("_delayBeforeFinalAnimation", DelayBeforeFinalAnimation)("_toyFadeDuration", ToyFadeDuration);
  f("_toyScaleEase", ToyScaleEase)("_toyMoveEase", ToyMoveEase)("_toyInitialScaleEase", ToyInitialScaleEase);
}

void SoundData::Fields(FieldList& f) {
  f("IntroVoice", IntroVoice)("TaskVoice", TaskVoice)("_winSound", WinSound)("_screenChange", ScreenChange);
  f("_zipperSound", ZipperSound)("_boxAppear", BoxAppearSound);
}

void Iteration::Fields(FieldList& f) {
  f("_iterationTransformContainer", IterationTransformContainer);
  f("_characterSkeletonAnimation", CharacterSkeletonAnimation);
  f("_idleAnimation", IdleAnimation)("_idleFinalAnimation", IdleFinalAnimation)("_funAnimation", FunAnimation);
  f("_actualToy", ToyTransform)("_toySprite", ToySprite)("_toyInitialScale", ToyInitialScale);
  f("_finalToyTransform", _finalToyTransform)("_boxTransform", BoxTransform)("_boxSpriteRenderer", BoxSprite);
  f("_bezierTracing", BezierTracings)("_tracingZigZag", TracingZigZag);
  f("_characterSound", CharacterSound)("_roundCompleteVoice", RoundCompleteVoice);
}

}  // namespace christmas::game3
