#include "episodes/babytooth/game2/tooth.h"

#include <algorithm>

#include "minigame/actions_utils.h"

namespace babytooth::game2 {
using namespace minigame;
namespace {

const Registered<BabyToothState> kState("babytooth.game2/BabyToothState");

constexpr int kTrack = 1;

}  // namespace

void BabyToothState::Fields(FieldList& f) {
  f("currentDirtyState", currentDirtyState)("dirt", dirt_)("bubbles", bubbles_)("foam", foam_)("face", face_);
  f("staysSad", staysSad_);
}

void BabyToothState::OnStart() {
  for (const auto& bubble : bubbles_) bubble->SetAlpha(0);
  for (std::size_t i = 0; i < dirt_.size(); ++i) dirt_[i]->SetAlpha(i == static_cast<std::size_t>(currentDirtyState));
  face_->Queue(kTrack, "sad", kLoop, 2)->timeScale = RandomFloat(0.95f, 1.05f);
}

Task<> BabyToothState::PlayBubble() {
  if (isBrushed_ || IsClean()) co_return;
  isBrushed_ = true;
  foam_->Play();
  co_await Seconds(0.5f);
  foam_->Stop();
  isBrushed_ = false;
  UpdateDirtyState(static_cast<DirtyState>(static_cast<int>(currentDirtyState) + 1));
}

void BabyToothState::UpdateDirtyState(DirtyState state) {
  currentDirtyState = state;
  for (std::size_t i = 0; i < dirt_.size(); ++i) FadeTo(dirt_[i], i == static_cast<std::size_t>(state) ? 1 : 0, 0.3f);
  if (!IsClean()) return;
  HideBubbles();
  face_->Play(kTrack, staysSad_ ? "sad" : "fun", kLoop);
}

// ---- bubbles

void BabyToothState::ShowBubble(Vec2 touchPos) {
  const float near = 0.2f * ActionsUtils::GetScreenSizeInWorld().y;
  const auto next = std::ranges::find_if(
      bubbles_, [=](const auto& bubble) { return Distance(bubble->Object().Position().XY(), touchPos) < near; });
  if (IsClean() || next == bubbles_.end()) return;
  FadeTo(*next, 1, 0.3f);
  AnimateBubble((*next)->Object());
  shown_.push_back(*next);
  bubbles_.erase(next);
}

void BabyToothState::AnimateBubble(Ref<SceneObject> bubble) {
  ScaleTo(bubble, RandomFloat(1.05f, 1.1f), 1).Then([=, this] {
    ScaleTo(bubble, RandomFloat(0.95f, 1), 1).Then([=, this] { AnimateBubble(bubble); });
  });
}

void BabyToothState::HideBubbles() {
  for (const auto& bubble : shown_) {
    KillTweens(bubble->Object());
    KillTweens(bubble);
    FadeTo(bubble, 0, RandomFloat(0.2f, 0.3f));
  }
}

}  // namespace babytooth::game2
