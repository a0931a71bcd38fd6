// The blinds: a colour that covers the whole screen for a moment, over everything else.
//
// Instead of this the app uses toolkit/scene/scene_transition.h.
#pragma once

#include <optional>

#include "engine/scene/world.h"
#include "engine/screen/canvas_items.h"
#include "toolkit/scene/scene_transition.h"

namespace workshop {

class ScreenTransition : public engine::Component {
 public:
  static ScreenTransition& Instance();  // made when there is none; survives scenes

  static inline engine::PerRun<bool> AutoMode{true};  // they open again by themselves
  static void SetMode(bool autoMode) { *AutoMode = autoMode; }
  static inline engine::PerRun<engine::Event<>> OnFadeOut;  // all is covered

  void Fields(engine::FieldList& f) override { f("originColor", originColor)("originColorToFade", originColorToFade); }
  void OnCreated() override;

  // Each way takes half the duration. Without a colour they are white.
  void ShowBlindsRoutine(float duration, std::optional<engine::Colour> transitionColor = {});
  void HideBlindsRoutine(float duration) { Run(HideBlinds(duration)); }
  void SetEnabled(bool enabled) { ImageForTransition().catchesFingers = enabled; }  // fingers reach nothing below
  void ForceToHide() { Object().SetActive(false); }
  engine::Image& ImageForTransition() const { return *Object().Child("Image")->Get<engine::Image>(); }

  engine::Colour originColor;
  toolkit::OriginColorToFade originColorToFade = toolkit::OriginColorToFade::Black;

 private:
  engine::Routine ShowBlinds(float duration, std::optional<engine::Colour> transitionColor);
  engine::Routine HideBlinds(float duration);
};

}  // namespace workshop
