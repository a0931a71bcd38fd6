// The pantry is tidied up. When everything stands in its place, the jam moves aside, and there is what was lost.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"

namespace detectives::game3 {
using namespace minigame;
using CommonDragAndDropSystem::CommonDraggableElement;
using CommonDragAndDropSystem::DragAndDropBase;

class GameController;

// Stands above all things.
class DragAndDropHandler : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenPointerDown() override;
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;

 private:
  Ref<GameController> _gameController;
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr IntroVO, OutroVO, TaskVO, GameWinSFX;
};

struct GameBoyAnimation {  // seconds, world units
  void Fields(FieldList& f);
  int FinalOrder = 10;  // from the middle of its jump on
  float ScaleAnimDuration = 2, JumpDuration = 1, JumpPower = 1;
  int JumpNumbs = 1;
};

struct GameSettings {
  void Fields(FieldList& f);
  float CenterItemsMoveAnimationDuration = 1;
  Ease CenterItemsMoveAnimationEase = Ease::InBack;
  float ParticlesFinalScale = 1.23f, FinalFade = 0.5f;
  struct GameBoyAnimation GameBoyAnimation;
};

class GameBoyParticles : public Component {
 public:
  void Fields(FieldList& f) override { f("_particles", _particles); }
  void ScaleItems(float value, float duration);

 private:
  std::vector<Ref<SceneObject>> _particles;
};

// What was lost comes out of its hiding place.
class FinalAnimation : public Component {
 public:
  void Fields(FieldList& f) override;
  Task<> AnimateCenterItems();
  Task<> PlayGameBoyAnimation();

 private:
  Task<> MoveItemWithJump();

  Ref<SceneObject> _jam, _jamFinalPos, _containers, _containersFinalPos;
  Ref<Sprite> _gameBoyRend;
  Ref<SceneObject> _gameBoy, _gameBoyFinalPos;
  Ref<Sprite> _fader;  // over all but the toy
  std::shared_ptr<GameSettings> _settings;
  Ref<GameBoyParticles> _particles;
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { SetupItems(); }
  Task<> Introduction() override;

  void OnItemRegistered();  // on its way to its place
  void StartHint() { _hintManager->ChooseToShowDragHint(_items); }
  void StopHint() { _hintManager->StopHint(); }

 private:
  void SetupItems();
  Task<> HandleGameCompleted();
  void Cheer();
  bool IsTidy() const { return _completedItems == static_cast<int>(_items.size()); }

  Ref<FinalAnimation> _finalAnimation;
  Ref<DragAndDropHandler> _dragAndDropHandler;
  Ref<HintManager> _hintManager;
  std::shared_ptr<GameAudio> _audio;
  std::vector<Ref<CommonDraggableElement>> _items;
  std::vector<Ref<SceneObject>> _slots;  // one for each item, in their order
  Ref<Actor> hero;                       // whose toy it is
  int _completedItems = 0;
};

}  // namespace detectives::game3
