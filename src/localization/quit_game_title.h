// The question of the pop-up before the app is left, in the language in which the pop-up is made.
#pragma once

#include "engine/screen/canvas_items.h"

namespace localization {

// A question whose texts are stored as they are displayed, in a table of their own. Thai has its own face.
class StoredQuestion : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("fontGeneral", fontGeneral)("fontThai", fontThai); }

  engine::TextFace fontGeneral = engine::TextFace::Child, fontThai = engine::TextFace::Child;

 protected:
  void Show(const std::string& question);
};

class QuitGameTitle : public StoredQuestion {
 public:
  void OnStart() override { Show(GetDefaultLanguageQuitTitle()); }
  static std::string GetDefaultLanguageQuitTitle();  // the texts stand in content/texts/quit-game.json
};

}  // namespace localization
