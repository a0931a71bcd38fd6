#include "episodes/friendsday/game2/stones.h"

namespace friendsday::game2 {
namespace {

const Registered<FriendsDayGame2> kGame("friendsday.game2/FriendsDayGame2");

constexpr int kTrack = 1;
constexpr float kJumpPace = 0.75f;  // he is in the air until he is there
constexpr Colour kNotYet{0.85f, 0.85f, 0.85f, 1};

}  // namespace

void FriendsDayGame2::Fields(FieldList& f) {
  f("_stonesList", things)("_part2", _part2)("_mainCharacter", _mainCharacter)("_wavesList", _wavesList);
  f("_finalGround", _finalGround)("fade", fade)("intros", intros)("roundTask", roundTask);
  f("roundCompliment", roundCompliment)("jump", jump)("fun", fun)("rightSoundEffect", rightSoundEffect);
  f("wrongSoundEffect", wrongSoundEffect);
}

Task<> FriendsDayGame2::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intros.at(0));
  co_await PlayVoiceOver(intros.at(1));
  Play("hello", "idle");
  co_await PlayVoiceOver(intros.at(2));
  PlayVoiceOver(roundTask);
  NextRound();
}

// The stone that comes next shines among the others.
void FriendsDayGame2::NextRound() {
  if (_round == things.size()) return static_cast<void>(Finale());
  isOpen = true;
  for (const auto& stone : things)
    TintTo(stone->Child("picture")->Get<Sprite>(), stone == things[_round] ? kWhite : kNotYet, 0.2f);
}

void FriendsDayGame2::Right(Ref<SceneObject>) {
  isOpen = false;
  PlaySoundEffect(rightSoundEffect);
  PlaySoundEffect(jump);
  if (_round > 0) JumpOutOfStone(_round - 1);
  JumpOnStone(_round);
}

void FriendsDayGame2::Wrong(Ref<SceneObject>) {
  PlaySoundEffect(wrongSoundEffect);
  Play("wrong", "idle");
}

// ---- jumps

Task<> FriendsDayGame2::JumpOnStone(std::size_t number) {
  Play(std::exchange(jumpsLeft_, !jumpsLeft_) ? "jump_left" : "jump_right", "idle")->timeScale = kJumpPace;
  co_await Seconds(0.3f);
  const auto stone = things[number];
  co_await MoveTo(_mainCharacter->Object(), stone->Position(), 0.6f).Ease(Ease::Linear);
  co_await Bob(stone, _wavesList.at(number), "wave_stop");
  _mainCharacter->Object().SetParent(stone);  // he rides along from now on
  ++_round;
  NextRound();
}

Task<> FriendsDayGame2::JumpOutOfStone(std::size_t number) {
  _mainCharacter->Object().SetParent(Object());
  co_await Seconds(0.3f);
  co_await Bob(things[number], _wavesList.at(number), "wave_tap");
}

Task<> FriendsDayGame2::Bob(Ref<SceneObject> stone, Ref<Animator> wave, std::string splash) {
  ScaleTo(stone, {1, 0.8f}, 0.1f);
  co_await MoveBy(stone, {0, -0.1f}, 0.1f);
  wave->Play(splash);
  ScaleTo(stone, {1, 0.934f}, 0.1f);
  co_await MoveBy(stone, {0, 0.1f}, 0.1f);
}

// ---- on the other side

Task<> FriendsDayGame2::Finale() {
  co_await Seconds(0.5f);
  JumpOutOfStone(things.size() - 1);
  PlaySoundEffect(jump);
  Play("jump_left", "idle")->timeScale = kJumpPace;
  co_await Seconds(0.3f);
  const auto pexo = Ref(_mainCharacter->Object());
  co_await MoveTo(pexo, _finalGround->Position(), 0.6f).Ease(Ease::Linear);
  PlayVoiceOver(roundCompliment);
  PlaySoundEffect(fun);
  _mainCharacter->Play(kTrack, "fun");
  co_await Seconds(0.65f);  // for one hop
  _mainCharacter->Play(kTrack, "walk", kLoop);
  MoveTo(pexo, _finalGround->Position().XY() + Vec2{0, 3}, 5);
  ScaleTo(pexo, pexo->Scale() * 0.6f, 5);  // into the distance
  co_await Seconds(2);
  _part2->StartNext([this] {
    Celebrate(_part2->_mainCharacter);  // he is still on his way
    EndGame();
  });
  co_await FadeTo(fade, 1, 0.5f).Ease(Ease::Linear);
  _part2->Object().SetActive(true);
  FadeTo(fade, 0, 0.5f).Ease(Ease::Linear);
  for (const auto& part : Object().Children()) part->SetActive(false);  // the river; the game itself goes on
}

FigurePlayRef FriendsDayGame2::Play(const std::string& move, const std::string& then) {
  const auto play = _mainCharacter->Play(kTrack, move);
  _mainCharacter->Queue(kTrack, then, kLoop);
  return play;
}

}  // namespace friendsday::game2
