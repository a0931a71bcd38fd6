// Several pictures drawn into one, from back to front. Needs no window, and costs as much as one picture afterwards.
//
//   Collage("cover", {342, 252}, 36, {{sky}, {carrot, Affine::Place({80, -10}, 0, {0.6f, 0.6f})}})
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/pictures.h"

namespace engine {

class Figure;

struct CollagePiece {
  PictureRef picture;
  Affine place;  // of the picture's units around its origin, from the middle of the collage; y up
  Colour tint = kWhite;
};
PictureRef Collage(std::string name, Vec2 size, float corners, std::vector<CollagePiece> pieces);

Figure FigureInMove(const std::string& name, const std::string& move);  // when it shows best what the move is
void AddFigure(std::vector<CollagePiece>& pieces, const Figure& figure, const Affine& place);  // of the figure's space

}  // namespace engine
