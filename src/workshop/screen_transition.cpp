/*
 * Fades a full-screen image in, announces that all is covered, and fades it out again. `Instance`
 * copies the template only when no transition has registered itself in `OnCreated`. With
 * `AutoMode` off the blinds stay shut until somebody calls `HideBlindsRoutine`.
 */
#include "workshop/screen_transition.h"

#include "engine/scene/scene_file.h"

using engine::Colour;

namespace workshop {
namespace {
const engine::Registered<ScreenTransition> kScreenTransition("workshop/ScreenTransition");
engine::PerRun<engine::Ref<ScreenTransition>> g_instance;
constexpr int kOrder = 30000;
}  // namespace

ScreenTransition& ScreenTransition::Instance() {
  if (!*g_instance) {
    engine::SceneObject& made = Copy(*engine::LoadAsset<engine::Template>("templates/ScreenTransitionCanvas"));
    made.name = "[=ScreenTransition= Controller]";
    *g_instance = made.Get<ScreenTransition>();
  }
  return **g_instance;
}

void ScreenTransition::OnCreated() {
  *g_instance = this;
  Object().Get<engine::Canvas>()->order = kOrder;
  Survive(Object());
  ImageForTransition().colour = toolkit::FirstColour(originColorToFade, originColor);
}

void ScreenTransition::ShowBlindsRoutine(float duration, std::optional<Colour> transitionColor) {
  Run(ShowBlinds(duration, transitionColor));
}

engine::Routine ScreenTransition::ShowBlinds(float duration, std::optional<Colour> transitionColor) {
  engine::Image& image = ImageForTransition();
  // Set before the fade, so taps are caught while the image is still transparent; `HideBlinds`
  // lets them through again at its end.
  image.catchesFingers = true;
  image.colour = transitionColor.value_or(engine::kWhite).WithAlpha(0);
  FadeTo(image, 1, duration / 2);
  // The fade runs beside this wait of equal length. With a duration of 1, listeners are told after
  // 0.5 seconds and the opening takes another 0.5.
  co_await engine::Seconds(duration / 2);
  (*OnFadeOut)();
  if (*AutoMode) HideBlindsRoutine(duration);
}

engine::Routine ScreenTransition::HideBlinds(float duration) {
  SetEnabled(true);
  FadeTo(ImageForTransition(), 0, duration / 2);
  co_await engine::Seconds(duration / 2);
  SetEnabled(false);
}

}  // namespace workshop
