/*
 * Checks paths built from anchors and curves built from keys by asking them for places and values
 * that can be worked out by hand. SmoothAnchors turns corners into anchors, Path lays vertices
 * along them at an even spacing, and the closest time or vertex leads back from a point to the
 * path. Ends, points beyond them and paths without any length are included.
 */
#include "engine/scene/paths.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(PathTest, VerticesLieEvenlyFromEndToEnd) {
  const std::vector<Vec2> corners{{0, 0}, {1, 3}, {6, 3}, {6.5f, 0}};
  for (const bool closed : {false, true}) {
    const Path path(SmoothAnchors(corners, closed), 0.25f, closed);
    // An open path has one gap fewer than vertices; a closed one has as many, the last leading
    // back to the start.
    const float gap = path.Length() / static_cast<float>(path.Count() - !closed);
    EXPECT_NEAR(gap, 0.25, 0.01);
    for (int i = 1; i < path.Count(); ++i) EXPECT_NEAR(Distance(path.Vertex(i - 1), path.Vertex(i)), gap, 0.01);
    for (const Vec2 corner : corners) EXPECT_LT(Distance(path.PointAtTime(path.ClosestTime(corner)), corner), 0.03);
    EXPECT_EQ(path.Vertex(0), corners[0]);
    // A closed path does not repeat its first vertex, so its last one lies a gap away from it.
    EXPECT_NEAR(Distance(path.Vertex(path.Count() - 1), closed ? corners[0] : corners[3]), closed ? gap : 0, 0.01);
  }
}

TEST(PathTest, AnswersWhereAPointIsOnIt) {
  const Path local(SmoothAnchors({{0, 0}, {4, 0}}), 1);
  // The scale of 2 stretches the length from 4 to 8 but keeps the five vertices, now 2 apart.
  const Path path = local.Placed(Affine::Place({10, 0}, 90, {2, 1}));  // from (10, 0) up to (10, 8)
  EXPECT_EQ(path.Count(), 5);
  EXPECT_NEAR(path.Length(), 8, 1e-4);
  struct Case {
    Vec2 point;
    float time;
    int vertex;
  };
  // The point (0, 2.5) is level with 2.5 of 8, which is time 0.3125, and 2 is the nearest vertex
  // height. The last two points lie beyond the ends and are held there.
  for (const auto& [point, time, vertex] :
       {Case{{11, 6}, 0.75f, 3}, {{0, 2.5f}, 0.3125f, 1}, {{10, -4}, 0, 0}, {{10, 99}, 1, 4}}) {
    EXPECT_NEAR(path.ClosestTime(point), time, 1e-4);
    EXPECT_EQ(path.ClosestVertex(point), vertex);
  }
  EXPECT_NEAR(path.PointAt(3).y, 3, 1e-4);
  EXPECT_NEAR(path.PointAt(99).y, 8, 1e-4);
  EXPECT_NEAR(path.PointAt(-1).y, 0, 1e-4);
}

TEST(PathTest, HardlyAnyAnchorsAreFine) {
  for (const Path& path : {Path(), Path({{{2, 3}, {}, {}}}), Path({{{2, 3}, {}, {}}, {{2, 3}, {}, {}}}, 0.1f, true)}) {
    EXPECT_EQ(path.ClosestVertex({9, 9}), path.Count() - 1);
    EXPECT_EQ(path.ClosestTime({9, 9}), 0);
    // The first vertex is asked for even where there are no anchors, so it needs an answer there
    // too.
    EXPECT_EQ(path.PointAt(1), path.Vertex(0));
  }
}

TEST(ValueCurveTest, GoesThroughItsKeysAndNotBeyond) {
  // The keys are out of order on purpose.
  const ValueCurve curve({{2, 5}, {0, 1}, {1, 4}, {3, 5}, {4, 0}});
  // Times outside the keys take the value of the nearest end, and between the two fives the curve
  // may not swing above 5.
  for (const CurveKey& key : {CurveKey{-1, 1}, {0, 1}, {1, 4}, {2, 5}, {2.5f, 5}, {3, 5}, {4, 0}, {9, 0}})
    EXPECT_NEAR(curve.At(key.time), key.value, 1e-5) << key.time;
  for (float t = 0; t < 2; t += 0.01f) EXPECT_LE(curve.At(t), curve.At(t + 0.01f) + 1e-5);
  EXPECT_EQ(ValueCurve().At(1), 0);
}

}  // namespace
}  // namespace engine
