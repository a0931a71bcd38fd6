/*
 * Scatters points once at the start and draws the same small circle at each of them in every
 * frame. The points are kept relative to the object, so they follow its place and scale.
 */
#include "workshop/starfield.h"

#include "engine/pictures/draw.h"
#include "engine/scene/world.h"

namespace workshop {
using namespace engine;
namespace {
const Registered<Starfield> kStarfield("workshop/Starfield");
constexpr float kStarSize = 0.05f;  // world units
}  // namespace

void Starfield::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("maxStars", maxStars)("universeSize", universeSize);
}

// Even in a ball, which is seen from the front: denser towards the middle.
void Starfield::OnStart() {
  picture_ = LoadPicture("pictures/shapes/circle");
  // Draws points from a cube and keeps those within the unit ball, about half of them, until there
  // are enough. A count of zero or less gives no stars.
  while (static_cast<int>(stars_.size()) < maxStars) {
    const Vec3 star{RandomFloat(-1, 1), RandomFloat(-1, 1), RandomFloat(-1, 1)};
    if (star.Length() <= 1) stars_.push_back(star.XY() * universeSize);
  }
}

void Starfield::Draw(Painter& painter) {
  for (const Vec2 star : stars_)
    painter.Draw(*picture_, Box::Around({}, Vec2{1, 1} * (kStarSize * 100)),
                 Object().ToWorld() * Affine::Place(star, 0, {1, 1}) * kUnitsToWorld);
}

// The radius counts twice: 10 gives a box 20 wide at scale 1.
Box Starfield::Bounds() const {
  return Box::Around(Object().Position().XY(), Object().WorldScale() * (2 * universeSize));
}

}  // namespace workshop
