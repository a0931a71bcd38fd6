// What must be in a list. A scene in which it is missing hears what it lacks:
//
//   Named(masks, piece->name)->SetActive(false);                           // objects, or components by their object
//   FirstOf(items, "hot thing", [](const Item& one) { return one->isHot; })
#pragma once

#include <algorithm>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/scene/scene.h"

namespace minigame {

template <class T, class Fits>
const T& FirstOf(const std::vector<T>& list, const std::string& what, Fits fits) {
  const auto found = std::ranges::find_if(list, fits);
  if (found == list.end()) throw std::runtime_error("there is no " + what);
  return *found;
}

template <class T>
const T& Named(const std::vector<T>& list, const std::string& name) {
  return FirstOf(list, '"' + name + '"', [&](const T& one) {
    if constexpr (std::is_same_v<T, engine::Ref<engine::SceneObject>>) return one->name == name;
    else return one->Object().name == name;
  });
}

}  // namespace minigame
