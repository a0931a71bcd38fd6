/*
 * Covers the screen with a coloured image, changes the scene behind it and uncovers it again. The
 * calls with a transition go through ChangeScene, which fades in and hands over to CarryOut; the
 * plain ones start at CarryOut, which changes the scene and fades out. All share one image, one
 * record of the previous scene and the counter covers_, which blocks fingers and answers
 * IsRunning.
 */
#include "toolkit/scene/scene_transition.h"

#include "engine/base/log.h"
#include "engine/scene/audio.h"
#include "engine/scene/scene_file.h"

namespace toolkit {

using namespace engine;

static const Registered<SceneTransition> kSceneTransition("toolkit/SceneTransition");

constexpr int kAboveAllCanvases = 9999;

// Records the new component at once instead of leaving that to OnStart, so a second call before
// then finds it and makes no other copy.
SceneTransition& SceneTransition::_instance() {
  if (!*s_internalInstance) {
    SceneObject& made = Copy(*LoadAsset<Template>("templates/SceneTransitionCanvas"));
    made.name = "[Scene Transition Controller]";
    Survive(made);  // its caller may leave the scene before it starts
    *s_internalInstance = made.Get<SceneTransition>();
  }
  return **s_internalInstance;
}

bool SceneTransition::IsRunning() { return *s_internalInstance && (*s_internalInstance)->covers_ > 0; }

void SceneTransition::Fields(FieldList& f) { f("originColor", originColor)("originColorToFade", originColorToFade); }

void SceneTransition::OnCreated() {
  _soundTransition = FindClip("sounds/scene_transition");
  if (!_soundTransition)
    LogWarning("There's no scene_transition sound in Resources folder. It's ok if it's done intentionally.");
}

void SceneTransition::OnStart() {
  *s_internalInstance = this;
  Object().Get<Canvas>()->order = kAboveAllCanvases;
  Survive(Object());
  // A change may begin between the making of this object and its start. Going on would replace the
  // colour of that change and the scene name it has recorded.
  if (covers_ > 0) return;  // somebody was quicker, and has set all the rest
  imageForTransition().colour = FirstColour(originColorToFade, originColor);
  SetPreviousSceneName();
}

// ---- changing the scene

// While one of these exists nothing below can be touched, whatever ends the change.
class SceneTransition::Cover {
 public:
  // Being tied to a scope, the count also goes down when a task ends early or with an error.
  explicit Cover(SceneTransition& transition) : transition_(transition) { transition_.BlockFingers(); }
  ~Cover() { transition_.FreeFingers(); }
  Cover(const Cover&) = delete;

