// In the hippo's mouth: first the microbes that look out between his teeth are tapped away, then all teeth are brushed.
// A puzzle follows.
#pragma once

#include "episodes/babytooth/game2/tooth.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/idle_hint.h"

namespace babytooth::game2 {
using namespace minigame;

class BabyToothGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  void OnPointerDown(Pointer& finger) override;
  void OnLateUpdate() override;

 private:
  Task<> ChaseBacteria();
  Task<> ShowBakterium(Ref<SceneObject> bacterium);
  Task<> BrushTeeth();
  void HandleLatestTouch(Vec2 place);
  void StopBrushAnimation();
  Task<> AllToothesAreCleared();

  std::vector<Ref<BabyToothState>> teeth;
  std::vector<Ref<SceneObject>> bacteria;  // those that are still there
  Ref<Actor> brush;
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;
  Ref<SceneObject> game_2;                        // goes on when the teeth are clean
  Ref<SceneObject> first, second, third, fourth;  // the way of the hand that shows how to brush
  ClipPtr intro, round_bacterium_task, round_1_intro, round_1_task, round_2_intro, brushSound;
  std::vector<ClipPtr> bacteriumSounds;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

  IdleHint hint{8, 3};
  Ref<SceneObject> shown_;    // the microbe that can be tapped now
  bool isHintShown_ = false;  // it waits for the child
  bool isBrushing_ = false;
  int brushSoundId_ = -1;
};

}  // namespace babytooth::game2
