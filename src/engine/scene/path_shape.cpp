/*
 * Builds a component's path once, at the first asking, and places it in the world again when its
 * object's place has changed since.
 */
#include "engine/scene/path_shape.h"

namespace engine {

static const Registered<PathShape> kPathShape("PathShape");

void PathShape::Fields(FieldList& f) { f("points", points)("anchors", anchors)("spacing", spacing)("closed", closed); }

const Path& PathShape::Local() const {
  if (!known_) {
    local_ = Path(anchors.empty() ? SmoothAnchors(points, closed) : anchors, spacing, closed);
    inWorld_ = local_.Placed(Object().ToWorld());
    // Notes the state just used, so that InWorld() does not place the path twice.
    Object().ChangedSince(seen_);
    known_ = true;
  }
  return local_;
}

const Path& PathShape::InWorld() const {
  const Path& local = Local();
  if (Object().ChangedSince(seen_)) inWorld_ = local.Placed(Object().ToWorld());
  return inWorld_;
}

}  // namespace engine
