// What the parents' area consists of: the asset "settings/ForParentsSettings", and one small asset for each page.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/machine/device.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/canvas_items.h"

namespace parents {

struct PageData {
  void Fields(engine::FieldList& f) { f("name", Name)("menuIcon", MenuIcon)("content", Content); }
  std::string Name;  // in the menu
  engine::PictureRef MenuIcon;
  std::shared_ptr<const engine::Template> Content;  // with a PageSetup at its root
};

enum class SeasonalTheme { Halloween, Christmas };

struct ForParentsSceneOrientation {
  void Fields(engine::FieldList& f) {
    f("left", OrientationLeft)("right", OrientationRight)("top", OrientationTop)("bottom", OrientationBottom);
  }
  bool OrientationLeft = true, OrientationRight = true, OrientationTop = true, OrientationBottom = true;
};

struct ForParentsSettings {
  void Fields(engine::FieldList& f);

  // Where the maker announces texts and pictures for parents. A path lies on the content server.
  std::string _forParentsUrl = "/apps-parents-page/for-parents/";
  std::string FileName = "metadata.json";
  std::string GetMetadataUrl() const;

  std::shared_ptr<PageData> ActivePage;  // shown first
  std::vector<std::shared_ptr<PageData>> HiddenPages;

  // What the settings page offers.
  bool HasMusicSwitch = true, HasSFXSwitch = false, HasThematicModeToggle = false, HasOrientationButtons = false,
       HasLanguageSelector = false;
  SeasonalTheme ThematicMode = SeasonalTheme::Halloween;
  std::string GetThematicToggleLabel() const;

  // The ways to hold the device while the area is open.
  void ApplyOrientation();
  void ResetOrientation();
  bool _hasOwnOrientation = false;
  ForParentsSceneOrientation _forParentsSceneOrientation;

 private:
  std::optional<engine::Rotations> original_;  // as they were found
};

// At the root of each page.
class PageSetup : public engine::Component {
 public:
  virtual void SetUpPage(std::shared_ptr<ForParentsSettings> settings) { _settings = std::move(settings); }

 protected:
  std::shared_ptr<ForParentsSettings> _settings;
};

// A text of the app in its language; any other text, such as a downloaded one, as it is.
std::string InAppLanguage(const std::string& text);
void ShowText(engine::Label& label, const std::string& text);

}  // namespace parents

template <>
struct engine::EnumNames<parents::SeasonalTheme> {
  static constexpr const char* kNames[] = {"Halloween", "Christmas"};
};
