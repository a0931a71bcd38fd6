// The jar: it follows the finger, catches what falls into it, and fills.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/input.h"
#include "minigame/kit/catcher.h"
#include "minigame/kit/latest_finger.h"

namespace episode36::game3 {
using namespace minigame;

class GameController;

// Follows the finger that came last.
class JarMover : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnUpdate() override;

 private:
  Ref<Sprite> _jar;
  Ref<GameController> _gameController;
  LatestFinger finger_{OverButtons::Rests};
  Catcher catcher_;
};

// Shows how full the jar is.
class JarProgress : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { ShowJarProgress(0); }
  void ShowJarProgress(int progress);

 private:
  Ref<GameController> _gameController;
  Ref<Sprite> _base, _halfFull, _full;
};

class ProgressBar : public Component {
 public:
  void Fields(FieldList& f) override;
  void IncrementFill();
  void DecrementFill();
  int CurrentProgress() const { return _currentIncrement; }

 private:
  void Show();
  Ref<Image> _fillImage;
  Ref<JarProgress> _jarProgress;
  int _totalIncrements = 12, _currentIncrement = 0;
};

// Its collider is where things fall in.
class JarInteraction : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnTriggerEnter(Collider& other) override;

 private:
  Ref<ProgressBar> _progressBar;
  Ref<GameController> _gameController;
};

}  // namespace episode36::game3
