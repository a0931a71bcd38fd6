#include "engine/scene/camera.h"

namespace engine {
namespace {

const Registered<Camera> kCamera("Camera");

struct Screen {
  Vec2 pixels{1920, 1080};
  float dpi = 160;
};
PerRun<Screen> g_screen;
PerRun<Ref<Camera>> g_main;
PerRun<std::uint32_t> g_searchedTree;

}  // namespace

Vec2 ScreenSize() { return g_screen->pixels; }
float ScreenDpi() { return g_screen->dpi; }
void SetScreenSize(Vec2 pixels, float dotsPerInch) {
  g_screen->pixels = {std::fmax(pixels.x, 1.0f), std::fmax(pixels.y, 1.0f)};
  g_screen->dpi = dotsPerInch > 0 ? dotsPerInch : 160;
}

Ref<Camera> Camera::Main() {
  if (*g_main && (*g_main)->IsWorking()) return *g_main;
  const auto tree = World::Now().TreeChanges();  // many scenes have none: they are searched once, not in every frame
  if (std::exchange(*g_searchedTree, tree) != tree) *g_main = FirstInScene<Camera>();
  return *g_main;
}

Vec2 Camera::HalfView() const { return {size * ScreenSize().x / ScreenSize().y, size}; }

Vec2 Camera::ToWorld(Vec2 point) const {
  const Vec2 part = {point.x / ScreenSize().x * 2 - 1, point.y / ScreenSize().y * 2 - 1};
  return Object().Position().XY() + part * HalfView();
}

Vec2 Camera::ToScreen(Vec2 point) const {
  const Vec2 away = point - Object().Position().XY(), half = HalfView();
  return {(away.x / half.x + 1) / 2 * ScreenSize().x, (away.y / half.y + 1) / 2 * ScreenSize().y};
}

Affine Camera::ViewToClip() const {
  const Vec2 half = HalfView(), at = Object().Position().XY();
  return {1 / half.x, 0, 0, 1 / half.y, -at.x / half.x, -at.y / half.y};
}

}  // namespace engine
