// Draggable elements of more than one picture.
#pragma once

#include <vector>

#include "minigame/draggable_element.h"

namespace minigame::CommonDragAndDropSystem {

// Several pieces that are dragged as one and then fly each to its own place.
class MultipleItemsHolder : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;

  std::vector<Ref<Sprite>> rendObjects;
  std::vector<Ref<SceneObject>> childPositions;            // the place of each piece; they mark it until it is filled
  int itemsCount = 0;                                      // how many SpawnItems made
  Ref<BoxCollider> boxCollider2D;                          // none: its own
  bool takeFinalRotation = false, takeFinalScale = false;  // as their places have them
  bool fadeAtFinal = false;                                // each piece, when it has arrived
  float itemFadeTime = 0;
  float spacingWhenThreeElements = 0.2f, spacingWhenTwoElements = 0.5f;

  void PlaceItems(Callback<> onComplete, float duration, Ease ease);  // `onComplete` comes for each piece
  void SpawnItems(Ref<Sprite> piece, int count);                      // copies in a row, around its own middle
  void SetObjectsLayer(int order);
  void HideChildItems() { rendObjects.clear(); }  // they stay as they are, and nothing moves them any more
};

}  // namespace minigame::CommonDragAndDropSystem
