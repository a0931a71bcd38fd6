// The second part: a snowball rolls in with three pairs of cards.
#include <algorithm>
#include <map>

#include "engine/pictures/sprite.h"
#include "episodes/christmasstar/game1/controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/memory_cards.h"

namespace christmasstar::game1 {
namespace {

// Stands to the right of the screen, with the cards on its snowball.
class ChristmasStarGame2 : public MemoryCards<>, public GameStage {
 public:
  ChristmasStarGame2() { hint.anyFinger = true; }
  void Fields(FieldList& f) override {
    MemoryCards::Fields(f);
    StageFields(f);
    f("snowBall", snowBall)("_timerDuration", hint.period).Does("Launch", &ChristmasStarGame2::Launch);
  }
  void Launch() {
    MixCardsWithOrderByTag();
    StartRound();
  }

  void Turned(Ref<Card> card) override {
    if (!card->isFaceUp) PlaySoundEffect(AnyOf(Sounds().CardFlipSounds));
  }
  Task<> Right(Ref<Card> one, Ref<Card> other) override;
  Task<> Wrong(Ref<Card> one, Ref<Card> other) override;

 private:
  void MixCardsWithOrderByTag();
  Task<> RollTo(float x);
  Task<> StartRound();
  Task<> FinishRound();
  Ref<SceneObject> snowBall;
};
const Registered<ChristmasStarGame2> kStage("christmasstar.game1/ChristmasStarGame2");

// Partners lie below each other: on places k and k + 3.
void ChristmasStarGame2::MixCardsWithOrderByTag() {
  std::vector<Vec3> places;
  for (const auto& card : cards) places.push_back(card->Object().LocalPosition());
  Shuffle(cards);
  std::map<std::string, std::size_t> first;
  for (const auto& card : cards) {
    const auto [found, isFirst] = first.try_emplace(card->kind, first.size());
    card->Object().SetLocalPosition(places.at(found->second + (isFirst ? 0 : places.size() / 2)));
  }
}

Task<> ChristmasStarGame2::RollTo(float x) {
  constexpr float kRollSeconds = 1.5f;
  PlaySoundEffect(Sounds().SnowballAppearSound);
  TurnBy(snowBall, 300, kRollSeconds);
  co_await MoveXTo(Object(), x, kRollSeconds);
}

Task<> ChristmasStarGame2::StartRound() {
  RollTo(0);
  co_await PlayVoiceOver(_gameVoices.IntroVoice);
  co_await PlayVoiceOver(_gameVoices.IntroRoundVoice);
  PlaySoundEffect(Sounds().HideCardsSound);
  TurnAll(false, 0.1f);
  co_await Seconds(0.6f);
  isOpen = true;
  PlayVoiceOver(_gameVoices.TaskRoundVoice);
  StartHint();
}

Task<> ChristmasStarGame2::Right(Ref<Card>, Ref<Card>) {
  PlaySoundEffect(Sounds().CardsMatchSound);
  if (AllAreFound()) FinishRound();
  co_return;
}

Task<> ChristmasStarGame2::Wrong(Ref<Card> one, Ref<Card> other) {
  PlaySoundEffect(Sounds().WrongSound);
  co_await Seconds(0.5f);
  co_await MemoryCards::Wrong(one, other);
}

Task<> ChristmasStarGame2::FinishRound() {
  hint.Stop();
  co_await _gameController->Rejoice(_gameVoices.OutroRoundVoice);
  co_await RollTo(-Object().LocalPosition().x - 20);
  co_await _gameController->Walk("character-game-3", 4);
  End();
  Object().SetActive(false);
}

}  // namespace
}  // namespace christmasstar::game1
