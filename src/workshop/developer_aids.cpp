/*
 * Puts build details and the frame rate on labels and hides developers' objects. FPSMeter finds
 * its label once, when created, then hands its own smoothed frame time to FramesInASecond at each
 * update. Restart works apart from that, on world time alone.
 */
#include "workshop/developer_aids.h"

#include "engine/machine/device.h"
#include "engine/scene/world.h"
#include "toolkit/device/native_bindings.h"
#include "workshop/developer_tools.h"

namespace workshop {
namespace {

const engine::Registered<AppBuild> kAppBuild("workshop/AppBuild");
const engine::Registered<DebugBehavior> kDebugBehavior("workshop/DebugBehavior");
const engine::Registered<FPSMeter> kFPSMeter("workshop/FPSMeter");

constexpr double kDoubleTapSeconds = 0.3;

}  // namespace

void AppBuild::OnStart() {
  Object().Get<engine::Label>()->SetText("ver " + engine::Device().appVersion + " (" +
                                         toolkit::MyNativeBindings::GetBuildNumber() + ")");
}

void DebugBehavior::OnCreated() { Object().SetActive(false); }

void FPSMeter::OnCreated() { _fps = Object().Get<engine::Label>(); }

void FPSMeter::OnUpdate() { _fps->SetText("fps: " + std::to_string(FramesInASecond(_deltaTime))); }

// Calls at 5.0 and 5.2 seconds reload the scene; with calls at 5.0 and 5.4 the second only counts
// as a new first tap.
void FPSMeter::Restart() {
  auto& world = engine::World::Now();
  if (world.Time() - _lastTapTime < kDoubleTapSeconds) world.LoadScene(world.ActiveScene());
  else _lastTapTime = world.Time();
}

}  // namespace workshop
