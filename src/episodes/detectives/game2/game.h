// Detectives need their tools, each of them twice: a game of memory. When all are found, the garden lies in the light
// again, and a trail of footprints is seen.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/kit/memory_cards.h"

namespace detectives::game2 {
using namespace minigame;

struct GameSettings {  // seconds, world units
  void Fields(FieldList& f);
  float CardFliesTimeSpacing = 0.3f, CardFlipTimeSpacing = 0.3f;  // from one card to the next
  float CardFlipDuration = 0.75f, CardMoveDuration = 0.75f;
  float CardFinalScaleDuration = 0.5f, CardFinalScaleValue = 1.1f;  // of a pair that is found
  float TopHiddenPos = 8, BottomHiddenPos = -8;  // the first half of the cards comes from above, the other from below
  float TimeToMemorize = 2;
  Colour BGFadeColor{0, 0, 0, 0};  // of the background, until all pairs are found
  float BGFadeDuration = 0.5f;
  float StepsAppearDuration = 0.75f, StepsMaxFade = 0.8f, StepsMinFade = 0.3f;  // alpha of the first and last print
  float ShakeXAmount = 0.01f;
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr IntroVO, OutroVO, TaskVO;
  std::vector<ClipPtr> CardFliesSFX, CardFlipSFX;
  ClipPtr RightSFX, WrongSFX, CardDisappearSFX, CardTapSFX, GameWinSFX;
};

class Card : public minigame::Card {
 public:
  void Fields(FieldList& f) override;
  void SetupCard(const std::string& cardType, PictureRef frontCover);
  void SetupPositions(Vec3 showPos, Vec3 hidePos);  // it waits out of sight
  void MoveIntoTheScene();
  void FinalAnimation();
  void MoveOutOfScene();

 private:
  std::shared_ptr<GameSettings> _settings;
  Ref<Sprite> _cardLight, _frontCover;
  Vec3 _showPos, _hidePos;
};

struct CardTypeData {
  void Fields(FieldList& f) { f("_cardType", _cardType)("_cardCover", _cardCover); }
  std::string _cardType;
  PictureRef _cardCover;
};

class GameController : public MemoryCards<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void Turned(Ref<minigame::Card> card) override;
  Task<> Right(Ref<minigame::Card> one, Ref<minigame::Card> other) override;
  Task<> Wrong(Ref<minigame::Card> one, Ref<minigame::Card> other) override;
  void ShowHint() override;

 private:
  void PrepareCards();
  void SetupCardInitPositions();
  Task<> ShowCards();
  Task<> LaunchFinalAnimation();
  Task<> AnimateStepsAppear();

  std::shared_ptr<GameSettings> _settings;
  std::shared_ptr<GameAudio> _audio;
  std::vector<CardTypeData> _cardTypes;  // a pair of each
  Ref<Sprite> _bg, house;                // the house appears with the trail that leads to it
  std::vector<Ref<Sprite>> _steps;       // the trail
  Ref<Actor> detective;                  // glad about each pair
  ClipPtr _cardFlip, _cardFlies;         // chosen anew for each game
};

}  // namespace detectives::game2
