#include "episodes/bees/game1/route_hint.h"

#include <algorithm>

namespace bees::game1 {

static const Registered<NavigationHintController> kNavigationHintController("bees.game1/NavigationHintController");

void NavigationHintController::Fields(FieldList& f) {
  f("_particles", _particles)("_moveSpeed", _moveSpeed)("_agent", _agent)("cellCenters", cellCenters);
}

void NavigationHintController::SetupHint(Vec2 finishPoint) {
  const Vec2 target = SnapToClosestCellCenter(finishPoint);
  const Ref<SceneObject> sparks = _particles->Object();
  sparks->SetActive(true);
  KillTweens(sparks);
  sparks->SetPosition(_agent->Object().Position());
  _particles->Play();
  _isHintRunning = true;

  const auto corners = _agent->FindWay(target);
  if (corners.empty()) return;
  std::vector<Vec3> way;
  float length = 0;
  for (const Vec2 corner : corners) {
    way.emplace_back(&corner == &corners.back() ? corner : SnapToClosestCellCenter(corner));
    if (way.size() > 1) length += Distance(way[way.size() - 2], way.back());
  }
  sparks->SetPosition(way.front());
  MoveAlong(sparks, way, length / _moveSpeed).Ease(Ease::Linear).Then([this] {
    _isHintRunning = false;
    _particles->Stop();
  });
}

Vec2 NavigationHintController::SnapToClosestCellCenter(Vec2 position) const {
  const auto closest =
      std::ranges::min_element(cellCenters, {}, [&](Vec2 centre) { return Distance(centre, position); });
  return closest == cellCenters.end() ? position : *closest;
}

}  // namespace bees::game1
