#include "parents/drawn_picture.h"

#include "engine/machine/content.h"
#include "engine/pictures/collage.h"
#include "engine/pictures/draw.h"
#include "engine/pictures/figures.h"

namespace parents {

using namespace engine;

constexpr Vec2 kSize{720, 540};
constexpr float kCorners = 45;
constexpr float kBackgroundScale = 0.5f;  // backgrounds are twice as high

static void AddHero(std::vector<CollagePiece>& pieces, const Json& hero, Vec2 feet) {
  const float scale = static_cast<float>(hero.NumberOr("scale", 1)) / kUnitsToWorld.a;
  const Affine place = Affine::Place(feet, 0, {hero.FlagOr("looksLeft", false) ? -scale : scale, scale});
  AddFigure(pieces, FigureInMove(hero["hero"].Text(), hero.TextOr("move", "idle")), place);
}

static void AddThing(std::vector<CollagePiece>& pieces, const Json& thing, Vec2 middle) {
  const PictureRef picture = LoadPicture(thing["thing"].Text());
  const float scale = static_cast<float>(thing["height"].Number()) / picture->Size().y;
  pieces.push_back({picture, Affine::Place(middle, 0, {scale, scale})});
}

PictureRef DrawnPicture(const std::string& name) {
  constexpr const char* kDrawings = "parents/pictures.json";
  const Json drawing = HasContent(kDrawings) ? ReadContentAsJson(kDrawings)[name] : Json();
  if (drawing.IsNull()) return nullptr;
  const Vec2 shift{static_cast<float>(drawing.NumberOr("shift", 0)), 0};
  std::vector<CollagePiece> pieces{{LoadPicture("pictures/backgrounds/" + drawing["background"].Text()),
                                    Affine::Place(shift, 0, {kBackgroundScale, kBackgroundScale})}};
  for (const Json& piece : drawing["pieces"].Items()) {
    Vec2 at;
    FieldOf<Vec2>::Read(at, piece["at"], {});
    piece.Has("hero") ? AddHero(pieces, piece, at) : AddThing(pieces, piece, at);
  }
  return Collage("parents " + name, kSize, kCorners, std::move(pieces));
}

}  // namespace parents
