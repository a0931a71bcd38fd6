#pragma once

#include "engine/screen/canvas_items.h"

namespace parents {

// The gate's question, in the app's language. The texts stand in content/texts/parental-gate.json.
class ParetalGateTitle : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("fontGeneral", fontGeneral)("fontThai", fontThai); }
  void LocalizeTitle();
  static std::string GetDefaultLanguageQuitTitle();

  engine::TextFace fontGeneral = engine::TextFace::Child, fontThai = engine::TextFace::Child;
};

}  // namespace parents
