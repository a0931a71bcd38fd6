// The creature. It holds the shadow of what it wants, and then the thing itself.
#pragma once

#include <string>
#include <vector>

#include "engine/physics/colliders.h"
#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace seacreatures::game1 {
using namespace minigame;

struct CharacterAnimationSettings {
  std::string IdleAnimation, TapAnimation;
  std::string OutAnimation;                  // before it wants the next thing
  std::vector<std::string> RightAnimations;  // one of them
  std::string WrongAnimation, FinalAnimation;
  void Fields(FieldList& f) {
    f("IdleAnimation", IdleAnimation)("TapAnimation", TapAnimation)("OutAnimation", OutAnimation);
    f("RightAnimations", RightAnimations)("WrongAnimation", WrongAnimation)("FinalAnimation", FinalAnimation);
  }
};

class CharacterView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override { _rigAnimation->Play(0, _characterAnimationSettings.IdleAnimation, kLoop); }
  void OnPointerDown(Pointer&) override;

  void SetupItem(const std::string& itemName, bool isSilhouette);  // one has no effect on the other
  void ClearItem();

  Task<> PlayOutAsync() { return PlayAnimationSequenceAsync(_characterAnimationSettings.OutAnimation); }
  Task<> PlayRightAsync(bool isLastIteration);  // it keeps the last thing
  Task<> PlayWrongAsync();
  void PlayFinalAsync();

  Ref<SceneObject> TapZone;  // where the hand shows that things go

 private:
  Task<> PlayAnimationSequenceAsync(std::string primaryAnimation);  // and then the quiet one
  void SetItemAlpha(float alpha);

  Ref<Actor> _rigAnimation;
  Ref<BoxCollider> _boxCollider2D;
  CharacterAnimationSettings _characterAnimationSettings;
  std::vector<ClipPtr> RightSounds, TapSounds;
  ClipPtr WrongSound;
};

}  // namespace seacreatures::game1
