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
constexpr float kPartOfMove = 0.3f;       // where a move shows best what it is

static void AddHero(std::vector<CollagePiece>& pieces, const Json& hero, Vec2 feet) {
  const std::string move = hero.TextOr("move", "idle");
  Figure figure(hero["hero"].Text());
  figure.Play(0, move)->mixSeconds = 0;
  figure.Step(Figure::Seconds(move) * kPartOfMove);
  const float scale = static_cast<float>(hero.NumberOr("scale", 1)) / kUnitsToWorld.a;
  const Affine place = Affine::Place(feet, 0, {hero.FlagOr("looksLeft", false) ? -scale : scale, scale});
  for (const FigureLayer& layer : figure.Layers()) pieces.push_back({layer.picture, place * layer.place, layer.tint});
}

static void AddThing(std::vector<CollagePiece>& pieces, const Json& thing, Vec2 middle) {
  const PictureRef picture = LoadPicture(thing["thing"].Text());
  const float scale = static_cast<float>(thing["height"].Number()) / picture->Size().y;
  pieces.push_back({picture, Affine::Place(middle, 0, {scale, scale})});
}

PictureRef DrawnPicture(const std::string& name) {
  const auto text = ReadContent("parents/pictures.json");
  const Json all = text ? Json::Parse(*text, "parents/pictures.json") : Json();
  const Json& drawing = all[name];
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
