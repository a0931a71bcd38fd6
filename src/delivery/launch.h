// The launch of an item: from the tap on its card until its scene begins to load. There is one at a time, and whoever
// changes something for it says in the same breath how that is put back:
//
//   const CancelToken launch = Launch::Begin("ants_game_2");
//   buttons->HideButtons();
//   launch.OnCancel([=] { buttons->ShowLeftButton(); });
//
// Whoever ends it without a scene need not remember anything: the child who touches something else, a pack that can't be
// fetched, the next launch.
#pragma once

#include <string>
#include <utility>

#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace delivery::Launch {

inline engine::PerRun<std::string> s_activePackKey;  // of the item that opens when its pack has come. Empty: none
inline engine::PerRun<engine::CancelSource> s_life;

inline engine::CancelToken Token() { return s_life->Token(); }

inline void End() {  // without a scene: all is put back
  s_activePackKey->clear();
  std::exchange(*s_life, engine::CancelSource()).Cancel();
}

inline engine::CancelToken Begin(const std::string& itemKey) {  // the same item goes on with the same launch
  if (itemKey != *s_activePackKey) End(), *s_activePackKey = itemKey;
  return Token();
}

// The scene begins to load: nobody can give it up now. Cancel the answer when it can't be loaded.
inline engine::CancelSource Depart() { return std::exchange(*s_life, engine::CancelSource()); }

}  // namespace delivery::Launch
