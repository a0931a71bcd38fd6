#include "parents/for_parents_settings.h"

#include "delivery/zelk_cdn_settings.h"
#include "localization/languages.h"
#include "localization/localize.h"
#include "toolkit/device/platform.h"

namespace parents {

using namespace engine;

static const Registered<PageSetup> kPageSetup("parents/PageSetup");

void ForParentsSettings::Fields(FieldList& f) {
  f("forParentsUrl", _forParentsUrl)("fileName", FileName)("activePage", ActivePage)("hiddenPages", HiddenPages);
  f("hasMusicSwitch", HasMusicSwitch)("hasSFXSwitch", HasSFXSwitch)("hasThematicModeToggle", HasThematicModeToggle);
  f("hasOrientationButtons", HasOrientationButtons)("hasLanguageSelector", HasLanguageSelector);
  f("thematicMode", ThematicMode)("hasOwnOrientation", _hasOwnOrientation);
  f("forParentsSceneOrientation", _forParentsSceneOrientation);
}

std::string ForParentsSettings::GetMetadataUrl() const {
  return delivery::OnContentServer(_forParentsUrl) + toolkit::Utils::GetPlatformString() + "/" + FileName;
}

std::string ForParentsSettings::GetThematicToggleLabel() const {
  switch (ThematicMode) {
    case SeasonalTheme::Halloween: return "Halloween mode";
    case SeasonalTheme::Christmas: return "Christmas mode";
  }
  return "Thematic mode";
}

void ForParentsSettings::ApplyOrientation() {
  if (!_hasOwnOrientation) return;
  original_ = AllowedRotations();
  const ForParentsSceneOrientation& own = _forParentsSceneOrientation;
  AllowRotations({.landscapeLeft = own.OrientationLeft,
                  .landscapeRight = own.OrientationRight,
                  .portraitUpsideDown = own.OrientationBottom,
                  .portrait = own.OrientationTop});
}

void ForParentsSettings::ResetOrientation() {
  if (original_) AllowRotations(*original_);
  original_.reset();
}

std::string InAppLanguage(const std::string& text) {
  const std::string translated = localization::Languages::Translate(text);
  return translated.empty() ? text : translated;
}

void ShowText(Label& label, const std::string& text) { localization::ShowText(label, InAppLanguage(text)); }

}  // namespace parents
