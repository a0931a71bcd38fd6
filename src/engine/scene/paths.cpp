/*
 * Turns anchors into evenly spaced vertices and measures along them; it also reads numbers off a
 * soft curve through keys. Plain points first get handles from SmoothAnchors(). The Path
 * constructor cuts each bend into short straight pieces and lays its vertices at equal distances
 * along these. Later questions are answered from the vertices and their running distances, not
 * from the bends, so Measure() must follow each change of the vertices.
 */
#include "engine/scene/paths.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int kPiecesOfBezier = 64;  // straight pieces that stand for one bent one while it is measured

Vec2 BezierPoint(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
  const float s = 1 - t;
  return a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t);
}

std::vector<float> DistancesAlong(const std::vector<Vec2>& points) {
  std::vector<float> distances;
  for (std::size_t i = 0; i < points.size(); ++i)
    distances.push_back(i == 0 ? 0 : distances.back() + Distance(points[i - 1], points[i]));
  return distances;
}

// `distances` may hold one entry more than `points`, the way back to the start of a closed path,
// hence the wrapped indices. A square of side 1 has 0, 1, 2, 3, 4, and 3.5 lies half way between
// points[3] and points[0].
Vec2 PointAlong(const std::vector<Vec2>& points, const std::vector<float>& distances, float distance) {
  if (points.empty()) return {};
  const auto after = std::upper_bound(distances.begin(), distances.end(), distance);
  if (after == distances.begin()) return points.front();
  const auto next = static_cast<std::size_t>(after - distances.begin());
  if (after == distances.end()) return points[(next - 1) % points.size()];
  // upper_bound found a distance that is truly greater, so the divisor is above zero even where
  // points coincide.
  const float part = (distance - distances[next - 1]) / (distances[next] - distances[next - 1]);
  return Lerp(points[next - 1], points[next % points.size()], part);
}

}  // namespace

std::vector<PathAnchor> SmoothAnchors(const std::vector<Vec2>& points, bool closed) {
  const std::size_t n = points.size();
  std::vector<PathAnchor> anchors(n);
  for (std::size_t i = 0; i < n; ++i) anchors[i].point = points[i];
  if (n < 3) return anchors;
  for (std::size_t i = 0; i < n; ++i) {
    if (!closed && (i == 0 || i + 1 == n)) continue;
    const Vec2 before = points[(i + n - 1) % n], after = points[(i + 1) % n], way = after - before;
    const float length = way.Length();
    // Neighbours in one place give no direction: the handles stay zero.
    if (length == 0) continue;
    // Parallel to the line between the neighbours, a third as long as the way to each: neighbours
    // 3 and 6 away give handles 1 and 2 long.
    anchors[i].in = -way * (Distance(before, points[i]) / 3 / length);
    anchors[i].out = way * (Distance(after, points[i]) / 3 / length);
  }
  if (!closed) {  // the ends lean towards their neighbour's handle
    anchors[0].out = (points[1] + anchors[1].in - points[0]) / 2;
    anchors[n - 1].in = (points[n - 2] + anchors[n - 2].out - points[n - 1]) / 2;
  }
  return anchors;
}

Path::Path(const std::vector<PathAnchor>& anchors, float spacing, bool closed) : closed_(closed && anchors.size() > 1) {
  if (anchors.empty()) return;
  std::vector<Vec2> fine{anchors[0].point};
  const std::size_t bends = closed_ ? anchors.size() : anchors.size() - 1;
  for (std::size_t i = 0; i < bends; ++i) {
    const PathAnchor &from = anchors[i], &to = anchors[(i + 1) % anchors.size()];
    for (int k = 1; k <= kPiecesOfBezier; ++k)
      fine.push_back(BezierPoint(from.point, from.point + from.out, to.point + to.in, to.point,
                                 static_cast<float>(k) / kPiecesOfBezier));
  }
  const std::vector<float> distances = DistancesAlong(fine);
  const float length = distances.back();
  constexpr float kMostGaps = 100000;
  // Rounded to whole gaps: length 1.04 at spacing 0.1 makes 10 gaps of 0.104. The clamp comes
  // before the cast, since spacing 0 gives infinity, which no int can hold.
  const int gaps = length > 0 ? static_cast<int>(std::clamp(std::round(length / spacing), 1.0f, kMostGaps)) : 0;
  for (int i = 0; i < gaps; ++i)
    vertices_.push_back(PointAlong(fine, distances, length * static_cast<float>(i) / static_cast<float>(gaps)));
  // A closed path would repeat its first vertex here, unless it has no length and so no vertex
  // yet.
  if (!closed_ || gaps == 0) vertices_.push_back(fine.back());
  Measure();
}

