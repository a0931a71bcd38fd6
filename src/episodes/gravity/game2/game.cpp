#include "episodes/gravity/game2/game.h"

#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/first_of.h"
#include "minigame/multi_touch_manager.h"

namespace gravity::game2 {
namespace {

const Registered<GravityGame2> kGame("gravity.game2/GravityGame2");

constexpr float kPlanetSpeed = 7;  // units a second
constexpr float kCatches = 0.1f;   // half screen heights, from a gem to its slot
constexpr float kSecondsBetween = 2;

// From any side of the screen to the opposite one, as parts of its width and height.
std::pair<Vec2, Vec2> AnyWay() {
  const float from = RandomFloat(0.2f, 0.8f), to = RandomFloat(0.2f, 0.8f);
  switch (RandomInt(0, 3)) {
    case 0: return {{from, 1.2f}, {to, -0.2f}};
    case 1: return {{1.2f, from}, {-0.2f, to}};
    case 2: return {{from, -0.2f}, {to, 1.2f}};
    default: return {{-0.2f, from}, {1.2f, to}};
  }
}

}  // namespace

void GravityGame2::Fields(FieldList& f) {
  f("orbit", orbit)("smallCirle", smallCirle)("bigCircle", bigCircle)("items", items)("slots", slots);
  f("introAC", introAC)("taskAC", taskAC)("outroAC", outroAC)("rightSoundEffect", rightSoundEffect);
  f("appeareanceSoundEffect", appeareanceSoundEffect);
}

void GravityGame2::StartGame() {
  emptySlots_ = slots;
  movement = orbit->Position().XY();
  TurnBy(smallCirle, 360, 12).Ease(Ease::Linear).Loops(-1);
  TurnBy(bigCircle, -360, 15).Ease(Ease::Linear).Loops(-1);
}

Task<> GravityGame2::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(introAC);
  PlayVoiceOver(taskAC);
  co_await SpawnDiamonds();
}

void GravityGame2::OnUpdate() {
  for (const auto& slot : slots) slot->SetAngle(0);
  if (gameEnd) return;
  Steer();
  CatchDiamonds();
}

// It goes on to the last place that was touched.
void GravityGame2::Steer() {
  if (const auto& touches = Input::Now().Touches(); !touches.empty() && !RaycastHelper::IsPointerOverUIObject())
    movement = Camera::Main()->ToWorld(touches.front().place);
  const Vec2 here = orbit->Position().XY();
  const float distance = Distance(here, movement), step = kPlanetSpeed * FrameSeconds();
  orbit->SetPosition(distance <= step ? movement : Lerp(here, movement, step / distance));
}

// ---- the gems

Task<> GravityGame2::SpawnDiamonds() {
  while (!gameEnd) {
    const std::string kind = AnyOf(emptySlots_)->name;
    SceneObject& diamond = Copy(Named(items, kind));
    diamond.name = kind;
    diamond.SetActive(true);
    diamond.Get<Sprite>()->order = 20 + counter++;
    const auto [from, to] = AnyWay();
    diamond.SetPosition(ActionsUtils::GetScreenPosInWorldPoint(from.x, from.y));
    MoveTo(diamond, ActionsUtils::GetScreenPosInWorldPoint(to.x, to.y), static_cast<float>(RandomInt(7, 8)))
        .Then([this, gone = Ref<SceneObject>(diamond)] {
          std::erase(itemsActive, gone);
          Destroy(gone);
        });
    itemsActive.push_back(diamond);
    co_await Seconds(kSecondsBetween);
  }
}

void GravityGame2::CatchDiamonds() {
  const float reach = kCatches * Camera::Main()->HalfView().y;
  for (const auto& diamond : std::vector(itemsActive))
    for (const auto& slot : std::vector(emptySlots_))
      if (slot->name == diamond->name && Distance(diamond->Position().XY(), slot->Position().XY()) < reach)
        Catch(diamond, slot);
}

void GravityGame2::Catch(Ref<SceneObject> diamond, Ref<SceneObject> slot) {
  std::erase(itemsActive, diamond);
  std::erase(emptySlots_, slot);
  KillTweens(diamond);
  diamond->SetParent(slot);
  const auto outline = slot->Get<Sprite>();
  TransformExtension::DoReflection(diamond, outline->Size().x / diamond->Get<Sprite>()->Size().x);
  MoveLocalTo(diamond, Vec2{}, 0.3f);
  diamond->Get<Sprite>()->order = 20;
  FadeTo(outline, 0, 0.2f);
  PlaySoundEffect(rightSoundEffect);
  if (!emptySlots_.empty()) return;
  gameEnd = true;
  for (const auto& nobodys : itemsActive) FadeTo(nobodys->Get<Sprite>(), 0, 0.5f);
  FinalGameAnimation();
}

Task<> GravityGame2::FinalGameAnimation() {
  co_await Seconds(0.5f);
  PlaySoundEffect(appeareanceSoundEffect);
  const float seconds = Distance(orbit->Position().XY(), Vec2{}) / (2 * Camera::Main()->HalfView().y);
  co_await MoveTo(orbit, Vec2{}, seconds).Ease(Ease::InOutSine);
  co_await Seconds(0.5f);
  Celebrate();
  co_await PlayVoiceOver(outroAC);
  EndGame();
}

}  // namespace gravity::game2
