// One stop on the slider of a story: a film part whose bar fills, or a game that can be played. The templates are
// "templates/StoryVideoSection" and "templates/StoryGameSection".
//
//   section->Init("Game2", {this, &StoryPlayer::LaunchGame});
//   section->SetFill(1);
#pragma once

#include <string>

#include "engine/screen/controls.h"

namespace menu {

enum class StorySectionType { Video, Game };

class StorySection : public engine::Component {
 public:
  static constexpr float s_gameSectionWidth = 88.6f;
  static float GetCorrectedGameSectionWidth() { return s_gameSectionWidth; }

  void Fields(engine::FieldList& f) override;
  void OnDestroyed() override { _itemPresenceToken.Cancel(); }
  void OnPointerDown(engine::Pointer& pointer) override;

  engine::Task<> Init(std::string sceneHeader, engine::Callback<> actionOnGameIconClick);
  bool IsGameSection() const { return Type == StorySectionType::Game; }
  void SetWidth(float width) { _rect->SetSize({width, _rect->Size().y}); }
  void SetFill(float fillValue);  // from 0 to 1; a game is reached or not
  void Show();                    // its picture pops out of the slider, and back
  void Hide();

  StorySectionType Type = StorySectionType::Video;
  std::string SceneHeader;  // "video-part-2", "Game3"

 private:
  void FillGameSection(float fillValue);
  void FillVideoSection(float fillValue);

  engine::Ref<engine::Rectangle> _rect;
  // Of a game:
  engine::Ref<engine::Image> _gameCoverIcon, _joystickIcon, _iconFrame;
  engine::Ref<engine::SceneObject> _iconParent;  // what pops out
  engine::Ref<engine::Button> _gameButton;
  engine::Callback<> _actionOnClick;
  engine::Colour unfilledColor{0.73f, 0.73f, 0.73f, 1};
  // Of a film:
  engine::Ref<engine::Rectangle> bgImageRect, fillImageRect;
  float sectionWidth = 0;  // 0: not measured yet

  engine::CancelSource _itemPresenceToken;
  float currentFillValue = 0;
  bool isIconShown = false;
  engine::Tween iconPop_, joystickPop_;
};

}  // namespace menu

template <>
struct engine::EnumNames<menu::StorySectionType> {
  static constexpr const char* kNames[] = {"Video", "Game"};
};
