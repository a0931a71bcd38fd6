// The event system of the games: only the finger with the focus presses and drags, and whoever loses the focus lets go
// at once. No piece is ever in two hands, and none hangs in the air.
//
//   {"name": "events", "minigame/RecentTouchWithExceptions": {}, "minigame/RecentTouchOnlyInputModule": {}}
#pragma once

#include "minigame/input/recent_touch_only_input.h"

namespace minigame {

class RecentTouchOnlyInputModule : public EventSystem {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void Process() override;

  // It sleeps until the first finger, key or movement of the mouse. Then `firstSelected` is selected, unless something
  // is already; switched off, it leaves nothing selected.
  bool ShouldActivateModule() const;
  void ActivateModule();
  void DeactivateModule();

  bool ProcessTouchEvents();  // true: there were fingers, the mouse does not count
  void HandleTouchCancel(Touch cancelledTouch);

  // To what is selected, from a keyboard. True: something there takes it.
  bool SendUpdateEventToSelectedObject();
  bool SendMoveEventToSelectedObject();
  bool SendSubmitEventToSelectedObject();
  Vec2 GetRawMoveVector() const;
  Ref<SceneObject> GetCurrentFocusedSceneObject() const;  // under the mouse

  float inputActionsPerSecond = 10;  // while a key is held
  float repeatDelay = 0.5f;          // seconds before the first repetition
  bool forceModuleActive = false;    // never sleeps

 private:
  bool SendToSelected(Hook hook, Vec2 direction = {});
  Ref<RecentTouchOnlyInput> input_;
  bool isActive_ = false;
  Vec2 lastMousePosition_;
  double prevActionTime_ = 0;
  Vec2 lastMoveVector_;
  int consecutiveMoveCount_ = 0;
};

}  // namespace minigame
