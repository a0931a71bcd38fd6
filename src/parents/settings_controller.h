// The settings page: sounds, the seasonal theme, the screen's way round, the language, notifications. What is switched
// takes effect at once and is stored. A switch that is "pressed" is off.
#pragma once

#include "engine/scene/world.h"
#include "parents/for_parents_settings.h"
#include "toolkit/screen/state_button.h"
#include "toolkit/storage/game_event.h"

namespace parents {

class SettingsController : public PageSetup {
 public:
  // The seasonal theme has been switched. The new choice is stored already.
  static inline engine::PerRun<engine::Event<>> OnThematicToggleSwitchedAction;

  void Fields(engine::FieldList& f) override;
  void SetUpPage(std::shared_ptr<ForParentsSettings> settings) override;

  void OnMusicSwitchPressed();
  void OnSFXSwitchPressed();
  void OnThematicTogglePressed();
  void OpenSettings();  // the system's notification settings of this app

 private:
  using Part = engine::Ref<engine::SceneObject>;
  Part _musicLabel, _sfxLabel, _thematicModeLabel;
  engine::Ref<toolkit::Switcher> _musicSwitcher, _sfxSwitcher, _thematicModeToggle;  // each in a row of its own
  Part _orientationLabel, _orientationButtons;
  Part _languageSelector;
};

// Two buttons, one of which is chosen.
class OrientationToggleBehaviour : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void ToggleVertical() { Toggle(_buttonVertical); }
  void ToggleHorizontal() { Toggle(_buttonHorizontal); }
  void Toggle(engine::Ref<toolkit::StateButton> button);

 private:
  engine::Ref<toolkit::StateButton> _buttonVertical, _buttonHorizontal;
  std::shared_ptr<toolkit::GameEvent> _orientationEvent;
};

}  // namespace parents
