// The shelf, on which one thing is right.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/tasks.h"
#include "episodes/episode37/game1/settings.h"

namespace episode37::game1 {

// A place on the shelf.
class ShelfTapableItem : public Component {
 public:
  void Fields(FieldList& f) override;
  void Show(PictureRef sprite, bool correct, bool withAnimation);
  void Hide();  // fades away
  void PlayWrongAnimation();
  void ScaleWithAnimation(float start, float end);
  void SetClickable(bool clickable) { Object().Get<BoxCollider>()->SetOn(clickable); }
  bool IsCorrect() const { return _correct; }

  float AnimationDuration = 0.4f;

 private:
  Ref<Sprite> _itemSpriteRenderer, _shadow;
  bool _correct = false;
};

class ShelfController : public Component {
 public:
  void Fields(FieldList& f) override { f("_shelfTapableItems", _shelfTapableItems); }
  void ShowItems(Iteration iteration, bool withAnimation);
  Task<> HideItems(Ref<ShelfTapableItem> selected);  // all the others shrink, a moment after it
  Ref<ShelfTapableItem> CorrectItem() const;

 private:
  std::vector<Ref<ShelfTapableItem>> _shelfTapableItems;
};

}  // namespace episode37::game1
