#include "episodes/candict/game1/game.h"

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/multi_touch_manager.h"

namespace candict::game1 {

static const Registered<CandictGame1> kGame("candict.game1/CandictGame1");

void CandictGame1::Fields(FieldList& f) {
  f("cardsParent", cardsParent)("intros", intros)("task", task)("outros", outros);
  f("cahngeCardSound", cahngeCardSound)("markingSound", markingSound);
  f("_cards1", _cards1)("_cards2", _cards2)("_cards3", _cards3);
  f("_helpSprite", _helpSprite)("_helpPosition", _helpPosition)("pexo", pexo)("_timerDuration", idle.period);
}

void CandictGame1::StartGame() {
  cards = ActionsUtils::GetChildrenOfSceneobject(cardsParent);
  cardsAnimator = cardsParent->Get<Animator>();
  _helpSprite->Get<Actor>()->SetPart("near-item", "loupe");
}

Task<> CandictGame1::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await Seconds(0.5f);
  cardsAnimator->Play("card-init");
  PlaySoundEffect(_commonGameSounds->AppearanceSoundEffect);
  co_await PlayVoiceOver(intros.at(0));
  PlayVoiceOver(task);
  CardAnimation(currentCardNumber);
  co_await Seconds(1);
  idle.Start();
  MakeMarkTappable();
  co_await Seconds(1.5f);
  MoveHelp(_helpPosition->Position().y);
}

void CandictGame1::MakeMarkTappable() { Mark()->Add<BoxCollider>().SetSize(Mark()->Get<Sprite>()->Size() / 2); }

void CandictGame1::MoveHelp(float y) {
  MoveTo(_helpSprite, Vec2{_helpPosition->Position().x, y}, 1).Ease(Ease::InOutBack);
  PlaySoundEffect(cahngeCardSound);
}

void CandictGame1::CardAnimation(int cardNumber) {
  PlaySoundEffect(cahngeCardSound);
  cardsAnimator->Play("card-" + std::to_string(cardNumber) + "-animation");
  for (int number = 1; const auto& card : cards)
    FadeTo(card->Child("blur")->Get<Sprite>(), number++ == cardNumber ? 0 : 1, 0.5f);
  idle.Restart();
}

void CandictGame1::OnClick(Pointer& finger) {
  idle.Restart();
  if (finger.hit && finger.hit->name == "mark") ActionOnFind(finger.hit);
}

Task<> CandictGame1::ActionOnFind(Ref<SceneObject> mark) {
  mark->Get<BoxCollider>()->SetOn(false);
  mark->Get<Sprite>()->colour = kWhite;
  mark->Get<Animator>()->Play("mark");
  for (const auto& ache : mark->Children()) ache->SetActive(false);
  PlaySoundEffect(markingSound);
  _helpSprite->Get<Actor>()->React("hold-fun");
  idle.Restart();
  co_await Seconds(0.5f);
  if (currentCardNumber == static_cast<int>(cards.size())) Celebrate();
  co_await PlayVoiceOver(outros.at(currentCardNumber - 1));
  idle.Restart();

  ++currentCardNumber;
  if (currentCardNumber <= static_cast<int>(cards.size())) {
    co_await PlayVoiceOver(intros.at(currentCardNumber - 1));
    PlayVoiceOver(task);
    CardAnimation(currentCardNumber);
    co_await Seconds(1);
    MakeMarkTappable();
    idle.Restart();
    co_return;
  }

  idle.Stop();
  cardsAnimator->Play("card-final");
  for (const auto& card : cards) FadeTo(card->Child("blur")->Get<Sprite>(), 0, 0.5f);
  MoveHelp(_helpPosition->Position().y - 10);
  MoveYTo(pexo, -4.7f, 0.6f).Ease(Ease::OutBack);
  PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
  co_await Seconds(1);
  EndGame();
}

void CandictGame1::OnUpdate() {
  if (idle.IsDue()) ShowHint();
}

void CandictGame1::ShowHint() {
  const Ref<SceneObject> points[] = {_cards1, _cards2, _cards3};
  HintController::ShowHintInOnePoinWitoutMoving(points[currentCardNumber - 1]->Position());
}

}  // namespace candict::game1
