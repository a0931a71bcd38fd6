// Changes the scene behind a colour that covers the screen, and remembers where one came from.
//
//   SceneTransition::_instance().LoadSceneAsyncWithTransition("MainMenu", 1);   // white; a colour may be given
//
// With a duration of 1 it takes a quarter of a second to cover the screen and another to show the new scene. Nothing can
// be touched in between, and the back key is silent. All of this belongs to the transition, not to who asked for it: the
// caller may go with its scene. A scene that can't be loaded is logged; the old one stays and can be touched again, and
// the answer is false.
#pragma once

#include <optional>
#include <string>

#include "engine/machine/sound.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"
#include "engine/screen/canvas_items.h"

namespace toolkit {

enum class OriginColorToFade { Black, White, Custom };
inline engine::Colour FirstColour(OriginColorToFade from, engine::Colour custom) {
  if (from == OriginColorToFade::Custom) return custom;
  return from == OriginColorToFade::Black ? engine::Colour{0, 0, 0, 0} : engine::Colour{1, 1, 1, 0};
}

class SceneTransition : public engine::Component {
 public:
  static SceneTransition& _instance();  // made when there is none; survives scenes
  static bool IsRunning();

  // Told how opaque the colour will be (1 or 0), and then that it is so.
  engine::Event<float> FadeStarted, FadeEnded;
  std::string previouSceneName;  // the active one before the last change

  using MaybeColour = std::optional<engine::Colour>;  // none: white
  engine::Task<bool> LoadSceneAsyncWithTransition(std::string nameOfScene, float duration,
                                                  MaybeColour transitionColor = {});
  engine::Task<bool> LoadAdditiveSceneAsyncWithTransition(std::string nameOfScene, float duration,
                                                          MaybeColour transitionColor = {},
                                                          engine::Callback<> actionWhenComplete = {});
  engine::Task<bool> UnloadAdditiveSceneAsyncWithTransition(std::string nameOfScene, float duration,
                                                            MaybeColour transitionColor = {},
                                                            engine::Callback<> actionWhenComplete = {});
  // The second halves of these: the change, then the colour fades away.
  engine::Task<bool> LoadSceneAsync(std::string nameOfScene, float duration);
  engine::Task<bool> LoadAdditiveSceneAsync(std::string nameOfScene, float duration);
  engine::Task<bool> UnloadSceneAsync(std::string nameOfScene, float duration);

  engine::Task<> FadeIn(float duration) { return Fade(1, duration); }
  engine::Task<> FadeOut(float duration) { return Fade(0, duration); }
  engine::Task<> Fade(float to, float duration);  // takes half of the duration
  engine::Task<> TransitionFadeInOut();           // a blink of a second within a scene

  // Without events, and with the scene loaded in the middle. Transparent: the old scene is seen until then.
  void LoadSceneWithTransition(const std::string& nameOfScene, bool transparent, float duration,
                               MaybeColour transitionColor = {});
  void LoadScene(const std::string& nameOfScene);  // at once
  void PlayTransitionSound();
  void SetTransitionImageColor(MaybeColour transitionColor);  // and makes it transparent
  void SetRaycastTarget(bool state);                          // true: fingers reach nothing below
  void SetPreviousSceneName();

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;

  engine::Colour originColor;
  OriginColorToFade originColorToFade = OriginColorToFade::Black;  // until the first change

 private:
  class Cover;
  enum class Change { Load, Add, Unload };
  engine::Task<bool> CarryOut(Change change, std::string nameOfScene, float duration);
  engine::Task<bool> ChangeScene(Change change, std::string nameOfScene, float duration, MaybeColour transitionColor,
                                 engine::Callback<> actionWhenComplete = {});
  void BlockFingers();
  void FreeFingers();
  engine::Image& imageForTransition() const { return *Object().Child("Image")->Get<engine::Image>(); }

  static inline engine::PerRun<engine::Ref<SceneTransition>> s_internalInstance;
  engine::ClipPtr _soundTransition;
  int covers_ = 0;  // changes that are under way
};

}  // namespace toolkit

template <>
struct engine::EnumNames<toolkit::OriginColorToFade> {
  static constexpr const char* kNames[] = {"Black", "White", "Custom"};
};
