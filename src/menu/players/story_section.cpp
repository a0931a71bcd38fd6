#include "menu/players/story_section.h"

#include "catalogue/games_data.h"
#include "catalogue/item_icon_loader.h"
#include "engine/base/log.h"
#include "menu/players/player_controls.h"
#include "menu/players/story_page.h"

namespace menu {

using namespace engine;

static const Registered<StorySection> kStorySection("menu/StorySection");

constexpr float kFillSeconds = 0.2f, kPopSeconds = 0.25f, kSettleSeconds = 0.1f;

void StorySection::Fields(FieldList& f) {
  f("Type", Type)("rect", _rect)("gameCoverIcon", _gameCoverIcon)("joystickIcon", _joystickIcon);
  f("iconFrame", _iconFrame)("iconParent", _iconParent)("gameButton", _gameButton)("unfilledColor", unfilledColor);
  f("bgImageRect", bgImageRect)("fillImageRect", fillImageRect);
}

Task<> StorySection::Init(std::string sceneHeader, Callback<> actionOnGameIconClick) {
  SceneHeader = sceneHeader;
  if (!IsGameSection()) co_return;
  _iconParent->SetScale(0);
  _joystickIcon->Object().SetScale(1);
  FillGameSection(0);

  const PictureRef cover = co_await (*catalogue::ItemIconLoader::Instance)
                               ->LoadGameIconAsync(*StoryPageDataProcessor::s_currentEpisode,
                                                   catalogue::GamesData::GetGameIndexFromSceneHeader(sceneHeader),
                                                   _itemPresenceToken.Token());
  if (cover) _gameCoverIcon->picture = cover;
  _actionOnClick = actionOnGameIconClick;
  _gameButton->onClick.Add(actionOnGameIconClick);
}

void StorySection::OnPointerDown(Pointer&) {
  if (!IsGameSection()) return;
  Log("LAUNCHING GAME REQUEST WHEN TOUCH DOWN ON JOYSTICK ICON");
  _actionOnClick();
}

void StorySection::SetFill(float fillValue) {
  if (fillValue == currentFillValue) return;
  currentFillValue = fillValue;
  IsGameSection() ? FillGameSection(fillValue) : FillVideoSection(fillValue);
}

void StorySection::FillGameSection(float fillValue) {
  for (const Ref<Image>& image : {_joystickIcon, _iconFrame}) {
    KillTweens(image);
    TintTo(image, fillValue > 0 ? kWhite : unfilledColor, kFillSeconds);
  }
}

void StorySection::FillVideoSection(float fillValue) {
  if (sectionWidth == 0) sectionWidth = bgImageRect->Size().x;
  FillBar(*fillImageRect, sectionWidth, fillValue);
}

static void ScaleInTwoSteps(Tween& running, Ref<SceneObject> object, float first, float firstSeconds, float then,
                            float thenSeconds) {
  running.Kill();
  running = Sequence().Add(ScaleTo(object, first, firstSeconds)).Add(ScaleTo(object, then, thenSeconds));
}

void StorySection::Show() {
  Log("SHOW ICON");
  if (std::exchange(isIconShown, true)) return;
  ScaleInTwoSteps(iconPop_, _iconParent, 1.1f, kPopSeconds, 1, kSettleSeconds);
  ScaleInTwoSteps(joystickPop_, _joystickIcon->Object(), 0.85f, kPopSeconds, 0.9f, kSettleSeconds);
}

void StorySection::Hide() {
  if (!std::exchange(isIconShown, false)) return;
  ScaleInTwoSteps(iconPop_, _iconParent, 1.1f, kSettleSeconds, 0, kPopSeconds);
  ScaleInTwoSteps(joystickPop_, _joystickIcon->Object(), 0.85f, kPopSeconds, 1, kSettleSeconds);
}

}  // namespace menu
