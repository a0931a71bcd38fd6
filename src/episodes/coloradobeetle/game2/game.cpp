#include "episodes/coloradobeetle/game2/game.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/screen/animator.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace coloradobeetle::game2 {
namespace {

const Registered<ColoradoBeetleGame2> kGame("coloradobeetle.game2/ColoradoBeetleGame2");

constexpr int kPotatoes = 3;  // so many fill the bucket
const std::string kInstalled = "object-installed";

bool IsInstalled(const Ref<SceneObject>& object) { return object->tag == kInstalled; }

}  // namespace

void ColoradoBeetleGame2::StartGame() {
  currentListObjects = sceneObjects_1;
  for (const auto& picture : bucketParent->Children()) SetOpacity(picture, 0, false);
}

Task<> ColoradoBeetleGame2::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  const auto areSomeLeft = WhileSomeAreLeft();
  co_await Seconds(0.4f);
  if (areSomeLeft()) co_await SayInTurn({intro, round_1_intro, round_1_task}, areSomeLeft);
  ChooseToShowHint();
}

void ColoradoBeetleGame2::OnPointerDown(Pointer& finger) {
  const auto object = finger.pressHit;
  if (std::ranges::find(currentListObjects, object) == currentListObjects.end() || IsInstalled(object)) return;
  object->tag = kInstalled;
  hint.Stop();
  ChooseToShowHint();
  switch (gameCounter) {
    case Round::Planting: return Plant(object);
    case Round::Digging: return Dig(object);
    case Round::Collecting: ActionOnTarget(object);
  }
}

// ---- planting

void ColoradoBeetleGame2::Plant(Ref<SceneObject> potato) {
  const auto animator = potato->Get<Animator>();
  SetColliderEnabled(potato, false);
  animator->Play("plant");
  PlaySoundEffect(tapPlantSound);
  if (!IsAllObjectsInstalled()) return;
  currentListObjects = sceneObjects_2;
  SetItemsColliderEnabled(sceneObjects_2, true);
  PlayVoiceOver(compliment);
  EnableTouch(false);
  GameOneEnd(ActionsUtils::AnimationTime(animator, "plant"));
}

Task<> ColoradoBeetleGame2::GameOneEnd(float delay) {
  co_await Seconds(delay);
  float pause = 0;
  for (const auto& shovel : std::vector(allShovels)) {
    shovel->Parent()->Get<Animator>()->Play("shovel-fade-in");
    co_await Seconds(pause += 0.1f);
  }
  gameCounter = Round::Digging;
  Log("gameCounter: 1");
  EnableTouch(true);
  co_await SayInTurn({round_2_intro, round_2_task}, WhileSomeAreLeft());
  ChooseToShowHint();
}

// ---- digging

void ColoradoBeetleGame2::Dig(Ref<SceneObject> plant) {
  const auto animator = plant->Parent()->Get<Animator>();
  SetColliderEnabled(plant, false);
  animator->Play("dig");
  PlaySoundEffect(digSound);
  if (!IsAllObjectsInstalled()) return;
  EnableTouch(false);
  GameTwoEnd(ActionsUtils::AnimationTime(animator, "dig"));
}

Task<> ColoradoBeetleGame2::GameTwoEnd(float delay) {
  currentListObjects = sceneObjects_3;
  co_await Seconds(delay);
  co_await PlayVoiceOver(round_2_outro);
  for (const auto& picture : bucketParent->Children()) FadeTo(picture->Get<Sprite>(), 1, 0.4f);
  gameCounter = Round::Collecting;
  Log("gameCounter: 2");
  PlaySoundEffect(bucketAppearSound);
  SetItemsColliderEnabled(sceneObjects_3, true);
  EnableTouch(true);
  ChooseToShowHint();
  co_await SayInTurn({round_3_intro, round_3_task}, WhileSomeAreLeft());
  ChooseToShowHint();
}

// ---- collecting

Task<> ColoradoBeetleGame2::ActionOnTarget(Ref<SceneObject> potato) {
  const int number = ++potatoCounter;
  const auto picture = potato->Get<Sprite>();
  const Vec2 size = bucket->Size();
  const Vec2 landing = bucket->Object().Position().XY() + Vec2{RandomFloat(-0.2f, 0.2f) * size.x, 0.4f * size.y};
  SetColliderEnabled(potato, false);  // on its way it covers others
  PlaySoundEffect(getSoundEffect);
  PlaySoundEffect(AnyOf(potatoIntoSound));
  KillTweens(potato);
  potato->SetScale(1.1f);
  picture->order += 6;

  const Vec2 above = landing + Vec2{0, 0.4f * size.y};
  const float seconds = ActionsUtils::GetAnimationBetweenObjects(Vec3(above, 0), potato->Position(), 1.5f);
  const Tween jump = JumpTo(potato, Vec3(landing + Vec2{0, 0.15f * size.y}, 0), 1, 1, 0.4f);
  co_await ScaleTo(potato, potato->Scale() * 0.85f, seconds);
  co_await jump;
  picture->order = bucket->order - 1;
  co_await MoveTo(potato, landing, 0.3f);

  if (number != kPotatoes) co_return;
  hint.Stop();
  Celebrate();
  co_await PlayVoiceOver(round_3_outro);
  EndGame();
}

void ColoradoBeetleGame2::EnableTouch(bool enabled) {
  Log(enabled ? "ENABLING TOUCH" : "DISABLING TOUCH");
  _physics2DRaycaster->SetOn(enabled);
}

// ---- what is left to do

bool ColoradoBeetleGame2::IsAllObjectsInstalled() const { return std::ranges::all_of(currentListObjects, IsInstalled); }

std::function<bool()> ColoradoBeetleGame2::WhileSomeAreLeft() const {
  return [things = currentListObjects] { return !std::ranges::all_of(things, IsInstalled); };
}

void ColoradoBeetleGame2::ChooseToShowHint() {
  std::vector<Ref<SceneObject>> left;
  std::ranges::copy_if(currentListObjects, std::back_inserter(left), std::not_fn(IsInstalled));
  if (left.empty()) return hint.Stop();
  hint.Start([target = AnyOf(left)] { HintController::ShowHint(target, target, 0.35f, 0.5f); });
}

void ColoradoBeetleGame2::Fields(FieldList& f) {
  f("sceneObjects_1", sceneObjects_1)("sceneObjects_2", sceneObjects_2)("sceneObjects_3", sceneObjects_3);
  f("allShovels", allShovels)("bucket", bucket)("bucketParent", bucketParent);
  f("_physics2DRaycaster", _physics2DRaycaster)("intro", intro)("compliment", compliment);
  f("round_1_intro", round_1_intro)("round_1_task", round_1_task);
  f("round_2_intro", round_2_intro)("round_2_task", round_2_task)("round_2_outro", round_2_outro);
  f("round_3_intro", round_3_intro)("round_3_task", round_3_task)("round_3_outro", round_3_outro);
  f("tapPlantSound", tapPlantSound)("digSound", digSound)("getSoundEffect", getSoundEffect);
  f("bucketAppearSound", bucketAppearSound)("potatoIntoSound", potatoIntoSound);
}

}  // namespace coloradobeetle::game2
