#include "episodes/candict/game3/game.h"

#include "engine/base/log.h"
#include "engine/pictures/sprite.h"
#include "minigame/kit/any_of.h"
#include "minigame/multi_touch_manager.h"

namespace candict::game3 {

static const Registered<CandictGame3CellState> kCellState("candict.game3/CandictGame3CellState");
static const Registered<CandictGame3NavAgent> kNavAgent("candict.game3/CandictGame3NavAgent");
static const Registered<CandictGame3HintController> kHintController("candict.game3/CandictGame3HintController");
static const Registered<CandictGame3TabletSize> kTabletSize("candict.game3/CandictGame3TabletSize");
static const Registered<CandictGame3> kGame("candict.game3/CandictGame3");

constexpr const char* kTaken = "object-installed";

void CandictGame3::Fields(FieldList& f) {
  MazeGame::Fields(f);
  f("candiesCover", candiesCover)("candySize", candySize)("_recentTouchOnlyInput", _recentTouchOnlyInput);
  f("intro", intro)("task", task)("outro", outro)("onCandyTouchedSound", onCandyTouchedSound);
}

void CandictGame3::StartGame() {
  DrawOnCell();
  OpenInitAndFinalDoors();
  target->SetPosition(ExitCell()->Object().Position().XY() + Vec2{cellSize.x / 2, 0});
  _navAgent->onArrived.Add(this, &CandictGame3::OnFinalTargetReached);
  GetPathToTarget();
  FillRoadWithCandies();
}

void CandictGame3::FillRoadWithCandies() {
  Log("pathStack.Count: " + std::to_string(pathStack.size()));
  for (const auto& cell : pathStack) {
    SceneObject& candy = MakeObject("candy", cell->Object());
    auto& sprite = candy.Add<Sprite>();
    sprite.SetPicture(AnyOf(candiesCover));
    sprite.SetSize({candySize, candySize});
    sprite.SetLayer("top-layer");
    sprite.order = 5;
    ScaleTo(candy, 1.1f, 0.01f);
    candies.push_back(candy);
  }
}

Task<> CandictGame3::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(intro);
  PlayVoiceOver(task);
  Run(EnteringAnimation());
  co_await Seconds(2.5f);
  InitializeNavMesh();
}

void CandictGame3::OnUpdate() {
  TakeCandies();
  if (!hasGameStarted || hasGameEnd) return;
  if (_recentTouchOnlyInput->MostRecentTouchActive()) Steer(_recentTouchOnlyInput->MostRecentTouch());
  if (idle.IsDue()) Run(ShowHint());
}

void CandictGame3::TakeCandies() {
  for (const auto& candy : candies) {
    if (candy->tag == kTaken || Distance(_pexoObject->Position().XY(), candy->Position().XY()) >= 0.85f) continue;
    candy->tag = kTaken;
    PlaySoundEffect(onCandyTouchedSound);
    ScaleTo(candy, 1.15f, 0.5f);
    FadeTo(candy->Get<Sprite>(), 0, 0.3f);
  }
}

Task<> CandictGame3::OnFinalTargetReached() {
  co_await RunToTarget(target->Position().XY());
  co_await PlayVoiceOver(outro);
  EndGame();
}

}  // namespace candict::game3
