/*
 * Turns outlines of ground and walls into a navigation mesh and leads walkers over it. Bake paints
 * the outlines onto a grid of cells, lets Recast shrink the ground by the clearance and cut it
 * into convex pieces, marks connected pieces as islands and hands all to Detour. Paths and nearest
 * points are then asked of that mesh; without a successful bake there are none. A walker keeps the
 * way it was given and asks again only after a new bake, a new destination or a displacement by
 * others.
 */
#include "engine/physics/surface.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>

namespace engine {
namespace {

constexpr float kCell = 0.04f;           // finer ones cost much time and shorten no way
constexpr float kMostCells = 2'000'000;  // beyond this the cells grow
constexpr int kCornersOfPiece = 6;
constexpr int kMostPieces = 4096;  // on one way
constexpr int kSearchNodes = 8192;
constexpr int kIslands = 16;  // told apart; all further ones count as one

// Cells lie row by row, from the lowest y upwards.
struct CellGrid {
  Vec2 origin;
  float cell;
  int width, height;
  std::vector<char> walkable;

  // Marks every cell whose centre lies inside the outline, row by row.
  void Fill(const std::vector<Vec2>& outline, char value) {
    std::vector<float> crossings;
    for (int row = 0; row < height; ++row) {
      const float y = origin.y + (static_cast<float>(row) + 0.5f) * cell;
      crossings.clear();
      for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // Counting one end of an edge and not the other makes a corner on the line count once,
        // leaves level edges out and so never divides by zero. A closed outline thus gives an even
        // number of crossings.
        if ((a.y > y) != (b.y > y)) crossings.push_back(a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y));
      }
      std::sort(crossings.begin(), crossings.end());
      // Between the first and second crossing is inside, between the second and third outside, and
      // so on.
      for (std::size_t i = 0; i + 1 < crossings.size(); i += 2)
        for (int column = ColumnAfter(crossings[i]); column < ColumnAfter(crossings[i + 1]); ++column)
          walkable[static_cast<std::size_t>(row) * static_cast<std::size_t>(width) + static_cast<std::size_t>(column)] =
              value;
    }
  }
  // The first column whose centre is at x or right of it. With cells of 1 from 0, an x of 0.5
  // gives column 0 and 0.6 gives column 1. The clamp keeps outlines that reach beyond the grid
  // from writing outside it.
  int ColumnAfter(float x) const {
    return static_cast<int>(std::clamp(std::ceil((x - origin.x) / cell - 0.5f), 0.0f, static_cast<float>(width)));
  }
};

std::optional<CellGrid> MakeGrid(const SurfaceOutlines& outlines) {
  std::optional<Box> bounds;
  for (const auto& area : outlines.areas)
    for (const Vec2 p : area) {
      // One broken corner refuses the whole surface, as no size could be worked out.
      if (!std::isfinite(p.x + p.y)) return std::nullopt;
      if (!bounds) bounds = Box{p, p};
      bounds->Include(p);
    }
  if (!bounds) return std::nullopt;
  const Vec2 size = bounds->Size();
  CellGrid grid;
  // A ground of 100 by 80 would need 5 million cells of 0.04; with 8000 / 2,000,000 under the root
  // they grow to about 0.063.
  grid.cell = std::max(kCell, std::sqrt(size.x * size.y / kMostCells));
  // Limits a long thin ground, whose area alone would allow too many cells in a row for Recast's
  // 16-bit coordinates.
  grid.cell = std::max(grid.cell, std::max(size.x, size.y) / 30000);
  // Leaves an empty cell on every side, hence the 2 added to width and height.
  grid.origin = bounds->min - Vec2{grid.cell, grid.cell};
  grid.width = static_cast<int>(std::ceil(size.x / grid.cell)) + 2;
  grid.height = static_cast<int>(std::ceil(size.y / grid.cell)) + 2;
  grid.walkable.resize(static_cast<std::size_t>(grid.width) * static_cast<std::size_t>(grid.height));
  for (const auto& area : outlines.areas) grid.Fill(area, 1);
  // Walls come after all areas, so they win wherever both lie, and overlapping areas simply join.
  for (const auto& wall : outlines.walls) grid.Fill(wall, 0);
  return grid;
}

