// The question of the pop-up before the app is left, in the language in which the pop-up is made.
#pragma once

#include "engine/screen/canvas_items.h"

namespace localization {

class QuitGameTitle : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  static std::string GetDefaultLanguageQuitTitle();  // the texts stand in content/texts/quit-game.json

  engine::TextFace fontGeneral = engine::TextFace::Child, fontThai = engine::TextFace::Child;
};

}  // namespace localization