 private:
  SceneTransition& transition_;
};

// Covers nest. ChangeScene raises the count to 1 and CarryOut to 2; when CarryOut ends it is back
// at 1, and the image still catches fingers until ChangeScene ends as well.
void SceneTransition::BlockFingers() {
  ++covers_;
  SetRaycastTarget(true);
}
void SceneTransition::FreeFingers() {
  if (--covers_ == 0) SetRaycastTarget(false);
}

Task<bool> SceneTransition::LoadSceneAsyncWithTransition(std::string nameOfScene, float duration,
                                                         MaybeColour transitionColor) {
  return ChangeScene(Change::Load, std::move(nameOfScene), duration, transitionColor);
}
Task<bool> SceneTransition::LoadAdditiveSceneAsyncWithTransition(std::string nameOfScene, float duration,
                                                                 MaybeColour transitionColor,
                                                                 Callback<> actionWhenComplete) {
  return ChangeScene(Change::Add, std::move(nameOfScene), duration, transitionColor, std::move(actionWhenComplete));
}
Task<bool> SceneTransition::UnloadAdditiveSceneAsyncWithTransition(std::string nameOfScene, float duration,
                                                                   MaybeColour transitionColor,
                                                                   Callback<> actionWhenComplete) {
  return ChangeScene(Change::Unload, std::move(nameOfScene), duration, transitionColor, std::move(actionWhenComplete));
}
Task<bool> SceneTransition::LoadSceneAsync(std::string nameOfScene, float duration) {
  return CarryOut(Change::Load, std::move(nameOfScene), duration);
}
Task<bool> SceneTransition::LoadAdditiveSceneAsync(std::string nameOfScene, float duration) {
  return CarryOut(Change::Add, std::move(nameOfScene), duration);
}
Task<bool> SceneTransition::UnloadSceneAsync(std::string nameOfScene, float duration) {
  return CarryOut(Change::Unload, std::move(nameOfScene), duration);
}

// Runs actionWhenComplete after the fade out, and also when the scene could not be changed; only
// the answer tells the two apart.
Task<bool> SceneTransition::ChangeScene(Change change, std::string nameOfScene, float duration,
                                        MaybeColour transitionColor, Callback<> actionWhenComplete) {
  const Cover cover(*this);
  PlayTransitionSound();
  SetTransitionImageColor(transitionColor);
  co_await FadeIn(duration / 2);
  const bool isDone = co_await CarryOut(change, nameOfScene, duration);
  actionWhenComplete();
  co_return isDone;
}

// Has a cover of its own because the calls without a transition come here directly.
Task<bool> SceneTransition::CarryOut(Change change, std::string nameOfScene, float duration) {
  const Cover cover(*this);
  const std::string before = previouSceneName;
  // Has to come before the change, while the old scene is still the active one.
  SetPreviousSceneName();
  World& world = World::Now();
  const Completion<bool> done =
      change == Change::Unload ? world.UnloadScene(nameOfScene) : world.LoadScene(nameOfScene, change == Change::Add);
  co_await Until([done] { return done.IsOver(); });
  const bool isDone = co_await done;
  if (!isDone) previouSceneName = before;  // still in the old scene, and the way back from there is the same
  // Runs after a failure too, or the colour would stay over the old scene.
  co_await FadeOut(duration / 2);
  co_return isDone;
}

// Halves a duration that its callers here have halved already: a change of 1 second calls FadeIn
// with 0.5, and the image takes 0.25 to cover the screen. The fade runs by itself; FadeEnded is
// sent after waiting a frame and then the same time.
Task<> SceneTransition::Fade(float to, float duration) {
  FadeStarted(to);
  FadeTo(imageForTransition(), to, duration / 2);
  co_await NextFrame();
  co_await Seconds(duration / 2);
  FadeEnded(to);
}

// The task ends after half a second, when the screen is covered, so that the caller can change
// things unseen. Uncovering takes another half second and needs nobody to wait for it; fingers are
// freed at its end.
Task<> SceneTransition::TransitionFadeInOut() {
  constexpr float kSeconds = 0.5f;
  const auto uncover = [this] {
    FadeTo(imageForTransition(), 0, kSeconds).Then({this, &SceneTransition::FreeFingers});
  };
  BlockFingers();
  FadeTo(imageForTransition(), 1, kSeconds).Then({this, uncover});  // also when the caller is gone by then
  co_await Seconds(kSeconds);
}

// Each fade takes half of the duration, not a quarter as in the tasks: with 1 second the scene is
// loaded after 0.5. The sequence outlasts this call, so a Cover in this scope would end too soon;
// fingers are blocked and freed by hand instead.
void SceneTransition::LoadSceneWithTransition(const std::string& nameOfScene, bool transparent, float duration,
                                              MaybeColour transitionColor) {
  const Running belongsHere(this);
  PlayTransitionSound();
  BlockFingers();
  SetTransitionImageColor(transitionColor);
  Sequence()
      .Add(FadeTo(imageForTransition(), transparent ? 0 : 1, duration / 2))
      .Call([this, nameOfScene] { LoadScene(nameOfScene); })
      .Add(FadeTo(imageForTransition(), 0, duration / 2))
      .Call([this] { FreeFingers(); });
}

void SceneTransition::LoadScene(const std::string& nameOfScene) {
  // The name must be taken before the load, which may change the active scene.
  SetPreviousSceneName();
  World::Now().LoadScene(nameOfScene);
}

// ---- its parts

void SceneTransition::PlayTransitionSound() {
  if (_soundTransition) WorldSounds().Play(_soundTransition, SoundKind::Interface, {.survivesScene = true});
}

void SceneTransition::SetTransitionImageColor(MaybeColour transitionColor) {
  // Only the alpha is dropped here, so the fade that follows starts from nothing in the right hue.
  imageForTransition().colour = transitionColor.value_or(kWhite).WithAlpha(0);
  imageForTransition().fadedOut = false;  // by the change before: or fingers would go through it for one more frame
}

void SceneTransition::SetRaycastTarget(bool state) { imageForTransition().catchesFingers = state; }
void SceneTransition::SetPreviousSceneName() { previouSceneName = World::Now().ActiveScene(); }

}  // namespace toolkit
