// How large the screen is, in pixels, in canvas units and in world units, and which class of device that makes it.
//
// There are two classifiers with one set of measures. Menus, players and games ask EngineUtils::ScreenUtils, which goes
// by proportions alone; the parents' area asks toolkit::ScreenUtils, which also knows the size in inches. Nothing is
// cached: each answer follows a change of the window.
#pragma once

#include "engine/base/math.h"

namespace EngineUtils {

enum class ScreenType { Tablet, Phone, LongPhone };

namespace ScreenUtils {

engine::Vec2 ScreenSizeInPixels();
float ScreenWidthInPixels();
float ScreenHeightInPixels();

// In the units of a canvas that is `canvasHeight` units high.
engine::Vec2 ScreenSizeUI(float canvasHeight);
float ScreenWidthUI(float multiplier, float canvasHeight);
float ScreenHeightUI(float multiplier, float canvasHeight);
float ConstantValueUI(float multiplier);  // of the shorter side, on a canvas 1080 high

// What the main camera sees, in world units. The camera stands at the origin.
engine::Vec2 ScreenSize();
float ScreenWidth(float multiplier);
float ScreenHeight(float multiplier);
float ConstantValue(float multiplier);  // of the shorter side

// Points given in fractions of the screen: (0.5, 0.5) is its middle.
engine::Vec3 GetScreenInWorldPoint(float x, float y);
engine::Vec3 GetUIScreenPosition(float x, float y);  // in pixels

// Between world units ("points") and units of a canvas 1080 high ("pixels").
float PointsToPixels(float points);
engine::Vec2 PointsToPixels(engine::Vec2 points);
engine::Vec3 PointsToPixels(engine::Vec3 points);
float PixelsToPoints(float pixels);
engine::Vec2 PixelsToPoint(engine::Vec2 pixels);
engine::Vec3 PixelsToPoint(engine::Vec3 pixels);

ScreenType GetScreenType();
bool IsTablet();
bool IsPhone();
bool IsLongPhone();

// What a long phone leaves free at its rounded ends.
float GetLongPhonePaddingUI();
float GetLongPhonePadding();

// How near to its place a dragged thing must be, in world units: while it is held, and when it is let go.
constexpr float GetDistanceToPutOnMove() { return 0.5f; }
constexpr float GetDistanceToPutOnRelease() { return 1.4f; }

}  // namespace ScreenUtils

namespace DeviceInfo {
bool IsIpad();  // by proportions: true for a 16:10 screen too, which ScreenUtils calls a phone
bool IsDeviceLandscape();
bool IsDeviceRatioBiggerThan2();
}  // namespace DeviceInfo

}  // namespace EngineUtils

namespace toolkit {

using EngineUtils::ScreenType;

namespace ScreenUtils {
using namespace EngineUtils::ScreenUtils;

// The canvas that the toolkit's interfaces are drawn for.
constexpr int s_referenceScreenWidth = 1440;
constexpr int s_referenceScreenHeight = 1080;

float DeviceDiagonalSizeInInches();
float GetAspectRatio();  // the longer side by the shorter one

// Tablet or Phone, by inches and proportions; never LongPhone.
ScreenType GetDeviceType();
bool IsThisPhone();
}  // namespace ScreenUtils

namespace DeviceInfo {
using namespace EngineUtils::DeviceInfo;
bool IsWeakDevice();  // has little memory
}  // namespace DeviceInfo

}  // namespace toolkit
