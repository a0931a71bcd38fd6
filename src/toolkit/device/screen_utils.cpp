/*
 * Derives sizes in pixels, canvas units and world units from the engine's current screen size, and
 * sorts devices by shape. Ratio serves both classifiers; only the one in toolkit::ScreenUtils adds
 * the diagonal in inches.
 */
#include "toolkit/device/screen_utils.h"

#include <algorithm>

#include "engine/machine/device.h"
#include "engine/scene/camera.h"

using engine::Vec2;
using engine::Vec3;

namespace {

float Ratio() {
  const Vec2 pixels = engine::ScreenSize();
  // Longer side by shorter, so turning the device changes nothing: 1920 x 1080 and 1080 x 1920
  // both give about 1.78.
  return std::max(pixels.x, pixels.y) / std::min(pixels.x, pixels.y);
}
}  // namespace

namespace EngineUtils::ScreenUtils {

Vec2 ScreenSizeInPixels() { return engine::ScreenSize(); }
float ScreenWidthInPixels() { return engine::ScreenSize().x; }
float ScreenHeightInPixels() { return engine::ScreenSize().y; }

// Scales both sides by one factor, which keeps the proportions: 1920 x 1080 on a canvas 720 high
// becomes 1280 x 720.
Vec2 ScreenSizeUI(float canvasHeight) { return engine::ScreenSize() * (canvasHeight / engine::ScreenSize().y); }
float ScreenWidthUI(float multiplier, float canvasHeight) { return ScreenSizeUI(canvasHeight).x * multiplier; }
float ScreenHeightUI(float multiplier, float canvasHeight) { return ScreenSizeUI(canvasHeight).y * multiplier; }

// The far corner of the screen lies half a screen from the camera at the origin, hence the
// doubling.
Vec2 ScreenSize() { return engine::Camera::Main()->ToWorld(engine::ScreenSize()) * 2; }
float ScreenWidth(float multiplier) { return ScreenSize().x * multiplier; }
float ScreenHeight(float multiplier) { return ScreenSize().y * multiplier; }

// Moves the origin to the middle: (1, 0.5) gives half the width in x and 0 in y.
Vec3 GetScreenInWorldPoint(float x, float y) { return ScreenSize() * Vec2{x - 0.5f, y - 0.5f}; }

ScreenType GetScreenType() {
  const double ratio = Ratio();  // a single-precision ratio against double bounds: 1550 x 1000 is a tablet
  return ratio < 1.55 ? ScreenType::Tablet : ratio > 1.9 ? ScreenType::LongPhone : ScreenType::Phone;
}
bool IsTablet() { return GetScreenType() == ScreenType::Tablet; }
bool IsPhone() { return GetScreenType() == ScreenType::Phone; }
bool IsLongPhone() { return GetScreenType() == ScreenType::LongPhone; }

}  // namespace EngineUtils::ScreenUtils

namespace EngineUtils::DeviceInfo {
bool IsIpad() { return static_cast<double>(Ratio()) <= 1.61; }
bool IsDeviceLandscape() { return engine::ScreenSize().x > engine::ScreenSize().y; }
}  // namespace EngineUtils::DeviceInfo

namespace toolkit::ScreenUtils {

float DeviceDiagonalSizeInInches() { return (engine::ScreenSize() / engine::ScreenDpi()).Length(); }
float GetAspectRatio() { return Ratio(); }

ScreenType GetDeviceType() {
  // Both conditions must hold. A 1920 x 1080 screen at 320 dpi measures about 6.9 inches, yet its
  // ratio of 1.78 makes it a phone.
  return DeviceDiagonalSizeInInches() > 6.5f && Ratio() < 1.71f ? ScreenType::Tablet : ScreenType::Phone;
}
bool IsThisPhone() { return GetDeviceType() == ScreenType::Phone; }

}  // namespace toolkit::ScreenUtils
