/*
 * Follows an element's drawing order and gives each listed sprite that order plus its own
 * difference.
 */
#include "workshop/child_items_layer_manager.h"

namespace workshop {

static const Registered<ChildItemsLayerManager> kLayers("workshop/ChildItemsLayerManager");

void ChildItemsLayerManager::OnStart() {
  // Children without a sprite are skipped and take up no place, so the differences count sprites,
  // not children.
  if (childRenderers.empty())
    for (const auto& child : Object().Children())
      if (const auto sprite = child->Get<Sprite>()) childRenderers.push_back(sprite);
  item_ = Object().Get<CommonDraggableElement>();
  if (item_) item_->ItemLayerChanged.Add(this, &ChildItemsLayerManager::SetLayer);
}

void ChildItemsLayerManager::OnDestroyed() {
  if (item_) item_->ItemLayerChanged.Remove(this, &ChildItemsLayerManager::SetLayer);
}

void ChildItemsLayerManager::SetLayer(int order) {
  // Stops at the shorter list. With order 10 and differences 1 and -1 the sprites get 11 and 9.
  for (std::size_t i = 0; i < childRenderers.size() && i < itemLayerDifference.size(); ++i)
    if (childRenderers[i]) childRenderers[i]->order = order + itemLayerDifference[i];
}

}  // namespace workshop
