/*
 * Builds a row of pieces, keeps them in one drawing order and sends each to its own place. All of
 * it works on rendObjects: SpawnItems appends to it, SetObjectsLayer walks it, and PlaceItems
 * pairs it by index with childPositions. Once that list is cleared, none of these reaches the old
 * pieces.
 */
#include "minigame/draggable_pieces.h"

namespace minigame::CommonDragAndDropSystem {

static const Registered<MultipleItemsHolder> kHolder("minigame/MultipleItemsHolder");

void MultipleItemsHolder::Fields(FieldList& f) {
  f("rendObjects", rendObjects)("childPositions", childPositions)("boxCollider2D", boxCollider2D);
  f("takeFinalRotation", takeFinalRotation)("takeFinalScale", takeFinalScale)("fadeAtFinal", fadeAtFinal);
  f("itemFadeTime", itemFadeTime)("spacingWhenThreeElements", spacingWhenThreeElements);
  f("spacingWhenTwoElements", spacingWhenTwoElements);
}

void MultipleItemsHolder::OnCreated() {
  if (!boxCollider2D) boxCollider2D = Object().Get<BoxCollider>();
}

void MultipleItemsHolder::PlaceItems(Callback<> onComplete, float duration, Ease ease) {
  // The shorter list ends the loop, and a pair with an empty half is skipped without a call of
  // onComplete. Whoever counts the calls has to count the full pairs only.
  for (std::size_t i = 0; i < rendObjects.size() && i < childPositions.size(); ++i) {
    const Ref<Sprite> piece = rendObjects[i];
    const Ref<SceneObject> place = childPositions[i];
    if (!piece || !place) continue;
    const Ref<SceneObject> object = piece->Object();
    if (takeFinalRotation) TurnTo(object, place->Angle(), duration);
    if (takeFinalScale) ScaleTo(object, place->Scale().x, duration);
    MoveTo(object, place->Position(), duration).Ease(ease).Then({this, [=, this] {
                                                                   if (fadeAtFinal) FadeTo(piece, 0, itemFadeTime);
                                                                   // The marker vanishes only now, as its scale was
                                                                   // read for the piece at the start. onComplete does
                                                                   // not wait for the fade to end.
                                                                   if (place) place->SetScale(0);
                                                                   onComplete();
                                                                 }});
  }
}

void MultipleItemsHolder::SpawnItems(Ref<Sprite> piece, int count) {
  const float gap = count < 2 ? 0 : count == 2 ? spacingWhenTwoElements : spacingWhenThreeElements;
  const Vec2 size = piece->Bounds().Size();
  const float total = gap * static_cast<float>(count - 1) + size.x * static_cast<float>(count);
  // The box is measured in the holder's own units: a row 3.4 wide at scale 2 needs 1.7.
  if (boxCollider2D) boxCollider2D->SetSize(Vec2{total, size.y} / Object().Scale().x);

  itemsCount = count;
  for (int i = 0; i < count; ++i) {
    SceneObject& copy = Copy(piece->Object(), Object());
    copy.SetLocalPosition(Vec3());
    rendObjects.push_back(copy.Get<Sprite>());
  }
  const Vec3 middle = Object().Position();
  // Three pieces of width 1 with gaps of 0.2 make 3.4, so their middles lie at -1.2, 0 and 1.2
  // from the holder's. This expects rendObjects to be empty before the copies are added, since the
  // row starts at its first entry.
  float x = middle.x - total / 2 + size.x / 2;
  for (const auto& one : rendObjects) {
    if (one) one->Object().SetPosition(Vec3(x, middle.y, 0));
    x += size.x + gap;
  }
  SetObjectsLayer(1);
}

void MultipleItemsHolder::SetObjectsLayer(int order) {
  for (const auto& piece : rendObjects)
    if (piece) piece->order = order;
}

}  // namespace minigame::CommonDragAndDropSystem
