// Instead of this the app uses localization/languages_selector.h.
#pragma once

#include "engine/screen/controls.h"

namespace workshop {

// Chooses from a dropdown and changes the language at once, for this run only. One is kept for all scenes.
class ChangeLanguage : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void PressLanguage();

  engine::Ref<engine::Label> _label;  // shows the chosen name
  engine::Ref<engine::Dropdown> _dropdown;

 private:
  static inline engine::PerRun<engine::Ref<ChangeLanguage>> _instance;
};

}  // namespace workshop
