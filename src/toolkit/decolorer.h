#pragma once

#include "engine/scene.h"

namespace toolkit {

enum class Material { Coloured, Grey };

// Takes the colours out of the picture on its object, on a canvas or in the world, and gives them back.
class Decolorer : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void Color() { Decolor(defaultMaterial_); }
  void Decolor(Material material);
  void Decolor(bool hasDuration) { Decolor(hasDuration ? decolorWithDurationMaterial : decolorMaterial); }

  Material decolorMaterial = Material::Grey, decolorWithDurationMaterial = Material::Grey;

 private:
  Material defaultMaterial_ = Material::Coloured;
};

}  // namespace toolkit

template <>
struct engine::EnumNames<toolkit::Material> {
  static constexpr const char* kNames[] = {"Coloured", "Grey"};
};
