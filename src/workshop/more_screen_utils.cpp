/*
 * Converts between fractions of the screen, world units and units of a canvas 1080 high, and
 * judges the device by its shape and memory. The conversions between points and pixels share one
 * ratio, worked out from the visible height at each call, so they follow a change of view.
 */
#include "workshop/more_screen_utils.h"

#include <algorithm>

#include "engine/machine/device.h"
#include "engine/scene/camera.h"

using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float kCanvasHeight = 1080;
constexpr float kLongPhonePadding = 0.08f;  // of the screen's height
constexpr int kWeakMemoryMegabytes = 1500;

// In a view 10 world units high this is 108, so 2 points become 216 pixels and 216 pixels become 2
// points again.
float CanvasUnitsPerWorldUnit() { return kCanvasHeight / EngineUtils::ScreenUtils::ScreenSize().y; }

}  // namespace

namespace EngineUtils::ScreenUtils {

float ConstantValueUI(float multiplier) {
  // The smaller result wins, so the same multiplier suits both upright and wide screens.
  return std::min(ScreenWidthUI(multiplier, kCanvasHeight), ScreenHeightUI(multiplier, kCanvasHeight));
}
float ConstantValue(float multiplier) { return std::min(ScreenWidth(multiplier), ScreenHeight(multiplier)); }
Vec3 GetUIScreenPosition(float x, float y) { return engine::ScreenSize() * Vec2{x, y}; }

float PointsToPixels(float points) { return points * CanvasUnitsPerWorldUnit(); }
Vec2 PointsToPixels(Vec2 points) { return points * CanvasUnitsPerWorldUnit(); }
Vec3 PointsToPixels(Vec3 points) { return points * CanvasUnitsPerWorldUnit(); }
float PixelsToPoints(float pixels) { return pixels / CanvasUnitsPerWorldUnit(); }
Vec2 PixelsToPoint(Vec2 pixels) { return pixels / CanvasUnitsPerWorldUnit(); }
Vec3 PixelsToPoint(Vec3 pixels) { return pixels / CanvasUnitsPerWorldUnit(); }

float GetLongPhonePaddingUI() { return ScreenHeightUI(kLongPhonePadding, kCanvasHeight); }
float GetLongPhonePadding() { return ScreenHeight(kLongPhonePadding); }

}  // namespace EngineUtils::ScreenUtils

bool EngineUtils::DeviceInfo::IsDeviceRatioBiggerThan2() { return toolkit::ScreenUtils::GetAspectRatio() > 2; }
bool toolkit::DeviceInfo::IsWeakDevice() { return engine::Device().memoryMegabytes < kWeakMemoryMegabytes; }
