// Tells when its rectangle changes size, at most once in half a second: a dragged window changes all the time.
//
// Instead of this the app uses adjusters: toolkit/screen/adjuster.h.
#pragma once

#include "engine/scene/scene.h"
#include "toolkit/storage/engine_events.h"

namespace workshop {

class DimensionsChangeChecker : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("onDimensionsChange", _onDimensionsChange); }
  void OnCreated() override;
  void OnSizeChanged() override;

  toolkit::CustomEngineEvent _onDimensionsChange;

 private:
  double _lastScreenChangeCalculationTime = 0;
};

}  // namespace workshop
