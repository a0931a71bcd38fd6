#include "parents/parental_gate_title.h"

#include "localization/languages.h"

namespace parents {

using namespace engine;
using localization::Languages::Current;

static const Registered<ParetalGateTitle> kParetalGateTitle("parents/ParetalGateTitle");

void ParetalGateTitle::LocalizeTitle() {
  const std::string& code = Current().code;
  const auto label = Object().Get<Label>();
  TextStyle style = label->Style();
  style.face = Current().name == "Thai" ? fontThai : fontGeneral;
  style.language = code;
  // These two are kept as they are displayed: from left to right, with joined letters.
  style.asStored = code == "ar" || code == "he";
  label->SetStyle(style);
  label->SetText(GetDefaultLanguageQuitTitle());
}

std::string ParetalGateTitle::GetDefaultLanguageQuitTitle() {
  const Json& quitGameLocalization = localization::TextTable("parental-gate");
  return quitGameLocalization.TextOr(Current().code, quitGameLocalization["en"].Text());
}

}  // namespace parents
