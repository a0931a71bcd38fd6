// The hero on the end screen of games: waves, thinks, stands about, thinks again when tapped, and cheers when the child
// chooses another game. "templates/FinalGameCharacter"; a season may have other heroes.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/audio.h"
#include "engine/screen/figure_actor.h"

namespace menu {

class FinalCharacterAnimation : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnPointerDown(engine::Pointer&) override { PlayThinkAnimation(); }

  void PlayHiAnimation();
  void PlayThinkAnimation();
  void PlayFunAnimation();  // and stays like that

 private:
  std::vector<std::string> ChooseCharacters() const;      // their templates
  void Play(const std::vector<std::string>& animations);  // the last one again and again, if there are several
  void OnAnimationStarted(const engine::FigurePlay& play);

  static constexpr const char *s_animHi = "hi", *s_animFun = "fun", *s_animThinks = "thinks", *s_animIdle = "idle";

  std::vector<engine::Ref<engine::SceneObject>> _rigParents;  // one for each character
  engine::ClipPtr _hiAudio, _funAudio, _thinkAudio, _idleAudio;
  std::map<std::string, engine::ClipPtr> _animationAudioMap;
  std::vector<engine::Ref<engine::Actor>> _skeletonAnimations;
  std::vector<std::vector<std::string>> _characterNames = {{"Pexo"}};  // one group of them is chosen
};

}  // namespace menu
