#include "episodes/lost/game1/game.h"

#include <algorithm>

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/home.h"
#include "minigame/wobble.h"

namespace lost::game1 {

static const Registered<Lost1GameShelf> kShelf("lost.game1/Lost1GameShelf");
static const Registered<LostGame1> kGame("lost.game1/LostGame1");

void Lost1GameShelf::AppearMarkActive(std::size_t Slotnumber) {
  ScaleTo(_markActiveSlots.at(Slotnumber - 1), 1, 0.5f).Ease(Ease::OutBack);
}

void LostGame1::Fields(FieldList& f) {
  f("_listItems", _listItems)("_listCurrentItemsParents", _listCurrentItemsParents);
  f("_listBushPositions", _listBushPositions)("_slotsPositions", _slotsPositions)("_shelf", _shelf);
  f("input", input)("tulma", tulma)("_intro", _intro)("_outro", _outro)("_tasks", _tasks);
  f("_itemAppear", _itemAppear)("_rightSound", _rightSound)("_listOfcompliments", _listOfcompliments);
  f("_listOfWrongs", _listOfWrongs);
}

// ---- a round

Task<> LostGame1::NextIteration() {
  _isTouchEnable = false;
  hint.Stop();
  _checkedItem = nullptr;
  co_await Seconds(_currentIteration == 0 ? 1 : 0.5f);
  if (_currentIteration == 0) {
    co_await PlayVoiceOver(_intro);
    co_await Seconds(0.5f);
  }
  if (++_currentIteration > _tasks.size()) {
    HandleGameCompleted();
    co_return;
  }
  co_await PlayVoiceOver(_tasks[_currentIteration - 1]);
  CurrentIterationSettings();
  co_await Seconds(0.5f);
  const auto items = _currentItemList;
  for (const Item& item : items) {
    item->AppearItem();
    PlaySoundEffect(_itemAppear);
    co_await Seconds(0.2f);
  }
  co_await Seconds(0.2f * static_cast<float>(items.size()));
  _isTouchEnable = true;
  hint.Start([this] { ShowHint(); });
}

// One more kind than in the round before. The first one is alone, the others have a twin.
void LostGame1::CurrentIterationSettings() {
  Shuffle(_listItems);
  std::vector<Item> kinds(_listItems.begin(), _listItems.begin() + static_cast<std::ptrdiff_t>(_currentIteration) + 2);
  kinds.insert(kinds.end(), kinds.begin() + 1, kinds.end());
  Shuffle(kinds);
  _currentItemList.clear();
  for (std::size_t i = 0; i < kinds.size(); ++i) {
    SceneObject& item = Copy(kinds[i]->Object(), _listCurrentItemsParents);
    item.SetPosition(_listBushPositions.at(i)->Position());
    item.SetActive(true);
    _currentItemList.push_back(item.Get<LostGame1Item>());
  }
}

// ---- taps

void LostGame1::OnUpdate() {
  if (!_isTouchEnable || !input->MostRecentTouchActive()) return;
  const Touch touch = input->MostRecentTouch();
  if (touch.phase == TouchPhase::Began) HandleTouch(Camera::Main()->ToWorld(touch.place));
}

void LostGame1::HandleTouch(Vec2 touchPosition) {
  hint.Restart();
  const auto hit = TopmostColliderAt(touchPosition);
  const Item item = hit ? hit->Object().Get<LostGame1Item>() : nullptr;
  const bool isHere = std::ranges::find(_currentItemList, item) != _currentItemList.end();  // not on the shelf
  constexpr float kDoubleTap = 0.4f;  // seconds. It chooses a thing as one tap does
  if (isHere && item == _checkedItem && Time() - checkedAt_ < kDoubleTap) return;
  if (!isHere || item == _checkedItem) {
    if (_checkedItem) _checkedItem->ResetTouch();
    _checkedItem = nullptr;
    return;
  }
  item->TouchOnItem();
  if (!_checkedItem) {
    PlaySoundEffect(_commonGameSounds->GetSoundEffect);
    _checkedItem = item;
    checkedAt_ = Time();
    return;
  }
  const Item first = std::exchange(_checkedItem, nullptr);
  first->Id == item->Id ? MatchItems(first, item) : ActionWrong(first, item);
}

Task<> LostGame1::MatchItems(Item one, Item other) {
  _isTouchEnable = false;
  PlaySoundEffect(_commonGameSounds->RightSoundEffect);
  co_await Seconds(0.35f);
  one->DisappearItem();
  other->DisappearItem();
  co_await Seconds(0.55f);
  for (const Item& item : {one, other}) {
    std::erase(_currentItemList, item);
    item->Object().SetActive(false);
  }
  _isTouchEnable = true;
  if (_currentItemList.size() <= 1) FinishCurrentIteration();
}

Task<> LostGame1::ActionWrong(Item one, Item other) {
  _isTouchEnable = false;
  PlaySoundEffect(_commonGameSounds->WrongSoundEffect);
  PlayVoiceOver(_listOfWrongs.Next());
  for (const Item& item : {one, other})
    Wobble(item->Object(), {.angles = {-10, 0}, .seconds = {0.15f, 0.3f}, .about = item->Object().Angle()});
  co_await Seconds(0.6f);
  one->ResetTouch();
  other->ResetTouch();
  _isTouchEnable = true;
}

// ---- the odd one is found

Task<> LostGame1::FinishCurrentIteration() {
  _isTouchEnable = false;
  hint.Stop();
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(_listOfcompliments.Next());
  const Item found = _currentItemList.front();
  const Ref<SceneObject> thing = found->Object();
  SetOrderOfAll(thing, 50);  // out of the leaves
  found->TouchOnItem();
  MoveLocalTo(thing, Vec2{}, 0.5f);
  co_await Seconds(0.2f);  // it has swollen
  ScaleTo(thing, 1.1f, 0.3f);
  co_await Seconds(0.5f);

  found->ResetTouch();
  FadeTo(thing->Get<Sprite>(), 0.2f, 0.45f);
  ScaleTo(thing, 0.2f, 0.45f);
  co_await MoveTo(thing, _slotsPositions.at(_currentIteration - 1)->Position(), 0.5f);
  _shelf->AppearMarkActive(_currentIteration);
  PlaySoundEffect(_rightSound);
  AnimateRig(tulma, {"fun", "idle"}, 0, kLoop);
  co_await Seconds(1);
  NextIteration();
}

Task<> LostGame1::HandleGameCompleted() {
  co_await Seconds(0.5f);
  Celebrate();
  co_await PlayVoiceOver(_outro);
  co_await Seconds(0.5f);
  EndGame();
}

void LostGame1::ShowHint() {
  for (const Item& one : _currentItemList)
    for (const Item& other : _currentItemList)
      if (one != other && one->Id == other->Id)
        return HintController::ShowHintInTwoPoinWitoutMoving(one->Object().Position(), other->Object().Position());
}

}  // namespace lost::game1
