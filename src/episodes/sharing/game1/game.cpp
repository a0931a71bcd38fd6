#include "episodes/sharing/game1/game.h"

#include "minigame/hint_controller.h"

namespace sharing::game1 {
namespace {

const Registered<SharingGameController> kGame("sharing.game1/SharingGameController");

constexpr int kRounds = 3;

}  // namespace

void SharingGameController::Fields(FieldList& f) {
  f("foods", things)("_audioManager", _audioManager)("rig", rig)("_bubblesList", _bubblesList)("_hintList", _hintList);
  f("_startPositionForItems", _startPositionForItems)("_finishPositionForItems", _finishPositionForItems);
  f("_finishItem", _finishItem)("_wrongCollider", _wrongCollider)("_timerDuration", hint.period);
}

Task<> SharingGameController::Introduction() {
  PlaySoundEffect(_audioManager->_appearanceSound);
  co_await Seconds(1);
  co_await PlayVoiceOver(_audioManager->_intro);
  co_await PlayVoiceOver(_audioManager->_mainTask);
  NextRound();
  hint.Start([this] { ShowHint(); });
}

void SharingGameController::NextRound() { ++round_ < kRounds ? BubblesAppearAnimation() : ShowFinishItem(); }

// ---- what is asked

Task<> SharingGameController::BubblesAppearAnimation() {
  co_await Seconds(0.5f);
  PlayVoiceOver(_audioManager->_roundRules.at(static_cast<std::size_t>(round_)));
  PlaySoundEffect(_audioManager->_objectAppearSound);
  for (const auto& bubble : std::vector(_bubblesList)) {
    MoveBy(bubble, {0.5f, 0}, 0.2f);
    ScaleTo(bubble, {1, 1}, 0.2f);
    FadeTo(bubble->Get<Sprite>(), 1, 0.1f);
    co_await Seconds(0.15f);
  }
  isOpen = true;
  const auto asked = _hintList.at(static_cast<std::size_t>(round_));
  asked->Object().SetActive(true);
  FadeTo(asked, 1, 0.2f);
}

Task<> SharingGameController::BubblesDisappearAnimation() {
  co_await Seconds(0.5f);
  const auto asked = _hintList.at(static_cast<std::size_t>(round_));
  FadeTo(asked, 0, 0.15f).Then([=] { asked->Object().SetActive(false); });
  PlaySoundEffect(_audioManager->_objectAppearSound);
  for (auto i = _bubblesList.size(); i-- > 0;) {
    MoveBy(_bubblesList[i], {-0.5f, 0}, 0.2f);
    ScaleTo(_bubblesList[i], {0.5f, 0.5f}, 0.2f);
    FadeTo(_bubblesList[i]->Get<Sprite>(), 0, i == 0 ? 0.1f : 0.15f);
    co_await Seconds(0.15f);
  }
}

// ---- answers

bool SharingGameController::IsRight(Ref<SceneObject> food) {
  return _hintList.at(static_cast<std::size_t>(round_))->Object().name.find(food->name) != std::string::npos;
}

void SharingGameController::Right(Ref<SceneObject> food) {
  PlaySoundEffect(_audioManager->_otherSounds.at(static_cast<std::size_t>(RandomInt(0, 1))));
  rig->React("right");
  std::erase(things, food);
  ShowMainItem(food);
}

void SharingGameController::Wrong(Ref<SceneObject>) {
  if (World::Now().Time() < canWrongTapAt_) return;
  canWrongTapAt_ = World::Now().Time() + 1.2;
  PlaySoundEffect(_audioManager->_otherSounds.at(static_cast<std::size_t>(RandomInt(3, 4))));
  rig->React("wrong");
}

void SharingGameController::ShowHint() {
  if (round_ >= kRounds) return;
  for (const auto& food : things)
    if (IsRight(food)) return HintController::ShowHintInOnePoinWitoutMoving(food->Position());
}

// ---- the sandwich

Task<> SharingGameController::ShowMainItem(Ref<SceneObject> item) {
  const auto round = static_cast<std::size_t>(round_);
  hint.Restart();
  isOpen = false;
  _wrongCollider.at(round)->SetActive(true);
  praise_ = PlayVoiceOver(_audioManager->_compliments.at(round));
  co_await Seconds(0.4f);

  const auto start = _startPositionForItems.at(round), finish = _finishPositionForItems.at(round);
  MoveTo(item, start->Position(), 0.5f);
  ScaleTo(item, start->Scale(), 0.5f);
  TurnTo(item, start->Angle(), 0.5f);
  co_await Seconds(0.6f);

  if (round_ == 1) {  // slice by slice
    co_await Seconds(0.1f);
    const float down = finish->Position().y - item->Position().y;
    for (const auto& slice : item->Children()) {
      MoveBy(slice, {0, down}, 0.5f);
      co_await Seconds(0.1f);
    }
  } else {
    MoveTo(item, {item->Position().x, finish->Position().y}, 0.5f);
  }
  EndRound();
}

Task<> SharingGameController::EndRound() {
  BubblesDisappearAnimation();
  co_await Seconds(round_ == kRounds - 1 ? 0.66f : 2);
  NextRound();
  hint.Restart();
}

Task<> SharingGameController::ShowFinishItem() {
  hint.Stop();
  isOpen = false;
  _finishItem->Object().SetActive(true);
  FadeTo(_finishItem, 1, 0.3f);
  MoveTo(_finishItem->Object(), {_finishItem->Object().Position().x, _finishPositionForItems.back()->Position().y},
         0.5f);

  co_await Seconds(0.5f);
  PlaySoundEffect(_audioManager->_finalSound);
  PlaySoundEffect(_audioManager->_otherSounds.at(2));
  Celebrate();
  co_await Seconds(Figure::Seconds("fun"));
  co_await praise_;
  EndGame();
}

}  // namespace sharing::game1
