// One item of the catalogue, whatever its kind, and what there is to know about it.
//
//   const MenuItemData item{ItemType::Game, "ants", 2};
//   if (!MenuItemUtils::IsOnDevice(item.ItemType, item.Episode, item.GameIndex)) ...
#pragma once

#include <string>

#include "catalogue/item_type.h"

namespace catalogue {

struct MenuItemData {
  catalogue::ItemType ItemType = ItemType::Video;
  std::string Episode;
  int GameIndex = -1;          // of games only, from 1
  std::string Category;        // the key of its row; empty for a recommendation
  bool IsRecommended = false;
};

namespace MenuItemUtils {

std::string GetItemKey(ItemType itemType, const std::string& episode, int gameIndex);  // empty for an unknown kind
std::string GetItemKey(const MenuItemData& item);
bool IsCompleted(const MenuItemData& item);
bool IsJustCompleted(const MenuItemData& item);  // true once
bool IsNewContent(const MenuItemData& item);

bool IsBuiltIn(ItemType itemType, const std::string& episode, int gameIndex);
bool IsDownloaded(ItemType itemType, const std::string& episode, int gameIndex);
bool IsOnDevice(ItemType itemType, const std::string& episode, int gameIndex);  // one of the two

}  // namespace MenuItemUtils
}  // namespace catalogue
