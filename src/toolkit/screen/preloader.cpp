#include "toolkit/screen/preloader.h"

namespace toolkit {
namespace {
const engine::Registered<Preloader> kPreloader("toolkit/Preloader");
constexpr double kLongestSeconds = 10;
constexpr float kFadeSeconds = 0.3f;
}  // namespace

void Preloader::Fields(engine::FieldList& f) {
  f("speed", _speed)("circle", _circle);
  f.Does("Show", &Preloader::Show).Does("Hide", &Preloader::Hide).Does("Rotate", &Preloader::Rotate);
}

void Preloader::Show() {
  for (const auto& image : {_circle->Get<engine::Image>(), Object().Get<engine::Image>()}) {
    KillTweens(image);  // a fade that is under way would switch it off
    image->colour.a = 1;
  }
  Object().SetActive(true);
  Rotate();
  HideLater();
}

// Each Show has its own ten seconds, which nothing ends.
engine::Task<> Preloader::HideLater() {
  co_await engine::Seconds(kLongestSeconds);
  Hide();
}

void Preloader::Rotate() {
  KillTweens(_circle);
  TurnBy(_circle, -360, _speed).Ease(engine::Ease::Linear).Loops(-1);
}

void Preloader::Hide() {
  if (!Object().IsActive()) return;
  FadeTo(_circle->Get<engine::Image>(), 0, kFadeSeconds).Ease(engine::Ease::InSine);
  FadeTo(Object().Get<engine::Image>(), 0, kFadeSeconds).Ease(engine::Ease::InSine).Then({this, [this] {
                                                                                            Object().SetActive(false);
                                                                                          }});
  KillTweens(_circle);
}

}  // namespace toolkit
