/*
 * Registers the gate's title and picks its question from the "parental-gate" text table in the
 * current language.
 */
#include "parents/parental_gate_title.h"

#include "localization/languages.h"

namespace parents {

static const engine::Registered<ParetalGateTitle> kParetalGateTitle("parents/ParetalGateTitle");

std::string ParetalGateTitle::GetDefaultLanguageQuitTitle() {
  return localization::InCurrentLanguage(localization::TextTable("parental-gate"));
}

}  // namespace parents