// Things that Recast and Detour allocate must go back through the matching function of the
// library.
template <class T, void (*Free)(T*)>
struct Freer {
  void operator()(T* thing) const { Free(thing); }
};
template <class T, void (*Free)(T*)>
using Owned = std::unique_ptr<T, Freer<T, Free>>;

using Pieces = Owned<rcPolyMesh, rcFreePolyMesh>;

// Recast thinks in three dimensions: its x and z are our x and y.
Pieces CutIntoPieces(const CellGrid& grid, float clearance) {
  rcContext context(false);
  const float low[3] = {grid.origin.x, 0, grid.origin.y};
  const float high[3] = {grid.origin.x + static_cast<float>(grid.width) * grid.cell, 1,
                         grid.origin.y + static_cast<float>(grid.height) * grid.cell};
  const Owned<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
  if (!rcCreateHeightfield(&context, *field, grid.width, grid.height, low, high, grid.cell, 1)) return nullptr;
  // Runs along with both loops, so they must keep the order in which the grid is stored.
  auto walkable = grid.walkable.begin();
  for (int y = 0; y < grid.height; ++y)
    for (int x = 0; x < grid.width; ++x)
      if (*walkable++) rcAddSpan(&context, *field, x, y, 0, 1, RC_WALKABLE_AREA, 1);

  const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> compact(rcAllocCompactHeightfield());
  const Owned<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
  Pieces pieces(rcAllocPolyMesh());
  // Rounded up, so the distance to walls is never less than asked for: 0.3 with cells of 0.04 is
  // 7.5 and becomes 8 cells.
  const int margin = std::clamp(static_cast<int>(std::ceil(clearance / grid.cell)), 0, 254);
  // Each stage works on what the one before left behind, and the chain ends at the first that
  // fails.
  const bool done = rcBuildCompactHeightfield(&context, 2, 1, *field, *compact) &&
                    (margin == 0 || rcErodeWalkableArea(&context, margin, *compact)) &&
                    rcBuildDistanceField(&context, *compact) && rcBuildRegions(&context, *compact, 0, 8, 20) &&
                    rcBuildContours(&context, *compact, 1.3f, 0, *contours) &&
                    rcBuildPolyMesh(&context, *contours, kCornersOfPiece, *pieces);
  return done && pieces->npolys > 0 ? std::move(pieces) : nullptr;
}

// Each island gets a flag of its own, so that the nearest point can be looked for among those within reach.
void FlagIslands(rcPolyMesh& pieces) {
  std::fill_n(pieces.flags, pieces.npolys, std::uint16_t{0});
  int island = 0;
  for (int first = 0; first < pieces.npolys; ++first) {
    if (pieces.flags[first]) continue;
    // The first island gets 1, the fourth 8; from the sixteenth on they share the highest bit.
    const auto flag = static_cast<std::uint16_t>(1 << std::min(island++, kIslands - 1));
    std::vector<int> open{first};
    pieces.flags[first] = flag;
    while (!open.empty()) {
      // Each piece takes 2 * nvp numbers: first its corners, then the neighbour across each side.
      const std::uint16_t* neighbours = pieces.polys + open.back() * 2 * pieces.nvp + pieces.nvp;
      open.pop_back();
      for (int side = 0; side < pieces.nvp; ++side) {
        const int next = neighbours[side];
        if (next >= pieces.npolys || pieces.flags[next]) continue;  // an edge of the surface, or known
        pieces.flags[next] = flag;
        open.push_back(next);
      }
    }
  }
}

struct Spot {
  // 0 means that nothing was found.
  dtPolyRef piece = 0;
  float place[3] = {};
  Vec2 Point() const { return {place[0], place[2]}; }
};

