/*
 * Helpers for trying out scenes: a frame counter, a language switcher, a rectangle scaler, a
 * drawing of the walkable ground and a sample menu strip. RelativeStreching and
 * LocalizationChecker take their starting state in OnStart and work from it in OnUpdate.
 * DebugNavMesh waits in OnUpdate for its ground, then collects once what Draw needs.
 */
#include "workshop/developer_tools.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/log.h"
#include "engine/pictures/draw.h"
#include "engine/screen/input.h"
#include "localization/languages.h"

namespace workshop {

using namespace engine;

static const Registered<FpsStats> kFpsStats("workshop/FpsStats");
static const Registered<LocalizationChecker> kLocalizationChecker("workshop/LocalizationChecker");
static const Registered<RelativeStreching> kRelativeStreching("workshop/RelativeStreching");
static const Registered<DebugNavMesh> kDebugNavMesh("workshop/DebugNavMesh");
static const Registered<TestScroll> kTestScroll("workshop/TestScroll");

// A call moves the caller's value a tenth of the way to the latest frame, so call it once a frame
// for each value. From 0, steady frames of 0.02 seconds give 0.002 first, shown as 500, and the
// number then sinks towards 50.
int FramesInASecond(float& smoothed) {
  constexpr float kSmoothing = 0.1f;
  smoothed += (World::Now().UnscaledFrameSeconds() - smoothed) * kSmoothing;
  // Guards the division below; on 0 FpsStats leaves its text as it was.
  if (smoothed <= 0) return 0;
  // The smoothed time stops a hair below the true one; that is no extra frame.
  return static_cast<int>(std::fmin(std::ceil(1 / smoothed - 0.01f), 9999));
}

void FpsStats::OnStart() {
  Survive(Object());
  Object().name = "FPSCanvasDD";
}

void FpsStats::OnUpdate() {
  if (const int frames = FramesInASecond(deltaTime)) fpsText->SetText("FPS: " + std::to_string(frames));
}

void LocalizationChecker::OnStart() {
  if (!std::getenv("DEVELOPER")) return Destroy(Object());
  for (const auto& language : localization::Languages::All()) {
    _allLanguageCodes.push_back(language.code);
    Log(language.code);
  }
}

void LocalizationChecker::OnUpdate() {
  if (Input::Now().WentDown(Key::F)) SwitchBy(1);
  if (Input::Now().WentDown(Key::D)) SwitchBy(-1);
}

void LocalizationChecker::SwitchBy(int steps) {
  const int count = static_cast<int>(_allLanguageCodes.size());
  // The first call shows language 0, whichever key it was. After that, adding count keeps the
  // remainder from going negative: with 5 languages, a step of -1 from 0 gives (0 + 5 - 1) % 5 =
  // 4.
  _currentCodeIndex = std::exchange(_isFirstCall, false) ? 0 : (_currentCodeIndex + count + steps) % count;
  _currentLanguage = _allLanguageCodes[static_cast<std::size_t>(_currentCodeIndex)];
  localization::Languages::SetCurrent(_currentLanguage);
}

// The proportions come from this first size, not from the current one, so rounding can't add up
// over the frames.
void RelativeStreching::OnStart() {
  const Vec2 size = Object().Get<Rectangle>()->Size();
  initWidth = size.x;
  initHeight = size.y;
}

void RelativeStreching::OnUpdate() {
  const auto rectangle = Object().Get<Rectangle>();
  // Width wins when both are set. A first size of 200 x 100 with width 300 gives 300 x 150.
  if (width != 0) rectangle->SetSize({width, width * initHeight / initWidth});
  else if (height != 0) rectangle->SetSize({height * initWidth / initHeight, height});
}

void DebugNavMesh::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("surface", surface)("pointTemplate", pointTemplate);
}

void DebugNavMesh::OnUpdate() {
  // Tries again at each update until there is a ground, then paints once; later changes to the
  // ground don't show.
  if (isStarted_ || !surface) return;
  isStarted_ = true;
  Paint();
}

void DebugNavMesh::Paint() {
  Log("Paint");
  triangles_ = surface->Surface().Triangles();
  std::vector<Vec2> corners;
  // Neighbouring triangles share corners, and a shared one should get a single point: two
  // triangles with a common edge give 4 corners, not 6.
  for (const auto& triangle : triangles_)
    for (const Vec2 corner : triangle)
      if (std::ranges::find(corners, corner) == corners.end()) corners.push_back(corner);
  // Starts the box at a real corner, so that it grows to hold the corners and nothing beyond them.
  if (!corners.empty()) lines_ = {corners.front(), corners.front()};
  for (const Vec2 corner : corners) {
    lines_ = {{std::min(lines_.min.x, corner.x), std::min(lines_.min.y, corner.y)},
              {std::max(lines_.max.x, corner.x), std::max(lines_.max.y, corner.y)}};
    if (!pointTemplate) continue;
    Log("paint");
    Copy(*pointTemplate).SetPosition(corner);
  }
}

void DebugNavMesh::Draw(Painter& painter) {
  constexpr float kHalfWidth = 0.02f;
  for (const auto& triangle : triangles_)
    for (std::size_t i = 0; i < 3; ++i) {
      // The remainder closes the triangle: its third line runs from corner 2 to corner 0. An edge
      // from (1, 1) to (1, 3) becomes a box 2 long, turned by 90 degrees and placed at (1, 1).
      const Vec2 from = triangle[i], way = triangle[(i + 1) % 3] - from;
      const float angle = std::atan2(way.y, way.x) / kDegreesToRadians;
      painter.DrawBox({{0, -kHalfWidth}, {way.Length(), kHalfWidth}},
                      Object().ToWorld() * Affine::Place(from, angle, {1, 1}), {1, 0, 0, 1});
    }
}

void TestScroll::Fields(FieldList& f) {
  MenuScrollview::Fields(f);
  f("menuItemTemplate", menuItemTemplate);
}

void TestScroll::OnStart() {
  constexpr int kItems = 7;
  constexpr float kSpacing = 100;
  std::vector<Item> items;
  for (int i = 0; i < kItems; ++i) items.push_back(Copy(*menuItemTemplate, Object()));
  CreateScrollView(items, kSpacing);
  SetTouchEnabled(true);
}

void TestScroll::OnItemClicked(Item item) {
  if (item) Log("menu item: " + item->name);
}

}  // namespace workshop
