#include "localization/languages_selector.h"

#include <algorithm>

#include "localization/languages.h"

namespace localization {

using namespace engine;

static const Registered<LanguageButton> kLanguageButton("localization/LanguageButton");
static const Registered<LanguagesSelector> kLanguagesSelector("localization/LanguagesSelector");

// ---- one language

void LanguageButton::Fields(FieldList& f) {
  f("languageText", _languageText)("ownNameText", ownNameText)("button", _button);
  f("activeState", _activeState)("inactiveState", _inactiveState);
}

void LanguageButton::OnCreated() {
  _button->onClick.Add({this, [this] { _onClick(); }});
}

void LanguageButton::Init(const std::string& language, Callback<> onClick, bool active) {
  Language = language;
  _languageText->SetText(language);
  _onClick = std::move(onClick);
  SetActive(active);
}

void LanguageButton::SetActive(bool active) {
  _activeState->SetActive(active);
  _inactiveState->SetActive(!active);
}

// ---- all of them

void LanguagesSelector::Fields(FieldList& f) {
  f("languageTemplate", _languageTemplate)("buttonsParent", _buttonsParent);
}

void LanguagesSelector::OnCreated() {
  for (const auto& language : Languages::All()) {
    const std::string name = language.name;
    SceneObject& made = Copy(_languageTemplate->Object(), _buttonsParent);
    made.SetActive(true);
    const auto button = made.Get<LanguageButton>();
    button->Init(name, {this, [this, name] { SelectLanguage(name); }}, name == Languages::Current().name);
    if (button->ownNameText) button->ownNameText->SetText(language.ownName);
    _languageButtons.push_back(button);
  }
}

void LanguagesSelector::OnStart() {
  const auto view = Object().Get<ScrollView>();
  if (!view || _languageButtons.size() < 2) return;
  LayOutNow(Object());
  // The list begins with a whole button, the one above the current language if it can be scrolled so far.
  const auto below = [&](const Ref<LanguageButton>& button) {
    const auto top = [](const Ref<LanguageButton>& b) { return b->Object().Get<Rectangle>()->AnchoredPlace().y; };
    return top(_languageButtons.front()) - top(button);
  };
  const float hidden = view->content->Size().y - Object().Get<Rectangle>()->Size().y;
  if (hidden <= 0) return;
  float place = 0;
  for (const auto& button : _languageButtons) {
    if (button->Language == Languages::Current().name) break;
    if (below(button) <= hidden) place = below(button);
  }
  view->SetVerticalPlace(1 - place / hidden);
}

void LanguagesSelector::SelectLanguage(const std::string& language) {
  _selectedLanguage = language;
  for (const auto& button : _languageButtons) button->SetActive(button->Language == language);
}

void LanguagesSelector::UpdateAppLanguage() {
  if (_selectedLanguage.empty() || _selectedLanguage == Languages::Current().name) return;
  Languages::SetCurrent(_selectedLanguage);
  (*s_onLanguageSelected)();
}

}  // namespace localization
