#include "engine/pictures/picture_outline.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float kOutlinePixels = 96;   // along the longer side: enough for a finger
constexpr float kOutlineSlack = 0.8f;  // how far from the true outline, in pixels

class OutlineTracer {
 public:
  explicit OutlineTracer(const Pixels& pixels) : pixels_(pixels), seen_(pixels.rgba.size() / 4) {}

  std::vector<Vec2> Largest() {
    std::vector<Vec2> best;
    float bestArea = 0;
    for (int y = 0; y < pixels_.height; ++y)
      for (int x = 0; x < pixels_.width; ++x) {
        if (!IsSolid(x, y) || IsSolid(x, y - 1) || seen_[Index(x, y)]) continue;
        auto outline = Follow(x, y);
        if (const float area = Area(outline); area > bestArea) bestArea = area, best = std::move(outline);
      }
    return best;
  }

 private:
  std::size_t Index(int x, int y) const { return static_cast<std::size_t>(y) * pixels_.width + x; }
  bool IsSolid(int x, int y) const {
    return x >= 0 && y >= 0 && x < pixels_.width && y < pixels_.height && pixels_.rgba[Index(x, y) * 4 + 3] >= 128;
  }

  // Along the edges between pixels, with the solid ones to the right; answers the corners.
  std::vector<Vec2> Follow(int startX, int startY) {
    struct Way {
      int x, y;            // of one step
      int rightX, rightY;  // the pixels ahead, from the corner where we stand
      int leftX, leftY;
    };
    static constexpr Way kWays[] = {
        {1, 0, 0, 0, 0, -1}, {0, 1, -1, 0, 0, 0}, {-1, 0, -1, -1, -1, 0}, {0, -1, 0, -1, -1, -1}};
    std::vector<Vec2> corners;
    int x = startX, y = startY, way = 0;
    do {
      if (way == 0) seen_[Index(x, y)] = true;
      x += kWays[way].x, y += kWays[way].y;
      const Way& ahead = kWays[way];
      const bool goesOn = IsSolid(x + ahead.rightX, y + ahead.rightY);
      const int turn = !goesOn ? 1 : IsSolid(x + ahead.leftX, y + ahead.leftY) ? 3 : 0;
      if (turn != 0) corners.push_back({static_cast<float>(x), static_cast<float>(y)});
      way = (way + turn) % 4;
    } while (x != startX || y != startY || way != 0);
    return corners;
  }

  static float Area(const std::vector<Vec2>& points) {  // of a hole: negative
    float twice = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
      const Vec2 a = points[i], b = points[(i + 1) % points.size()];
      twice += a.x * b.y - a.y * b.x;
    }
    return twice / 2;
  }

  const Pixels& pixels_;
  std::vector<bool> seen_;  // upper edges along which an outline runs
};

// Keeps, between two corners, only those that lie farther than the slack from the straight line.
void KeepCorners(const std::vector<Vec2>& all, std::size_t first, std::size_t last, std::vector<Vec2>& kept) {
  const Vec2 from = all[first], way = all[last % all.size()] - from;
  const float length = way.Length();
  float farthest = kOutlineSlack;
  std::size_t corner = 0;
  for (std::size_t i = first + 1; i < last; ++i) {
    const Vec2 to = all[i] - from;
    const float distance = length > 0 ? std::fabs(way.x * to.y - way.y * to.x) / length : to.Length();
    if (distance > farthest) farthest = distance, corner = i;
  }
  if (corner == 0) return kept.push_back(from);
  KeepCorners(all, first, corner, kept);
  KeepCorners(all, corner, last, kept);
}

}  // namespace

std::vector<Vec2> OutlineOf(const Picture& picture) {
  const Vec2 size = picture.Size();
  const Pixels pixels = picture.Draw(kOutlinePixels / std::max({size.x, size.y, 1.0f}));
  const std::vector<Vec2> all = OutlineTracer(pixels).Largest();
  std::vector<Vec2> outline;
  if (all.empty()) return outline;
  KeepCorners(all, 0, all.size(), outline);
  const Vec2 perPixel{size.x / static_cast<float>(pixels.width), size.y / static_cast<float>(pixels.height)};
  for (Vec2& p : outline) p = {picture.Area().min.x + p.x * perPixel.x, picture.Area().max.y - p.y * perPixel.y};
  return outline;
}

}  // namespace engine
