#include "engine/pictures/draw.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/window.h"
#include "engine/pictures/text.h"
#include "temporary_folder.h"

namespace engine {
namespace {

// Plain squares of 100 units, and a content folder for as long as the test runs.
class DrawTest : public testing::Test {
 protected:
  DrawTest() {
    // The subfolder must exist before Write is called, since an ofstream creates files but no
    // folders.
    std::filesystem::create_directories(folder_ / "things");
    SetContentFolder(folder_.path);
  }
  void Write(const std::string& path, const std::string& bytes) {
    // The stream is a temporary, so the file is flushed and closed when the statement ends and can
    // be loaded on the next line. Binary mode keeps the bytes of a PNG as they are.
    std::ofstream(folder_ / path, std::ios::binary) << bytes;
  }
  static std::string Svg(const std::string& view, const std::string& shapes) {
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"" + view + "\">" + shapes + "</svg>";
  }
  static PictureRef Square(const std::string& colour) {
    return PictureFromSvg(colour, Svg("0 0 100 100", "<rect width='100' height='100' fill='" + colour + "'/>"));
  }

  TemporaryFolder folder_;
  std::vector<std::string> errors_;
  // Declared after errors_, which its callback fills: it is built later and destroyed earlier, so
  // no line arrives while the list does not exist.
  LogListener listener_{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors_.push_back(line);
  }};
};

// A frame of 400 x 400 pixels, which shows 4 x 4 world units.
class FrameTest : public DrawTest {
 protected:
  void Begin() {
    painter_.Begin(Colour{0, 0, 0, 1});
    // Half a unit of view for each world unit: world x and y from -2 to 2 fill the range from -1
    // to 1, which makes 100 pixels per world unit.
    painter_.SetView({0.5f, 0, 0, 0.5f, 0, 0});
  }
  // "#ff0000" at a place of the world.
  std::string ColourAt(Vec2 world) {
    const Pixels frame = painter_.Read();
    // Rows count downwards from the top, so y is turned round: {-1, 1.25} is column 100, row 75.
    // The place must lie inside the frame; x = 2 or y = -2 would already be one past the last
    // column or row.
    const int x = int(200 + world.x * 100), y = int(200 - world.y * 100);
    const std::uint8_t* pixel = &frame.rgba[std::size_t(y * frame.width + x) * 4];
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", pixel[0], pixel[1], pixel[2]);
    return text;
  }
  static Affine At(float x, float y, float degrees = 0, float scale = 1) {
    // The right-hand factor works first: picture units shrink to world units, a square of 100
    // becoming 1 wide, and only then is it scaled, turned and placed.
    return Affine::Place({x, y}, degrees, {scale, scale}) * kUnitsToWorld;
  }

