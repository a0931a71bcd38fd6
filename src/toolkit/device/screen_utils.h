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

// What the main camera sees, in world units. The camera stands at the origin.
engine::Vec2 ScreenSize();
float ScreenWidth(float multiplier);
float ScreenHeight(float multiplier);

// A point given in fractions of the screen: (0.5, 0.5) is its middle.
engine::Vec3 GetScreenInWorldPoint(float x, float y);

ScreenType GetScreenType();
bool IsTablet();
bool IsPhone();
bool IsLongPhone();

}  // namespace ScreenUtils

namespace DeviceInfo {
bool IsIpad();  // by proportions: true for a 16:10 screen too, which ScreenUtils calls a phone
bool IsDeviceLandscape();
}  // namespace DeviceInfo

}  // namespace EngineUtils

namespace toolkit {

using EngineUtils::ScreenType;

namespace ScreenUtils {
using namespace EngineUtils::ScreenUtils;

float DeviceDiagonalSizeInInches();
float GetAspectRatio();  // the longer side by the shorter one

// Tablet or Phone, by inches and proportions; never LongPhone.
ScreenType GetDeviceType();
bool IsThisPhone();
}  // namespace ScreenUtils

}  // namespace toolkit
