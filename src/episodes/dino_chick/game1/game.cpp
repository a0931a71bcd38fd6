#include "episodes/dino_chick/game1/game.h"

#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/multi_touch_manager.h"

namespace dino_chick::game1 {

static const Registered<DinoChickGame1> kGame("dino_chick.game1/DinoChickGame1");

void DinoChickGame1::Fields(FieldList& f) {
  f("footprints", things)("printSounds", printSounds)("wrongAudioClip", wrongAudioClip);
  f("intro", intro)("task", task)("outro", outro)("_time", hint.period)("nextSceneObject", nextSceneObject);
}

void DinoChickGame1::StartGame() {
  for (const auto& print : things) {
    if (!IsRight(print)) continue;
    print->Child("light")->SetActive(false);
    dark_.push_back(print);
  }
}

Task<> DinoChickGame1::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(intro);
  isOpen = true;
  PlayVoiceOver(task);
  ChooseHint();
}

void DinoChickGame1::Right(Ref<SceneObject> print) {
  std::erase(things, print);
  std::erase(dark_, print);
  PlaySoundEffect(AnyOf(printSounds));
  const auto light = print->Child("light")->Get<Sprite>();
  light->Object().SetActive(true);
  light->SetAlpha(0);
  FadeTo(light, 1, 0.2f);
  ChooseHint();
  if (dark_.empty()) OnGameEnded();
}

void DinoChickGame1::Wrong(Ref<SceneObject>) {
  PlaySoundEffect(wrongAudioClip);
  ChooseHint();
}

void DinoChickGame1::ChooseHint() {
  hint.Stop();
  if (dark_.empty()) return;
  const auto print = AnyOf(dark_);
  hint.Start([=] { HintController::ShowHint(print, print, 0.35f, 1.5f); });
}

Task<> DinoChickGame1::OnGameEnded() {
  isOpen = false;
  if (!nextSceneObject) Celebrate();
  co_await PlayVoiceOver(outro);
  if (nextSceneObject) {
    Object().SetActive(false);
    nextSceneObject->SetActive(true);
  } else {
    EndGame();
  }
}

}  // namespace dino_chick::game1
