// A surface to walk on (a navigation mesh), baked from outlines while the game runs, and walkers that find their way
// over it.
//
//   surface.Bake({{park}, {pond, hedge}});
//   walker.GoTo(finger);                                        // on a wall: as near as it can
//   place = walker.Step(surface, place, FrameSeconds());        // each frame
//
// A walker keeps no place of its own. Whoever carries it elsewhere just does so, and it walks on from there.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/math.h"

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

struct SurfaceOutlines {
  std::vector<std::vector<Vec2>> areas;  // walkable, unless...
  std::vector<std::vector<Vec2>> walls;  // ...one of these lies over it
};

class WalkSurface {
 public:
  WalkSurface();
  ~WalkSurface();
  WalkSurface(const WalkSurface&) = delete;

  // Takes some 10 ms for a screen. Walkers keep `clearance` from every edge. False when nothing walkable is left.
  bool Bake(const SurfaceOutlines& outlines, float clearance = 0.25f);
  int Bakes() const { return bakes_; }

  std::optional<Vec2> Nearest(Vec2 point) const;  // the nearest walkable point
  // The corners of the way, both ends included. It ends at the reachable point that is nearest to the goal. A start off
  // the surface is connected by a straight piece. Empty when nothing is walkable.
  std::vector<Vec2> FindPath(Vec2 from, Vec2 to) const;
  std::vector<std::array<Vec2, 3>> Triangles() const;  // all that is walkable, to look at it

 private:
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_;
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_;
  Box bounds_;
  int bakes_ = 0;
};

class Walker {
 public:
  float speed = 3.5f;      // units a second; 0: stands, and goes on when it gets some
  float acceleration = 0;  // 0: at full speed at once, and stops on the spot
  bool stopped = false;    // stands, and knows where it wants to go

  void GoTo(Vec2 destination);
  void Stay();  // forgets where it wanted to go
  bool IsOnItsWay() const { return destination_.has_value(); }
  Vec2 Velocity() const { return velocity_; }
  const std::vector<Vec2>& Way() const { return way_; }  // the corners that are left

  Vec2 Step(const WalkSurface& surface, Vec2 place, float seconds);  // returns the new place

 private:
  float Pace(Vec2 place, float seconds) const;
  std::optional<Vec2> destination_;
  std::vector<Vec2> way_;
  Vec2 expected_, velocity_;
  int bake_ = 0;
};

}  // namespace engine