  Window window_{{.title = "test", .width = 400, .height = 400, .offScreen = true}};
  Painter painter_;
  PictureRef red_ = Square("#f00"), white_ = Square("#fff");
};

TEST_F(DrawTest, MeasuresPicturesWithoutAWindow) {
  Write("things/leaf.svg", Svg("0 0 32 32", "<circle r='9'/>"));
  Write("hill.svg", Svg("10 20 300 150", "<circle r='9'/>"));
  Write("photo.png",
        EncodePng({3, 2, {9, 0, 0, 255, 0, 9, 0, 255, 0, 0, 9, 255, 0, 0, 0, 255, 9, 9, 9, 255, 8, 8, 8, 255}}));
  // The leaf of 32 x 32 grows to 200, while the hill keeps the size of its view box, whose origin
  // of 10, 20 does not count, and the photo has one unit per pixel.
  EXPECT_EQ(LoadPicture("things/leaf")->Size(), (Vec2{200, 200}));
  EXPECT_EQ(LoadPicture("hill")->Size(), (Vec2{300, 150}));
  EXPECT_EQ(LoadPicture("photo")->Size(), (Vec2{3, 2}));
  const PictureRef held = LoadPicture("hill");
  EXPECT_EQ(held, LoadPicture("hill"));
  held->Prepare();

  const Pixels shape = LoadPicture("shape/photo")->Draw(1);
  // Six opaque pixels of four bytes each: the shape keeps their alpha and turns every colour
  // white.
  EXPECT_EQ(shape.rgba, std::vector<std::uint8_t>(24, 255));

  const auto arm = PictureFromSvg("arm", Svg("-20 -10 40 100", ""), Vec2{0, 0});  // hangs down from its joint
  // SVG counts y downwards, from -10 to 90 here. Seen from the joint at {0, 0} with y upwards,
  // that becomes -90 to 10.
  EXPECT_EQ(arm->Area(), (Box{{-20, -90}, {20, 10}}));
  EXPECT_TRUE(errors_.empty());
}

TEST_F(DrawTest, TellsOnceWhatIsBrokenAndShowsACardInstead) {
  Write("cut.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 9 9\"><path d=\"M1");
  Write("endless.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\"/>");
  Write("fake.png", "GIF89a");
  // In turn: text that breaks off, a drawing without a view box, a file that is no PNG, a name
  // without a file, and a name that leads out of the content folder.
  for (const char* name : {"cut", "endless", "fake", "missing", "../passwd"}) {
    errors_.clear();
    const PictureRef card = LoadPicture(name);
    // The second load must hand out the same card and stay silent, as the single error below
    // shows.
    EXPECT_EQ(LoadPicture(name), card);
    ASSERT_EQ(errors_.size(), 1u) << name;
    EXPECT_NE(errors_[0].find(std::string("\"") + name + "\""), std::string::npos) << errors_[0];
    EXPECT_EQ(card->Size(), (Vec2{200, 200}));
    const Pixels pixels = card->Draw(0.5f);
    ASSERT_EQ(pixels.width, 100);
    EXPECT_EQ(pixels.rgba[(50 * 100 + 10) * 4 + 3], 255);
  }
}

TEST_F(DrawTest, PngKeepsPixelsAndRefusesEverythingElse) {
  Pixels pixels{40, 30, {}};
  for (int i = 0; i < 40 * 30; ++i) {
    const std::uint8_t value = std::uint8_t(i * 7);
    pixels.rgba.insert(pixels.rgba.end(), {value, std::uint8_t(255 - value), 9, 255});
  }
  // The first pixel becomes wholly transparent, so that alpha 0 also has to survive the round
  // trip.
  std::fill_n(pixels.rgba.begin(), 4, 0);
  const std::string png = EncodePng(pixels);
  const auto again = DecodePng(png);
  ASSERT_TRUE(again);
  EXPECT_EQ(again->width, 40);
  EXPECT_EQ(again->rgba, pixels.rgba);

  // At least 21 bytes are cut off. The closing IEND chunk has only 12, so the loss reaches further
  // than the end mark.
  for (std::size_t length = 0; length < png.size() - 20; length += 7)
    EXPECT_FALSE(DecodePng(png.substr(0, length))) << length;
  std::string huge = png;
  // Byte 16 is the highest of the width: 8 bytes of signature, 4 of length and 4 of chunk type
  // come before it.
  huge[16] = 0x40;  // a width of a thousand million
  EXPECT_FALSE(DecodePng(huge));
}

TEST_F(FrameTest, DrawsWhereAndHowItIsAsked) {
  const auto flag = PictureFromSvg("flag", Svg("0 0 100 100",
                                               "<rect width='100' height='50' fill='#0f0'/>"
                                               "<rect y='50' width='100' height='50' fill='#00f'/>"));
  Begin();
  painter_.Draw(*flag, At(-1, 1));
  painter_.Draw(*flag, At(1, 1, 180));
  painter_.Draw(*red_, At(-1, -1), {.tint = {1, 1, 1, 0.5f}});
  // Parts are measured from the lower left corner in shares of the picture. The point checked at
  // {1, -0.75} lies in the upper half of the square, which would be green if the whole flag were
  // drawn.
  painter_.Draw(*flag, At(1, -1), {.part = {{0, 0}, {1, 0.5f}}});  // its lower half, over the whole square
  EXPECT_EQ(ColourAt({-1, 1.25f}), "#00ff00");
  EXPECT_EQ(ColourAt({-1, 0.75f}), "#0000ff");
  EXPECT_EQ(ColourAt({1, 1.25f}), "#0000ff");
  EXPECT_EQ(ColourAt({-1, -1}), "#800000");
  EXPECT_EQ(ColourAt({1, -0.75f}), "#0000ff");
  EXPECT_EQ(ColourAt({0, 0}), "#000000");

  Begin();
  painter_.Draw(*red_, At(0, 0));
  painter_.Draw(*white_, At(0, 0), {.tint = {0, 0, 1, 1}, .blend = Blend::Add});
  painter_.Draw(*red_, At(1, 1), {.grey = true});
  painter_.SetClip(Box{{-2, -2}, {-1, 2}});
  painter_.Draw(*white_, At(-1, 0));
  EXPECT_EQ(ColourAt({0, 0}), "#ff00ff");
  // 4d is 77, about 0.3 of 255: the share that pure red has in the grey.
  EXPECT_EQ(ColourAt({1, 1}), "#4d4d4d");
  EXPECT_EQ(ColourAt({-1.2f, 0}), "#ffffff");
  EXPECT_EQ(ColourAt({-0.8f, 0}), "#000000");
}

TEST_F(FrameTest, MasksShowTheInsideOrTheOutsideAndEachSetCountsForItself) {
  Begin();
  for (int set = 0; set < 300; ++set) {  // more than the stencil can number
    // Only the last set may count below. It is number 299, an odd one, so its square lies at x =
    // 1, and the one at x = -1 from the set before must be forgotten.
    painter_.BeginMasks();
    painter_.Draw(*white_, At(set % 2 ? 1 : -1, 0));
    painter_.Draw(*white_, At(0, 1.4f));
    painter_.Draw(*white_, At(0, -1.4f), {.tint = {1, 1, 1, 0.3f}});  // too faint to count
    painter_.EndMasks();
  }
  painter_.SetMasking(Masking::Inside);
  painter_.Draw(*red_, At(0, 0, 0, 4));
  painter_.SetMasking(Masking::Outside);
  painter_.Draw(*white_, At(0, 0, 0, 4), {.tint = {0, 0, 1, 1}});
  painter_.SetMasking(Masking::None);
  // The centre lies outside the masks and is blue by now, so white there proves that masking has
  // ended.
  painter_.Draw(*white_, At(0, 0, 0, 0.2f));
  const struct {
    Vec2 at;
    const char* colour;
  } cases[] = {{{1, 0.3f}, "#ff0000"},
               {{0, 1.4f}, "#ff0000"},
               {{-1, 0.3f}, "#0000ff"},
               {{0, -1.4f}, "#0000ff"},
               {{0, 0}, "#ffffff"}};
  for (const auto& c : cases) EXPECT_EQ(ColourAt(c.at), c.colour) << c.at.x << ", " << c.at.y;
}

TEST_F(FrameTest, ALayerFadesAsOnePicture) {
  Begin();
  painter_.BeginMasks();
  painter_.Draw(*white_, At(2, 0, 0, 4));  // the right half
  painter_.EndMasks();
  painter_.SetMasking(Masking::Inside);
  for (const float y : {1.0f, -1.0f}) {  // the second begins empty
    painter_.BeginLayer(Box::Around({0, y}, {1, 1}));
    painter_.Draw(*white_, At(0, y));
    painter_.Draw(*red_, At(0, y, 0, 0.8f));
    painter_.EndLayer(0.2f);
  }
  painter_.SetMasking(Masking::None);
  for (const float y : {1.0f, -1.0f}) {
    // Red at 0.2 over black gives 51, or 33 in hex. Faded one by one, the white below would add to
    // it and give #5c2929.
    EXPECT_EQ(ColourAt({0.2f, y}), "#330000") << "no white shines through";
    EXPECT_EQ(ColourAt({0.45f, y}), "#333333");
    EXPECT_EQ(ColourAt({-0.2f, y}), "#000000") << "masked";
  }
}

TEST_F(FrameTest, FillsGrowFromTheirBeginning) {
  // The corners of a square of 2 world units at a fill of 0.4: upper left, upper right, lower right, lower left.
  const struct {
    Fill::Way way;
    float from;
    const char* seen;
  } cases[] = {{Fill::Right, 0, "1001"},      {Fill::Left, 0, "0110"},
               {Fill::Up, 0, "0011"},         {Fill::Down, 0, "1100"},
               {Fill::Clockwise, 0, "0110"},  {Fill::CounterClockwise, 0, "1001"},
               {Fill::Clockwise, 90, "0011"}, {Fill::CounterClockwise, 90, "1100"}};
  for (const auto& c : cases) {
    Begin();
    // A fill of 0.4 covers 0.8 of the 2 units, or 144 degrees of a turn. Angles run clockwise from
    // the top, so Clockwise from 0 passes the right-hand corners at 45 and 135 degrees.
    painter_.DrawFilled(*red_, Box::Around({}, {200, 200}), kUnitsToWorld, {c.way, 0.4f, c.from});
    std::string seen;
    for (const Vec2 corner : {Vec2{-0.9f, 0.9f}, Vec2{0.9f, 0.9f}, Vec2{0.9f, -0.9f}, Vec2{-0.9f, -0.9f}})
      seen += ColourAt(corner) == "#ff0000" ? '1' : '0';
    EXPECT_EQ(seen, c.seen) << c.way << " from " << c.from;
  }
}

TEST_F(FrameTest, CardsKeepTheirCorners) {
  const auto card = PictureFromSvg(
      "card", Svg("0 0 100 100", "<path fill='#fff' d='M0 50A50 50 0 0 1 50 0H100V50A50 50 0 0 1 50 100H0Z'/>"));
  Begin();
  // The card becomes 3.6 x 2 world units, but its corners stay 0.5 wide. The upper left curve
  // therefore ends at x = -1.3, and at x = -1.2 the edge is already straight.
  painter_.DrawStretched(*card, 50, Box::Around({}, {360, 200}), kUnitsToWorld);
  EXPECT_EQ(ColourAt({-1.75f, 0.95f}), "#000000");  // round
  EXPECT_EQ(ColourAt({1.75f, 0.95f}), "#ffffff");
  EXPECT_EQ(ColourAt({1.75f, -0.95f}), "#000000");
  EXPECT_EQ(ColourAt({-1.2f, 0.95f}), "#ffffff");  // the radius did not grow with the card
  EXPECT_EQ(ColourAt({0, 0}), "#ffffff");
}

TEST_F(FrameTest, BlursOnlyWhatLiesBehindTheArea) {
  for (const float radius : {0.0f, 3.0f, 30.0f}) {
    Begin();
    painter_.Draw(*white_, At(0, 0, 0, 2));  // ends at x = 1 and y = 1
    painter_.BlurBehind({{0, 0}, {200, 200}}, kUnitsToWorld, radius);
    // Both points lie 2 pixels inside the right edge of the square, one within the blurred area
    // and one below it.
    const std::string inside = ColourAt({0.98f, 0.5f}), outside = ColourAt({0.98f, -0.5f});
    EXPECT_EQ(inside == "#ffffff", radius == 0) << radius;
    // Comparing text works here because lower-case hex digits sort by value, which puts the red
    // channel first.
    EXPECT_GT(inside, "#60") << radius;
    EXPECT_EQ(outside, "#ffffff");
    EXPECT_EQ(ColourAt({0.5f, 0.5f}), "#ffffff");
    EXPECT_EQ(ColourAt({1.5f, 1.5f}), "#000000");
    EXPECT_EQ(ColourAt({1.1f, 0.5f}) == "#000000", radius < 10) << radius;
  }
}

TEST_F(FrameTest, PicturesMayGoBeforeTheFrameIsDone) {
  Begin();
  // Each square is released at the end of its statement, long before the frame is read, so the
  // painter may not depend on the caller keeping it.
  for (int i = 0; i < 20; ++i) painter_.Draw(*Square(i == 19 ? "#0f0" : "#00f"), At(0, 0));
  EXPECT_EQ(ColourAt({0, 0}), "#00ff00");
}

TEST_F(FrameTest, SheetsKeepWhatIsPaintedAndRubbedOff) {
  const Sheet sheet("paint", {200, 200}, 0.5f);
  painter_.Begin(sheet);
  painter_.Draw(*red_, Affine{1, 0, 0, 1, 0, 50});  // the upper half, a unit being a unit here
  painter_.End();
  // Beginning on a sheet again must not clear it: the red of the first round is what the rubber
  // works on.
  painter_.Begin(sheet);
  painter_.Draw(*white_, Affine{1, 0, 0, 1, 50, 50}, {.blend = Blend::Erase});
  const Pixels pixels = painter_.Read();
  painter_.End();
  EXPECT_EQ(pixels.width, 100);
  // Two units go to a pixel, so column 40 and row 10 are x = -20 and y = 80, left of what was
  // erased.
  EXPECT_EQ(pixels.rgba[(10 * 100 + 40) * 4], 255);  // the top row first

  Begin();
  painter_.Draw(*sheet.Shown(), kUnitsToWorld);
  EXPECT_EQ(ColourAt({-0.2f, 0.5f}), "#ff0000");
  EXPECT_EQ(ColourAt({0.2f, 0.5f}), "#000000");
  EXPECT_EQ(ColourAt({-0.2f, -0.5f}), "#000000");
}

TEST_F(FrameTest, DrawingsStaySharpWhenTheyGrow) {
  const auto line = PictureFromSvg("line", Svg("0 0 10 10", "<rect width='5' height='10' fill='#fff'/>"));
  for (const float scale : {1.0f, 30.0f}) {  // at first 4 pixels wide, then 110
    Begin();
    // The edge between white and nothing stays at x = 0 at both scales. Had the small first
    // rendering been enlarged 30 times, its blur would reach the points 3 pixels to either side.
    painter_.Draw(*line, At(0, 0, 0, scale));
  }
  EXPECT_EQ(ColourAt({-0.03f, 0}), "#ffffff");
  EXPECT_EQ(ColourAt({0.03f, 0}), "#000000");
}

TEST_F(FrameTest, TellsFingersAndTheMouseApart) {
  // Takes away what opening the window has queued, so that exactly the two events pushed below are
  // counted.
  window_.Events();
  SDL_Event touch{}, mouse{};
  touch.type = SDL_FINGERDOWN;
  touch.tfinger.fingerId = 700;
  touch.tfinger.x = touch.tfinger.y = 0.25f;
  SDL_PushEvent(&touch);
  mouse.type = SDL_MOUSEBUTTONDOWN;
  mouse.button.button = SDL_BUTTON_LEFT;
  SDL_PushEvent(&mouse);

  const auto events = window_.Events();
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(events[0].kind, WindowEvent::FingerDown);
  EXPECT_EQ(events[0].id, 700);
  // A quarter of 400 is 100 from the left and from the top; places count from the bottom, hence
  // 300.
  EXPECT_EQ(events[0].place, (Vec2{100, 300}));
  EXPECT_EQ(events[1].kind, WindowEvent::FingerDown);
  EXPECT_NE(events[1].id, 700);
  EXPECT_GT(window_.Dpi(), 0);
}

}  // namespace
}  // namespace engine
