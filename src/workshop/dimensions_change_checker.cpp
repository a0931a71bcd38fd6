/*
 * Logs and passes on size changes of its rectangle, held back by a clock that restarts with each
 * change told. OnCreated starts that clock, so changes in the first half second are not told
 * either.
 */
#include "workshop/dimensions_change_checker.h"

#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "toolkit/device/screen_utils.h"

namespace workshop {

static const engine::Registered<DimensionsChangeChecker> kDimensionsChangeChecker("workshop/DimensionsChangeChecker");
static constexpr double s_timeBetweenScreenChangeCalculations = 0.5;  // seconds

void DimensionsChangeChecker::OnCreated() { _lastScreenChangeCalculationTime = engine::Time(); }

void DimensionsChangeChecker::OnSizeChanged() {
  // Changes that come too early are dropped, not told later. After creation at 0, changes at 0.6,
  // 0.9 and 1.2 seconds are told, dropped and told.
  if (engine::Time() - _lastScreenChangeCalculationTime < s_timeBetweenScreenChangeCalculations) return;
  _lastScreenChangeCalculationTime = engine::Time();
  engine::Log("Window dimensions changed to " +
              std::to_string(static_cast<int>(toolkit::ScreenUtils::ScreenWidthInPixels())) + "x" +
              std::to_string(static_cast<int>(toolkit::ScreenUtils::ScreenHeightInPixels())));
  _onDimensionsChange();
}

}  // namespace workshop
