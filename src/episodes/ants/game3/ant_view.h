// An ant in the queue. It thinks of the thing that it wants, and takes that from the child's hand.
#pragma once

#include <string>

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "episodes/ants/game3/settings.h"
#include "minigame/dragsystem/draggable_item.h"

namespace ants::game3 {

class BubbleView : public Component {
 public:
  void Fields(FieldList& f) override { f("_gameSounds", _gameSounds)("_spriteRenderer", _spriteRenderer); }
  void Init(PictureRef icon);  // closed
  Task<> ShowAsync();
  Task<> HideAsync();

 private:
  std::shared_ptr<GameSounds> _gameSounds;
  Ref<Sprite> _spriteRenderer;
};

class AntView : public DragSystem::BaseSlot {
 public:
  void Fields(FieldList& f) override;
  void OnPointerDown(Pointer&) override { PlayTapAnimation(); }

  void Init(ItemDataRef itemData, Ref<SceneObject> pivot);
  Task<> MoveTo(Vec3 target, bool activate);  // activated it takes things from there on
  Task<> ComeBack(float x);                   // quickly, with what it has got
  void ShowBubble() { _bubbleView->ShowAsync(); }
  void SetItem(Ref<DragSystem::DraggableItem> item) override;

  ItemDataRef ItemData;      // what it wants
  bool IsCompleted = false;  // it has that
  Ref<SceneObject> Pivot;    // its place in the queue

 private:
  void PlayTapAnimation();
  void PlayItemReceiveAnimation(const std::string& itemName);
  void PlayIdleAnimation() { _antAnimation->Play(0, _idleAnimationName, kLoop); }

  std::shared_ptr<QueueSettings> _queueSettings;
  std::shared_ptr<GameSounds> _gameSounds;
  std::string _stepAnimationName, _tapAnimationName, _idleAnimationName, _itemReceiveAnimationName;
  std::vector<std::string> scarves;  // each ant wears one
  Ref<Actor> _antAnimation;
  Ref<BubbleView> _bubbleView;
  int walks_ = 0;
};

}  // namespace ants::game3
