// What the main menu wears: its colours and its music, by season or without one, and the question whether it shall
// dress up for the season.
#pragma once

#include <string>

#include "engine/screen/canvas_items.h"

namespace menu {

struct MainMenuView {
  engine::Ref<engine::Image> _bgImage, _fader;  // behind the pages, and over them while they change
  std::string _localizationPopUpAddress = "templates/LanguageOffer";
  engine::Colour usualColour{0.08627451f, 0.007843138f, 0.1764706f, 1};  // without a season

  void Fields(engine::FieldList& f);
  void SetupAppLocalization() const;  // offers the device's language, if there is a reason to
  engine::Tween Fade(float fade, float duration) const {
    return FadeTo(engine::Ref<engine::CanvasItem>(_fader), fade, duration);
  }
  void SetupBGColor(engine::Colour color) const { _bgImage->colour = color; }
  void SetupFadeColor(engine::Colour color) const { _fader->colour = color; }
};

class MainMenuContentManager : public engine::Component {
 public:
  engine::Task<> SetupThematicContent(MainMenuView view);
  void OnDestroyed() override;

 private:
  static void SetupUIColor(const MainMenuView& view);
  static void SetupBackgroundMusic();
  static void SubscribeToThematicToggleSwitch();
  engine::Task<> InitThematicPopUp();
  void SetupThematicPopUpActions();
  engine::Task<> DressUp();

  static inline engine::PerRun<bool> s_subscribedToThematicSwitch{false};
};

}  // namespace menu
