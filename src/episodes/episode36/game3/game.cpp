/*
 * Runs the honey game from the first line to the last. Introduction speaks, lays out the places
 * and then spawns things until the game is finished. The jar's components report catches through
 * PlayRightAudio and PlayWrongAudio, and a full jar calls StopGame, which ends the spawning and
 * starts the final scene. _voicePlaying lets that scene wait for lines still being spoken.
 */
#include "episodes/episode36/game3/game.h"

#include "engine/scene/camera.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace episode36::game3 {
namespace {

const Registered<GameController> kGameController("episode36.game3/GameController");

// They go on from one game to the next.
PerRun<int> _rightVOCounter;
PerRun<bool> _firstWrongSoundPlayed;

}  // namespace

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoice(_gameAudio->IntroVO);
  // Must come before SpawnObject, whose first GetPosition already needs the row of places.
  _positions->CreatePositionsAsync();
  _hintManager->ChooseToShowDragHint(_jar, _hintPosition);
  co_await SpawnObject();
}

Task<> GameController::SpawnObject() {
  const auto settings = _episode36Game3Settings;
  while (!_isGameFinished) {
    // With a rate of 3, the numbers 1 to 3 give a stone and 4 to 10 honey.
    const bool isHoney = RandomInt(1, 10) > settings->StonePickRate;
    _objectSpawner->SpawnObject(isHoney, _positions->GetPosition(settings->NextItemInterval));
    co_await Milliseconds(settings->TimerInterval);
  }
}

void GameController::ChooseHintVersion() {
  constexpr float kPadding = 2;
  const float edge = Camera::Main()->HalfView().x - kPadding;
  const Vec3 jar = _jar->Position();
  // Runs on each update, so the target changes sides with the jar. With a half view of 9 the edge
  // is 7: a jar at x = 3 gets the target at -7, a jar at 0 or further left gets it at 7.
  _hintPosition->SetPosition(Vec3{jar.x > 0 ? -edge : edge, jar.y, 0});
}

// ---- what is heard

Task<> GameController::PlayVoice(ClipPtr clip) {
  // A count and not a flag, because a new line can start before an earlier call has returned.
  ++_voicePlaying;
  co_await PlayVoiceOver(clip);
  --_voicePlaying;
}

void GameController::PlayRightAudio() {
  PlaySoundEffect(_gameAudio->ActionRightSound);
  // Speaks at counts 0, 3, 6 and so on; the drops between them give just the sound.
  if ((*_rightVOCounter)++ % 3 == 0) PlayVoice(_gameAudio->ActionRightVO);
}

void GameController::PlayWrongAudio() {
  PlaySoundEffect(_gameAudio->ActionWrongSound);
  // The flag flips with each stone, so the two lines take turns.
  PlayVoice(*_firstWrongSoundPlayed ? _gameAudio->ActionWrongVO_2 : _gameAudio->ActionWrongVO_1);
  *_firstWrongSoundPlayed = !*_firstWrongSoundPlayed;
}

// ---- the jar is full

void GameController::StopGame() {
  // Set first: the spawn loop, JarMover and JarInteraction all look at it. As no catch counts
  // afterwards, the jar cannot call this a second time.
  _isGameFinished = true;
  _hintManager->StopHint();
  FinalAction();
}

Task<> GameController::FinalAction() {
  hero->Play(0, "fun");
  hero->Queue(0, "idle", kLoop);
  MoveXTo(hero->Object().Parent(), -2.6f, 0.8f);
  MoveTo(_jar, Vec2{0.4f, -3.05f}, 0.8f);
  ScaleTo(_jar, 1.3f, 0.8f);
  FlyIn(bees, {10, 4}, CommonGameSounds::Usual()->FliesSoundEffect, {.apart = 0.3f, .seconds = 1.5f});
  // The line for the last drop may still be heard, and the outro would cut it off.
  co_await Until([this] { return _voicePlaying == 0; });
  Celebrate();
  co_await PlayVoice(_gameAudio->OutroVO);
  EndGame();
}

// ---- from the scene

void GameAudio::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("OutroVO", OutroVO)("ActionRightVO", ActionRightVO)("ActionWrongVO_1", ActionWrongVO_1);
  f("ActionWrongVO_2", ActionWrongVO_2)("ActionRightSound", ActionRightSound)("ActionWrongSound", ActionWrongSound);
}
void GameController::Fields(FieldList& f) {
  f("_episode36Game3Settings", _episode36Game3Settings)("_gameAudio", _gameAudio)("_positions", _positions);
  f("_objectSpawner", _objectSpawner)("_hintManager", _hintManager)("_jar", _jar)("_hintPosition", _hintPosition);
  f("hero", hero)("bees", bees);
}

}  // namespace episode36::game3
