#include "episodes/scout_beaver/game3/game.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace scout_beaver::game3 {
namespace {

const Registered<ScoutBeaver3GameController> kGame("scout_beaver.game3/ScoutBeaver3GameController");
const Registered<AdditionPicture> kPicture("scout_beaver.game3/AdditionPicture");

float ScreenHeight() { return Camera::Main()->HalfView().y; }

// The next step begins while the last thing of a row still flies.
TimeWait SecondsToSetOut(const Things& row) { return Seconds(Pace{}.apart * static_cast<float>(row.size())); }

}  // namespace

// ---- the game

Task<> ScoutBeaver3GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_return;
}

void ScoutBeaver3GameController::HandleGameCompleted() {
  Log("GAME FINISHED");
  EndGame();
}

// ---- a picture comes and goes

void AdditionPicture::Fields(FieldList& f) {
  f("items", items)("slots", slots)("finalSlot", finalSlot)("signs", signs)("frame", frame)("darkImage", darkImage);
  f("finalAnimator", finalAnimator)("_time", hint.period);
  f("intro", intro)("round_intro", round_intro)("round_task", round_task)("round_compliment", round_compliment);
  f("round_outro", round_outro)("nextGame", nextGame)("_gameController", _gameController);
}

Task<> AdditionPicture::Introduction() {
  for (const auto& slot : slots) groups_.push_back({slot, slot->ChildCount()});
  for (const auto& sprite : signs) sprite->SetAlpha(0);
  frame->SetAlpha(0);
  darkImage->SetAlpha(0);
  finalSlot->Child(0)->Get<Sprite>()->SetAlpha(0);
  for (const auto& list : {slots, items})
    for (const auto& thing : list) thing->SetActive(false);
  finalSlot->SetPosition(finalSlot->Position().XY() + Vec2{0, ScreenHeight()});
  co_await Seconds(0.5f);
  if (intro) co_await PlayVoiceOver(intro);
  StartAnimation();
}

Task<> AdditionPicture::StartAnimation() {
  FadeTo(darkImage, 0.5f, 0.5f);
  FadeTo(frame, 1, 0.5f);
  co_await Seconds(1);
  for (const auto& sprite : signs) FadeTo(sprite, 1, 0.3f);
  co_await Seconds(0.5f);
  FlyIn(slots, {0, ScreenHeight()}, _commonGameSounds->AppearSoundEffect);
  co_await SecondsToSetOut(slots);
  co_await PlayVoiceOver(round_intro);
  FlyIn(items, {0, -ScreenHeight()}, _commonGameSounds->AppearSoundEffect);
  co_await SecondsToSetOut(items);
  isOpen_ = true;
  PlayVoiceOver(round_task);
  ChooseToShowHint();
}

Task<> AdditionPicture::ActionOnAllObjectsInstalled() {
  hint.Stop();
  isOpen_ = false;
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(round_compliment);
  co_await MoveBy(finalSlot, {0, -ScreenHeight()}, 0.5f);
  PlaySoundEffect(_commonGameSounds->RightSoundEffect);
  FadeTo(finalSlot->Child(0)->Get<Sprite>(), 1, 0.3f);
  co_await Seconds(1);

  Things leave = slots;
  leave.push_back(finalSlot);
  FlyOut(leave, {0, ScreenHeight()}, _commonGameSounds->AppearSoundEffect);
  co_await SecondsToSetOut(leave);
  for (const auto& sprite : signs) FadeTo(sprite, 0, 0.3f);
  FlyOut(items, {0, -ScreenHeight()}, nullptr);
  co_await SecondsToSetOut(items);
  FadeTo(frame, 0, 0.5f);
  FadeTo(darkImage, 0, 0.5f);
  co_await Seconds(1);

  if (!nextGame) {
    PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
    _gameController->Celebrate();
  }
  finalAnimator->Play("animation");
  co_await Seconds(finalAnimator->ClipSeconds("animation"));
  co_await PlayVoiceOver(round_outro);
  if (!nextGame) {
    _gameController->HandleGameCompleted();
    co_return;
  }
  finalAnimator->Object().SetActive(false);
  nextGame->SetActive(true);
}

