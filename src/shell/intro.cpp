#include "shell/intro.h"

#include <charconv>
#include <optional>

#include "engagement/notification_controller.h"
#include "engagement/rate_us.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/scene/audio.h"
#include "engine/screen/input.h"
#include "localization/languages.h"
#include "parents/shelf_data.h"
#include "shell/update_app_service.h"
#include "toolkit/scene/scene_transition.h"
#include "toolkit/sound/background_music.h"
#include "toolkit/sound/sound_effect.h"
#include "toolkit/storage/app_preferences.h"

namespace shell {

using namespace engine;
using engagement::NotificationController;

static const Registered<IntroScene> kIntroScene("shell/IntroScene");

constexpr int kIntroTrack = 1;
constexpr float kFadeSeconds = 1;

void InitialSettings::Fields(FieldList& f) {
  f("multitouchInitialState", _multitouchInitialState)("audioFiles", audioFiles)("orientation", orientation);
  f("rigDataAsset", rigDataAsset)("animationName", animationName)("introMainAudio", _introMainAudio);
  f("sceneToLoad", sceneToLoad)("firstNotificationInterval", firstNotificationInterval);
  f("repeatNotificationInterval", repeatNotificationInterval)("appTitleTermKey", appTitleTermKey);
  f("restoreSoundVolume", _restoreSoundVolume)("forceUpdateEnabled", _forceUpdateEnabled);
}

void InitialSettings::OnCreated() {
  Object().Add<toolkit::AudioManager>();
  ExceptionInLanguages();
}

void InitialSettings::OnStart() {
  Input::Now().multiTouch = _multitouchInitialState;
  audioController = *toolkit::AudioManager::audioController;
  Run(SetAnimation());
  SetAppOrientation();
  CreateSceneTransition();
  CreateShelfData();
  CreateLocalNotification();
  CreateBackgroundMusic();
  CreateRateUpController();
  StartGame();
}

// ---- preparing

void InitialSettings::ExceptionInLanguages() {
  using localization::Languages::SetCurrent;
  const std::string culture = Device().languageIso3, device = localization::Languages::OfDevice();
  Log("culture: " + culture + ", device language: " + device);
  if (device == "Unknown") return;
  SetCurrent(device == "SerboCroatian" ? "Croatian" : device);
  if (culture == "fil") SetCurrent("Tagalog");
}

void InitialSettings::SetAppOrientation() {
  const bool landscape = orientation == Orientation::Landscape;
  AllowRotations({.landscapeLeft = landscape, .landscapeRight = landscape, .portraitUpsideDown = !landscape});
}

// Makes an object for the whole run, unless a scene has brought it already.
template <class T>
static Ref<T> MakeController(const char* name) {
  if (FindByName(name)) return nullptr;
  return MakeObject(name).Add<T>();
}

void InitialSettings::CreateSceneTransition() {
  if (!FindByName("[Scene Transition Controller]")) toolkit::SceneTransition::_instance();
}
void InitialSettings::CreateShelfData() { MakeController<parents::ShelfData>("[Shelf Data Controller]"); }
void InitialSettings::CreateBackgroundMusic() {
  MakeController<toolkit::BackgroundMusic>("[Background Music Controller]");
}
void InitialSettings::CreateRateUpController() { MakeObject("[Rate Us Controller]").Add<engagement::RateUs>(); }

// "3.0.0.0". One that has not four parts changes nothing; one with a part that is no whole number says so.
static void ReadInterval(const std::string& text, const char* name, NotificationController::TimerStruct& timer) {
  std::vector<std::string> parts{""};
  for (const char c : text) c == '.' ? void(parts.emplace_back()) : parts.back().push_back(c);
  if (parts.size() != 4) return;
  int numbers[4];
  for (std::size_t i = 0; i < 4; ++i) {
    const char* end = parts[i].data() + parts[i].size();
    const auto read = std::from_chars(parts[i].data(), end, numbers[i]);
    if (read.ec != std::errc() || read.ptr != end) return Log(std::string("not correct entry ") + name);
  }
  timer = {numbers[0], numbers[1], numbers[2], numbers[3]};
}

void InitialSettings::CreateLocalNotification() {
  const auto controller = MakeController<NotificationController>("[Notification Controller]");
  if (!controller) return;
  controller->appTitleTermKey = appTitleTermKey;
  ReadInterval(firstNotificationInterval, "firstNotificationInterval", controller->firstNotificationTimer);
  ReadInterval(repeatNotificationInterval, "repeatNotificationInterval", controller->repeatNotificationTimer);
}

// ---- the intro

Routine InitialSettings::SetAnimation() {
  const FigurePlayRef animation = PlayIntro(animationName);
  PlayRig(animation);
  co_await NextFrame();
  if (!animation) OnEndRig();  // nothing to wait for
}

FigurePlayRef InitialSettings::PlayIntro(const std::string& animation) {
  if (!rigDataAsset) return nullptr;
  SceneObject& object = MakeObject("intro");
  rig = object.Add<Actor>();
  object.Add<FigureSprite>();
  rig->drawing = rigDataAsset;
  rig->onEvent.Add(this, &InitialSettings::OnUserDefinedEvent);
  return rig->Play(kIntroTrack, animation);
}

void InitialSettings::PlayRig(const FigurePlayRef& animation) {
  if (animation) animation->onEnd.Add({this, [this](const FigurePlay&) { OnEndRig(); }});
  if (const ClipPtr background = PlayFromList("bg", audioFiles)) WorldSounds().Play(background, SoundKind::Sound);
  if (_introMainAudio) WorldSounds().Play(_introMainAudio, SoundKind::Music);
}

void InitialSettings::OnUserDefinedEvent(const FigurePlay&, const FigureEvent& event) {
  if (event.name == "sound") PlayIntroRigSound(event.text);
}

void InitialSettings::PlayIntroRigSound(const std::string& name) {
  if (const ClipPtr clip = PlayFromList(name.substr(0, name.rfind('.')), audioFiles))
    WorldSounds().Play(clip, SoundKind::Music);
}

ClipPtr InitialSettings::PlayFromList(const std::string& fileName, const std::vector<ClipPtr>& list) const {
  for (const ClipPtr& clip : list)
    if (clip && clip->Name() == fileName) return clip;
  return nullptr;
}

// ---- leaving

void InitialSettings::OnEndRig() {
  if (_restoreSoundVolume) RestoreSoundsVolume();
  const auto scope = _forceUpdateEnabled ? UpdateAppScope::Instance() : nullptr;
  if (scope && scope->HasService()) LoadNewScene();
  else Leave();
}

void InitialSettings::RestoreSoundsVolume() {
  using namespace toolkit;
  SetMusicSwitch(AppPreferences::GetFloat(AppSection::Core, AppStorageKey::MusicVolume, 1));
  SetSoundSwitch(AppPreferences::GetFloat(AppSection::Core, AppStorageKey::SfxVolume, 1));
}

Task<> InitialSettings::LoadNewScene() {
  if (const auto scope = shell::UpdateAppScope::Instance()) co_await scope->ValidateAppVersionAsync();
  World::Now().LoadScene(sceneToLoad);
}

void InitialSettings::Leave() {
  toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(sceneToLoad, kFadeSeconds);
}

}  // namespace shell
