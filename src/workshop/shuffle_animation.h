// Lets things change places at random. Instead of this the app uses Shuffle of engine/scene/world.h and tweens.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/tweens.h"
#include "engine/scene/world.h"

namespace toolkit {

namespace Collections {
using engine::Shuffle;
}

namespace PVTweener {
// Shuffles the list so many times, and each time lets neighbours change places.
using ItemList = std::vector<engine::Ref<engine::SceneObject>>;
engine::Task<> ShuffleAnimation(std::shared_ptr<ItemList> items, int count, float duration, engine::Ease ease);
}  // namespace PVTweener

}  // namespace toolkit
