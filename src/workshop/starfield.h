// Instead of this the app uses pictures with stars: content/pictures/backgrounds/.
#pragma once

#include <vector>

#include "engine/pictures/drawn.h"
#include "engine/pictures/pictures.h"

namespace workshop {

// Small white stars, scattered around its object anew in each scene.
class Starfield : public engine::Drawn {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void Draw(engine::Painter& painter) override;
  engine::Box Bounds() const override;

  int maxStars = 1000;
  float universeSize = 10;  // the radius, in world units

 private:
  std::vector<engine::Vec2> stars_;
  engine::PictureRef picture_;
};

}  // namespace workshop
