// The interface's standard ways to show and hide something. Each first brings to its end what still moves the item.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/tweens.h"
#include "engine/screen/canvas.h"

namespace toolkit::PVTweener {

void ShowWithScale(engine::Ref<engine::SceneObject> item);
void HideWithScale(engine::Ref<engine::SceneObject> item);
void ShowWithSlide(engine::Ref<engine::SceneObject> item);  // from its own width further left
void HideWithSlide(engine::Ref<engine::SceneObject> item);

// Shuffles the list so many times, and each time lets neighbours change places.
using ItemList = std::vector<engine::Ref<engine::SceneObject>>;
engine::Task<> ShuffleAnimation(std::shared_ptr<ItemList> items, int count, float duration, engine::Ease ease);

}  // namespace toolkit::PVTweener
