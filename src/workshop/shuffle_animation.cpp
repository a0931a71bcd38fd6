/*
 * Shuffles the caller's own list in each pass and swaps the places of neighbours in it.
 */
#include "workshop/shuffle_animation.h"

using engine::Ease;
using engine::Ref;
using engine::SceneObject;

engine::Task<> toolkit::PVTweener::ShuffleAnimation(std::shared_ptr<ItemList> items, int count, float duration,
                                                    Ease ease) {
  for (int pass = 0; pass < count; ++pass) {
    Collections::Shuffle(*items);
    // Pairs are 0 and 1, 2 and 3, and so on; of five items the last stays put in this pass.
    for (std::size_t i = 0; i + 1 < items->size(); i += 2) {
      const Ref<SceneObject> one = (*items)[i], other = (*items)[i + 1];
      MoveLocalTo(one, other->LocalPosition(), duration).Ease(ease);
      MoveLocalTo(other, one->LocalPosition(), duration).Ease(ease);
    }
    co_await engine::Seconds(duration);
  }
}
