// Instead of this the games use elements of one picture.
#pragma once

#include <vector>

#include "minigame/draggable_element.h"

namespace workshop {
using namespace engine;
using minigame::CommonDragAndDropSystem::CommonDraggableElement;

// Keeps pictures below an element at their distance from its drawing order.
class ChildItemsLayerManager : public Component {
 public:
  void Fields(FieldList& f) override {
    f("childRenderers", childRenderers)("itemLayerDifference", itemLayerDifference);
  }
  void OnStart() override;
  void OnDestroyed() override;

  std::vector<Ref<Sprite>> childRenderers;  // none: those of its object's children, in order
  std::vector<int> itemLayerDifference;     // one for each

 private:
  void SetLayer(int order);
  Ref<CommonDraggableElement> item_;
};

}  // namespace workshop
