/*
 * Brings a settings page in line with what is stored and writes changes back. SetUpPage flips the
 * switches that are stored as off, then shows or hides parts as the page's settings ask. The
 * handlers read a switch's state, where pressed means off, apply it and, for music and sound, save
 * it. The second class keeps a pair of orientation buttons in opposite states and announces a
 * change by an event.
 */
#include "parents/settings_controller.h"

#include "engine/scene/audio.h"
#include "engine/screen/canvas_items.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/sound/background_music.h"
#include "toolkit/storage/app_preferences.h"
#include "toolkit/storage/thematic_mode.h"

namespace parents {

using namespace engine;
using namespace toolkit;
using toolkit::ThematicMode::DisableThematicMode, toolkit::ThematicMode::EnableThematicMode;

static const Registered<SettingsController> kSettingsController("parents/SettingsController");
static const Registered<OrientationToggleBehaviour> kOrientationToggleBehaviour("parents/OrientationToggleBehaviour");

void SettingsController::Fields(FieldList& f) {
  f("musicLabel", _musicLabel)("musicSwitcher", _musicSwitcher)("sfxLabel", _sfxLabel)("sfxSwitcher", _sfxSwitcher);
  f("thematicModeLabel", _thematicModeLabel)("thematicModeToggle", _thematicModeToggle);
  f("orientationLabel", _orientationLabel)("orientationButtons", _orientationButtons);
  f("languageSelector", _languageSelector);
  f.Does("OnMusicSwitchPressed", &SettingsController::OnMusicSwitchPressed);
  f.Does("OnSFXSwitchPressed", &SettingsController::OnSFXSwitchPressed);
  f.Does("OnThematicTogglePressed", &SettingsController::OnThematicTogglePressed);
  f.Does("OpenSettings", &SettingsController::OpenSettings);
}

// ---- how it is shown

void SettingsController::SetUpPage(std::shared_ptr<ForParentsSettings> settings) {
  PageSetup::SetUpPage(std::move(settings));
  using enum AppStorageKey;
  // ChangeState flips rather than sets, so the switches must still stand at on when this runs; a
  // second call with a stored 0 would flip them back. With nothing stored, the default 1 leaves
  // them on.
  if (AppPreferences::GetFloat(AppSection::Core, MusicVolume, 1) == 0) _musicSwitcher->ChangeState();
  if (AppPreferences::GetFloat(AppSection::Core, SfxVolume, 1) == 0) _sfxSwitcher->ChangeState();
  if (!toolkit::ThematicMode::IsThematicModeEnabled()) _thematicModeToggle->ChangeState();

  const auto show = [](bool isShown, const Part& label, const Ref<SceneObject>& control) {
    label->SetActive(isShown);
    control->SetActive(isShown);
  };
  // For the switches it is the parent object that is hidden, so what surrounds the switch goes
  // too; the orientation buttons are hidden by themselves.
  show(_settings->HasMusicSwitch, _musicLabel, _musicSwitcher->Object().Parent());
  show(_settings->HasSFXSwitch, _sfxLabel, _sfxSwitcher->Object().Parent());
  show(_settings->HasOrientationButtons, _orientationLabel, _orientationButtons);
  show(_settings->HasThematicModeToggle, _thematicModeLabel, _thematicModeToggle->Object().Parent());
  ShowText(*_thematicModeLabel->Child(0)->Get<Label>(), _settings->GetThematicToggleLabel());
  _languageSelector->SetActive(_settings->HasLanguageSelector);
}

// ---- switches

static bool IsOff(const Ref<Switcher>& switcher) { return switcher->Object().Get<StateButton>()->IsPressedState(); }

void SettingsController::OnMusicSwitchPressed() {
  // The switch has to have flipped before this runs: pressed gives 0, unpressed 1. No value in
  // between is saved here, which suits the comparison with exactly 0 in SetUpPage.
  const float volume = IsOff(_musicSwitcher) ? 0 : 1;
  toolkit::SetMusicSwitch(volume);
  AppPreferences::SetFloat(AppSection::Core, AppStorageKey::MusicVolume, volume);
}

void SettingsController::OnSFXSwitchPressed() {
  const float volume = IsOff(_sfxSwitcher) ? 0 : 1;
  toolkit::SetSoundSwitch(volume);
  AppPreferences::SetFloat(AppSection::Core, AppStorageKey::SfxVolume, volume);
}

void SettingsController::OnThematicTogglePressed() {
  // The mode changes first, so that those who hear of the toggle find the new one in force.
  IsOff(_thematicModeToggle) ? DisableThematicMode() : EnableThematicMode();
  (*OnThematicToggleSwitchedAction)();
}

void SettingsController::OpenSettings() { MyNativeBindings::OpenNotificationIntent(); }

// ---- the screen's way round

void OrientationToggleBehaviour::Fields(FieldList& f) {
  f("buttonVertical", _buttonVertical)("buttonHorizontal", _buttonHorizontal)("orientationEvent", _orientationEvent);
  f.Does("ToggleVertical", &OrientationToggleBehaviour::ToggleVertical);
  f.Does("ToggleHorizontal", &OrientationToggleBehaviour::ToggleHorizontal);
}

void OrientationToggleBehaviour::OnStart() {
  // Nothing stored counts as horizontal, and any stored text but "horizontal" as vertical.
  const bool isHorizontal =
      AppPreferences::GetString(AppSection::Core, AppStorageKey::Orientation, "horizontal") == "horizontal";
  (isHorizontal ? _buttonHorizontal : _buttonVertical)->ChangeState();
}

void OrientationToggleBehaviour::Toggle(Ref<StateButton> button) {
  // Pressing the active button changes nothing. Otherwise both flip: with horizontal pressed, a
  // tap on vertical releases the one and presses the other. One stays pressed provided that
  // OnStart began with exactly one.
  if (button->IsPressedState()) return;
  _buttonVertical->ChangeState();
  _buttonHorizontal->ChangeState();
  _orientationEvent->Invoke();
}

}  // namespace parents
