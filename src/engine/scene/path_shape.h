// A path that lies in the scene, to be walked, traced or shown by a hint.
//
//   {"name": "road", "PathShape": {"points": [[-6, 0], [-2, 2], [3, -1], [6, 0]]}}      // a soft line through them
//   {"name": "road", "PathShape": {"anchors": [{"point": [-6, 0], "out": [2, 1]}, {"point": [6, 0], "in": [-2, 1]}]}}
//
//   const Path& way = road->Get<PathShape>()->InWorld();
//   for (const Vec2 dot : way.Vertices()) ...
#pragma once

#include "engine/scene/paths.h"
#include "engine/scene/scene.h"

namespace engine {

class PathShape : public Component {
 public:
  void Fields(FieldList& f) override;

  // In its object's units. Anchors count when there are any.
  std::vector<Vec2> points;
  std::vector<PathAnchor> anchors;
  float spacing = 0.1f;  // between two vertices, roughly
  bool closed = false;

  const Path& Local() const;
  const Path& InWorld() const;  // where its object is now

 private:
  mutable Path local_, inWorld_;
  mutable bool known_ = false;
  mutable std::uint32_t seen_ = 0;
};

}  // namespace engine
