#include "episodes/cold/game2/game.h"

#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/multi_touch_manager.h"

namespace cold::game2 {
namespace {

const Registered<ColdGame2> kColdGame2("cold.game2/ColdGame2");

constexpr float kPutTime = 0.3f;  // seconds
constexpr int kBehind = 3;        // so many orders below what is put there, or below the head

Vec2 OnScreen(float x, float y) { return ActionsUtils::GetScreenPosInWorldPoint(x, y); }

}  // namespace

ColdGame2::ColdGame2() {
  rules = {.fit = Fit::PartOfName, .snaps = {0.15f}, .refuses = {0.15f}, .heldOrder = 200, .homeOrder = 20};
}

void ColdGame2::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);
  headInitialScale = head->Scale();
  headTargetPos = headSil->Position().XY();
  rack->SetPosition(Vec2{OnScreen(0.8f, 0).x, rack->Position().y});
  HideAllItems();
}

void ColdGame2::HideAllItems() {
  for (const auto& items : itemsParent)
    for (const auto& item : items->Children()) item->SetPosition(Vec2{OnScreen(1.3f, 0).x, item->Position().y});
  for (const auto& silhouettes : slotsParent)
    for (const auto& silhouette : silhouettes->Children()) silhouette->SetScale(0);
}

Task<> ColdGame2::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro);
  PlayVoiceOver(task);
  pieces = itemsParent[0]->Children();
  currentSlots = slotsParent[0]->Children();
  ShowNextSilhouette();
  co_await ShowNextItems();
  isOpen = true;
}

void ColdGame2::ShowNextSilhouette() {
  slots = {currentSlots[currentSlotId]};  // no other takes anything
  ScaleTo(slots.front(), 1, 0.5f).Ease(Ease::OutBack);
}

Task<> ColdGame2::ShowNextItems() {
  for (const auto& item : std::vector(pieces)) {
    const Vec2 home{OnScreen(0.8f, 0).x, item->Position().y};
    HomeOf(item).place = Vec3(item->Parent()->FromWorld(home), 0);
    MoveTo(item, home, 0.5f).Ease(Ease::OutBack);
    PlaySoundEffect(sounds->AppearSoundEffect);
    co_await Seconds(0.25f);
  }
}

// ---- the things

Task<> ColdGame2::Settle(Piece item, Slot silhouette) {
  isOpen = false;
  SetColliderEnabled(item, false);
  if (silhouette->ChildCount() > 0) co_await PutParts(item, silhouette);
  else PutWhole(item, silhouette);
  co_await Seconds(kPutTime);

  if (++currentSlotId == currentSlots.size()) {
    co_await Seconds(1);
    currentSlotId = 0;
    if (++currentRound == itemsParent.size()) {
      Finish();
      co_return;
    }
    pieces = itemsParent[currentRound]->Children();
    currentSlots = slotsParent[currentRound]->Children();
    co_await (currentRound == 1 ? ShowHead() : ShowBody());
    co_await ShowNextItems();
  }
  ShowNextSilhouette();
  co_await Seconds(0.5f);
  isOpen = true;
}

Task<> ColdGame2::PutParts(Piece item, Slot silhouette) {
  const bool isOnEars = item->name.find("ear") != std::string::npos;
  const auto places = silhouette->Children();
  std::size_t index = 0;
  for (const auto& part : item->Children()) {
    const auto place = places[index++];
    const auto shape = place->Get<Sprite>();
    part->SetParent(silhouette);
    PlaySoundEffect(sounds->ObjectPutSoundEffect);
    MoveTo(part, place->Position().XY(), kPutTime);
    part->Get<Sprite>()->order = isOnEars ? head->Get<Sprite>()->order - kBehind : shape->order;
    shape->order -= kBehind;
    FadeTo(shape, 0, 0.2f);
    co_await Seconds(0.1f);
  }
}

void ColdGame2::PutWhole(Piece item, Slot silhouette) {
  const auto shape = silhouette->Get<Sprite>();
  const Vec2 size = item->Scale();
  MoveTo(item, silhouette->Position().XY(), kPutTime);
  ScaleTo(item, size + Vec2{0.1f, 0.1f}, kPutTime / 2).Ease(Ease::InOutSine).Then([=] {
    ScaleTo(item, size, kPutTime / 2).Ease(Ease::InOutSine);
  });
  SetOrderOfAll(item, shape->order);
  PlaySoundEffect(sounds->ObjectPutSoundEffect);
  FadeTo(shape, 0, 0.2f);
  shape->order -= kBehind;
}

// ---- from round to round

// It comes near, so that small things find their places.
Task<> ColdGame2::ShowHead() {
  ShowFriend(false);
  ScaleTo(body, 0, 0.5f);
  FadeTo(body->Get<Sprite>(), 0, 0.3f);
  co_await Seconds(0.3f);
  PlaySoundEffect(appeareanceSoundEffect);
  ScaleTo(head, 1, 0.5f).Ease(Ease::OutBack);
  MoveTo(head, OnScreen(0.3f, 0.5f), 0.5f);
  co_await Seconds(1);
}

Task<> ColdGame2::ShowBody() {
  ScaleTo(head, headInitialScale, 0.5f).Ease(Ease::OutBack);
  MoveTo(head, headTargetPos, 0.5f);
  co_await Seconds(0.5f);
  ScaleTo(body, 1, 0.5f).Ease(Ease::OutBack);
  FadeTo(body->Get<Sprite>(), 1, 0.3f);
  ShowFriend(true);
}

void ColdGame2::ShowFriend(bool on) {
  FadeTo(rig, on, 0.3f);
  FadeTo(rig->Object().Child("shadow")->Get<Sprite>(), on, 0.3f);
}

// He stands in the middle now.
Task<> ColdGame2::Finish() {
  PlaySoundEffect(finalSoundEffect_1);
  Celebrate();
  MoveXTo(rack, OnScreen(1.3f, 0).x, 0.75f).Ease(Ease::InOutSine);
  MoveXTo(Object(), -headSil->Position().x, 0.75f).Ease(Ease::InOutSine);
  co_await PlayVoiceOver(outro);
  EndGame();
}

void ColdGame2::Fields(FieldList& f) {
  f("itemsParent", itemsParent)("slotsParent", slotsParent)("body", body)("head", head)("headSil", headSil)("rig", rig);
  f("rack", rack)("intro", intro)("task", task)("outro", outro);
  f("appeareanceSoundEffect", appeareanceSoundEffect)("finalSoundEffect_1", finalSoundEffect_1);
}

}  // namespace cold::game2
