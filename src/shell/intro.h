// The start of the app, in "IntroScene": prepares the process, makes the objects that live for the whole run, plays the
// intro and leaves for `sceneToLoad`.
#pragma once

#include <string>
#include <vector>

#include "engine/machine/sound.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/figure_actor.h"
#include "toolkit/sound/audio_controller.h"

namespace engagement {
class NotificationController;
}

namespace shell {

enum class Orientation { Landscape, Portrait };

class InitialSettings : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;

  void ExceptionInLanguages();  // begins with the device's language
  virtual void SetAppOrientation();
  void CreateSceneTransition();
  void CreateShelfData();
  virtual void CreateLocalNotification();
  void CreateBackgroundMusic();
  void CreateRateUpController();
  virtual void StartGame() = 0;  // when all is prepared
  virtual engine::Routine SetAnimation();
  void RestoreSoundsVolume();
  engine::Task<> LoadNewScene();  // once this version of the app is known to be allowed

 protected:
  // Shows the intro's figure and plays a move of it, once.
  engine::FigurePlayRef PlayIntro(const std::string& animation);
  void OnUserDefinedEvent(const engine::FigurePlay&, const engine::FigureEvent& event);
  void OnEndRig();
  void Leave();  // behind a white fade
  engine::ClipPtr PlayFromList(const std::string& fileName, const std::vector<engine::ClipPtr>& list) const;

  bool _multitouchInitialState = false;
  std::vector<engine::ClipPtr> audioFiles;  // found by their names; "bg" begins with the animation
  Orientation orientation = Orientation::Landscape;
  engine::FigureDrawingRef rigDataAsset;
  engine::Ref<engine::Actor> rig;
  std::string animationName = "intro";
  toolkit::AudioControllerRef audioController;
  engine::ClipPtr _introMainAudio;
  std::string sceneToLoad = "MainMenu";
  // Until the first reminder, and between the later ones: days.hours.minutes.seconds
  std::string firstNotificationInterval = "3.0.0.0", repeatNotificationInterval = "4.0.0.0";
  std::string appTitleTermKey;
  bool _restoreSoundVolume = false;
  bool _forceUpdateEnabled = false;

 private:
  void PlayRig(const engine::FigurePlayRef& animation);
  void PlayIntroRigSound(const std::string& name);
};

class IntroScene : public InitialSettings {
 public:
  void StartGame() override {}
};

}  // namespace shell

template <>
struct engine::EnumNames<shell::Orientation> {
  static constexpr const char* kNames[] = {"Landscape", "Portrait"};
};
