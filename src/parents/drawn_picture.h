// Pictures for the parents' pages, put together from what the games are made of. content/parents/pictures.json says how:
//
//   "boots": {"background": "garden", "pieces": [
//     {"hero": "fennaly", "move": "think", "at": [-170, -225], "scale": 0.95},
//     {"thing": "pictures/rubber-boots", "at": [150, -140], "height": 190}]}
#pragma once

#include <string>

#include "engine/pictures/pictures.h"

namespace parents {

engine::PictureRef DrawnPicture(const std::string& name);  // 720 x 540, with round corners; none when there is none

}  // namespace parents
