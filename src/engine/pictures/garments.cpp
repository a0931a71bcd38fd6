/*
 * Turns the name of a garment into what it looks like, out of the data in garments.json. A name is
 * first looked up as a Garment, with a colour or the hint ending taken apart. DrawGarment then
 * cuts one piece of it for one slot, after Dyed has put its colours into the colour table. The
 * shelf picture goes the same way for a fixed list of slots and joins the pieces into one SVG.
 * Names of animations are read here too, and count when the garment in them can be found.
 */
#include "engine/pictures/garments.h"

#include <sstream>

#include "engine/base/kept.h"

namespace engine {
namespace {

// Keeps a sixth of each channel's distance to white, in whole numbers: "3366CC" becomes "DDE6F7",
// since 33 is 51 and 255 - 204 / 6 = 221 = DD. It needs six hex digits; std::stoi throws on
// anything else.
std::string Lighter(const std::string& rrggbb) {
  static constexpr char kDigits[] = "0123456789ABCDEF";
  std::string light;
  for (std::size_t i = 0; i < 6; i += 2) {
    const int value = 255 - (255 - std::stoi(rrggbb.substr(i, 2), nullptr, 16)) / 6;
    light += {kDigits[value / 16], kDigits[value % 16]};
  }
  return light;
}

// Works on its own copy of the table, so the caller's colours stay. 'D' is shaded from 'C' and has
// to be set after it; on the far side it is therefore a shade of the far colour.
FigureColours Dyed(FigureColours colours, const Garment& garment, bool far) {
  colours['C'] = !far ? garment.colour : garment.farColour.empty() ? ShadedColour(garment.colour) : garment.farColour;
  colours['D'] = ShadedColour(colours['C']);
  colours['B'] = garment.band;
  return colours;
}

// Six characters replace six, so the positions stay valid while the search goes on. Each '#' must
// begin a six-digit colour.
void Whiten(std::string& svg) {
  for (auto at = svg.find('#'); at != std::string::npos; at = svg.find('#', at + 1)) svg.replace(at + 1, 6, "FFFFFF");
}

// Without a body in it a garment has other points where the head and the shoulders were.
std::string SpreadShoulders(const std::string& outline) {
  std::istringstream words(outline);
  std::string spread;
  for (std::string word; words >> word;) {
    // A semicolon may cling to a point. It is taken off for the comparison and put back behind the
    // point, changed or not.
    const std::string end = word.ends_with(';') ? ";" : "";
    word.resize(word.size() - end.size());
    for (const Json& change : FigureData("garments")["onShelf"]["points"].Items())
      if (change.Items().at(0).Text() == word) {
        word = change.Items().at(1).Text();
        // The first match ends the search, so a point that was just replaced isn't replaced again
        // by a later entry.
        break;
      }
    spread += word + end + " ";
  }
  return spread;
}

}  // namespace

Garment ReadGarment(const Json& json) {
  Garment garment;
  garment.cut = json.TextOr("cut", json.TextOr("garment", ""));
  garment.colour = json.TextOr("colour", garment.colour);
  garment.band = json.TextOr("band", "");
  garment.extra = json.TextOr("extra", "");
  garment.farColour = json.TextOr("far", "");
  return garment;
}

// The hint ending comes off first, then the whole name is tried, and last a colour before the
// first dash. "blue-boots-hint" thus becomes "blue-boots", then "blue" and "boots". A garment with
// a dash in its own name is found before it could be split.
std::optional<Garment> FindGarment(const std::string& name) {
  if (name.ends_with(kGarmentHint)) {
    auto garment = FindGarment(name.substr(0, name.size() - kGarmentHint.size()));
    if (garment) garment->isHint = true;
    return garment;
  }
  const Json& all = FigureData("garments");
  if (const Json* json = all["garments"].Find(name)) return ReadGarment(*json);
  const auto dash = name.find('-');
  if (dash == std::string::npos) return std::nullopt;
  const Json* colour = all["colours"].Find(name.substr(0, dash));
  const Json* json = all["garments"].Find(name.substr(dash + 1));
  if (!colour || !json) return std::nullopt;
  Garment garment = ReadGarment(*json);
  garment.colour = colour->Text();
  // A garment without a band doesn't get one by being dyed. The new band is made from the new
  // colour, which must be set by now.
  if (!garment.band.empty()) garment.band = Lighter(garment.colour);
  return garment;
}

const Json& CutOf(const Garment& garment) { return FigureData("garments")["cuts"][garment.cut]; }

std::string CutPiece(const std::string& slot) {
  for (const std::string side : {"near-", "far-"})
    if (slot.starts_with(side)) return slot.substr(side.size());
  return slot;
}

FigureShapes DrawGarment(const Garment& garment, const std::string& slot, const FigureColours& colours, bool onShelf) {
  const Json& cut = CutOf(garment);
  const std::string piece = CutPiece(slot);
  const FigureColours dyed = Dyed(colours, garment, slot.starts_with("far-"));
  // A cut that lacks this piece gives an empty outline, so callers may ask for any slot.
  std::string outline = cut.TextOr(piece, "");
  if (onShelf) outline = SpreadShoulders(outline);
  FigureShapes shapes = ReadFigureShapes(outline, dyed);
  if (garment.isHint) Whiten(shapes.svg);
  // A hint leaves before the band and the extras, which would bring colours back onto the white
  // shape. Other pieces leave too, as both belong to the top and lie over it.
  if (piece != "top" || garment.isHint) return shapes;
  if (!garment.band.empty()) shapes.Add(ReadFigureShapes(cut.TextOr("band", ""), dyed));
  shapes.Add(ReadFigureShapes(garment.extra, dyed));
  return shapes;
}

// Takes off the ending, then the start, then a number: "skin-gloves-1" becomes "gloves-1" and then
// "gloves". A number alone doesn't make a name a garment's, so plain "gloves-1" gives an empty
// garment. `what` may be set even then, so look at `garment` first.
GarmentMove ReadGarmentMove(const std::string& name) {
  struct Ending {
    const char* text;
    GarmentMove::What what;
  };
  using enum GarmentMove::What;
  std::string garment = name;
  bool isGarment = false;
  GarmentMove move;
  for (const auto& [text, what] : {Ending{"_on", On}, {"_in", On}, {"_off", Off}, {"_out", Off}, {"_hint", Hint}})
    if (name.ends_with(text)) {
      garment.resize(name.size() - std::string(text).size());
      move.what = what;
      isGarment = true;
      break;
    }
  for (const std::string start : {"skin-", "-"})
    if (garment.starts_with(start)) {
      garment = garment.substr(start.size());
      isGarment = true;
      break;
    }
  if (const auto end = garment.find_last_not_of("0123456789"); end != std::string::npos && garment[end] == '-')
    garment.resize(end);  // "gloves-1"
  if (isGarment && FindGarment(garment)) move.garment = garment;
  return move;
}

static PictureRef DrawOnShelf(const std::string& name) {
  const auto garment = FindGarment(name);
  if (!garment) return nullptr;

  // The pieces as they hang on a body without limbs, from the hips; a pair stands side by side.
  struct Piece {
    const char* slot;
    Vec2 at;
    float turned = 0;
  };
  // Drawn in this order, so later pieces cover earlier ones: cuffs and sleeves lie behind the top,
  // the hat over the scarf.
  static const Piece kPieces[] = {{"far-cuff", {57, -91}, -34},
                                  {"near-cuff", {-57, -91}, 34},
                                  {"far-sleeve", {57, -91}, -34},
                                  {"near-sleeve", {-57, -91}, 34},
                                  {"far-trouser", {29, 14}},
                                  {"near-trouser", {-27, 14}},
                                  {"shorts", {}},
                                  {"top", {}},
                                  {"skirt", {}},
                                  {"scarf", {}},
                                  {"hat", {}},
                                  {"far-boot", {59, -8}},
                                  {"near-boot", {}},
                                  {"far-glove", {52, -6}},
                                  {"near-glove", {}}};
  const FigureColours colours = CommonColours();
  FigureShapes shapes;
  for (const auto& [slot, at, turned] : kPieces) {
    const std::string piece = CutPiece(slot);
    // Both sleeves hang behind the body.
    const std::string shaded = piece == "sleeve" || piece == "cuff" ? "far-" + piece : slot;
    // A cuff shares the place and the turn of its sleeve and gets 48 units more, down to the
    // elbow.
    const Vec2 elbow = piece == "cuff" ? Vec2{0, 48} : Vec2{};
    shapes.Add(DrawGarment(*garment, shaded, colours, true),
               Affine::Place(at, turned, {1, 1}) * Affine::Place(elbow, 0, {1, 1}));
  }
  return PictureFromSvg("garments/" + name, SvgPicture(shapes));
}

PictureRef GarmentPicture(const std::string& name) {
  // One table serves all callers, and drawing happens through the function handed to it.
  static Kept<std::string, const Picture> drawn;
  return drawn.Get(name, [&] { return DrawOnShelf(name); });
}

}  // namespace engine
