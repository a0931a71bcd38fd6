// How the things of an iteration move: the groups, the present, the toy and the friend.
#pragma once

#include <memory>

#include "episodes/christmas/game3/settings.h"

namespace christmas::game3 {

class IterationController {
 public:
  IterationController(std::shared_ptr<GameData> gameData, Ref<GameView> gameView)
      : _gameData(std::move(gameData)), _gameView(gameView) {}

  static void ShuffleIteration(Ref<GameView> gameView, bool shuffleIterations);
  static int IncrementIndex(int value) { return value + 1; }
  Task<> StartIteration(int iterationIndex) const;  // is there at once
  Task<> ChangeIteration(int previousIndex, int currentIndex) const;
  Tween MoveIterationContainer(int iterationIndex, Vec2 destination, float moveDuration) const;

 private:
  std::shared_ptr<GameData> _gameData;
  Ref<GameView> _gameView;
};

class BoxController {
 public:
  explicit BoxController(std::shared_ptr<GameData> gameData) : _gameData(std::move(gameData)) {}

  Task<> ShowBox(Ref<SceneObject> box, Ref<Sprite> boxSpriteRenderer) const;
  Task<> HideBox(Ref<SceneObject> box, Ref<Sprite> boxSpriteRenderer) const;
  Tween ScaleBox(Ref<SceneObject> box, float scaleAmount) const;
  Tween FadeBox(Ref<Sprite> boxSpriteRenderer, float boxFadeAmount) const;
  Tween MoveBox(Ref<SceneObject> box) const;

 private:
  std::shared_ptr<GameData> _gameData;
};

class ToyController {
 public:
  explicit ToyController(std::shared_ptr<GameData> gameData) : _gameData(std::move(gameData)) {}

  // It swells, can be looked at, and flies to where it belongs. Then `arrived` is called, and it fades.
  Sequence ScaleToyPhases(Ref<SceneObject> toy, Ref<Sprite> toySprite, float initialScale, Vec2 finalScale,
                          Vec3 targetPost, float rotation, Callback<> arrived) const;
  Tween InitialScale(Ref<SceneObject> toy, float targetScale) const;
  Tween FinalScaleToy(Ref<SceneObject> toy, Vec2 scale) const;
  Tween PositionToy(Ref<SceneObject> toy, Vec3 position) const;
  Tween RotateToy(Ref<SceneObject> toy, float rotation) const;
  Tween FadeToy(Ref<Sprite> toySpriteRenderer) const;

 private:
  std::shared_ptr<GameData> _gameData;
};

class CharacterAnimationController {
 public:
  static void PlayIdleAnimation(Ref<Actor> component, const CharacterAnimation& animation);
  // These two end after one pass, also of a move that goes on.
  static Task<> PlayFunAnimation(Ref<Actor> component, CharacterAnimation fun);
  static Task<> PlayFinalIdle(Ref<Actor> component, CharacterAnimation idleFinal);
};

// Dims all that is not to be looked at now.
class ToyTransition : public Component {
 public:
  void Fields(FieldList& f) override;
  Tween BlockGameView() { return FadeTo(_transitionSprite, _fadeAmount, _showDuration); }
  Tween UnblockGameView() { return FadeTo(_transitionSprite, 0, _hideDuration); }

  Ref<Sprite> _transitionSprite;
  float _fadeAmount = 0.4f;
  float _showDuration = 0.5f, _hideDuration = 0.5f;
};

}  // namespace christmas::game3
