// The covers of the menu's cards: one hero on the left, one thing on the right. What each shows stands in
// content/catalogue/covers.json:
//
//   "littering/1": {"hero": "pexo", "move": "fun", "thing": "wastebasket", "ground": "meadow"}
#include <map>

#include "catalogue/item_icon_loader.h"
#include "engine/machine/content.h"
#include "engine/pictures/collage.h"
#include "engine/pictures/draw.h"
#include "engine/pictures/figures.h"

namespace catalogue {
namespace {

using namespace engine;

constexpr const char* kCovers = "catalogue/covers.json";
constexpr Vec2 kCoverSize{342, 252};
constexpr float kCoverCorners = 36;
constexpr float kHeroScale = 0.8f;   // of a hero's own units, whatever its height beside the others
constexpr Vec2 kHeroNeck{-84, -74};  // head and shoulders are seen, whatever the move does with the feet
constexpr Vec2 kThingMiddle{84, -8};
constexpr float kThingHeight = 122;

// Sky and hill, each a colour.
PictureRef GroundPicture(const std::string& name, const Json& colours) {
  const auto colour = [&](std::size_t i) { return "\"#" + colours.Items().at(i).Text() + "\""; };
  std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="342" height="252" viewBox="0 0 342 252">
    <rect width="342" height="252" fill=)" +
                    colour(0) + R"(/><path d="M0 178C80 150 210 152 342 196V252H0Z" fill=)" + colour(1) + "/>";
  if (colours.Items().size() > 2)  // a night sky has stars
    svg += "<path id=\"s\" d=\"M236 20l4 9 10 1-7 7 2 10-9-5-9 5 2-10-7-7 10-1Z\" fill=" + colour(2) +
           "/><circle cx=\"180\" cy=\"40\" r=\"4\" fill=" + colour(2) +
           "/><circle cx=\"300\" cy=\"96\" r=\"4\" fill=" + colour(2) + "/>";
  return PictureFromSvg("ground " + name, svg + "</svg>");
}

void AddHero(std::vector<CollagePiece>& pieces, const std::string& name, const std::string& move) {
  const Figure hero = FigureInMove(name, move);
  const float scale = kHeroScale / kUnitsToWorld.a / hero.drawing->Scale();
  const Vec2 feet = kHeroNeck - hero.BonePoint("head").value_or(Vec2{}) * scale;
  AddFigure(pieces, hero, Affine::Place(feet, 0, {scale, scale}));
}

PictureRef DrawCover(const std::string& name, const Json& cover, const Json& grounds) {
  const std::string ground = cover.TextOr("ground", "meadow");
  std::vector<CollagePiece> pieces{{GroundPicture(ground, grounds[ground]), {}}};
  const PictureRef thing = LoadPicture("things/" + cover["thing"].Text());
  const float scale = kThingHeight / std::max(thing->Size().x, thing->Size().y);
  pieces.push_back({thing, Affine::Place(kThingMiddle, 0, {scale, scale})});
  AddHero(pieces, cover["hero"].Text(), cover.TextOr("move", "idle"));
  return Collage("cover " + name, kCoverSize, kCoverCorners, std::move(pieces));
}

}  // namespace

PictureRef IconAtAddress(const std::string& address) {
  std::string name = address;
  for (const std::string start : {"Assets/Textures/interface24/icons/", "games-icons/", "episode-icons/"})
    if (name.starts_with(start)) name.erase(0, start.size());
  if (name.ends_with(".png")) name.resize(name.size() - 4);

  static PerRun<Json> all;  // a menu asks for a hundred covers, one after the other
  if (!HasContent(kCovers)) return nullptr;
  if (all->IsNull()) *all = ReadContentAsJson(kCovers);
  const Json& covers = (*all)["covers"];
  const Json* cover = covers.Find(name);
  if (!cover)  // an episode without films shows one of its games
    for (const auto& [game, one] : covers.Members())
      if (game.starts_with(name + "/")) cover = &one;
  return cover ? DrawCover(name, *cover, (*all)["grounds"]) : nullptr;
}

}  // namespace catalogue
