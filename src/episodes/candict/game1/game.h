// Three pictures of Pexo, who ate too many sweets. In each the child looks for one thing and taps it: the tooth that
// hurts, the toothbrush, the apple. The picture in question is in front, the others are blurred.
#pragma once

#include "engine/screen/animator.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/idle_clock.h"

namespace candict::game1 {
using namespace minigame;

class CandictGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnUpdate() override;
  void OnClick(Pointer& finger) override;

  Task<> ActionOnFind(Ref<SceneObject> mark);
  void CardAnimation(int cardNumber);
  void ShowHint();

  Ref<SceneObject> cardsParent;  // its children are the cards, each with a "blur" and a "mark"
  Ref<Animator> cardsAnimator;
  std::vector<Ref<SceneObject>> cards;
  int currentCardNumber = 1;
  std::vector<ClipPtr> intros, outros;  // for each card
  ClipPtr task, cahngeCardSound, markingSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  Ref<SceneObject> _cards1, _cards2, _cards3;  // where the hand points
  Ref<SceneObject> _helpSprite, _helpPosition;
  Ref<SceneObject> pexo;  // well again: he comes at the end
  IdleClock idle{.period = 10};

 private:
  Ref<SceneObject> Mark() const { return cards.at(currentCardNumber - 1)->Child("mark"); }
  void MakeMarkTappable();
  void MoveHelp(float y);
};

}  // namespace candict::game1
