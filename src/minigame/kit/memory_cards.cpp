#include "minigame/kit/memory_cards.h"

#include <algorithm>

#include "minigame/hint_controller.h"

namespace minigame {
namespace {
const Registered<Card> kCard("minigame/Card");
}  // namespace

// ---- one card

void Card::Fields(FieldList& f) {
  f("kind", kind)("isFaceUp", isFaceUp);
  f.Child("front", front).Child("back", back);
}

void Card::ShowSide() {
  front->SetActive(isFaceUp);
  back->SetActive(!isFaceUp);
}

Tween Card::Turn(bool faceUp, float seconds, float smallest) {
  turn_.Kill();
  isFaceUp = faceUp;
  const float half = seconds / 2;
  Sequence turn;
  turn.Add(TurnCardTo(Object(), 90, half).Ease(Ease::InSine)).Join(ScaleTo(Object(), smallest, half));
  turn.Call(Callback<>(this, [this] { ShowSide(); }));
  turn.Add(TurnCardTo(Object(), 0, half).Ease(Ease::OutSine)).Join(ScaleTo(Object(), 1, half));
  return turn_ = turn;
}

// ---- the game

template <class Base>
void MemoryCards<Base>::Fields(FieldList& f) {
  f("cards", cards)("turnSeconds", turnSeconds)("smallestInTurn", smallestInTurn)("lookSeconds", lookSeconds);
  f("goesOnMeanwhile", goesOnMeanwhile);
  f("hint", hint);
}

template <class Base>
void MemoryCards<Base>::OnPointerDown(Pointer& finger) {
  const Ref<Card> card = CardUnder(finger.pressHit);
  if (!isOpen || !card || card->isFaceUp || (judged_ > 0 && !goesOnMeanwhile)) return;
  hint.Restart();
  Turn(card, true);
  if (!open_) open_ = card;
  else Judge(std::exchange(open_, nullptr), card);
}

template <class Base>
Task<> MemoryCards<Base>::Judge(Ref<Card> one, Ref<Card> other) {
  ++judged_;
  co_await Seconds(lookSeconds);
  if (one->kind == other->kind) {
    one->isFound = other->isFound = true;
    co_await Right(one, other);
  } else {
    co_await Wrong(one, other);
  }
  --judged_;
}

template <class Base>
Task<> MemoryCards<Base>::Wrong(Ref<Card> one, Ref<Card> other) {
  for (const auto& card : {one, other}) Turn(card, false);
  co_await Seconds(turnSeconds);
}

template <class Base>
void MemoryCards<Base>::Turn(Ref<Card> card, bool faceUp) {
  Turned(card);
  card->Turn(faceUp, turnSeconds, smallestInTurn);
}

template <class Base>
Task<> MemoryCards<Base>::TurnAll(bool faceUp, float secondsApart) {
  const auto all = cards;
  for (const auto& card : all) {
    Turn(card, faceUp);
    co_await Seconds(card == all.back() ? turnSeconds : secondsApart);
  }
}

template <class Base>
void MemoryCards<Base>::ShowHint() {
  if (open_) return HintController::ShowHintInOnePoinWitoutMoving(PartnerOf(open_)->Object().Position());
  const auto next = std::ranges::find_if(cards, [](const auto& card) { return !card->isFound; });
  if (next == cards.end()) return;
  HintController::ShowHintInTwoPoinWitoutMoving((*next)->Object().Position(), PartnerOf(*next)->Object().Position());
}

template <class Base>
Ref<Card> MemoryCards<Base>::PartnerOf(Ref<Card> card) const {
  const auto partner =
      std::ranges::find_if(cards, [&](const auto& other) { return other != card && other->kind == card->kind; });
  return partner == cards.end() ? nullptr : *partner;
}

template <class Base>
bool MemoryCards<Base>::AllAreFound() const {
  return std::ranges::all_of(cards, [](const auto& card) { return card->isFound; });
}

template <class Base>
Ref<Card> MemoryCards<Base>::CardUnder(Ref<SceneObject> object) const {
  const auto card = object ? object->GetAbove<Card>() : nullptr;
  return std::ranges::find(cards, card) != cards.end() ? card : nullptr;
}

template class MemoryCards<Component>;
template class MemoryCards<CommonGameClass>;

}  // namespace minigame