// ---- things

void AdditionPicture::OnPointerDown(Pointer& finger) {
  finger.isEarly = !isOpen_;
  const auto source = finger.pressHit;
  const Group* group = source && isOpen_ && !activeObject_ ? GroupOf(source->name) : nullptr;
  if (!group || group->free == 0) return;
  hint.Stop();
  PlaySoundEffect(_commonGameSounds->GetSoundEffect);
  activeObject_ = Copy(source, Object());
  SetColliderEnabled(activeObject_, false);                               // nothing is taken from what was taken
  for (const auto& child : activeObject_->Children()) DestroyNow(child);  // its plate stays behind
  finger_ = finger.id;
  activeObject_->Get<Sprite>()->order = 100;
  MoveToFinger(finger);
  const auto thing = activeObject_;
  ScaleTo(thing, 1.05f, 0.1f).Then([=] { ScaleTo(thing, 1, 0.1f); });
}

void AdditionPicture::OnDrag(Pointer& finger) {
  if (isOpen_ && finger.MayTakeNow()) OnPointerDown(finger);
  if (!activeObject_ || finger.id != finger_) return;
  MoveToFinger(finger);
  TryInstall(0.25f);
}

void AdditionPicture::OnPointerUp(Pointer& finger) {
  if (!activeObject_ || finger.id != finger_) return;
  MoveToFinger(finger);
  if (TryInstall(0.5f)) return;
  const auto thing = std::exchange(activeObject_, nullptr);  // it drops
  MoveBy(thing, {0, -2.5f * ScreenHeight()}, 1).Ease(Ease::InQuad).Then([=] { Destroy(thing); });
  ChooseToShowHint();
}

void AdditionPicture::MoveToFinger(const Pointer& finger) {
  activeObject_->SetPosition(Camera::Main()->ToWorld(finger.place));
}

AdditionPicture::Group* AdditionPicture::GroupOf(const std::string& name) {
  const auto group = std::ranges::find_if(groups_, [&](const Group& one) { return one.slot->name == name; });
  return group == groups_.end() ? nullptr : &*group;
}

bool AdditionPicture::TryInstall(float reach) {
  const Group& group = *GroupOf(activeObject_->name);
  const float distance = Distance(activeObject_->Position().XY(), group.slot->Position().XY());
  if (distance >= reach * group.slot->Get<Sprite>()->Size().x) return false;
  ActionOnInstall(std::exchange(activeObject_, nullptr));
  return true;
}

Task<> AdditionPicture::ActionOnInstall(Ref<SceneObject> thing) {
  Group& group = *GroupOf(thing->name);
  const auto place = group.slot->Child(--group.free);
  thing->Get<Sprite>()->order = 20;
  thing->SetParent(group.slot);
  const float seconds = ActionsUtils::GetAnimationBetweenObjects(thing, group.slot);
  MoveTo(thing, place->Position(), seconds);
  ScaleTo(thing, 0.95f, seconds).Then([=, this] {
    PlaySoundEffect(_commonGameSounds->ObjectPutSoundEffect);
    ScaleTo(thing, 1, 0.1f);
  });
  if (std::ranges::all_of(groups_, [](const Group& one) { return one.free == 0; }))
    co_await ActionOnAllObjectsInstalled();
  else ChooseToShowHint();
}

void AdditionPicture::ChooseToShowHint() {
  hint.Stop();
  std::vector<Ref<SceneObject>> wanted;
  for (const auto& item : items)
    if (const Group* group = GroupOf(item->name); group && group->free > 0) wanted.push_back(item);
  if (wanted.empty()) return;
  const auto item = AnyOf(wanted);
  const auto slot = GroupOf(item->name)->slot;
  hint.Start([=] { HintController::ShowHint(item, slot, 0.35f, 1.5f); });
}

}  // namespace scout_beaver::game3
