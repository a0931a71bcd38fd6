// Two pictures of an addition. The child brings as many things to each side as there are places, and then the sum appears.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/takes_touch.h"

namespace scout_beaver::game3 {
using namespace minigame;

class ScoutBeaver3GameController : public CommonGameClass {
 public:
  void StartGame() override {}
  Task<> Introduction() override;
  void HandleGameCompleted();
};

// One picture. Stands above the "items", from which things are taken without end, and the "slots", named like them.
class AdditionPicture : public Component, public TakesTouch {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override { Introduction(); }

  bool TakesTouchNow() const override { return isOpen_; }
  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

  std::vector<Ref<SceneObject>> items, slots;
  Ref<SceneObject> finalSlot;  // the sum, in its first child
  std::vector<Ref<Sprite>> signs;
  Ref<Sprite> frame, darkImage;
  Ref<Animator> finalAnimator;  // plays "animation" in the end
  ClipPtr intro, round_intro, round_task, round_compliment, round_outro;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  Ref<SceneObject> nextGame;  // the next picture. None: the game is over
  Ref<ScoutBeaver3GameController> _gameController;
  IdleHint hint;

 private:
  struct Group {
    Ref<SceneObject> slot;
    int free = 0;  // places
  };
  Task<> Introduction();
  Task<> StartAnimation();
  Task<> ActionOnInstall(Ref<SceneObject> thing);
  Task<> ActionOnAllObjectsInstalled();
  bool TryInstall(float reach);  // in widths of a group's picture
  void MoveToFinger(const Pointer& finger);
  Group* GroupOf(const std::string& name);
  void ChooseToShowHint();

  std::vector<Group> groups_;
  Ref<SceneObject> activeObject_;
  int finger_ = -1;
  bool isOpen_ = false;
};

}  // namespace scout_beaver::game3