Spot FindSpot(const dtNavMeshQuery& query, Vec2 point, const Box& bounds, const dtQueryFilter& filter) {
  Spot spot;
  if (!std::isfinite(point.x + point.y)) return spot;
  // Detour takes long over search areas that are much larger than the surface: what is far away comes nearer first.
  const float size = bounds.Size().Length(), far = Distance(point, bounds.Centre());
  // With a surface 10 across and a point 100 away, the point is drawn in to 30 from the centre.
  // The reach is then 40, which still covers the whole surface.
  if (far > 3 * size) point = Lerp(bounds.Centre(), point, 3 * size / far);
  const float reach = size + std::min(far, 3 * size);
  const float centre[3] = {point.x, 1, point.y}, extents[3] = {reach, 10, reach};
  query.findNearestPoly(centre, extents, &filter, &spot.piece, spot.place);
  return spot;
}

}  // namespace

WalkSurface::WalkSurface() : mesh_(nullptr, dtFreeNavMesh), query_(nullptr, dtFreeNavMeshQuery) {}
WalkSurface::~WalkSurface() = default;

bool WalkSurface::Bake(const SurfaceOutlines& outlines, float clearance) {
  // Failed bakes count as well, so that walkers drop ways over a surface that is gone.
  ++bakes_;
  // The query points into the mesh and therefore goes first.
  query_.reset();
  mesh_.reset();
  const auto grid = MakeGrid(outlines);
  if (!grid) return false;
  const Pieces pieces = CutIntoPieces(*grid, clearance);
  if (!pieces) return false;
  FlagIslands(*pieces);

  dtNavMeshCreateParams params{};
  params.verts = pieces->verts;
  params.vertCount = pieces->nverts;
  params.polys = pieces->polys;
  params.polyFlags = pieces->flags;
  params.polyAreas = pieces->areas;
  params.polyCount = pieces->npolys;
  params.nvp = pieces->nvp;
  params.walkableHeight = 2;
  params.walkableRadius = clearance;
  params.walkableClimb = 1;
  std::copy_n(pieces->bmin, 3, params.bmin);
  std::copy_n(pieces->bmax, 3, params.bmax);
  params.cs = pieces->cs;
  params.ch = pieces->ch;
  params.buildBvTree = true;
  unsigned char* data = nullptr;
  int size = 0;
  if (!dtCreateNavMeshData(&params, &data, &size)) return false;
  mesh_.reset(dtAllocNavMesh());
  // With this flag the mesh frees the data itself, but only once init has succeeded; until then it
  // is ours.
  if (dtStatusFailed(mesh_->init(data, size, DT_TILE_FREE_DATA))) {
    dtFree(data);
    mesh_.reset();
    return false;
  }
  query_.reset(dtAllocNavMeshQuery());
  query_->init(mesh_.get(), kSearchNodes);
  bounds_ = {{pieces->bmin[0], pieces->bmin[2]}, {pieces->bmax[0], pieces->bmax[2]}};
  return true;
}

std::optional<Vec2> WalkSurface::Nearest(Vec2 point) const {
  if (!query_) return std::nullopt;
  // An empty filter lets every island through.
  const Spot spot = FindSpot(*query_, point, bounds_, {});
  if (!spot.piece) return std::nullopt;
  return spot.Point();
}

std::vector<std::array<Vec2, 3>> WalkSurface::Triangles() const {
  std::vector<std::array<Vec2, 3>> triangles;
  if (!mesh_) return triangles;
  const dtMeshTile& all = *static_cast<const dtNavMesh&>(*mesh_).getTile(0);  // Bake makes one tile
  const auto corner = [&](int index) { return Vec2{all.verts[index * 3], all.verts[index * 3 + 2]}; };
  for (int i = 0; i < all.header->polyCount; ++i) {
    const dtPoly& piece = all.polys[i];  // convex
    // A fan from the first corner: five corners give three triangles.
    for (int last = 2; last < piece.vertCount; ++last)
      triangles.push_back({corner(piece.verts[0]), corner(piece.verts[last - 1]), corner(piece.verts[last])});
  }
  return triangles;
}

