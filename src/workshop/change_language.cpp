/*
 * Fills a dropdown with the languages' names and switches the language when another entry is
 * chosen.
 */
#include "workshop/change_language.h"

#include "localization/languages.h"
#include "toolkit/scene/persistent_singleton.h"

namespace workshop {

using namespace engine;
namespace Languages = localization::Languages;

static const Registered<ChangeLanguage> kChangeLanguage("workshop/ChangeLanguage");

void ChangeLanguage::Fields(FieldList& f) { f("label", _label)("dropdown", _dropdown); }

void ChangeLanguage::OnStart() {
  // When another one is already kept for the run, this one must not fill the dropdown or listen to
  // it.
  if (!toolkit::StaysForTheRun(*this, _instance)) return;
  std::vector<std::string> names;
  int current = 0;
  for (const localization::Language& language : Languages::All()) {
    // The count of names so far is the index this one is about to get. If none matches, the first
    // entry is chosen.
    if (language.name == Languages::Current().name) current = static_cast<int>(names.size());
    names.push_back(language.name);
  }
  _dropdown->SetOptions(std::move(names));
  // Set before the listener is added, so that showing the current language does not count as a
  // choice.
  _dropdown->SetValue(current);
  _dropdown->onChanged.Add({this, [this](int) { PressLanguage(); }});
}

// Goes by the label's text, not the index, so the label must already show the new choice.
void ChangeLanguage::PressLanguage() { Languages::SetCurrent(_label->GetText()); }

}  // namespace workshop
