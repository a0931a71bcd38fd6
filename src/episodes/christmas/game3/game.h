// Three friends get their Christmas presents, one after the other. Each present is closed by a zipper in two halves; the
// child pulls both open, the toy flies out and into the friend's hands, and the next friend comes.
#pragma once

#include <optional>

#include "episodes/christmas/game3/moves.h"
#include "episodes/christmas/game3/zipper.h"
#include "minigame/common_game_class.h"

namespace christmas::game3 {

class LevelManager : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { InitializeStates(); }
  Task<> Introduction() override;

  // For the zipper.
  void ActivateHint();
  void PlayZipperSound();
  void StopZipperSound() { _audioSource->Stop(); }

  Ref<GameView> _gameView;
  std::shared_ptr<GameData> _gameData;
  std::shared_ptr<SoundData> _soundData;
  bool _shuffleIterations = false;
  Ref<HintManager> _hintManager;
  Ref<ToyTransition> _toyTransition;
  Ref<AudioSource> _audioSource;  // of the zipper

 private:
  Task<> InitializeStates();
  void InitializeScripts();
  void ShuffleIterations();
  void ShuffleTracing();
  void CustomChangeLayer();

  Task<> StartIteration();
  void EnableTracing();
  void EnableNextTracing();
  void StartTracing();

  void HideCurrentIterationBox();
  Task<> HideCurrentIterationBoxAsync();
  Task<> HideZigZag();
  Task<> ChangeIteration();
  void IncrementIndex();
  void ChangeCurrentIterationCharacterAnimationToFinal();

  // What goes wrong in a step is told, and the game goes on. Answers whether all went well.
  static Task<bool> GoOnAfter(std::function<Task<>()> step);

  const Iteration& Current() const {
    return *_gameView->Iterations.at(static_cast<std::size_t>(_currentIterationIndex));
  }
  Ref<BezierTracing> CurrentTracing() const {
    return Current().BezierTracings.at(static_cast<std::size_t>(_internalTracingIndex));
  }
  int _maxIterations() const { return static_cast<int>(_gameView->Iterations.size()); }

  std::optional<IterationController> _iterationController;
  std::optional<BoxController> _boxController;
  std::optional<ToyController> _toyController;
  int _currentIterationIndex = 0, _previousIndex = 0;
  int _internalTracingIndex = 0;  // which half of the zipper is pulled
  bool _isIntroPlayed = false;
};

}  // namespace christmas::game3
