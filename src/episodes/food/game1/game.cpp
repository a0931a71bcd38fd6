#include "episodes/food/game1/game.h"

#include "engine/scene/camera.h"
#include "toolkit/device/screen_utils.h"

namespace food::game1 {
namespace {

const Registered<FoodGame1> kGame("food.game1/FoodGame1");

constexpr int kTrack = 1;

}  // namespace

void FoodGame1::Fields(FieldList& f) {
  f("_physics2DRaycaster", _physics2DRaycaster)("_skeletonZumel", _skeletonZumel);
  f("_idle", _idle)("_idleFreesbee", _idleFreesbee)("_jump", _jump)("_runLoop", _runLoop);
  f("maps", maps)("_intro", _intro)("_outro", _outro)("_emotions", _emotions);
  f("_appearSoundEffect", _appearSoundEffect)("_step1", _step1)("_step2", _step2);
  f.Does("StartIteration", &FoodGame1::StartIteration);
}

void FoodGame1::StartGame() {
  _skeletonZumel->onEvent.Add(this, &FoodGame1::OnUserDefinedEvent);
  _skeletonZumel->Play(kTrack, _idle, kLoop);
  StartScreenSettings();
}

Task<> FoodGame1::Introduction() {
  co_await Seconds(0.5f);
  _physics2DRaycaster->SetOn(true);
  co_await PlayVoiceOver(_intro);
  NextIteration();
}

void FoodGame1::StartScreenSettings() {
  using namespace EngineUtils;
  const std::size_t variant = ScreenUtils::IsTablet() ? 0 : ScreenUtils::IsPhone() ? 1 : 2;
  for (const Map& map : maps)
    for (std::size_t i = 0; i < map._border.size(); ++i) map._border[i]->SetActive(i == variant);
}

Task<> FoodGame1::NextIteration() {
  if (iteration_ > 0) co_await PlayVoiceOver(Now()._compliment);
  if (iteration_ == static_cast<int>(maps.size())) {
    FinishLvl();
    co_return;
  }
  ++iteration_;
  iteration_ == 1 ? IterationSettings() : NextMap();
}

// The frisbee appears, and with it the place to begin.
Task<> FoodGame1::IterationSettings() {
  const Map map = Now();
  PlaySoundEffect(_appearSoundEffect);
  map._hint->Object().SetActive(true);
  FadeTo(map._hint, 1, 0.5f);
  co_await ScaleTo(map._path->draggableObject, 1, 0.5f).Ease(Ease::OutBack);
  map._path->isOpen = IsPlayGame = true;
}

void FoodGame1::StartIteration() {
  IsPlayGame = false;
  _skeletonZumel->Play(kTrack, _jump);
  _skeletonZumel->Queue(kTrack, _idleFreesbee, kLoop);
  PlaySoundEffect(_emotions.Next());
  if (iteration_ < static_cast<int>(maps.size())) {
    Now()._path->draggableObject->SetActive(false);
    Now()._path->Object().SetActive(false);
    // The next frisbee is still too small to see.
    maps[static_cast<std::size_t>(iteration_)]._path->Object().SetActive(true);
  }
  NextIteration();
}

Task<> FoodGame1::NextMap() {
  constexpr float kRunSeconds = 2;
  _skeletonZumel->Play(kTrack, _runLoop, kLoop);
  MoveTo(Camera::Main()->Object(), Now()._gameCamera->Position(), kRunSeconds).Ease(Ease::Linear);
  co_await MoveTo(_skeletonZumel->Object(), Now()._zumelPosition->Position(), kRunSeconds).Ease(Ease::Linear);
  _skeletonZumel->Play(kTrack, _idle, kLoop);
  IterationSettings();
}

Task<> FoodGame1::FinishLvl() {
  co_await Seconds(0.5f);
  Celebrate();
  _skeletonZumel->Play(kTrack, _jump, kLoop);  // with the frisbee in his hands
  co_await PlayVoiceOver(_outro);
  EndGame();
}

void FoodGame1::OnUserDefinedEvent(const FigurePlay&, const FigureEvent& event) {
  if (event.name == "step1") PlaySoundEffect(_step1);
  if (event.name == "step2") PlaySoundEffect(_step2);
}

}  // namespace food::game1
