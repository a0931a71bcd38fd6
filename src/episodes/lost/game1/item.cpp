#include "episodes/lost/game1/item.h"

namespace lost::game1 {

static const Registered<LostGame1Item> kItem("lost.game1/LostGame1Item");

void LostGame1Item::OnStart() {
  Object().SetAngle(Object().Angle() + static_cast<float>(RandomInt(-15, 14)));
  Scale = RandomFloat(0.8f, 1.2f);
  Object().SetScale(0);
  ItemSprite()->SetAlpha(0);
  CheckedItem->order = ItemSprite()->order + 5;
  CheckedItem->SetAlpha(0);
  CheckedItem->Object().SetActive(false);
}

void LostGame1Item::AppearItem() {
  ScaleTo(Object(), Scale, 0.5f).Ease(Ease::OutBack);
  FadeTo(ItemSprite(), 1, 0.5f);
}

Tween LostGame1Item::DisappearItem() {
  CheckedItem->Object().SetActive(false);
  FadeTo(ItemSprite(), 0, 0.5f);
  return ScaleTo(Object(), 0, 0.5f);
}

void LostGame1Item::TouchOnItem() {
  IsTouched = true;
  CheckedItem->Object().SetActive(true);
  ScaleTo(Object(), Scale + 0.05f, 0.1f).Then([this] { ScaleTo(Object(), Scale, 0.1f); });
  FadeTo(CheckedItem, 1, 0.3f);
}

void LostGame1Item::ResetTouch() {
  IsTouched = false;
  FadeTo(CheckedItem, 0, 0.3f).Then([this] {
    if (!IsTouched) CheckedItem->Object().SetActive(false);
  });
}

}  // namespace lost::game1
