#include "localization/languages_selector.h"

#include <algorithm>

#include "localization/languages.h"

namespace localization {

using namespace engine;

static const Registered<LanguageButton> kLanguageButton("localization/LanguageButton");
static const Registered<LanguagesSelector> kLanguagesSelector("localization/LanguagesSelector");
static const Registered<ChangeLanguage> kChangeLanguage("localization/ChangeLanguage");

// ---- one language

void LanguageButton::Fields(FieldList& f) {
  f("languageText", languageText)("ownNameText", ownNameText)("button", button);
  f("activeState", activeState)("inactiveState", inactiveState);
}

void LanguageButton::OnCreated() {
  button->onClick.Add({this, [this] { onClick_(); }});
}

void LanguageButton::Init(const std::string& language, Callback<> onClick, bool active) {
  Language = language;
  languageText->SetText(language);
  onClick_ = std::move(onClick);
  SetActive(active);
}

void LanguageButton::SetActive(bool active) {
  activeState->SetActive(active);
  inactiveState->SetActive(!active);
}

// ---- all of them

void LanguagesSelector::Fields(FieldList& f) {
  f("languageTemplate", languageTemplate)("buttonsParent", buttonsParent);
}

void LanguagesSelector::OnCreated() {
  for (const auto& language : Languages::All()) {
    const std::string name = language.name;
    SceneObject& made = Copy(languageTemplate->Object(), buttonsParent);
    made.SetActive(true);
    const auto button = made.Get<LanguageButton>();
    button->Init(name, {this, [this, name] { SelectLanguage(name); }}, name == Languages::Current().name);
    if (button->ownNameText) button->ownNameText->SetText(language.ownName);
    languageButtons_.push_back(button);
  }
}

void LanguagesSelector::OnStart() {
  const auto view = Object().Get<ScrollView>();
  if (!view || languageButtons_.size() < 2) return;
  LayOutNow(Object());
  const auto isCurrent = [](const auto& button) { return button->Language == Languages::Current().name; };
  const auto current = std::find_if(languageButtons_.begin(), languageButtons_.end(), isCurrent);
  const auto before = static_cast<float>(current - languageButtons_.begin());
  view->SetVerticalPlace(1 - before / static_cast<float>(languageButtons_.size() - 1));
}

void LanguagesSelector::SelectLanguage(const std::string& language) {
  selectedLanguage_ = language;
  for (const auto& button : languageButtons_) button->SetActive(button->Language == language);
}

void LanguagesSelector::UpdateAppLanguage() {
  if (selectedLanguage_.empty() || selectedLanguage_ == Languages::Current().name) return;
  Languages::SetCurrent(selectedLanguage_);
  (*s_onLanguageSelected)();
}

// ---- the dropdown

void ChangeLanguage::Fields(FieldList& f) { f("label", label)("dropdown", dropdown); }

void ChangeLanguage::OnStart() {
  if (*_instance) return Destroy(Object());
  Survive(Object());
  *_instance = this;
  std::vector<std::string> names;
  int current = 0;
  for (const Language& language : Languages::All()) {
    if (language.name == Languages::Current().name) current = static_cast<int>(names.size());
    names.push_back(language.name);
  }
  dropdown->SetOptions(std::move(names));
  dropdown->SetValue(current);
  dropdown->onChanged.Add({this, [this](int) { PressLanguage(); }});
}

void ChangeLanguage::PressLanguage() { Languages::SetCurrent(label->GetText()); }

}  // namespace localization
