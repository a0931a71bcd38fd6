// Memory: cards lie face down, a child turns two at a time, and pairs stay open. A game deals the cards as it likes and
// adds what happens:
//
//   class Books : public MemoryCards<CommonGameClass> {
//    public:
//     Task<> Introduction() override {
//       co_await PlayVoiceOver(intro);                     // the cards lie open
//       co_await TurnAll(false, 0.1f);
//       isOpen = true;
//       StartHint();
//     }
//     Task<> Right(Ref<Card> one, Ref<Card> other) override {
//       PlaySoundEffect(hooray);
//       if (AllAreFound()) EndGame();
//       co_return;
//     }
//   };
//
//   {"name": "game", "game1/Books": {"cards": "cards/*"}}
//   {"name": "game/cards/fox-1", "at": [-4, 2], "minigame/Card": {"kind": "fox"}, "BoxCollider": {"size": [3, 3]}}
//   {"name": "game/cards/fox-1/front", "Sprite": ...}
//   {"name": "game/cards/fox-1/back", "Sprite": ...}
#pragma once

#include <string>
#include <vector>

#include "engine/scene/tasks.h"
#include "engine/scene/tweens.h"
#include "engine/screen/input.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/idle_hint.h"

namespace minigame {
using namespace engine;

class Card : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { ShowSide(); }

  std::string kind;  // two cards of one kind are a pair
  bool isFaceUp = true;
  bool isFound = false;
  Ref<SceneObject> front, back;  // its children of these names

  // Like a card that is turned over. `smallest`: its size in the middle of the turn.
  Tween Turn(bool faceUp, float seconds = 0.5f, float smallest = 1);

 private:
  void ShowSide();
  Tween turn_;
};

template <class Base = Component>
class MemoryCards : public Base {
 public:
  void Fields(FieldList& f) override;

  std::vector<Ref<Card>> cards;
  float turnSeconds = 0.5f;
  float smallestInTurn = 1;      // a card's size in the middle of its turn
  float lookSeconds = 0.5f;      // from the tap on the second card until the two are judged
  bool goesOnMeanwhile = false;  // more cards can be turned while two are being judged
  bool isOpen = false;           // closed: no card can be turned
  IdleHint hint;

  // ---- what a game adds
  virtual void Turned(Ref<Card>) {}                          // a card begins to turn, whoever turns it
  virtual Task<> Right(Ref<Card>, Ref<Card>) { co_return; }  // the next two can be turned when this is over
  virtual Task<> Wrong(Ref<Card> one, Ref<Card> other);      // both turn back
  // By itself it taps the partner of the open card, or else the first pair that is not found.
  virtual void ShowHint();

  // ---- what it can tell and do
  void StartHint() {
    hint.Start([this] { ShowHint(); });
  }
  void Turn(Ref<Card> card, bool faceUp);
  Task<> TurnAll(bool faceUp, float secondsApart);  // one after the other; ends when the last one lies still
  Ref<Card> PartnerOf(Ref<Card> card) const;
  Ref<Card> OpenCard() const { return open_; }  // the first of two, until the second is tapped
  bool AllAreFound() const;

  void OnPointerDown(Pointer& finger) override;

 private:
  Ref<Card> CardUnder(Ref<SceneObject> object) const;
  Task<> Judge(Ref<Card> one, Ref<Card> other);
  Ref<Card> open_;
  int judged_ = 0;  // pairs that are being judged now
};

extern template class MemoryCards<Component>;
extern template class MemoryCards<CommonGameClass>;

}  // namespace minigame
