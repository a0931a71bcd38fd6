#include "episodes/sharing/game2/game.h"

#include <algorithm>

#include "engine/screen/input.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/first_of.h"

namespace sharing::game2 {
namespace {

const Registered<SharingGame2> kGame("sharing.game2/SharingGame2");

Colour ColourOf(Ref<SceneObject> thing) { return thing->Get<Sprite>()->colour; }
Colour Wanted(Ref<SceneObject> image) { return ColourOf(image->Child(0)); }

bool Same(const Colour& a, const Colour& b) {  // however much of it can be seen
  return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 1e-4f;
}

}  // namespace

void SharingGame2::Fields(FieldList& f) {
  f("_peletteColors", _peletteColors)("_imagesList", _imagesList)("_audioManager", _audioManager);
  f("_timerDuration", hint.period);
}

void SharingGame2::StartGame() {
  imagesLeft_ = _imagesList;
  for (const auto& entry : _peletteColors) paints_.push_back(entry->Child("paint"));
  SetItemsColliderEnabled(paints_, false);  // until they can be seen
}

Task<> SharingGame2::Introduction() {
  PlaySoundEffect(_audioManager->_appearanceSound);
  co_await PlayVoiceOver(_audioManager->_intro);
  co_await MovePalette(-2, 1);
  SetItemsColliderEnabled(paints_, true);
  MarkersAppearAnimation();
  DefaultColor();
  PlayVoiceOver(_audioManager->_mainTask);
  co_await Seconds(3);
  if (!imagesLeft_.empty()) hint.Start([this] { ShowHint(); });
}

Task<> SharingGame2::MovePalette(float x, float alpha) {
  for (std::size_t i = 0; i < _peletteColors.size(); ++i) {
    if (i > 0) co_await Seconds(0.12f);
    const auto entry = _peletteColors[i];
    PlaySoundEffect(_audioManager->_objectAppearSound);
    MoveBy(entry, {x, 0}, 0.15f);
    for (const auto& part : {entry, entry->Child("paint"), entry->Child("shadow")})
      if (alpha == 0 || part->IsActive()) FadeTo(part->Get<Sprite>(), alpha, 0.1f);
  }
}

Task<> SharingGame2::MarkersAppearAnimation() {
  for (const auto& image : std::vector(_imagesList)) {
    co_await Seconds(0.12f);
    FadeTo(image->Child(0)->Get<Sprite>(), 1, 0.1f);
  }
}

// ---- colours

void SharingGame2::OnClick(Pointer& finger) {
  hint.Restart();
  const auto clicked = finger.hit;
  if (!clicked) return;
  if (std::ranges::find(paints_, clicked) != paints_.end()) {
    PlaySoundEffect(_audioManager->_otherSounds.at(1));
    SelectColor(clicked);
  } else if (std::ranges::find(imagesLeft_, clicked) != imagesLeft_.end()) {
    ColorImage(clicked);
  }
}

void SharingGame2::SelectColor(Ref<SceneObject> paint) {
  for (const auto& other : paints_) FadeTo(other->Child("highlight")->Get<Sprite>(), other == paint ? 1 : 0, 0.1f);
  _selectedColor = ColourOf(paint);
}

void SharingGame2::ColorImage(Ref<SceneObject> image) {
  if (!Same(Wanted(image), _selectedColor)) return static_cast<void>(PlaySoundEffect(_audioManager->_wrongSound));
  PlaySoundEffect(_audioManager->_otherSounds.at(0));
  std::erase(imagesLeft_, image);
  Colour colour = Wanted(image);
  colour.a = 1;  // its dot may still be fading in
  TintTo(image->Get<Sprite>(), colour, 0.3f);
  if (std::ranges::any_of(imagesLeft_, [&](const auto& other) { return Same(Wanted(other), _selectedColor); })) return;

  const auto paint =
      FirstOf(paints_, "paint of this colour", [&](const auto& one) { return Same(ColourOf(one), _selectedColor); });
  std::erase(paints_, paint);  // used up
  FadeTo(paint->Get<Sprite>(), 0, 0.25f);
  paint->Child("highlight")->SetActive(false);
  DefaultColor();
}

Task<> SharingGame2::DefaultColor() {
  co_await Seconds(0.25f);
  if (!paints_.empty()) {
    SelectColor(paints_.front());
    co_return;
  }
  if (!isDone_.FirstTime()) co_return;  // two colours may be used up at almost the same time
  hint.Stop();
  co_await Seconds(0.5f);
  MovePalette(2, 0);
  Celebrate();
  co_await PlayVoiceOver(_audioManager->_compliments.at(0));
  EndGame();
}

void SharingGame2::ShowHint() {
  for (const auto& paint : paints_)
    for (const auto& image : imagesLeft_)
      if (Same(Wanted(image), ColourOf(paint)))
        return HintController::ShowHintInTwoPoinWitoutMoving(paint->Position(), image->Child(0)->Position());
}

}  // namespace sharing::game2
