#include "episodes/coloradobeetle/game3/peeling.h"

#include "engine/base/log.h"
#include "engine/scene/camera.h"

namespace coloradobeetle::game3 {
namespace {

const Registered<ColoradoBeetleGame3Mini1> kMini1("coloradobeetle.game3/ColoradoBeetleGame3Mini1");

constexpr float kEnough = 0.1f;  // so little skin may be left

}  // namespace

void ColoradoBeetleGame3Mini1::Launch(Ref<ColoradoBeetleGame3> gameController) {
  ColoradoBeetleGame3Stage::Launch(gameController);
  fullImageFinal->SetAlpha(0);
  EnableTouch(true);
  cleanPotatoSound->muted = true;
  cleanPotatoSound->Play();
  Introduction();
}

Task<> ColoradoBeetleGame3Mini1::Introduction() {
  _texture->Begin(textureToReplace);  // takes longer than a frame: later it would be seen
  brush->SetActive(false);
  PlayVoiceOver(round_1_intro);
  co_await NextFrame();
  FadeTo(coloredImage, 0, 0.3f).Then([cover = coloredImage] { cover->Object().SetActive(false); });
  hint.Start();
}

void ColoradoBeetleGame3Mini1::OnPointerDown(Pointer& finger) {
  hint.Stop();
  isRubbing = true;
  cleanPotatoSound->muted = false;
  Follow(finger);
  _texture->SetOn(true);
  brush->SetActive(true);
  pealingParticleSystem->Play();
}

void ColoradoBeetleGame3Mini1::OnDrag(Pointer& finger) { Follow(finger); }

void ColoradoBeetleGame3Mini1::OnPointerUp(Pointer&) {
  hint.Start();
  pealingParticleSystem->Stop();
  cleanPotatoSound->muted = true;
  isRubbing = false;
  EndStroke();
}

// What the last bit of a stroke rubs off counts, too.
Task<> ColoradoBeetleGame3Mini1::EndStroke() {
  co_await NextFrame();
  if (isRubbing || isGameEnded) co_return;
  brush->SetActive(false);
  if (LeftToPaint(_counter) <= kEnough) Finish();
}

void ColoradoBeetleGame3Mini1::Follow(const Pointer& finger) {
  const Vec2 place = Camera::Main()->ToWorld(finger.place);
  brush->SetPosition(place);
  pealingParticleSystem->emitter.settings.shapePlace = pealingParticleSystem->Object().FromWorld(place);
}

Task<> ColoradoBeetleGame3Mini1::Finish() {
  isGameEnded = true;
  Log("True");
  FadeTo(colored, 1, 0.5f);
  EnableTouch(false);
  hint.Stop();
  FadeTo(fullImageFinal, 1, 0.5f);
  co_await Seconds(0.5f);
  StopAllVoiceOver();
  Object().SetActive(false);
  End();
}

void ColoradoBeetleGame3Mini1::Fields(FieldList& f) {
  f("_texture", _texture)("textureToReplace", textureToReplace)("_counter", _counter)("coloredImage", coloredImage);
  f("colored", colored)("fullImageFinal", fullImageFinal)("pealingParticleSystem", pealingParticleSystem);
  f("brush", brush)("cleanPotatoSound", cleanPotatoSound)("round_1_intro", round_1_intro);
  hint.Fields(f);
}

}  // namespace coloradobeetle::game3
