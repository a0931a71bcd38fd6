// What toolkit/device/screen_utils.h had, and nobody asks any more. Canvases scale what lies on them, and what a place
// takes is up to its piece of minigame/kit/.
#pragma once

#include "toolkit/device/screen_utils.h"

namespace EngineUtils {

namespace ScreenUtils {

float ConstantValueUI(float multiplier);             // of the shorter side, on a canvas 1080 high
float ConstantValue(float multiplier);               // of the shorter side, in world units
engine::Vec3 GetUIScreenPosition(float x, float y);  // in pixels; (0.5, 0.5) is the middle of the screen

// Between world units ("points") and units of a canvas 1080 high ("pixels").
float PointsToPixels(float points);
engine::Vec2 PointsToPixels(engine::Vec2 points);
engine::Vec3 PointsToPixels(engine::Vec3 points);
float PixelsToPoints(float pixels);
engine::Vec2 PixelsToPoint(engine::Vec2 pixels);
engine::Vec3 PixelsToPoint(engine::Vec3 pixels);

// What a long phone leaves free at its rounded ends.
float GetLongPhonePaddingUI();
float GetLongPhonePadding();

// How near to its place a dragged thing must be, in world units: while it is held, and when it is let go.
constexpr float GetDistanceToPutOnMove() { return 0.5f; }
constexpr float GetDistanceToPutOnRelease() { return 1.4f; }

}  // namespace ScreenUtils

namespace DeviceInfo {
bool IsDeviceRatioBiggerThan2();
}  // namespace DeviceInfo

}  // namespace EngineUtils

namespace toolkit {

namespace ScreenUtils {
// The canvas that the toolkit's interfaces are drawn for.
constexpr int s_referenceScreenWidth = 1440;
constexpr int s_referenceScreenHeight = 1080;
}  // namespace ScreenUtils

namespace DeviceInfo {
using namespace EngineUtils::DeviceInfo;
bool IsWeakDevice();  // has little memory
}  // namespace DeviceInfo

}  // namespace toolkit
