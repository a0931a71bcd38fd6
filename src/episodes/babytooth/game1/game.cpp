#include "episodes/babytooth/game1/game.h"

#include "engine/screen/particle_sprite.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace babytooth::game1 {
namespace {

const Registered<BabyToothGame1> kGame("babytooth.game1/BabyToothGame1");

constexpr std::size_t kColumns = 3;
constexpr const char* kHeld = "item";  // before his chest

}  // namespace

BabyToothGame1::BabyToothGame1() { lookSeconds = 0.51f; }  // a little longer than a card turns

void BabyToothGame1::Fields(FieldList& f) {
  MemoryCards::Fields(f);
  f("bg", bg)("pexo", pexo)("tooth", tooth)("babyToothClearing", babyToothClearing)("intro", intro)("outro", outro);
  f("round_1_intro", round_1_intro)("round_1_task", round_1_task)("round_1_outro", round_1_outro);
  f("round_2_intro", round_2_intro)("round_2_task", round_2_task);
  f("flipSounds", flipSounds);
}

// ---- dealing

void BabyToothGame1::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);
  ShuffleCards();
  SetupCardsPosition();
  pexo->SetPart(kHeld, tooth->picture);
}

// The columns change places. What lies below a card stays there.
void BabyToothGame1::ShuffleCards() {
  for (std::size_t i = 0; i < kColumns; ++i) {
    const auto j = static_cast<std::size_t>(RandomInt(static_cast<int>(i), kColumns - 1));
    std::swap(cards[i], cards[j]);
    std::swap(cards[i + kColumns], cards[j + kColumns]);
  }
}

void BabyToothGame1::SetupCardsPosition() {
  const float width = cards.front()->front->Get<Sprite>()->Size().x;
  const float outside = ActionsUtils::GetScreenSizeInWorld().y + width;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const float x = width * (1.0625f * static_cast<float>(i % kColumns) - 1.05f), side = i < kColumns ? 1 : -1;
    places_.push_back({{x, side * outside}, {x, side * 0.53125f * width}});
    cards[i]->Object().SetPosition(places_[i].hidden);
  }
}

Task<> BabyToothGame1::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro);
  BackgroundBlurred(true);
  PlaySoundEffect(_commonGameSounds->AppearanceSoundEffect);
  co_await Seconds(0.5f);
  ShowCards();
  co_await PlayVoiceOver(round_1_intro);
  PlayVoiceOver(round_1_task);
  StartHint();
}

Task<> BabyToothGame1::ShowCards() {
  for (std::size_t i = 0; i < cards.size(); ++i) {
    PlaySoundEffect(_commonGameSounds->FliesSoundEffect);
    MoveTo(cards[i]->Object(), places_[i].onTable, 0.7f).Ease(Ease::OutBack);
    Turn(cards[i], true);
    co_await Seconds(0.35f);
  }
  co_await Seconds(0.5f);
  co_await TurnAll(false, 0);
  isOpen = true;
}

Task<> BabyToothGame1::HideCards() {
  isOpen = false;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    PlaySoundEffect(_commonGameSounds->FliesSoundEffect);
    MoveTo(cards[i]->Object(), places_[i].hidden, 0.7f).Ease(Ease::InBack);
    co_await Seconds(0.7f / 3);
  }
  co_await Seconds(0.5f);
  BackgroundBlurred(false);
  hint.Stop();
  co_await Seconds(0.5f);
}

// ---- pairs

void BabyToothGame1::Turned(Ref<Card>) { PlaySoundEffect(AnyOf(flipSounds)); }

Task<> BabyToothGame1::Right(Ref<Card> one, Ref<Card> other) {
  PlaySoundEffect(_commonGameSounds->RightSoundEffect);
  CardMatched(one);
  CardMatched(other);
  if (AllAreFound()) NextStageActivate();
  co_return;
}

Task<> BabyToothGame1::Wrong(Ref<Card> one, Ref<Card> other) {
  PlaySoundEffect(_commonGameSounds->WrongSoundEffect);
  return MemoryCards::Wrong(one, other);
}

void BabyToothGame1::CardMatched(Ref<Card> card) {
  card->Object().GetBelow<ParticleSprite>().front()->Play();
  ScaleTo(card->Object(), 1.05f, 0.3f).Ease(Ease::InSine).Then([=] {
    ScaleTo(card->Object(), 1, 0.3f).Ease(Ease::OutSine);
  });
}

void BabyToothGame1::ShowHint() {
  std::vector<Ref<Card>> left;
  for (const auto& card : cards)
    if (!card->isFound) left.push_back(card);
  const auto card = AnyOf(left);
  if (OpenCard() || !card) return MemoryCards::ShowHint();
  HintController::ShowHintInTwoPoinWitoutMoving(card->Object().Position(), PartnerOf(card)->Object().Position());
}

// ---- the chest

Task<> BabyToothGame1::NextStageActivate() {
  co_await Seconds(1);
  co_await HideCards();
  co_await PlayVoiceOver(round_1_outro);
  SayInTurn({round_2_intro, round_2_task}, [this] { return babyToothClearing->IsOpen(); });
  co_await babyToothClearing->StartGame();
  BringToothHome();
  Celebrate();
  co_await PlayVoiceOver(outro);
  EndGame();
}

void BabyToothGame1::BringToothHome() {
  const auto home = tooth->Object().Position();
  tooth->Object().SetPosition(*pexo->SlotInWorld(kHeld));
  tooth->Object().SetActive(true);
  pexo->ClearSlot(kHeld);
  JumpTo(tooth->Object(), home, 2, 1, 1);
}

}  // namespace babytooth::game1
