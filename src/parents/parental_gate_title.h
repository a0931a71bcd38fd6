#pragma once

#include "localization/quit_game_title.h"

namespace parents {

// The gate's question, in the app's language. The texts stand in content/texts/parental-gate.json.
class ParetalGateTitle : public localization::StoredQuestion {
 public:
  void LocalizeTitle() { Show(GetDefaultLanguageQuitTitle()); }
  static std::string GetDefaultLanguageQuitTitle();
};

}  // namespace parents
