#include "minigame/kit/idle_hint.h"

#include <algorithm>

#include "engine/screen/input.h"
#include "minigame/hint_controller.h"

namespace minigame {

bool AFingerMoves() {
  return std::ranges::any_of(Input::Now().Touches(), [](const Touch& one) { return one.phase == TouchPhase::Moved; });
}

void IdleHint::Start(Callback<> show) {
  run_.Stop();
  *count_ = {.left = period, .period = period, .anyFinger = anyFinger, .arrives = count_->arrives};
  run_ = Run(count_, std::move(show), repeat > 0 ? repeat : period, showsWhile);
}

void IdleHint::Takes(float seconds) { count_->arrives = Time() + seconds; }

void IdleHint::Restart() {
  HintController::HideHint();
  count_->left = period;
}

void IdleHint::Stop() {
  Restart();
  run_.Stop();
}

Task<> IdleHint::Run(std::shared_ptr<Count> count, Callback<> show, float repeat, std::function<bool()> showsWhile) {
  constexpr float kMicrosecond = 1e-6f;  // many frames do not add up to whole seconds
  const Ref<Component> owner = CurrentComponent();
  while (true) {
    co_await NextFrame();
    if (owner && !owner->IsWorking()) continue;
    if (count->anyFinger && !Input::Now().Touches().empty()) {
      HintController::HideHint();
      count->left = count->period;
      continue;
    }
    count->left = Time() < count->arrives ? count->period : count->left - FrameSeconds();
    if (AFingerMoves()) count->left = std::max(count->left, 0.5f);  // a stroke rests at each turn
    if (count->left > kMicrosecond || (showsWhile && !showsWhile())) continue;
    count->left = repeat;
    show();
  }
}

}  // namespace minigame
