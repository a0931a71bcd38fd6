#include "localization/quit_game_title.h"

#include "localization/languages.h"
#include "localization/localize.h"

namespace localization {

using namespace engine;

static const Registered<QuitGameTitle> kQuitGameTitle("localization/QuitGameTitle");

void StoredQuestion::Show(const std::string& question) {
  const Language& language = Languages::Current();
  const auto label = Object().Get<Label>();
  TextStyle style = label->Style();
  style.face = language.name == "Thai" ? fontThai : fontGeneral;
  label->SetStyle(style);
  ShowText(*label, question, language.ReadsFromTheRight());
}

std::string QuitGameTitle::GetDefaultLanguageQuitTitle() { return InCurrentLanguage(TextTable("quit-game")); }

}  // namespace localization
