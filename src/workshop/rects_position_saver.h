// Takes down how every rectangle on the interface lies, and puts it back after the screen was turned.
//
// Instead of this the app uses adjusters: toolkit/screen/adjuster.h.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/tasks.h"
#include "engine/screen/canvas.h"

namespace workshop {

class RectsPositionSaver {
 public:
  engine::Task<> SaveProperties();  // at once; done two frames later
  engine::Task<> RevertRects();     // after two frames, in which the turned screen settles

 private:
  struct RectProperty {
    engine::Ref<engine::Rectangle> rectangle;
    engine::Vec2 pivot, anchoredPosition, sizeDelta;
    engine::Anchors anchors;
  };
  using Snapshot = std::vector<RectProperty>;
  static engine::Task<> Revert(std::shared_ptr<const Snapshot> snapshot);

  std::shared_ptr<const Snapshot> _canvasProperties = std::make_shared<Snapshot>();
};

}  // namespace workshop
