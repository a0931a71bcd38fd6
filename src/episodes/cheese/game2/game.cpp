#include "episodes/cheese/game2/game.h"

#include "minigame/actions_utils.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace cheese::game2 {

static const Registered<CheeseGame2> kGame("cheese.game2/CheeseGame2");

CheeseGame2::CheeseGame2() {
  rules = {.snaps = {0.1f, Span::HalfScreen},
           .refuses = {0.15f, Span::HalfScreen},
           .heldOrder = 100,
           .homeOrder = 10,
           .placedOrder = 10,
           .wobble = {.angles = {15, -15, 15, 0}, .seconds = {0.1f, 0.2f, 0.2f, 0.1f}, .ease = Ease::InOutSine},
           .hand = {.whileHeld = true}};
}

void CheeseGame2::Fields(FieldList& f) {
  f("items", pieces)("_slots", slots)("truckRig", truckRig)("plank", plank)("animationTruckIn", animationTruckIn);
  f("animationTruckOut", animationTruckOut)("intro", intro)("outro", outro)("tasks", tasks);
  f("compliments", compliments)("carSound", carSound);
  f("_timerDuration", hint.period);
}

// Each item gets any of their places, and waits above the screen.
void CheeseGame2::StartGame() {
  std::vector<Vec3> places;
  for (const Piece& item : pieces) places.push_back(item->Position());
  Shuffle(pieces);
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    pieces[i]->SetPosition(places[i]);
    HomeOf(pieces[i]);
    pieces[i]->SetPosition(places[i] + Vec3{0, ActionsUtils::GetScreenSizeInWorld().y * 2, 0});
  }
}

Task<> CheeseGame2::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await Seconds(1);
  PlaySoundEffect(carSound);
  truckRig->Play(animationTruckIn);
  co_await PlayVoiceOver(intro);
  PlayVoiceOver(tasks.at(0));
  co_await DropItems();
  Open();
  for (const Slot& place : slots) FadeTo(place->Get<Sprite>(), 1, 0.5f);
}

Task<> CheeseGame2::DropItems() {
  return OneByOne(pieces, 0.2f, [this](Piece item) {
    PlaySoundEffect(sounds->AppearSoundEffect);
    return MoveTo(item, HomeOf(item).InWorld(item), 0.5f).Ease(Ease::OutBack);
  });
}

Task<> CheeseGame2::Settle(Piece item, Slot place) {
  const auto loaded = static_cast<std::size_t>(PlacedCount());
  const bool isLast = AllArePlaced();
  StopAllSounds();
  isOpen = false;
  PlaySoundEffect(sounds->ObjectPutSoundEffect);
  SetOrderOfAll(item, *rules.placedOrder);
  MoveTo(item, place->Position().XY(), 0.3f).Ease(Ease::OutSine);
  co_await Seconds(0.3f);
  FadeTo(place->Get<Sprite>(), 0, 0.1f);
  item->SetParent(truckRig->Object());  // from now on it rides along
  isOpen = !isLast;

  co_await PlayVoiceOver(compliments.at(loaded - 1));
  co_await Seconds(0.3f);
  if (isLast) DriveAway();
  else if (PlacedCount() == static_cast<int>(loaded))  // else the child was quicker
    PlayVoiceOver(tasks.at(loaded));
}

Task<> CheeseGame2::DriveAway() {
  hint.Stop();
  PlaySoundEffect(carSound);
  truckRig->Play(animationTruckOut);
  FadeTo(plank, 0, 0.5f);
  Celebrate();
  co_await PlayVoiceOver(outro);
  EndGame();
}

}  // namespace cheese::game2
