// What both games of this episode are made of: in each round one thing is asked for, and others lie beside it.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/fields.h"
#include "engine/pictures.h"

namespace seacreatures {
using namespace engine;

struct GameItem {
  PictureRef Sprite;
  bool IsTargetItem = false;      // asked for, in a round of its own
  std::string RigAttachmentName;  // its name on the figures
  void Fields(FieldList& f) {
    f("Sprite", Sprite)("IsTargetItem", IsTargetItem)("RigAttachmentName", RigAttachmentName);
  }
};
using GameItems = std::vector<GameItem>;

struct Iteration {
  seacreatures::GameItems GameItems;
  const GameItem& GetRightItem() const { return *std::ranges::find_if(GameItems, &GameItem::IsTargetItem); }
};

inline GameItems Chosen(GameItems items, bool isTargetItem) {
  std::erase_if(items, [&](const GameItem& item) { return item.IsTargetItem != isTargetItem; });
  return items;
}
inline GameItems GetCorrectGameItems(const GameItems& items) { return Chosen(items, true); }
inline GameItems GetIncorrectGameItems(const GameItems& items) { return Chosen(items, false); }

}  // namespace seacreatures
