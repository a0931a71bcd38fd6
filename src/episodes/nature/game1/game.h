// Pexo takes photos in the forest. A card shows whom he is looking for; the child finds the animal and taps it. In the end
// all photos lie side by side.
#pragma once

#include "episodes/nature/game1/companions.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/hint_timers.h"
#include "minigame/kit/steps.h"

namespace nature::game1 {
using namespace minigame;

class NatureGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnUpdate() override;

  std::vector<Ref<NatureGame1Item>> _itemList;
  Ref<NatureGame1TaskShelf> _taskShelf;
  Ref<NatureGame1ProgressShelf> _progressShelf;
  std::vector<Ref<NatureGame1TaskItem>> _photoList;
  std::vector<Ref<Actor>> _environmentSkeletons;
  std::vector<Ref<SceneObject>> _photosPosition;  // in the end, on the page of an album
  Ref<Sprite> _album;
  Ref<SceneObject> _frame, _blackout;
  ClipPtr _intro, _outro, _moveFrame, _makePhoto, _rotationPhoto, _right, _star, _appearPhoto;
  ClipsInTurn _wrongList, _complimentsList, _roundTaskList;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  Ref<TapHint> _tapHint;

 private:
  Task<> NextIteration();
  void HandleTouch(Vec2 point);
  Task<> MakePhoto(Ref<NatureGame1Item> item, Vec2 finger);
  Task<> ShowPhoto(Ref<NatureGame1Item> item);
  Task<> FinishCurrentIteration(Ref<NatureGame1TaskItem> photo, Ref<NatureGame1Item> item);
  Task<> ActionWrong(Vec2 finger);
  Task<> HandleGameCompleted();
  void ShowFrame(Vec2 place);
  void PlayPauseAllAnimations(bool play);

  bool _isTouchEnable = false;
  double wrongVoiceAt_ = 0;   // from when on a wrong tap is spoken about again
  int _currentIteration = 0;  // from 1
};

}  // namespace nature::game1
