// A television that looks into the tiniest things. The child switches it on, lets the cheese down, and moves two
// sliders, until somebody very small is seen in one of the holes.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/path_shape.h"
#include "engine/screen/animator.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/thought_bubble.h"

namespace cheese::game3 {
using namespace minigame;

// Each stage has a "button" with a "glow"; the later two have a "path" on which it slides.
class CheeseGame3 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

  std::vector<Ref<SceneObject>> allStages;
  Ref<Sprite> picture;  // on the screen, once it is on
  Ref<Animator> cheese;
  std::vector<Ref<SceneObject>> zoomed;  // both, around the hole into which we look
  Ref<Sprite> closeUp;
  Ref<Actor> character;  // who lives there
  Ref<Sprite> gausianBlur;
  Ref<ThoughtBubble> _hintOnScreen;  // shows the control that is meant
  std::vector<PictureRef> _hintImgs;
  std::vector<ClipPtr> intros, tasks, outros;
  ClipPtr buttonClick, tvOnSound, cheeseDownSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  Task<> PlayStage(int number);  // until its control has been pressed, or slid to its end
  Task<> ActionOnRedButtonPressed();
  Task<> ActionOnGreenButtonPressed();
  Task<> OnZoomEnd();
  Task<> OnBlurEnd();

  Task<> ButtonPressed(Ref<SceneObject> button);
  void Slide(float remaining);
  void ShowHint();
  void HideHint();
  void EndStage();
  Ref<SceneObject> Stage() const { return allStages.at(static_cast<std::size_t>(activeStageId)); }
  Ref<SceneObject> Button() const { return Stage()->Child("button"); }
  const Path& Way() const { return Stage()->Child("path")->Get<PathShape>()->InWorld(); }

  int activeStageId = 0;
  bool isOpen_ = false;  // its control can be used
  Completion<> stageDone_;
  Ref<SceneObject> objectToDrag;  // the button that slides
  int finger_ = -1;
  IdleHint hint_{5};
  Sequence glow_;
};

}  // namespace cheese::game3
