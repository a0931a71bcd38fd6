#include "episodes/friendsday/game2/cards.h"

#include <array>

#include "minigame/game_audio_manager.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"

namespace friendsday::game2 {
namespace {

const Registered<FriendsDayGame2Part2> kCards("friendsday.game2/FriendsDayGame2Part2");

constexpr int kTrack = 1;
constexpr float kRests = -4.4f, kGoesOn = -2.4f;  // heights at which the friend stands
constexpr float kOutOfSight = 10;

// Which card lies on each place. Pairs stay side by side, so that small children find them.
constexpr std::array<std::array<std::size_t, 6>, 6> kOrders{{{0, 1, 2, 3, 4, 5},
                                                             {2, 3, 0, 1, 4, 5},
                                                             {5, 4, 3, 2, 1, 0},
                                                             {4, 5, 0, 1, 2, 3},
                                                             {0, 1, 4, 5, 2, 3},
                                                             {2, 3, 4, 5, 0, 1}}};

}  // namespace

FriendsDayGame2Part2::FriendsDayGame2Part2() { goesOnMeanwhile = true; }

void FriendsDayGame2Part2::Fields(FieldList& f) {
  MemoryCards::Fields(f);
  f("_shelf", _shelf)("_mainCharacter", _mainCharacter)("_sign", _sign)("friends", friends)("particles", particles);
  f("intro", intro)("roundTask", roundTask)("roundCompliment", roundCompliment)("turnAround", turnAround)("fun", fun);
  f("shelfAppearSound", shelfAppearSound)("turnOverSoundEffect", turnOverSoundEffect);
  f("rightSoundEffect", rightSoundEffect)("wrongSoundEffect", wrongSoundEffect)("finalSoundEffect", finalSoundEffect);
}

void FriendsDayGame2Part2::StartNext(Callback<> onComplete) {
  _onComplete = onComplete;
  ShuffleCards();
  _shelf->SetPosition(Vec2{0, kOutOfSight});
  Introduction();
}

void FriendsDayGame2Part2::ShuffleCards() {
  std::vector<Vec3> places;
  for (const auto& card : cards) places.push_back(card->Object().LocalPosition());
  const auto& order = kOrders[static_cast<std::size_t>(RandomInt(0, 5))];
  for (std::size_t place = 0; place < order.size(); ++place)
    cards.at(order[place])->Object().SetLocalPosition(places[place]);
}

Task<> FriendsDayGame2Part2::Introduction() {
  const auto friendObject = Ref(_mainCharacter->Object());
  _mainCharacter->Play(kTrack, "walk", kLoop);
  co_await MoveYTo(friendObject, kRests, 2.8f).Ease(Ease::Linear);
  _mainCharacter->Play(kTrack, "idle", kLoop);
  co_await PlayVoiceOver(intro);
  PlaySoundEffect(shelfAppearSound);
  co_await MoveTo(_shelf, Vec2{}, 0.5f).Ease(Ease::OutBack);
  PlayVoiceOver(roundTask);
  co_await Seconds(1.5f);
  TurnAll(false, 0.1f);
  co_await Seconds(0.6f);
  StartHint();
  co_await Seconds(1);
  isOpen = true;
}

Task<> FriendsDayGame2Part2::Right(Ref<Card> one, Ref<Card> other) {
  PlaySoundEffect(rightSoundEffect);
  int number = 0;
  for (const auto& card : {one, other}) {
    const auto stars = particles.at(static_cast<std::size_t>(number++));
    stars->Object().SetPosition(card->Object().Position());
    stars->Play();
  }
  if (AllAreFound()) Finale();
  co_return;
}

Task<> FriendsDayGame2Part2::Wrong(Ref<Card> one, Ref<Card> other) {
  co_await Seconds(0.35f);
  PlaySoundEffect(wrongSoundEffect);
  Turn(one, false);
  co_await Seconds(0.1f);
  Turn(other, false);
}

// Any pair: whoever waits for the hand each time sees another place.
void FriendsDayGame2Part2::ShowHint() {
  if (OpenCard()) return MemoryCards::ShowHint();
  std::vector<Ref<Card>> left = cards;
  std::erase_if(left, [](const auto& card) { return card->isFaceUp; });
  if (left.empty()) return;
  const auto one = AnyOf(left);
  HintController::ShowHintInTwoPoinWitoutMoving(one->Object().Position(), PartnerOf(one)->Object().Position());
}

Task<> FriendsDayGame2Part2::Finale() {
  hint.Stop();
  co_await Seconds(0.5f);
  PlayVoiceOver(roundCompliment);
  co_await Seconds(1);
  for (const auto& found : friends) found->SetActive(true);
  PlaySoundEffect(shelfAppearSound);
  MoveTo(_shelf, Vec2{0, kOutOfSight}, 0.5f).Ease(Ease::InBack).Then([this] {
    PlaySoundEffect(turnAround);
    _sign->Play("animation");
  });
  co_await Seconds(2);
  PlaySoundEffect(fun);
  const auto cheers = static_cast<float>(fun->Seconds());
  _mainCharacter->Play(kTrack, "fun")->timeScale = Figure::Seconds("fun") / cheers;
  _mainCharacter->Queue(kTrack, "walk", kLoop);
  co_await Seconds(cheers);
  MoveYTo(_mainCharacter->Object(), kGoesOn, 2.8f).Ease(Ease::Linear).Then([this] {  // to the others
    _mainCharacter->Play(kTrack, "idle", kLoop);
  });
  co_await Seconds(2);
  PlaySoundEffect(finalSoundEffect);
  _onComplete();
}

}  // namespace friendsday::game2