std::vector<Vec2> WalkSurface::FindPath(Vec2 from, Vec2 to) const {
  if (!query_) return {};
  const Spot start = FindSpot(*query_, from, bounds_, {});
  if (!start.piece) return {};
  dtQueryFilter withinReach;
  std::uint16_t island = 0;
  mesh_->getPolyFlags(start.piece, &island);
  // The goal is sought on the island where the way starts. A destination across a gap therefore
  // leads to the nearest point on this side.
  withinReach.setIncludeFlags(island);
  const Spot goal = FindSpot(*query_, to, bounds_, withinReach);
  if (!goal.piece) return {};

  std::vector<dtPolyRef> pieces(kMostPieces);
  int count = 0;
  // If the search can't get to the goal, Detour gives the pieces towards the nearest one it
  // reached, and the way ends there.
  query_->findPath(start.piece, goal.piece, start.place, goal.place, &withinReach, pieces.data(), &count, kMostPieces);
  std::vector<float> corners(3 * kMostPieces);
  int cornerCount = 0;
  query_->findStraightPath(start.place, goal.place, pieces.data(), count, corners.data(), nullptr, nullptr,
                           &cornerCount, kMostPieces);
  // Starts at the real place, which may lie off the surface. Detour's own first corner is left out
  // when it is the same point.
  std::vector<Vec2> path{from};
  for (int i = 0; i < cornerCount; ++i) {
    const Vec2 corner{corners[static_cast<std::size_t>(3 * i)], corners[static_cast<std::size_t>(3 * i + 2)]};
    if (Distance(corner, path.back()) > 1e-4f) path.push_back(corner);
  }
  return path;
}

void Walker::GoTo(Vec2 destination) {
  destination_ = destination;
  bake_ = 0;  // look for the way in the next step
}

void Walker::Stay() {
  destination_.reset();
  way_.clear();
  // The next way begins from rest; GoTo in contrast keeps the speed.
  velocity_ = {};
}

Vec2 Walker::Step(const WalkSurface& surface, Vec2 place, float seconds) {
  const Vec2 start = place;
  // Before the first bake the destination is kept, and the walk begins once there is a surface.
  if (!destination_ || surface.Bakes() == 0 || seconds <= 0) {
    velocity_ = {};
    return place;
  }
  // GoTo sets bake_ to 0, which no bake has as its number, so a new destination always gets here.
  if (bake_ != surface.Bakes() || Distance(place, expected_) > 1e-3f) {
    way_ = surface.FindPath(place, *destination_);
    // The first point is the place itself.
    if (!way_.empty()) way_.erase(way_.begin());
    bake_ = surface.Bakes();
  }
  float left = Pace(place, seconds) * seconds;
  // One step may pass several corners: with 1 to go and a corner at 0.4, the other 0.6 is spent
  // beyond it.
  while (left > 0 && !way_.empty()) {
    const float length = Distance(place, way_.front());
    if (length > left) {
      place += (way_.front() - place) * (left / length);
      break;
    }
    left -= length;
    place = way_.front();
    way_.erase(way_.begin());
  }
  expected_ = place;
  // Measured from start to end in a straight line, so it is less than the pace when a corner was
  // turned. Pace speeds up from this value in the next step.
  velocity_ = (place - start) / seconds;
  if (way_.empty()) destination_.reset();  // there: whoever carries it away now does not make it walk back
  return place;
}

float Walker::Pace(Vec2 place, float seconds) const {
  if (stopped || speed <= 0) return 0;
  // Without acceleration it starts and stops at full speed.
  if (acceleration <= 0) return speed;
  float left = 0;
  for (const Vec2 corner : way_) {
    left += Distance(place, corner);
    place = corner;
  }
  // The speed from which it can still stop in what is left of the way: with an acceleration of 2
  // and 4 units to go, the root gives 4.
  const float braking = std::sqrt(2 * acceleration * left) + acceleration * seconds;  // so that it does arrive
  return std::min({speed, velocity_.Length() + acceleration * seconds, braking});
}

}  // namespace engine
