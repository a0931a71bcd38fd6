// Smooth paths (splines) to walk, draw and trace along, and curves that say how a number changes over time.
//
//   Path road({{{0, 0}, {}, {1, 2}}, {{4, 0}, {-1, 2}, {}}});
//   for (int i = 0; i < road.Count(); ++i) PutDot(road.Vertex(i));
//   hand.SetPosition(road.PointAt(0.5f * road.Length()));
#pragma once

#include <vector>

#include "engine/base/math.h"

namespace engine {

// The path goes through each anchor. Its handles, counted from it, say how it comes in and how it goes on.
struct PathAnchor {
  Vec2 point, in, out;
  template <class List>
  void Fields(List& f) {
    f("point", point)("in", in)("out", out);
  }
};

// Handles for a soft line through plain points, without loops or bulges.
std::vector<PathAnchor> SmoothAnchors(const std::vector<Vec2>& points, bool closed = false);

class Path {
 public:
  Path() = default;
  // Vertices lie evenly along the path, as near to `spacing` apart as the length allows: the first on the first anchor,
  // the last on the last one. On a closed path none stands twice.
  explicit Path(const std::vector<PathAnchor>& anchors, float spacing = 0.1f, bool closed = false);

  // The same vertices elsewhere: of a path in its object's units, the one in the world.
  Path Placed(const Affine& toWorld) const;

  int Count() const { return static_cast<int>(vertices_.size()); }
  Vec2 Vertex(int index) const;  // beyond the ends: the end
  const std::vector<Vec2>& Vertices() const { return vertices_; }

  float Length() const { return distances_.empty() ? 0 : distances_.back(); }
  Vec2 PointAt(float distance) const;
  Vec2 PointAtTime(float time) const { return PointAt(time * Length()); }  // 0 at the start, 1 at the end

  float ClosestTime(Vec2 point) const;  // the first one, where several are equally near
  int ClosestVertex(Vec2 point) const;  // -1 without vertices

 private:
  void Measure();
  std::vector<Vec2> vertices_;
  std::vector<float> distances_;  // from the start to each vertex; of a closed path also back to the start
  bool closed_ = false;
};

struct CurveKey {
  float time = 0, value = 0;
  template <class List>
  void Fields(List& f) {
    f("time", time)("value", value);
  }
};

// A soft line through its keys that never goes beyond them. Before the first and after the last key it is level.
class ValueCurve {
 public:
  ValueCurve() = default;
  explicit ValueCurve(std::vector<CurveKey> keys);  // in any order
  float At(float time) const;                       // 0 without keys

 private:
  float Slope(std::size_t key) const;
  std::vector<CurveKey> keys_;
};

}  // namespace engine
