#include "minigame/kit/idle_hint.h"

#include <algorithm>

#include "engine/screen/input.h"
#include "minigame/hint_controller.h"

namespace minigame {

static bool AFingerMoves() {
  return std::ranges::any_of(Input::Now().Touches(), [](const Touch& one) { return one.phase == TouchPhase::Moved; });
}

void IdleHint::Start(Callback<> show) {
  if (count_) count_->isOn = false;
  count_ = std::make_shared<Count>(Count{.left = period, .period = period, .anyFinger = anyFinger});
  Run(count_, std::move(show), repeat > 0 ? repeat : period, showsWhile);
}

void IdleHint::Restart() {
  HintController::HideHint();
  if (count_) count_->left = period;
}

void IdleHint::Stop() {
  Restart();
  if (count_) count_->isOn = false;
}

Task<> IdleHint::Run(std::shared_ptr<Count> count, Callback<> show, float repeat, std::function<bool()> showsWhile) {
  constexpr float kMicrosecond = 1e-6f;  // many frames do not add up to whole seconds
  const Ref<Component> owner = CurrentComponent();
  while (true) {
    co_await NextFrame();
    if (!count->isOn) co_return;
    if (owner && !owner->IsWorking()) continue;
    if (count->anyFinger && !Input::Now().Touches().empty()) {
      HintController::HideHint();
      count->left = count->period;
      continue;
    }
    count->left -= FrameSeconds();
    if (count->left > kMicrosecond || AFingerMoves() || (showsWhile && !showsWhile())) continue;
    count->left = repeat;
    show();
  }
}

}  // namespace minigame
