// The list of languages in the parents' area. A tap marks one; it is applied when the list goes away with its page.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/world.h"
#include "engine/screen/controls.h"

namespace localization {

class LanguageButton : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnDestroyed() override { _button->onClick.Clear(); }

  void Init(const std::string& language, engine::Callback<> onClick, bool active);
  void SetActive(bool active);

  std::string Language;  // its name, as Languages has it
  engine::Ref<engine::Label> _languageText;
  engine::Ref<engine::Label> ownNameText;  // "Deutsch": for who can't read the app's language; may be missing
  engine::Ref<engine::SceneObject> _activeState, _inactiveState;
  engine::Ref<engine::Button> _button;

 private:
  engine::Callback<> _onClick;
};

class LanguagesSelector : public engine::Component {
 public:
  static inline engine::PerRun<engine::Event<>> s_onLanguageSelected;  // another language has been applied

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;  // scrolls to the current language
  void OnDestroyed() override { UpdateAppLanguage(); }

  void SelectLanguage(const std::string& language);
  void UpdateAppLanguage();

  engine::Ref<LanguageButton> _languageTemplate;  // copied for each language; switched off itself
  engine::Ref<engine::SceneObject> _buttonsParent;

 private:
  std::vector<engine::Ref<LanguageButton>> _languageButtons;
  std::string _selectedLanguage;
};

}  // namespace localization
