// Pexo has lost his first tooth. The child finds pairs of things that are good for teeth, and then wipes the dust off
// the little chest in which the tooth is to live.
#pragma once

#include "episodes/babytooth/game1/clearing.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/memory_cards.h"

namespace babytooth::game1 {
using namespace minigame;

class BabyToothGame1 : public MemoryCards<CommonGameClass> {
 public:
  BabyToothGame1();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Turned(Ref<Card>) override;
  Task<> Right(Ref<Card> one, Ref<Card> other) override;
  Task<> Wrong(Ref<Card> one, Ref<Card> other) override;
  void ShowHint() override;

 private:
  void ShuffleCards();
  void SetupCardsPosition();
  void BackgroundBlurred(bool turnOnBlur) { FadeTo(bg, turnOnBlur ? 1 : 0, 0.5f); }
  Task<> ShowCards();
  Task<> HideCards();
  void CardMatched(Ref<Card> card);
  Task<> NextStageActivate();

  void BringToothHome();

  Ref<Sprite> bg;  // blurs what lies behind the cards
  Ref<Actor> pexo;
  Ref<Sprite> tooth;  // in the chest, when all is clean. Until then he holds it
  Ref<BabyToothClearing> babyToothClearing;
  ClipPtr intro, round_1_intro, round_1_task, round_1_outro, round_2_intro, round_2_task, outro;
  std::vector<ClipPtr> flipSounds;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

  struct Places {
    Vec2 hidden, onTable;
  };
  std::vector<Places> places_;  // one for each card
};

}  // namespace babytooth::game1
