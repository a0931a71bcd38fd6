#include "episodes/nature/game1/companions.h"

#include "toolkit/device/screen_utils.h"

namespace nature::game1 {
namespace {

const Registered<NatureGame1Item> kItem("nature.game1/NatureGame1Item");
const Registered<NatureGame1TaskItem> kTaskItem("nature.game1/NatureGame1TaskItem");
const Registered<NatureGame1TaskShelf> kTaskShelf("nature.game1/NatureGame1TaskShelf");
const Registered<NatureGame1ProgressShelf> kProgress("nature.game1/NatureGame1ProgressShelf");

}  // namespace

float NatureGame1Item::StartFinalAction() {
  _skeleton->Play(1, "action");
  IsActive = false;
  return Figure::Seconds("action");
}

// ---- cards and photos

Tween NatureGame1TaskItem::Fade(float alpha, float seconds) {
  Tween last;
  for (const auto& picture : Object().GetBelow<Sprite>(true)) last = FadeTo(picture, alpha, seconds);
  return last;
}

void NatureGame1TaskItem::Hide() {
  Object().SetScale(0);
  Object().SetActive(false);
}

// ---- the card of the round

void NatureGame1TaskShelf::Fields(FieldList& f) {
  f("_taskItemsList", _taskItemsList)("_itemTaskAppear", _itemTaskAppear)("_hidePosition", _hidePosition);
}

void NatureGame1TaskShelf::OnStart() {
  Shuffle(_taskItemsList);
  Object().SetPosition(_hidePosition->Position());
  for (const auto& card : _taskItemsList) {
    for (const auto& picture : card->Object().GetBelow<Sprite>(true)) picture->SetAlpha(0);
    card->Hide();
  }
}

void NatureGame1TaskShelf::ShowShelf() {
  namespace Screen = EngineUtils::ScreenUtils;
  const float offset = Screen::ScreenHeight(Screen::IsLongPhone() ? 0.105f : 0.03f);
  const float x = offset + Object().Get<Sprite>()->Size().x / 2 - Screen::ScreenWidth(0.5f);
  MoveTo(Object(), Vec3{x, Object().Position().y, 0}, 0.5f).Ease(Ease::OutBack, 0.5f);
}

void NatureGame1TaskShelf::HideShelf() {
  const auto board = Object().Get<Sprite>();
  FadeTo(board, 0, 0.5f).Then([=, this] {
    Object().SetPosition(_hidePosition->Position());
    board->SetAlpha(1);
  });
}

void NatureGame1TaskShelf::ShowTask(int iterationNumber) {
  const auto card = Card(iterationNumber);
  card->Object().SetActive(true);
  card->Fade(1, 0.5f);
  ScaleTo(card->Object(), 1, 0.5f).Ease(Ease::OutBack);
}

void NatureGame1TaskShelf::HideTask(int iterationNumber) {
  const auto card = Card(iterationNumber);
  card->Fade(0, 0.5f).Then([=] { card->Object().SetActive(false); });
}

// ---- marks

void NatureGame1ProgressShelf::OnStart() {
  for (const auto& mark : _progressMark) {
    mark->SetScale(0.4f);
    mark->SetActive(false);
  }
}

void NatureGame1ProgressShelf::AppearMark(int currentIteration) {
  const auto mark = _progressMark.at(static_cast<std::size_t>(currentIteration - 1));
  mark->SetActive(true);
  ScaleTo(mark, 1.6f, 0.2f).Ease(Ease::OutBack).Then([=] { ScaleTo(mark, 1, 0.1f).Ease(Ease::Linear); });
}

}  // namespace nature::game1
