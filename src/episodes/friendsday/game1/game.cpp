#include "episodes/friendsday/game1/game.h"

#include "engine/physics/colliders.h"
#include "minigame/kit/home.h"

namespace friendsday::game1 {
namespace {

const Registered<FriendsDayGame1> kGame("friendsday.game1/FriendsDayGame1");

constexpr float kSampleScales[] = {0.55f, 0.8f, 0.8f, 0.7f}, kFirstSampleAngle = -25;

}  // namespace

void FriendsDayGame1::Fields(FieldList& f) {
  f("things", things)("_itemsList", _itemsList)("_slot", _slot)("paper", paper);
  f("intro", intro)("roundTasks", roundTasks)("roundCompliments", roundCompliments);
  f("appearSoundEffect", appearSoundEffect)("rightSoundEffect", rightSoundEffect);
  f("fliesSoundEffect", fliesSoundEffect)("wrongSoundEffect", wrongSoundEffect)("finalSoundEffect", finalSoundEffect);
}

Task<> FriendsDayGame1::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro);
  for (; _round < _itemsList.size(); ++_round) {
    if (_round > 0) co_await Seconds(1);
    PlayVoiceOver(roundTasks.at(_round));
    ShowSample();
    const auto found = co_await Tapped(_itemsList[_round]);
    PlaySoundEffect(rightSoundEffect);
    PlayVoiceOver(roundCompliments.at(_round));
    co_await JumpIntoFrame(found);
    co_await Seconds(0.5f);
    HideSample();
  }
  ShowAllFound();
  Celebrate();
  PlaySoundEffect(finalSoundEffect);
  EndGame();
}

void FriendsDayGame1::ShowSample() {
  PlaySoundEffect(appearSoundEffect);
  for (std::size_t i = 0; i < _round; ++i) SetOrderOfAll(_itemsList[i], 3);  // under the paper
  FadeTo(paper, 1, 0.2f);

  const auto item = _itemsList[_round];
  _itemToFind = MakeObject(item->name, Object());  // below the game, which hears its taps
  auto& sample = _itemToFind->Add<Sprite>();
  sample.SetPicture(item->Get<Sprite>()->picture);
  sample.SetSize(item->Get<Sprite>()->Size());
  sample.order = 10;
  _itemToFind->SetPosition(_slot->Position());
  _itemToFind->SetAngle(_round == 0 ? kFirstSampleAngle : 0);
  _itemToFind->SetScale(0);
  ScaleTo(_itemToFind, kSampleScales[_round], 0.35f);
  _itemToFind->Add<BoxCollider>();
  things.push_back(_itemToFind);
}

void FriendsDayGame1::HideSample() {
  things.pop_back();
  FadeTo(_itemToFind->Get<Sprite>(), 0, 0.35f);
  FadeTo(paper, 0, 0.35f);
  ScaleTo(_itemToFind, 0, 0.5f).Then([sample = _itemToFind] { Destroy(sample); });
}

Tween FriendsDayGame1::JumpIntoFrame(Ref<SceneObject> item) {
  KillTweens(item);
  TurnTo(item, 0, 0.05f);
  SetOrderOfAll(item, 5);
  ScaleTo(item, 0.9f, 0.3f).Then([this] { PlaySoundEffect(fliesSoundEffect); });
  return JumpTo(item, _slot->Position(), 4, 1, 0.95f);
}

void FriendsDayGame1::Wrong(Ref<SceneObject> thing) {
  PlaySoundEffect(wrongSoundEffect);
  TapToAnswer::Wrong(thing);
}

// They lie on each other in the frame: now each gets a corner of it.
void FriendsDayGame1::ShowAllFound() {
  constexpr Vec2 kCorners[] = {{-0.65f, 0.65f}, {0.65f, 0.65f}, {-0.65f, -0.6f}, {0.65f, -0.6f}};
  const Vec2 middle = _slot->Position().XY();
  for (std::size_t i = 0; i < _itemsList.size(); ++i) {
    SetOrderOfAll(_itemsList[i], 5);
    ScaleTo(_itemsList[i], 1.2f / _itemsList[i]->Get<Sprite>()->Size().x, 0.3f);
    MoveTo(_itemsList[i], middle + kCorners[i % 4], 0.3f);
  }
}

}  // namespace friendsday::game1
