#include "episodes/christmasstar/game5/game.h"

#include "engine/camera.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/side_shelf.h"
#include "minigame/multi_touch_manager.h"

namespace christmasstar::game5 {
namespace {

const Registered<ChristmasStarGame5> kGame("christmasstar.game5/ChristmasStarGame5");

constexpr int kPlacesOnShelf = 3;

}  // namespace

ChristmasStarGame5::ChristmasStarGame5() {
  rules = {.snaps = {0.5f, Span::Slot}, .refuses = {0.7f, Span::Slot}, .swell = 0, .heldScale = 1, .oneHome = true};
}

void ChristmasStarGame5::Fields(FieldList& f) {
  f("objects", pieces)("slots", slots)("finalObjects", finalObjects)("shelf", shelf)("bigShelf", bigShelf);
  f("_gameVoices", _gameVoices)("_timerDuration", hint.period)("wrongSound", wrongSound);
  f("objectPutSound", objectPutSound)("getSound", getSound)("shelfAppearSound", shelfAppearSound);
}

void ChristmasStarGame5::StartGame() {
  isOpen = false;
  chosenShelf_ = EngineUtils::ScreenUtils::IsLongPhone() ? bigShelf : shelf;
  for (const auto& one : {shelf, bigShelf}) one->SetActive(one == chosenShelf_);
  chosenShelf_->SetPosition(Vec2{SideShelf::Place(chosenShelf_, false), 0});
  for (const Piece& item : pieces) item->SetActive(false);
  for (const auto& object : finalObjects) object->SetActive(false);
}

Task<> ChristmasStarGame5::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(_gameVoices.IntroVoice);
  co_await PlayVoiceOver(_gameVoices.IntroRoundVoice);
  EnableShelf(true);
}

// ---- the shelf

Task<> ChristmasStarGame5::EnableShelf(bool canShowShelf) {
  co_await Seconds(0.5f);
  PlaySoundEffect(shelfAppearSound);
  MoveXTo(chosenShelf_, SideShelf::Place(chosenShelf_, canShowShelf), 0.5f);
  co_await Seconds(1);
  if (!canShowShelf) co_return;
  for (const Piece& item : pieces) {  // they come up from below
    item->SetPosition(Vec2{chosenShelf_->Position().x, -2 * Camera::Main()->HalfView().y});
    item->SetActive(true);
  }
  PlayVoiceOver(_gameVoices.TaskRoundVoice);
  AlignObjectsOnShelf();
}

Task<> ChristmasStarGame5::AlignObjectsOnShelf() {
  needAlignItemsInShelf = isOpen = false;
  const float height = chosenShelf_->Get<Sprite>()->Size().y;
  int placed = 0;
  for (const Piece& item : std::vector(pieces)) {
    if (IsPlaced(item) || placed == kPlacesOnShelf) continue;
    const Vec2 place{chosenShelf_->Position().x, height * 0.25f * static_cast<float>(1 - placed++)};
    item->SetScale(SideShelf::ScaleOf(item, chosenShelf_));
    const float seconds = ActionsUtils::GetAnimationBetweenObjects(item->Position(), Vec3(place, 0), 3);
    MoveTo(item, place, seconds);
    co_await Seconds(seconds / 2);
  }
  co_await Seconds(0.5f);
  for (const Piece& item : pieces) HomeOf(item) = Home::Of(item);
  isOpen = true;
  placed > 0 ? StartHint() : static_cast<void>(Finish());
}

Task<> ChristmasStarGame5::Finish() {
  isOpen = false;
  hint.Stop();
  co_await PlayVoiceOver(_gameVoices.OutroRoundVoice);
  co_await PlayVoiceOver(_gameVoices.OutroVoice);
  EnableShelf(false);
  MultiTouchManager::EnableMultiTouches(false);
  EndGame();
}

// ---- things

void ChristmasStarGame5::Taken(Piece item) {
  PlaySoundEffect(getSound);
  busy_.erase(item->name);
  SetOrderOfAll(item, ++_nextSortLayer);
}

void ChristmasStarGame5::Refused(Piece item, Slot) {
  PlaySoundEffect(wrongSound);
  busy_.insert(item->name);
}

void ChristmasStarGame5::CameHome(Piece item) {
  busy_.erase(item->name);
  if (needAlignItemsInShelf && busy_.empty()) AlignObjectsOnShelf();
}

Task<> ChristmasStarGame5::Settle(Piece item, Slot slot) {
  isOpen = false;
  TurnTo(item, slot->Angle(), 0.2f);
  MoveTo(item, slot->Position(), 0.2f);
  PlaySoundEffect(objectPutSound);
  co_await Seconds(0.2f);
  SetOrderOfAll(item, slot->Get<Sprite>()->order);
  for (const auto& object : finalObjects) {
    if (object->name != slot->name) continue;
    object->SetActive(true);
    for (const auto& picture : object->GetBelow<Sprite>()) {
      picture->SetAlpha(0);
      FadeTo(picture, 1, 0.3f);
    }
  }
  FadeTo(item->Get<Sprite>(), 0, 0.3f);
  slot->SetActive(false);
  busy_.empty() ? static_cast<void>(AlignObjectsOnShelf()) : static_cast<void>(needAlignItemsInShelf = true);
}

void ChristmasStarGame5::ShowHint() {
  for (const Piece& item : pieces)
    for (const Slot& slot : slots)
      if (!IsPlaced(item) && slot->name == item->name) return HintController::ShowHint(item, slot, 0.35f, 1.5f);
}

}  // namespace christmasstar::game5
