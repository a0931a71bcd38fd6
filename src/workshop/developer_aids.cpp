#include "workshop/developer_aids.h"

#include <cmath>

#include "engine/device.h"
#include "engine/world.h"
#include "toolkit/device/native_bindings.h"

namespace workshop {
namespace {

const engine::Registered<AppBuild> kAppBuild("workshop/AppBuild");
const engine::Registered<DebugBehavior> kDebugBehavior("workshop/DebugBehavior");
const engine::Registered<FPSMeter> kFPSMeter("workshop/FPSMeter");

constexpr double kDoubleTapSeconds = 0.3;
constexpr float kSmoothing = 0.1f;

}  // namespace

void AppBuild::OnStart() {
  Object().Get<engine::Label>()->SetText("ver " + engine::Device().appVersion + " (" +
                                         toolkit::MyNativeBindings::GetBuildNumber() + ")");
}

void DebugBehavior::OnCreated() { Object().SetActive(false); }

void FPSMeter::OnCreated() { _fps = Object().Get<engine::Label>(); }

void FPSMeter::OnUpdate() {
  _deltaTime += (engine::World::Now().UnscaledFrameSeconds() - _deltaTime) * kSmoothing;
  // The smoothed time stops a hair below the true one; that is no extra frame.
  const float frames = std::ceil(1 / _deltaTime - 0.01f);
  _fps->SetText("fps: " + std::to_string(static_cast<int>(std::fmin(frames, 9999))));
}

void FPSMeter::Restart() {
  auto& world = engine::World::Now();
  if (world.Time() - _lastTapTime < kDoubleTapSeconds)
    world.LoadScene(world.ActiveScene());
  else
    _lastTapTime = world.Time();
}

}  // namespace workshop
