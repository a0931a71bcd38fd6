// A lost thing in the bushes. It lies a little askew, and no two are quite the same size.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/world.h"

namespace lost::game1 {
using namespace engine;

class LostGame1Item : public Component {
 public:
  void Fields(FieldList& f) override { f("Id", Id).Child("CheckedItem", CheckedItem); }
  void OnStart() override;

  void AppearItem();
  Tween DisappearItem();
  void TouchOnItem();  // chosen
  void ResetTouch();

  int Id = 0;               // twins have the same
  Ref<Sprite> CheckedItem;  // seen while it is chosen
  bool IsTouched = false;

 private:
  Ref<Sprite> ItemSprite() const { return Object().Get<Sprite>(); }
  float Scale = 1;
};

}  // namespace lost::game1
