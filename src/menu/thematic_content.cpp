#include "menu/thematic_content.h"

#include "engine/base/log.h"
#include "engine/screen/canvas_items.h"
#include "menu/thematic_pop_up.h"
#include "toolkit/scene/persistent_singleton.h"

namespace menu {

using namespace engine;

static const Registered<ThematicContentHandler> kThematicContentHandler("menu/ThematicContentHandler");
static const Registered<GarlandLightingController> kGarlandLightingController("menu/GarlandLightingController");

void SectionButtonsSkin::Fields(FieldList& f) {
  f("StoriesNormalState", StoriesNormalState)("VideosNormalState", VideosNormalState);
  f("GamesNormalState", GamesNormalState)("PressedSectionImage", PressedSectionImage);
  f("PressedSectionButtonTextColor", PressedSectionButtonTextColor);
  f("PressedSectionButtonColor", PressedSectionButtonColor);
}

void ThematicContent::Fields(FieldList& f) {
  f("MenuBackgroundMusic", MenuBackgroundMusic)("GameBackgroundMusic", GameBackgroundMusic);
  f("CategoryTitleColor", CategoryTitleColor)("EndGameRigs", EndGameRigs)("FinalGameParticles", FinalGameParticles);
  f("MainMenuParticlesAddress", MainMenuParticlesAddress)("ThematicPopUpAddress", ThematicPopUpAddress);
  f("ThematicPopUpKey", ThematicPopUpKey)("ForParentsPressed", ForParentsPressed)("ForParentsNormal", ForParentsNormal);
  f("BGPatter_back", BGPatter_back)("BGPattern_one", BGPattern_one)("BGPattern_two", BGPattern_two);
  f("UIButtonNormalBG", UIButtonNormalBG)("UIButtonPressedBG", UIButtonPressedBG)("SectionsButtons", SectionsButtons);
  f("BGPatternSprite", BGPatternSprite)("ThemeColor", ThemeColor)("GradientColor", GradientColor);
  f("GameIconDecor", GameIconDecor)("EpisodeIconDecor", EpisodeIconDecor)("Garland", Garland);
  f("IsIconBordersEnabled", IsIconBordersEnabled)("FrameColor", FrameColor);
}

void ThematicContentHandler::OnCreated() {
  if (!toolkit::StaysForTheRun(*this, Instance)) return;
  if (ThematicContent && menu::ThematicPopUp::IsPopUpHasBeenShownAtLeastOnce(ThematicContent->ThematicPopUpKey)) return;
  toolkit::ThematicMode::DisableThematicMode();  // who reads the store sees it off even before there is an answer
  toolkit::ThematicMode::DeleteChoice();
}

std::string ThematicContentHandler::GetFinalGameScreenRig() {
  const auto& rigs = ThematicContent->EndGameRigs;
  if (rigs.empty()) return "";
  const int next = std::exchange(*s_isFirstRigCall, false) ? 0 : *s_endGameRigIteratorIndex + 1;
  *s_endGameRigIteratorIndex = next % static_cast<int>(rigs.size());
  return rigs[static_cast<std::size_t>(*s_endGameRigIteratorIndex)];
}

std::shared_ptr<const ThematicContent> Season() {
  const auto handler = *ThematicContentHandler::Instance;
  return handler ? handler->ThematicContent : nullptr;
}
std::shared_ptr<const ThematicContent> SeasonInUse() {
  return toolkit::ThematicMode::IsThematicModeEnabled() ? Season() : nullptr;
}

// ---- garlands

void GarlandLightingController::Fields(FieldList& f) {
  f("lights", lights)("fadeDuration", fadeDuration)("delayBetweenGroups", delayBetweenGroups);
}

void GarlandLightingController::OnEnabled() {
  if (lights.empty()) return LogError("No lights assigned to the GarlandLightingController.");
  StartLightingCycle();
}

void GarlandLightingController::StartLightingCycle() {
  const float pause = fadeDuration + delayBetweenGroups;
  lightSequence = Sequence()
                      .Call({this, [this] { FadeLights(true, fadeDuration); }})
                      .Pause(pause)
                      .Call({this, [this] { FadeLights(false, fadeDuration); }})
                      .Pause(pause)
                      .Loops(-1);
}

void GarlandLightingController::StopLightingCycle() {
  lightSequence.Kill();
  for (const auto& light : lights) {
    if (!light) continue;
    KillTweens(light);
    light->colour.a = 0;
  }
}

void GarlandLightingController::FadeLights(bool lightEven, float duration) {
  for (std::size_t i = 0; i < lights.size(); ++i)
    if (lights[i]) FadeTo(Ref<CanvasItem>(lights[i]), (i % 2 == 0) == lightEven ? 1.f : 0.f, duration);
}

}  // namespace menu
