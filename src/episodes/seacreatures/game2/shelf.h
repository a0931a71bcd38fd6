// A board that comes with a few things to choose from.
#pragma once

#include <vector>

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "episodes/seacreatures/rounds.h"
#include "minigame/hint_timers.h"

namespace seacreatures::game2 {

class ItemView : public Component {
 public:
  void Init(seacreatures::GameItem gameItem);
  void ChangeClickable(bool clickable) { Object().Get<BoxCollider>()->SetOn(clickable); }
  void OnPointerDown(Pointer&) override { OnSelect(this); }
  Event<Ref<ItemView>> OnSelect;
  seacreatures::GameItem GameItem;
};

class ShelfController : public Component {
 public:
  void Fields(FieldList& f) override;
  void Init(const GameItems& gameItems);
  Task<> Show();
  Task<> Hide();

  std::vector<Ref<ItemView>> Items;

 private:
  Task<> Slide(ClipPtr sound, Vec2 to);
  Vec2 StartPosition, EndPosition;
  float Duration = 1;  // seconds
  ClipPtr ShelfInSound, ShelfOutSound;
  Ref<TapHint> _tapHint;
};

}  // namespace seacreatures::game2
