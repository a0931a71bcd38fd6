#include "episodes/christmasstar/filled_shelf.h"

#include "engine/scene/camera.h"
#include "minigame/actions_utils.h"
#include "minigame/kit/side_shelf.h"

namespace christmasstar {

template <class Base>
FilledShelf<Base>::FilledShelf() {
  this->rules.swell = 0;
  this->rules.heldScale = 1;
  this->rules.oneHome = true;
  this->rules.home.ease = Ease::Default;
  this->rules.hand.moves = 1.5f;
}

template <class Base>
void FilledShelf<Base>::Fields(FieldList& f) {
  f("objects", this->pieces)("slots", this->slots)("shelf", shelf)("bigShelf", bigShelf);
  f("_timerDuration", this->hint.period)("wrongSound", wrongSound)("objectPutSound", objectPutSound);
  f("getSound", getSound)("shelfAppearSound", shelfAppearSound);
}

template <class Base>
void FilledShelf<Base>::HideShelfAndThings() {
  this->isOpen = false;
  chosenShelf_ = EngineUtils::ScreenUtils::IsLongPhone() ? bigShelf : shelf;
  for (const auto& one : {shelf, bigShelf}) one->SetActive(one == chosenShelf_);
  chosenShelf_->SetPosition(Vec2{SideShelf::Place(chosenShelf_, false), 0});
  for (const Piece& item : this->pieces) item->SetActive(false);
}

template <class Base>
Task<> FilledShelf<Base>::EnableShelf(bool canShowShelf) {
  co_await Seconds(0.5f);
  PlaySoundEffect(shelfAppearSound);
  MoveXTo(chosenShelf_, SideShelf::Place(chosenShelf_, canShowShelf), 0.5f);
  co_await Seconds(1);
  if (!canShowShelf) co_return;
  for (const Piece& item : this->pieces) {  // they come up from below
    item->SetPosition(Vec2{chosenShelf_->Position().x, -2 * Camera::Main()->HalfView().y});
    item->SetActive(true);
  }
  ShelfIsThere();
  AlignObjectsOnShelf();
}

template <class Base>
Task<> FilledShelf<Base>::AlignObjectsOnShelf() {
  needAlignItemsInShelf = this->isOpen = false;
  const float height = chosenShelf_->Get<Sprite>()->Size().y;
  int placed = 0;
  for (const Piece& item : std::vector(this->pieces)) {
    if (this->IsPlaced(item) || placed == places.count) continue;
    const float up = places.top - places.apart * static_cast<float>(placed++);
    const Vec2 place{chosenShelf_->Position().x, height * up};
    item->SetScale(places.scale > 0 ? places.scale : SideShelf::ScaleOf(item, chosenShelf_));
    const float seconds = ActionsUtils::GetAnimationBetweenObjects(item->Position(), Vec3(place, 0), 3);
    MoveTo(item, place, seconds);
    co_await Seconds(seconds / 2);
  }
  co_await Seconds(0.5f);
  for (const Piece& item : this->pieces) this->HomeOf(item) = Home::Of(item);
  if (placed > 0) {
    this->Open();
  } else {
    this->hint.Stop();
    ShelfIsEmpty();
  }
}

// ---- things

template <class Base>
void FilledShelf<Base>::Taken(Piece item) {
  PlaySoundEffect(getSound);
  busy_.erase(item->name);
  SetOrderOfAll(item, ++_nextSortLayer);
}

template <class Base>
void FilledShelf<Base>::Refused(Piece item, Slot) {
  PlaySoundEffect(wrongSound);
  busy_.insert(item->name);
}

template <class Base>
void FilledShelf<Base>::CameHome(Piece item) {
  busy_.erase(item->name);
  if (needAlignItemsInShelf && busy_.empty()) AlignObjectsOnShelf();
}

template <class Base>
Task<> FilledShelf<Base>::Settle(Piece item, Slot slot) {
  this->isOpen = false;
  TurnTo(item, slot->Angle(), 0.2f);
  MoveTo(item, slot->Position(), 0.2f);
  PlaySoundEffect(objectPutSound);
  co_await Seconds(0.2f);
  SetOrderOfAll(item, slot->template Get<Sprite>()->order);
  Install(item, slot);
  slot->SetActive(false);
  busy_.empty() ? static_cast<void>(AlignObjectsOnShelf()) : static_cast<void>(needAlignItemsInShelf = true);
}

template class FilledShelf<Component>;
template class FilledShelf<CommonGameClass>;

}  // namespace christmasstar
