// What a child sees while the content of a card is being fetched: somebody runs, and a bar fills. The bar runs by
// itself to 90 %, then creeps on, and is full only when the content is really there. (Shorter waits show LoadingLayer.)
//
//   const auto screen = *LoadingScreenController::Instance;
//   screen->ShowLoadingScreen(isSlowFakeLoading);
//   const auto animated = screen->GetTaskCompletionSource();
//   screen->UpdateProgress(1);
//   co_await *animated;               // the bar is full and the runner has stopped
//
// The object for the whole run is the template "templates/LoadingScreen".
#pragma once

#include <optional>

#include "engine/scene/world.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"

namespace menu {

// The runner. A tap makes him jump, unless he is sad.
class CharacterAnimation : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("characterAnimation", _characterAnimation); }
  void StartRunning();
  void StopRunning();
  void BeSad();
  engine::Task<> PlayTapAnimation();

 private:
  engine::Ref<engine::Actor> _characterAnimation;
  bool _isEnded = false, _isTapAnimationUnavailable = false;
};

class LoadingScreenController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<LoadingScreenController>> Instance;

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnPointerDown(engine::Pointer& pointer) override;

  void ShowLoadingScreen(bool isSlowFakeLoading);  // slow: for what takes longer to fetch
  void HideLoadingScreen();
  bool IsShown() const { return _canvas->IsOn(); }
  void UpdateProgress(float progressValue) { _realProgress = progressValue; }

  // A fresh one, set when all has been shown to its end. None before the screen has ever been shown.
  std::optional<engine::Completion<bool>> GetTaskCompletionSource();

 private:
  void SetHidden();
  void OnHidden();
  void ResetBar();
  engine::Tween MoveBarTo(float value, float seconds);
  void RunFirstPart();
  engine::Task<> RunSecondPart();
  void FillUp();
  engine::Task<> End();
  void OnDownloadInterrupted();
  void OnDownloadRetry();

  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::CanvasRaycaster> _graphicRaycaster;
  engine::Ref<engine::SceneObject> _mainPanel;
  engine::Ref<engine::Image> _fader;
  engine::Ref<engine::Rectangle> _progressBarBackground, _progressBarFill;
  engine::Ref<CharacterAnimation> _characterAnimation;

  std::optional<engine::Completion<bool>> _downloadAnimationCompletionSource;
  engine::CancelSource _cancellationTokenSource;  // of the wait for the real progress
  engine::CancelSource showing_;                  // until it hides
  bool _isSlowFakeLoading = true, _fakingSecondPart = false;
  float _realProgress = 0;
};

}  // namespace menu
