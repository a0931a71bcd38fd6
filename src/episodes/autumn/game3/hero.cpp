#include "episodes/autumn/game3/hero.h"

#include "engine/base/log.h"
#include "minigame/game_audio_manager.h"

namespace autumn::game3 {

static const Registered<AutumnGame3Hero> kHero("autumn.game3/AutumnGame3Hero");

constexpr int kWalkTrack = 1;
constexpr float kNear = 0.1f;

void AutumnGame3Hero::OnStart() { rig->onEvent.Add(this, &AutumnGame3Hero::Step); }

void AutumnGame3Hero::StartMove(Vec2 nextPoint) {
  RigRunAnimation();
  Log("run");
  nextPoint_ = nextPoint;
  if (!std::exchange(isMoved, true)) Run(Walk());
}

void AutumnGame3Hero::StopMove() {
  isMoved = false;
  StopRoutines();
  RigIdleAnimation();
  Log("idle");
}

Routine AutumnGame3Hero::Walk() {
  for (;;) {
    co_await PhysicsStep();
    const Vec2 way = WayLeft();
    if (way == Vec2{}) break;
    const float step = _speed * static_cast<float>(kPhysicsStep);
    Object().Get<Body>()->MoveTowards(Object().Position().XY() + way * (step / way.Length()), step);
  }
  StopMove();
}

Vec2 AutumnGame3Hero::WayLeft() const {
  const auto direction = [](float left) { return std::abs(left) <= kNear ? 0.0f : left > 0 ? 1.0f : -1.0f; };
  const Vec2 left = nextPoint_ - Object().Position().XY();
  return {direction(left.x), direction(left.y)};
}

void AutumnGame3Hero::Show(const std::string& move) {
  if (const auto playing = rig->Playing(kWalkTrack); !playing || playing->name != move)
    rig->Play(kWalkTrack, move, kLoop);
}

void AutumnGame3Hero::Step(const FigurePlay&, const FigureEvent& event) {
  if (event.name == "step1") minigame::PlaySoundEffect(step1);
  if (event.name == "step2") minigame::PlaySoundEffect(step2);
}

}  // namespace autumn::game3
