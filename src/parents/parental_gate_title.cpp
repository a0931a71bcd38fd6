#include "parents/parental_gate_title.h"

#include "localization/languages.h"
#include "localization/localize.h"

namespace parents {

using namespace engine;

static const Registered<ParetalGateTitle> kParetalGateTitle("parents/ParetalGateTitle");

void ParetalGateTitle::LocalizeTitle() {
  const localization::Language& language = localization::Languages::Current();
  const auto label = Object().Get<Label>();
  TextStyle style = label->Style();
  style.face = language.name == "Thai" ? fontThai : fontGeneral;
  label->SetStyle(style);
  localization::ShowText(*label, GetDefaultLanguageQuitTitle(), language.code == "ar" || language.code == "he");
}

std::string ParetalGateTitle::GetDefaultLanguageQuitTitle() {
  return localization::InCurrentLanguage(localization::TextTable("parental-gate"));
}

}  // namespace parents
