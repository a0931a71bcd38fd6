#include "menu/end_screens/final_game_character.h"

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/scene/scene_file.h"
#include "menu/thematic_content.h"

namespace menu {

using namespace engine;

static const Registered<FinalCharacterAnimation> kFinalCharacterAnimation("menu/FinalCharacterAnimation");

void FinalCharacterAnimation::Fields(FieldList& f) {
  f("rigParents", _rigParents)("hiAudio", _hiAudio)("funAudio", _funAudio)("thinkAudio", _thinkAudio);
  f("idleAudio", _idleAudio)("characterNames", _characterNames);
}

void FinalCharacterAnimation::OnStart() {
  _animationAudioMap = {
      {s_animHi, _hiAudio}, {s_animFun, _funAudio}, {s_animThinks, _thinkAudio}, {s_animIdle, _idleAudio}};
  const std::vector<std::string> characters = ChooseCharacters();
  for (std::size_t i = 0; i < std::min(characters.size(), _rigParents.size()); ++i) {
    const auto actor = Copy(*LoadAsset<Template>(characters[i]), _rigParents[i]).GetBelow<Actor>().at(0);
    actor->onStart.Add(this, &FinalCharacterAnimation::OnAnimationStarted);
    _skeletonAnimations.push_back(actor);
  }
  PlayHiAnimation();
}

std::vector<std::string> FinalCharacterAnimation::ChooseCharacters() const {
  std::vector<std::string> templates;
  if (SeasonInUse()) {
    templates.push_back((*ThematicContentHandler::Instance)->GetFinalGameScreenRig());
  } else if (!_characterNames.empty()) {
    const int group = RandomInt(0, static_cast<int>(_characterNames.size()) - 1);
    for (const std::string& name : _characterNames[static_cast<std::size_t>(group)])
      templates.push_back("templates/" + name + "FinalGame");
  }
  std::erase_if(templates, [](const std::string& path) { return !HasContent(path + ".json"); });
  return templates;
}

void FinalCharacterAnimation::PlayHiAnimation() { Play({s_animHi, s_animThinks, s_animIdle}); }
void FinalCharacterAnimation::PlayThinkAnimation() { Play({s_animThinks, s_animIdle}); }
void FinalCharacterAnimation::PlayFunAnimation() { Play({s_animFun}); }

void FinalCharacterAnimation::Play(const std::vector<std::string>& animations) {
  for (const auto& character : _skeletonAnimations) {
    if (!character) continue;
    character->Play(0, animations.front());
    for (std::size_t i = 1; i < animations.size(); ++i)
      character->Queue(0, animations[i], i + 1 == animations.size() ? kLoop : false);
  }
}

void FinalCharacterAnimation::OnAnimationStarted(const FigurePlay& play) {
  Log("Animation started: " + play.name);
  if (const ClipPtr clip = _animationAudioMap[play.name]) WorldSounds().Play(clip, SoundKind::Sound);
  for (const auto& character : _skeletonAnimations)  // he wonders what comes next, and looks forward to it
    if (play.name == s_animThinks) character->SetPart("mouth", "smile");
    else character->ResetSlots();
}

}  // namespace menu
