// What the photo hunt is made of: the animals, the cards and photos that show them, and the two shelves.
#pragma once

#include <vector>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/tweens.h"
#include "engine/screen/figure_actor.h"

namespace nature::game1 {
using namespace engine;

// An animal that can be photographed. Its object lies in its middle, where the viewfinder goes.
class NatureGame1Item : public Component {
 public:
  void Fields(FieldList& f) override { f("_skeleton", _skeleton)("_id", _id)("_sound", _sound); }
  void OnStart() override { _skeleton->Play(1, "idle", kLoop); }

  void PlayAnimation() { _skeleton->timeScale = 1; }
  void PauseAnimation() { _skeleton->timeScale = 0; }
  float StartFinalAction();  // answers how long it lasts

  Ref<Actor> _skeleton;
  int _id = 0;
  ClipPtr _sound;
  bool IsActive = true;  // until it was photographed
};

// A task card, or a photo.
class NatureGame1TaskItem : public Component {
 public:
  void Fields(FieldList& f) override { f("_id", _id); }
  Tween Fade(float alpha, float seconds);  // all that it shows
  void Hide();
  int _id = 0;
};

// The card of the round. It slides in at the left edge of the screen.
class NatureGame1TaskShelf : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;

  int GetActualTaskItemID(int iterationNumber) const { return Card(iterationNumber)->_id; }
  void ShowShelf();
  void HideShelf();
  void ShowTask(int iterationNumber);
  void HideTask(int iterationNumber);

  std::vector<Ref<NatureGame1TaskItem>> _taskItemsList;  // in the order of the rounds
  ClipPtr _itemTaskAppear;
  Ref<SceneObject> _hidePosition;

 private:
  Ref<NatureGame1TaskItem> Card(int iteration) const {
    return _taskItemsList.at(static_cast<std::size_t>(iteration - 1));
  }
};

// A mark for every photo.
class NatureGame1ProgressShelf : public Component {
 public:
  void Fields(FieldList& f) override { f("_progressMark", _progressMark); }
  void OnStart() override;
  void AppearMark(int currentIteration);
  void HideShelf() { Object().SetActive(false); }
  std::vector<Ref<SceneObject>> _progressMark;
};

}  // namespace nature::game1
