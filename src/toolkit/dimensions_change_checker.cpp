/*
 * Passes changes of the window's size on to the wired event, at most once in half a second.
 */
#include "toolkit/dimensions_change_checker.h"

#include "engine/log.h"
#include "engine/world.h"
#include "toolkit/screen_utils.h"

namespace toolkit {

static const engine::Registered<DimensionsChangeChecker> kDimensionsChangeChecker("toolkit/DimensionsChangeChecker");
static constexpr double s_timeBetweenScreenChangeCalculations = 0.5;  // seconds

// Counts creation as a change, so size changes in the first half second are not reported.
void DimensionsChangeChecker::OnCreated() { lastScreenChangeCalculationTime_ = engine::Time(); }

void DimensionsChangeChecker::OnSizeChanged() {
  // An ignored change leaves the time alone: after a report at 10.0, one at 10.3 is dropped and
  // one at 10.6 is reported.
  if (engine::Time() - lastScreenChangeCalculationTime_ < s_timeBetweenScreenChangeCalculations) return;
  lastScreenChangeCalculationTime_ = engine::Time();
  engine::Log("Window dimensions changed to " + std::to_string(static_cast<int>(ScreenUtils::ScreenWidthInPixels())) +
              "x" + std::to_string(static_cast<int>(ScreenUtils::ScreenHeightInPixels())));
  onDimensionsChange();
}

}  // namespace toolkit
