/*
 * Switches an object's picture between grey and coloured by a flag on its Image, its Sprite or
 * both.
 */
#include "workshop/decolorer.h"

#include "engine/pictures/sprite.h"
#include "engine/screen/canvas_items.h"

namespace workshop {

static const engine::Registered<Decolorer> kDecolorer("workshop/Decolorer");

void Decolorer::Fields(engine::FieldList& f) {
  f("decolorMaterial", _decolorMaterial)("decolorWithDurationMaterial", _decolorWithDurationMaterial);
  f.Does("Color", &Decolorer::Color);
  // Decolor has more than one form; the types spelled out here pick the one that takes a bool.
  f.Does<Decolorer, void, bool>("Decolor", &Decolorer::Decolor);
}

void Decolorer::OnCreated() {
  const auto image = Object().Get<engine::Image>();
  const auto sprite = Object().Get<engine::Sprite>();
  // If the object has both, the sprite decides; with neither it counts as coloured. This is read
  // at creation, before Decolor can change the flags.
  const bool isGrey = sprite ? sprite->grey : image && image->grey;
  _defaultMaterial = isGrey ? Material::Grey : Material::Coloured;
}

void Decolorer::Decolor(Material material) {
  const bool grey = material == Material::Grey;
  // Either part may be missing, and an object without both is left as it is.
  if (const auto image = Object().Get<engine::Image>()) image->grey = grey;
  if (const auto sprite = Object().Get<engine::Sprite>()) sprite->grey = grey;
}

}  // namespace workshop
