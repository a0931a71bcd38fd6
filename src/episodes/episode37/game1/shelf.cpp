/*
 * Fills the places of a shelf for one round and clears them afterwards. ShowItems deals out the
 * shuffled pictures and tells each place it fills whether its picture is the wanted one; the place
 * then stands the picture on its shadow and takes clicks. HideItems stops the clicks at once, but
 * shrinks the places later and leaves the selected one as it is.
 */
#include "episodes/episode37/game1/shelf.h"

#include "minigame/kit/first_of.h"
#include "minigame/wobble.h"

namespace episode37::game1 {

static const Registered<ShelfTapableItem> kShelfTapableItem("episode37.game1/ShelfTapableItem");
static const Registered<ShelfController> kShelfController("episode37.game1/ShelfController");

// ---- a place

void ShelfTapableItem::Show(PictureRef sprite, bool correct, bool withAnimation) {
  // The picture comes first, since the size read below depends on it. With a size of 2, a scale of
  // 0.5 and the shadow at -1, the height is 1 and the middle of the thing lies at -0.5.
  _itemSpriteRenderer->SetPicture(sprite);
  SceneObject& thing = _itemSpriteRenderer->Object();  // stands on the board, whatever its height
  const float height = _itemSpriteRenderer->Size().y * thing.Scale().y;
  thing.SetLocalPosition(Vec2{0, _shadow->Object().LocalPosition().y + height / 2});
  _itemSpriteRenderer->SetAlpha(1);
  _shadow->SetAlpha(1);
  _correct = correct;
  if (withAnimation) ScaleWithAnimation(0, 1);
  SetClickable(true);
}

void ShelfTapableItem::Hide() {
  FadeTo(_itemSpriteRenderer, 0, AnimationDuration);
  FadeTo(_shadow, 0, AnimationDuration);
}

void ShelfTapableItem::PlayWrongAnimation() {
  // The wobble moves the child, while ScaleWithAnimation works on the place itself, so the two do
  // not disturb each other.
  const auto thing = Object().Child(0);
  KillTweens(thing);
  minigame::WobbleUntilTaken(thing, {.about = 0}, {});
}

void ShelfTapableItem::ScaleWithAnimation(float start, float end) {
  KillTweens(Object());
  Object().SetScale(start);
  ScaleTo(Object(), end, AnimationDuration);
}

// ---- all of them

void ShelfController::ShowItems(Iteration iteration, bool withAnimation) {
  // The iteration was passed by value, so the caller's order stays as it was.
  Shuffle(iteration.Sprites);
  for (std::size_t i = 0; i < iteration.Sprites.size(); ++i) {
    const PictureRef& sprite = iteration.Sprites[i];
    // More pictures than places make at() throw; with fewer, the remaining places are not touched.
    _shelfTapableItems.at(i)->Show(sprite, sprite == iteration.CorrectSprite, withAnimation);
  }
}

Task<> ShelfController::HideItems(Ref<ShelfTapableItem> selected) {
  // The loop after the wait goes over this copy, even if the member has changed meanwhile.
  const auto items = _shelfTapableItems;
  for (const auto& item : items) item->SetClickable(false);
  co_await Seconds(selected->AnimationDuration);
  for (const auto& item : items)
    if (item != selected) item->ScaleWithAnimation(1, 0);
}

Ref<ShelfTapableItem> ShelfController::CorrectItem() const {
  return minigame::FirstOf(_shelfTapableItems, "item that is right",
                           [](const auto& item) { return item->IsCorrect(); });
}

void ShelfTapableItem::Fields(FieldList& f) {
  f("_itemSpriteRenderer", _itemSpriteRenderer)("_shadow", _shadow)("AnimationDuration", AnimationDuration);
}

}  // namespace episode37::game1
