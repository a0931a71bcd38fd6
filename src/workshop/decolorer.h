// Instead of this the games use minigame/kit/wand_painting.h.
#pragma once

#include "engine/scene/scene.h"

namespace workshop {

enum class Material { Coloured, Grey };

// Takes the colours out of the picture on its object, on a canvas or in the world, and gives them back.
class Decolorer : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void Color() { Decolor(_defaultMaterial); }
  void Decolor(Material material);
  void Decolor(bool hasDuration) { Decolor(hasDuration ? _decolorWithDurationMaterial : _decolorMaterial); }

  Material _decolorMaterial = Material::Grey, _decolorWithDurationMaterial = Material::Grey;

 private:
  Material _defaultMaterial = Material::Coloured;
};

}  // namespace workshop

template <>
struct engine::EnumNames<workshop::Material> {
  static constexpr const char* kNames[] = {"Coloured", "Grey"};
};
