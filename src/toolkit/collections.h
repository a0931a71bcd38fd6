/*
 * Forwards to the engine's shuffle, which gets the caller's own list.
 */
#pragma once

#include "engine/world.h"

namespace toolkit::Collections {

template <class List>
void Shuffle(List& list) {
  engine::Shuffle(list);
}

}  // namespace toolkit::Collections
