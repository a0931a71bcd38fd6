// What figures wear, cut and coloured as content/figures/garments.json says: "boots", "blue-boots".
#pragma once

#include <optional>
#include <string>

#include "engine/base/json.h"
#include "engine/pictures/figure_shapes.h"
#include "engine/pictures/pictures.h"

namespace engine {

// A garment's animation: "boots_on", "skin-gloves-1", "-hat", "blue-shirt_off", "helmet_hint".
struct GarmentMove {
  enum class What { On, Off, Hint };
  std::string garment;  // empty: the name is no such animation
  What what = What::On;
};
GarmentMove ReadGarmentMove(const std::string& name);

// "boots" with this ending is their white shape, a part that shows where they belong.
inline const std::string kGarmentHint = "-hint";

// The garment as it lies on a shelf: "boots", "blue-boots". The same picture for everybody; none when unknown.
PictureRef GarmentPicture(const std::string& name);

// ---- for the heroes' drawings

struct Garment {
  std::string cut, colour = "FFFFFF", band, extra, farColour;
  bool isHint = false;
};

Garment ReadGarment(const Json& json);
std::optional<Garment> FindGarment(const std::string& name);  // "boots", "blue-boots", "boots-hint"
const Json& CutOf(const Garment& garment);
std::string CutPiece(const std::string& slot);  // "near-boot" and "far-boot" are cut as "boot"
FigureShapes DrawGarment(const Garment& garment, const std::string& slot, const FigureColours& colours,
                         bool onShelf = false);

}  // namespace engine
