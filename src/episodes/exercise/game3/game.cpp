#include "episodes/exercise/game3/game.h"

#include "episodes/exercise/game3/tracing.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/multi_touch_manager.h"

namespace exercise::game3 {
namespace {

const Registered<ExerciseGame3> kGame("exercise.game3/ExerciseGame3");

constexpr Colour kWarmLight{1, 0.92156863f, 0.015686275f, 0.05f};
constexpr float kOnStage = -2.9f;  // the castle is still seen

}  // namespace

void ExerciseGame3::Fields(FieldList& f) {
  f("rightCurtain", rightCurtain)("leftCurtain", leftCurtain)("rightTree", rightTree)("leftTree", leftTree);
  f("rightCloud", rightCloud)("leftCloud", leftCloud)("castle", castle)("lights", lights)("darkLayer", darkLayer);
  f("hero", hero);
  f("task", task)("round_1_intro", round_1_intro)("round_2_intro", round_2_intro)("round_3_intro", round_3_intro);
  f("round_4_intro", round_4_intro)("round_5_intro", round_5_intro)("compliments", compliments);
}

void ExerciseGame3::StartGame() { MultiTouchManager::EnableMultiTouches(true); }

Task<> ExerciseGame3::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(round_1_intro);
  PlayVoiceOver(task);
  co_await Trace({{rightCurtain, {0.65f, 0}}, {leftCurtain, {-0.65f, 0}}});
  co_await NextRound(round_2_intro, {{rightTree, {-0.45f, 0}}, {leftTree, {0.5f, 0}}});
  co_await NextRound(round_3_intro, {{rightCloud, {0, -0.27f}}, {leftCloud, {0, -0.25f}}});
  co_await NextRound(round_4_intro, {{castle, {0, 0.43f}}});
  co_await NextRound(round_5_intro, {{lights, {0, -0.2f}}});
  TintTo(darkLayer, kWarmLight, 1);
  EnterStage();
  co_await Compliment();
  EndGame();
}

Task<> ExerciseGame3::EnterStage() {
  hero->Play(0, "walk", kLoop);
  co_await MoveXTo(hero->Object(), kOnStage, 1).Ease(Ease::Linear);
  Celebrate();
}

Task<int> ExerciseGame3::Compliment() {
  return PlayVoiceOver(compliments.at(static_cast<std::size_t>(currentRound) % compliments.size()));
}

Task<> ExerciseGame3::NextRound(ClipPtr intro, std::vector<Moving> parts) {
  co_await Compliment();
  co_await PlayVoiceOver(intro);
  co_await Trace(parts);
}

// Ends when the paths of all these parts are done, in any order.
Task<> ExerciseGame3::Trace(std::vector<Moving> parts) {
  const int end = currentRound + static_cast<int>(parts.size());
  for (const Moving& moving : parts) {
    moving.part->Child(0)->SetActive(true);
    SetOpacity(moving.part->Child(0), 0, true);  // until it fades in
    co_await Seconds(0.1f);
    moving.part->Child(0)->Get<ExerciseGame3Tracing>()->StartGame(
        [=, this](float progress, float diffProgress) { OnProgress(moving, progress, diffProgress); },
        [this] { ++currentRound; });
  }
  co_await Until([=, this] { return currentRound == end; });
  for (const Moving& moving : parts) {
    moving.part->Child(0)->SetActive(false);
    OnProgress(moving, 1, 0);
  }
}

void ExerciseGame3::OnProgress(const Moving& moving, float progress, float diffProgress) {
  if (moving.part == rightCurtain || moving.part == leftCurtain) darkLayer->colour.a -= 0.125f * diffProgress;
  const auto picture = moving.part->Child(moving.part->name);
  const Vec2 way = moving.way * ActionsUtils::GetScreenSizeInWorld().y;
  KillTweens(picture);
  MoveTo(picture, moving.part->Position().XY() + way * progress, diffProgress).Ease(Ease::OutSine);
}

}  // namespace exercise::game3
