// One of a list, each as likely as the others; none when there is none:
//
//   PlaySoundEffect(AnyOf(kicks));
#pragma once

#include <vector>

#include "engine/scene/world.h"

namespace minigame {

template <class T>
T AnyOf(const std::vector<T>& list) {
  if (list.empty()) return {};
  return list[static_cast<std::size_t>(engine::RandomInt(0, static_cast<int>(list.size()) - 1))];
}

}  // namespace minigame
