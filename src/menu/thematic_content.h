// How the app dresses up for a season. Whoever shows something seasonal asks toolkit::ThematicMode first, and only while
// the theme is on reads what the season brings:
//
//   if (const auto season = SeasonInUse()) background->colour = season->ThemeColor;
#pragma once

#include <string>
#include <vector>

#include "engine/machine/sound.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/tweens.h"
#include "engine/scene/world.h"

namespace engine {
class Image;
}

namespace menu {

struct SectionButtonsSkin {  // the tabs of the menu
  engine::PictureRef StoriesNormalState, VideosNormalState, GamesNormalState, PressedSectionImage;
  engine::Colour PressedSectionButtonTextColor, PressedSectionButtonColor;
  void Fields(engine::FieldList& f);
};

// A data asset, one for each season. Templates are named by their paths and loaded when they are needed.
struct ThematicContent {
  engine::ClipPtr MenuBackgroundMusic, GameBackgroundMusic;
  engine::Colour CategoryTitleColor;
  std::vector<std::string> EndGameRigs;  // figures that take turns at the end of games; at least one
  std::string FinalGameParticles, MainMenuParticlesAddress, ThematicPopUpAddress;
  std::string ThematicPopUpKey;  // of the season: what was answered to an earlier one doesn't count
  engine::PictureRef ForParentsPressed, ForParentsNormal;
  engine::PictureRef BGPatter_back, BGPattern_one, BGPattern_two;
  engine::PictureRef UIButtonNormalBG, UIButtonPressedBG;  // the corner buttons
  SectionButtonsSkin SectionsButtons;
  engine::PictureRef BGPatternSprite;
  engine::Colour ThemeColor, GradientColor;
  engine::PictureRef GameIconDecor, EpisodeIconDecor, Garland;
  bool IsIconBordersEnabled = false;  // cards have a frame...
  engine::Colour FrameColor;          // ...of this colour
  void Fields(engine::FieldList& f);
};

// Carries the season through the run. A new season begins without an answer of the parents.
class ThematicContentHandler : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<ThematicContentHandler>> Instance;

  void Fields(engine::FieldList& f) override { f("ThematicContent", ThematicContent); }
  void OnCreated() override;
  std::string GetFinalGameScreenRig();  // the next one

  std::shared_ptr<menu::ThematicContent> ThematicContent;  // none: this build has no season

 private:
  static inline engine::PerRun<int> s_endGameRigIteratorIndex{0};
  static inline engine::PerRun<bool> s_isFirstRigCall{true};
};

std::shared_ptr<const ThematicContent> Season();       // none when this build has none
std::shared_ptr<const ThematicContent> SeasonInUse();  // none while the theme is off, too

// Bulbs of a decoration: the even and the odd ones take turns.
class GarlandLightingController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnEnabled() override;
  void OnDisabled() override { StopLightingCycle(); }
  void StartLightingCycle();
  void StopLightingCycle();

 private:
  void FadeLights(bool lightEven, float duration);

  std::vector<engine::Ref<engine::Image>> lights;
  float fadeDuration = 0.5f, delayBetweenGroups = 0.2f;  // seconds
  engine::Tween lightSequence;
};

}  // namespace menu
