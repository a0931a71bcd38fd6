// One item of the catalogue, whatever its kind, and what there is to know about it.
//
//   const MenuItemData item{ItemType::Game, "ants", 2};
//   if (!MenuItemUtils::IsOnDevice(item)) ...
//
// A tap on a card sends its item all the way until the scene opens.
#pragma once

#include <string>

#include "catalogue/item_type.h"

namespace catalogue {

struct MenuItemData {
  catalogue::ItemType ItemType = ItemType::Video;
  std::string Episode;
  int GameIndex = -1;         // of games only, from 1
  std::string Category = "";  // the key of its row; empty for a recommendation, and where there is no card
  bool IsRecommended = false;
};

namespace MenuItemUtils {

std::string GetItemKey(const MenuItemData& item);  // two items with the same one are the same
bool IsCompleted(const MenuItemData& item);
bool IsJustCompleted(const MenuItemData& item);  // true once
bool IsNewContent(const MenuItemData& item);

bool IsBuiltIn(const MenuItemData& item);
bool IsDownloaded(const MenuItemData& item);
bool IsOnDevice(const MenuItemData& item);  // one of the two

}  // namespace MenuItemUtils
}  // namespace catalogue
