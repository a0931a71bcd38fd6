// What is drawn in the world, and in which order: by layer, then order, then depth, then who came first.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/scene.h"

namespace engine {

class Painter;
enum class Masking;  // draw.h

// From back to front: "Default", "game-layer", "shelf", "top-layer".
struct Layer {
  int number = 0;
  static Layer Named(std::string_view name, Layer otherwise);
  const char* Name() const;
  auto operator<=>(const Layer&) const = default;
};
template <>
struct FieldOf<Layer> : PlainCopy {
  static void Read(Layer& v, const Json& j, const ReadPlace&);
};

// A picture, a figure, particles: anything that a camera sees.
class Drawn : public Component {
 public:
  void OnEnabled() override;  // joins what is drawn; an override calls it too
  void Fields(FieldList& f) override { f("layer", layer)("order", order); }

  Layer layer;
  int order = 0;      // within its layer; more is in front
  Masking masking{};  // shown everywhere, only inside, or only outside of masks
  void SetLayer(std::string_view name) { layer = Layer::Named(name, layer); }  // an unknown name changes nothing

  virtual void Draw(Painter& painter) = 0;
  virtual Box Bounds() const = 0;  // in the world

 private:
  friend class Drawing;
  std::uint32_t came_ = 0;
};

// All that is drawn below its object is sorted among itself, and stands in the world as one thing.
class SortingGroup : public Component {
 public:
  void OnEnabled() override;
  void Fields(FieldList& f) override { f("layer", layer)("order", order); }
  Layer layer;
  int order = 0;
};

// Where something stands in that order. More is nearer to the eye.
struct DrawPlace {
  struct Key {
    int layer = 0, order = 0;
    float nearness = 0;
    auto operator<=>(const Key&) const = default;
  };
  Key outer;                // its group's, or its own
  std::uint32_t group = 0;  // keeps two groups of one place apart
  Key inner;
  std::uint32_t came = 0;
  auto operator<=>(const DrawPlace&) const = default;
};
DrawPlace PlaceOf(const Drawn& drawn);

// All that works now and lies before the camera, from back to front.
std::vector<Ref<Drawn>> InDrawingOrder();

}  // namespace engine
