#include "localization/quit_game_title.h"

#include "localization/languages.h"

namespace localization {

using namespace engine;

static const Registered<QuitGameTitle> kQuitGameTitle("localization/QuitGameTitle");

void QuitGameTitle::Fields(FieldList& f) { f("fontGeneral", fontGeneral)("fontThai", fontThai); }

void QuitGameTitle::OnStart() {
  const Language& language = Languages::Current();
  const auto label = Object().Get<Label>();
  TextStyle style = label->Style();
  style.face = language.name == "Thai" ? fontThai : fontGeneral;
  style.language = language.code;
  // These two are kept as they are displayed: from left to right, with joined letters.
  style.asStored = language.code == "ar" || language.code == "he";
  label->SetStyle(style);
  label->SetText(GetDefaultLanguageQuitTitle());
}

std::string QuitGameTitle::GetDefaultLanguageQuitTitle() {
  const Json& quitGameLocalization = TextTable("quit-game");
  return quitGameLocalization.TextOr(Languages::Current().code, quitGameLocalization["en"].Text());
}

}  // namespace localization
