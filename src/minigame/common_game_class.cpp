#include "minigame/common_game_class.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/camera.h"
#include "engine/scene/tweens.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/particle_sprite.h"
#include "minigame/multi_touch_manager.h"

namespace minigame {
namespace {

constexpr Vec2 kConfettiPlace{0, 1.5f};  // from the middle of what is seen
constexpr float kCloseSize = 3.2f;       // of the camera
constexpr float kDrawnTo = 10.8f;        // all pictures reach so far to each side, also where a screen ends earlier
constexpr float kReach = 1.95f;          // of outstretched arms to each side, in widths of the shoulders

// Bushes, bees and boats are figures, too, but have no hands to throw up.
bool IsHero(const Actor& actor) { return actor.drawing && actor.drawing->FindBone("near-hand") >= 0; }

// On narrow screens a hero at the side would throw his hands out of the picture.
void StepIntoView(const Actor& hero) {
  const auto camera = Camera::Main();
  const auto near = hero.BoneInWorld("near-arm"), far = hero.BoneInWorld("far-arm");
  if (!camera || !near || !far || !hero.Object().Get<FigureSprite>()) return;
  const float reach = kReach * std::abs(far->x - near->x);
  const float fromMiddle = (near->x + far->x) / 2 - camera->Object().Position().x;
  const float outside = std::abs(fromMiddle) + reach - camera->HalfView().x;
  if (outside > 0 && outside < reach)
    MoveBy(hero.Object(), {std::copysign(outside, -fromMiddle), 0}, 0.4f).Ease(Ease::OutSine);
}

}  // namespace

void CommonGameClass::OnStart() {
  GameEventManager::TriggerStartGame();
  StartGame();
  Introduction();
}

Task<> CommonGameClass::EndGame() {
  MultiTouchManager::EnableMultiTouches(false);
  GameEventManager::TriggerFinishGame();
  co_return;
}

void CommonGameClass::Celebrate(Ref<Actor> busy) {
  for (const auto& root : World::Now().Roots()) {
    for (const auto& hero : root->GetBelow<Actor>()) {
      if (!IsHero(*hero) || hero == busy) continue;
      const Figure::Rest rest = hero->Resting();
      if (!rest.move.ends_with("fun")) hero->Play(rest.track, "fun", kLoop);
      if (!celebrates_) StepIntoView(*hero);
    }
  }
  if (!std::exchange(celebrates_, true)) ThrowConfetti();
}

void CommonGameClass::ThrowConfetti() {
  const auto camera = Camera::Main();
  if (!camera) return;
  SceneObject& confetti = MakeObject("confetti");
  confetti.SetPosition(camera->Object().Position().XY() + kConfettiPlace);
  auto& sprite = confetti.Add<ParticleSprite>();
  sprite.SetLayer("top-layer");
  sprite.emitter.settings = *ParticlePreset("confetti");
  sprite.emitter.Play();
}

void CommonGameClass::LookCloser(Vec2 place) {
  const auto camera = Camera::Main();
  const float size = camera->size;
  const Vec2 from = camera->Object().Position().XY();
  Vec2 room = camera->HalfView() * (1 - kCloseSize / size);
  room.x = std::max(room.x, kDrawnTo - camera->HalfView().x * kCloseSize / size);
  const Vec2 way = place - from,
             to = from + Vec2{std::clamp(way.x, -room.x, room.x), std::clamp(way.y, -room.y, room.y)};
  const auto comeNearer = [=](float part) {
    camera->size = Lerp(size, kCloseSize, part);
    camera->Object().SetPosition(Lerp(from, to, part));
  };
  TweenPart(comeNearer, 1).Ease(Ease::InOutSine);
}

}  // namespace minigame
