// A thing for the Halloween room: where it belongs, and what it does once it is there.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/draggable_element.h"

namespace halloween::game1 {
using namespace engine;
using namespace minigame;
using minigame::CommonDragAndDropSystem::CommonDraggableElement;

class GameItem {
 public:
  enum class AnimationType { None, Levitating, Shaking, Bouncing, MultiplePlacement };
  void Fields(FieldList& f);

  void SetupSlot() { _item->slotObjects.push_back(_slot); }
  void HighliteSlot();  // its place pulses while it is held
  void StopHighlite();
  void DisableHighlite();  // it has come to its place
  void EnableShadow();
  void OnItemFinalPositionReached(Ref<SceneObject> item);

  Ref<CommonDraggableElement> _item;
  Ref<SceneObject> _slot;
  Ref<Sprite> _highlite;  // the shape of the thing, at its place
  Ref<Actor> _rig;        // takes the place of the thing, if there is one
  Ref<Sprite> _shadow;
  AnimationType _idleAnimation = AnimationType::None;
  Ref<Sprite> _enablingSprite, _disablingSprite;  // seen from now on, and no longer

 private:
  void PlayLevitatingAnimation();
  void PlayShakingAnimation();
  void PlayBouncingAnimation();
  void PlaceAllPieces();
  bool _isHighliteActive = true;
};

}  // namespace halloween::game1

template <>
struct engine::EnumNames<halloween::game1::GameItem::AnimationType> {
  static constexpr const char* kNames[] = {"None", "Levitating", "Shaking", "Bouncing", "MultiplePlacement"};
};
