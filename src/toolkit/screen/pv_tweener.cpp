#include "toolkit/screen/pv_tweener.h"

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

}  // namespace toolkit::PVTweener
