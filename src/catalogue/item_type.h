#pragma once

namespace catalogue {

enum class ItemType { Video, Story, Game };  // what a card of the menu opens

}  // namespace catalogue
