// The interface's standard ways to show and hide something. Each first brings to its end what still moves the item.
#pragma once

#include "engine/scene/tweens.h"
#include "engine/screen/canvas.h"

namespace toolkit::PVTweener {

void ShowWithScale(engine::Ref<engine::SceneObject> item);
void HideWithScale(engine::Ref<engine::SceneObject> item);
void ShowWithSlide(engine::Ref<engine::SceneObject> item);  // from its own width further left
void HideWithSlide(engine::Ref<engine::SceneObject> item);

}  // namespace toolkit::PVTweener
