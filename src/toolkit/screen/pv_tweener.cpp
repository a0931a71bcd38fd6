#include "toolkit/screen/pv_tweener.h"

#include "toolkit/utils/collections.h"

using engine::Ease;
using engine::Ref;
using engine::SceneObject;

namespace toolkit::PVTweener {
namespace {
constexpr float kSeconds = 0.3f;
}

// What still runs is finished first: the end of a hide switches the item off and would undo the show.
void ShowWithScale(Ref<SceneObject> item) {
  FinishTweens(item);
  item->SetScale(0);
  item->SetActive(true);
  ScaleTo(item, 1, kSeconds).Ease(Ease::OutSine);
}

void HideWithScale(Ref<SceneObject> item) {
  FinishTweens(item);
  ScaleTo(item, 0, kSeconds).Ease(Ease::InSine).Then([item] {
    item->SetScale(1);
    item->SetActive(false);
  });
}

void ShowWithSlide(Ref<SceneObject> item) {
  FinishTweens(item);
  const auto area = item->Get<engine::Rectangle>();
  area->SetAnchoredPlace({-area->Size().x, 0});
  item->SetActive(true);
  MoveAnchoredXTo(item, 0, kSeconds).Ease(Ease::OutSine);
}

void HideWithSlide(Ref<SceneObject> item) {
  FinishTweens(item);
  item->SetActive(true);
  MoveAnchoredXTo(item, -item->Get<engine::Rectangle>()->Size().x, kSeconds).Ease(Ease::InSine).Then([item] {
    item->SetActive(false);
  });
}

engine::Task<> ShuffleAnimation(std::shared_ptr<ItemList> items, int count, float duration, Ease ease) {
  for (int pass = 0; pass < count; ++pass) {
    Collections::Shuffle(*items);
    for (std::size_t i = 0; i + 1 < items->size(); i += 2) {
      const Ref<SceneObject> one = (*items)[i], other = (*items)[i + 1];
      MoveLocalTo(one, other->LocalPosition(), duration).Ease(ease);
      MoveLocalTo(other, one->LocalPosition(), duration).Ease(ease);
    }
    co_await engine::Seconds(duration);
  }
}

}  // namespace toolkit::PVTweener
