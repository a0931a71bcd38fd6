/*
 * Checks how the screen helpers class a device and how they convert between screen pixels, canvas
 * units and world units. The helpers are not handed a screen but read the current one, so
 * SetScreenSize has to come before the questions. The conversion test also puts a camera into the
 * world first.
 */
#include "workshop/more_screen_utils.h"

#include <gtest/gtest.h>

#include "engine/scene/camera.h"
#include "engine/scene/world.h"

using namespace engine;
using EngineUtils::ScreenType;

TEST(ScreenUtils, ClassesFollowProportionsAndInches) {
  World world;
  struct Case {
    Vec2 pixels;
    float inches;
    // The two classes can differ: 1920 x 1200 at 10.1 inches is a phone by its ratio of 1.6, but a
    // tablet by its inches.
    ScreenType byProportions, byInches;
    bool ipad, ratioAbove2;
  };
  constexpr auto kTablet = ScreenType::Tablet, kPhone = ScreenType::Phone, kLongPhone = ScreenType::LongPhone;
  for (const Case& c :
       {Case{{2048, 1536}, 9.7f, kTablet, kTablet, true, false},
        Case{{1536, 2048}, 9.7f, kTablet, kTablet, true, false}, Case{{1000, 1000}, 5, kTablet, kPhone, true, false},
        Case{{1550, 1000}, 9, kTablet, kTablet, true, false},  // in single precision below 1.55
        Case{{1500, 1000}, 6, kTablet, kPhone, true, false}, Case{{1920, 1200}, 10.1f, kPhone, kTablet, true, false},
        Case{{1920, 1080}, 12, kPhone, kPhone, false, false},
        Case{{1900, 1000}, 6, kPhone, kPhone, false, false},  // not above 1.9
        Case{{2160, 1080}, 6, kLongPhone, kPhone, false, false},
        Case{{2340, 1080}, 20, kLongPhone, kPhone, false, true}}) {
    // The second value is the density, found from the diagonal: 2048 x 1536 has a diagonal of 2560
    // pixels, and over 9.7 inches that makes about 264 an inch.
    SetScreenSize(c.pixels, c.pixels.Length() / c.inches);
    SCOPED_TRACE(testing::Message() << c.pixels.x << " x " << c.pixels.y);
    EXPECT_EQ(EngineUtils::ScreenUtils::GetScreenType(), c.byProportions);
    EXPECT_EQ(toolkit::ScreenUtils::GetDeviceType(), c.byInches);
    EXPECT_EQ(EngineUtils::DeviceInfo::IsIpad(), c.ipad);
    EXPECT_EQ(EngineUtils::DeviceInfo::IsDeviceRatioBiggerThan2(), c.ratioAbove2);
    EXPECT_EQ(EngineUtils::DeviceInfo::IsDeviceLandscape(), c.pixels.x > c.pixels.y);
  }
}

TEST(ScreenUtils, ConvertsBetweenPixelsCanvasAndWorld) {
  World world;
  MakeObject("camera").Add<Camera>();
  SetScreenSize({1440, 720});
  namespace S = EngineUtils::ScreenUtils;

  EXPECT_EQ(S::ScreenSizeUI(1080), Vec2(2160, 1080));
  EXPECT_FLOAT_EQ(S::ConstantValueUI(0.5f), 540);
  // A canvas 1080 high is 2160 wide on this 2 : 1 screen. At 100 pixels to a point that is 21.6
  // points, and half of it is 10.8.
  EXPECT_FLOAT_EQ(S::ScreenWidth(0.5f), 10.8f);
  EXPECT_FLOAT_EQ(S::ConstantValue(1), 10.8f);
  EXPECT_FLOAT_EQ(S::PointsToPixels(1), 100);
  EXPECT_FLOAT_EQ(S::PixelsToPoint(Vec3{50, 100, 200}).z, 2);
  EXPECT_FLOAT_EQ(S::GetScreenInWorldPoint(1, 0).x, 10.8f);
  EXPECT_FLOAT_EQ(S::GetScreenInWorldPoint(1, 0).y, -5.4f);
  EXPECT_EQ(S::GetUIScreenPosition(0.5f, 1), Vec3(720, 720, 0));
  EXPECT_FLOAT_EQ(S::GetLongPhonePaddingUI(), 86.4f);
}
