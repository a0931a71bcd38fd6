#include "shell/developer_tools.h"

#include <cmath>
#include <cstdlib>

#include "engine/input.h"
#include "engine/log.h"
#include "localization/languages.h"

namespace shell {

using namespace engine;

static const Registered<FpsStats> kFpsStats("shell/FpsStats");
static const Registered<LocalizationChecker> kLocalizationChecker("shell/LocalizationChecker");
static const Registered<RelativeStreching> kRelativeStreching("shell/RelativeStreching");
static const Registered<TestScroll> kTestScroll("shell/TestScroll");

void FpsStats::OnStart() {
  Survive(Object());
  Object().name = "FPSCanvasDD";
}

void FpsStats::OnUpdate() {
  constexpr float kSmoothing = 0.1f;
  deltaTime += (World::Now().UnscaledFrameSeconds() - deltaTime) * kSmoothing;
  if (deltaTime <= 0) return;
  // The smoothed time stops a hair below the true one; that is no extra frame.
  fpsText->SetText("FPS: " + std::to_string(static_cast<int>(std::ceil(1 / deltaTime - 0.01f))));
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
  _currentCodeIndex = std::exchange(_isFirstCall, false) ? 0 : (_currentCodeIndex + count + steps) % count;
  _currentLanguage = _allLanguageCodes[static_cast<std::size_t>(_currentCodeIndex)];
  localization::Languages::SetCurrent(_currentLanguage);
}

void RelativeStreching::OnStart() {
  const Vec2 size = Object().Get<Rectangle>()->Size();
  initWidth = size.x;
  initHeight = size.y;
}

void RelativeStreching::OnUpdate() {
  const auto rectangle = Object().Get<Rectangle>();
  if (width != 0)
    rectangle->SetSize({width, width * initHeight / initWidth});
  else if (height != 0)
    rectangle->SetSize({height * initWidth / initHeight, height});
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

}  // namespace shell
