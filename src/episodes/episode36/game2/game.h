// Pexo and Ravina want to visit the bees. Each of them thinks of what to put on, and the shelf has it.
#pragma once

#include "episodes/episode36/game2/animation_activator.h"
#include "minigame/common_game_class.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"
#include "minigame/kit/thought_bubble.h"
#include "minigame/shelf_controller.h"

namespace episode36::game2 {
using namespace minigame;
using CommonDragAndDropSystem::CommonDraggableElement;
using CommonDragAndDropSystem::CommonShelfController;
using CommonDragAndDropSystem::DragAndDropBase;

// On each thing that somebody wants.
class DraggablesData : public Component {
 public:
  void Fields(FieldList& f) override;
  int Id = 0;  // of the bubble that shows it
  PictureRef Sprite;
  std::string AnimationToToPlay;  // how it is put on
};

class BubbleController : public ThoughtBubble {
 public:
  void Fields(FieldList& f) override;
  void ShowBubble(const std::vector<Ref<DraggablesData>>& datas);
  Task<> HideBubble() { return Hide(); }

 private:
  int _checkingID = 0;
  float _spritesFinalScaleSize = 2;  // world units, the longer side of what it shows
};

// On the area where a character takes things.
class CharacterDataHolder : public Component {
 public:
  void Fields(FieldList& f) override;
  Ref<AnimationActivator> AnimationActivator;
  Ref<BubbleController> BubbleController;
};

class CharacterTap : public Component {
 public:
  void Fields(FieldList& f) override { f("_animationActivator", _animationActivator); }
  void OnPointerDown(Pointer&) override;
  void DisableClick() { _disableClick = true; }

 private:
  Task<> EnableClick();
  Ref<AnimationActivator> _animationActivator;
  bool _isClicked = false, _disableClick = false;
};

// Stands above all things.
class DragAndDrop : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenPointerDown() override;
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenWrong(bool) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;

 private:
  Ref<GameController> _gameController;
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr IntroVO, OutroVO;
  ClipPtr PexoTapSound, PexoRightSound, PexoWrongSound, PexoAttentionSound;
  ClipPtr RavinaTapSound, RavinaRightSound, RavinaWrongSound, RavinaAttentionSound;
};

struct Iteration {
  void Fields(FieldList& f) { f("DraggableElements", DraggableElements)("DraggablesData", DraggablesData); }
  std::vector<Ref<CommonDraggableElement>> DraggableElements;  // what the shelf has
  std::vector<Ref<DraggablesData>> DraggablesData;             // what is wanted, one thing by each character
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  void StartHint() { _hintManager->ChooseToShowDragHint(ShowObjectsForHint()); }
  void StopHint();
  Task<> CheckForCompletion(Ref<CommonDraggableElement> item);  // one thing more is put on
  const std::vector<Ref<SceneObject>>& Slots() const { return _slots; }

  void PlayTapSound(CharacterType type) { PlaySound(type, _gameAudio->PexoTapSound, _gameAudio->RavinaTapSound); }
  void PlayRightSound(CharacterType type) { PlaySound(type, _gameAudio->PexoRightSound, _gameAudio->RavinaRightSound); }
  void PlayWrongSound(CharacterType type) { PlaySound(type, _gameAudio->PexoWrongSound, _gameAudio->RavinaWrongSound); }
  void PlayAttentionSound(CharacterType type) {
    PlaySound(type, _gameAudio->PexoAttentionSound, _gameAudio->RavinaAttentionSound);
  }

 private:
  Iteration& Current() { return _iterations.at(static_cast<std::size_t>(_currentIteration)); }
  void IterationStart();
  std::vector<Ref<SceneObject>> ShowObjectsForHint();
  Task<> ScaleRemainingItems();
  Task<> HandleGameCompleted();
  static void PlaySound(CharacterType type, ClipPtr pexo, ClipPtr ravina);

  Ref<DragAndDrop> _dragAndDrop;
  Ref<HintManager> _hintManager;
  std::shared_ptr<GameAudio> _gameAudio;
  Ref<CommonShelfController> _commonShelfController;
  std::vector<Ref<BubbleController>> _bubbleControllers;
  std::vector<Iteration> _iterations;
  std::vector<Ref<SceneObject>> _slots;
  bool _shuffleIteration = false, _shuffleInShelf = false;
  std::vector<Ref<AnimationActivator>> _charactersAnimations;
  std::vector<Ref<CharacterTap>> _characterTaps;
  std::vector<Ref<SceneObject>> bees;         // they come when both are dressed
  float _remainingDraggablesDuration = 0.2f;  // seconds, for each thing that nobody wanted

  int _currentIteration = 0;
  int _innerIterationCounter = 0;  // how many have what they want
};

}  // namespace episode36::game2