Path Path::Placed(const Affine& toWorld) const {
  Path placed = *this;
  for (Vec2& vertex : placed.vertices_) vertex = toWorld.Apply(vertex);
  placed.Measure();
  return placed;
}

void Path::Measure() {
  distances_ = DistancesAlong(vertices_);
  if (closed_) distances_.push_back(distances_.back() + Distance(vertices_.back(), vertices_.front()));
}

Vec2 Path::Vertex(int index) const {
  // Without vertices the upper bound below would be -1, under the lower one, which std::clamp does
  // not allow.
  if (vertices_.empty()) return {};
  return vertices_[static_cast<std::size_t>(std::clamp(index, 0, Count() - 1))];
}

Vec2 Path::PointAt(float distance) const { return PointAlong(vertices_, distances_, distance); }

float Path::ClosestTime(Vec2 point) const {
  if (Length() <= 0) return 0;
  float best = INFINITY, bestDistance = 0;
  for (std::size_t i = 0; i + 1 < distances_.size(); ++i) {
    const Vec2 from = vertices_[i], way = vertices_[(i + 1) % vertices_.size()] - from, out = point - from;
    const float square = way.x * way.x + way.y * way.y;
    // Projects the point onto the piece: from (0, 0) to (4, 0), the point (1, 3) gives 4 / 16 =
    // 0.25.
    const float part = square > 0 ? std::clamp((out.x * way.x + out.y * way.y) / square, 0.0f, 1.0f) : 0;
    const float away = Distance(point, from + way * part);
    if (away >= best) continue;
    best = away;
    bestDistance = Lerp(distances_[i], distances_[i + 1], part);
  }
  return bestDistance / Length();
}

int Path::ClosestVertex(Vec2 point) const {
  const auto nearest = std::min_element(vertices_.begin(), vertices_.end(),
                                        [&](Vec2 a, Vec2 b) { return Distance(a, point) < Distance(b, point); });
  return nearest == vertices_.end() ? -1 : static_cast<int>(nearest - vertices_.begin());
}

ValueCurve::ValueCurve(std::vector<CurveKey> keys) : keys_(std::move(keys)) {
  // At() searches by time and needs this order. Keys of equal time may come out either way round.
  std::sort(keys_.begin(), keys_.end(), [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

// Level at peaks, in valleys and at both ends; elsewhere no steeper than keeps the line between its keys.
float ValueCurve::Slope(std::size_t key) const {
  if (key == 0 || key + 1 == keys_.size()) return 0;
  const CurveKey &before = keys_[key - 1], &here = keys_[key], &after = keys_[key + 1];
  if (here.time == before.time || here.time == after.time) return 0;
  const float in = (here.value - before.value) / (here.time - before.time);
  const float out = (after.value - here.value) / (after.time - here.time);
  // The harmonic mean leans to the flatter side: 1 and 3 give 1.5. Slopes of opposite sign, whose
  // sum could be zero, never reach the division.
  return in * out <= 0 ? 0 : 2 * in * out / (in + out);
}

float ValueCurve::At(float time) const {
  if (keys_.empty()) return 0;
  const auto after =
      std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
  if (after == keys_.begin()) return keys_.front().value;
  if (after == keys_.end()) return keys_.back().value;
  const auto next = static_cast<std::size_t>(after - keys_.begin());
  const CurveKey &a = keys_[next - 1], &b = keys_[next];
  const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
  // Slopes are per unit of time while t runs from 0 to 1, hence the factor `length`. With just the
  // keys (0, 0) and (2, 10), time 0.5 gives t = 0.25 and the value 1.5625.
  return a.value * (2 * t3 - 3 * t2 + 1) + b.value * (3 * t2 - 2 * t3) +
         length * (Slope(next - 1) * (t3 - 2 * t2 + t) + Slope(next) * (t3 - t2));
}

}  // namespace engine
