// The notation in which figures are drawn, turned into SVG.
//
//   "S o 0,0 19,18; I o 0,1 9,9"        two ellipses, the second over the first
//
// A drawing is a list of `colour shape`, back to front, x to the right, y down:
//   0,-5 9,3 -9,3!          a filled outline through the points; a plain point is round, one with ! is sharp
//   o x,y a,b               an ellipse: centre, radii
//   bar x,y w,h r           a rectangle with round corners
//   line6 x,y x,y x,y       an open line 6 wide with round ends
//   star x,y r              five points
//   path M0,0C...Z          an SVG path with M, L, C and Z
// A colour is RRGGBB, or a letter that stands for one of the figure's own.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/base/json.h"
#include "engine/base/math.h"

namespace engine {

using FigureColours = std::map<char, std::string>;  // letter -> RRGGBB

// One of the files of content/figures/, read once. What is missing leaves the figures without it.
const Json& FigureData(const std::string& file);
FigureColours CommonColours();

std::string ShadedColour(const std::string& rrggbb);  // the side away from the light

// SVG elements without the <svg> around them, and the room they take (y down).
struct FigureShapes {
  std::string svg;
  std::optional<Box> area;  // none when nothing is drawn

  void Add(const FigureShapes& other, const Affine& place = {});  // over what is there
};

// Throws std::runtime_error that quotes what it does not understand.
FigureShapes ReadFigureShapes(const std::string& shapes, const FigureColours& colours);

std::string SvgPicture(const FigureShapes& shapes);  // a whole file, with a little air around the drawing

}  // namespace engine
