#include "engine/screen/film_screen.h"

#include "engine/pictures/sprite.h"
#include "engine/scene/world.h"
#include "engine/screen/canvas_items.h"

namespace engine {

static const Registered<FilmScreen> kFilmScreen("FilmScreen");

template <>
FilmClipPtr LoadAsset<FilmClip>(const std::string& path) {
  if (auto film = FindFilm(path)) return film;
  throw JsonError(path + ": there is no such film");
}

FilmScreen::FilmScreen() {
  FilmPlayer::onReady = [this] { onReady(); };
  FilmPlayer::onEnd = [this] { onEnd(); };
}

void FilmScreen::Fields(FieldList& f) {
  f("film", film)("plays", plays)("onReady", onReady)("onEnd", onEnd);
  f.Does("Play", &FilmScreen::Play).Does("Pause", &FilmScreen::Pause);
}

void FilmScreen::OnCreated() {
  if (const auto image = Object().Get<Image>(); image && !image->picture) {
    shown_ = std::make_shared<engine::Picture>("film", Box::Around({}, {1, 1}), nullptr);
    shown_->SetPixels({1, 1, {0, 0, 0, 255}});
    image->picture = shown_;
  }
  if (film && !Clip()) SetClip(film);
  if (plays) Play();
}

void FilmScreen::OnEnabled() {
  if (std::exchange(waits_, false)) Play();
}
void FilmScreen::OnDisabled() {
  waits_ = IsPlaying();
  Pause();
}

void FilmScreen::OnUpdate() { Step(World::Now().UnscaledFrameSeconds()); }

void FilmScreen::OnLateUpdate() {
  if (!World::Now().draws) return;  // then nothing needs to be decoded
  const auto frame = Picture();
  if (!frame || frame == frame_) return;
  frame_ = frame;
  const Vec2 size{static_cast<float>(frame->width), static_cast<float>(frame->height)};
  if (!shown_ || shown_->Size() != size)
    shown_ = std::make_shared<engine::Picture>("film", Box::Around({}, size), nullptr);
  shown_->SetPixels({frame->width, frame->height, frame->colours});
  if (const auto sprite = Object().Get<Sprite>()) sprite->picture = shown_;
  if (const auto image = Object().Get<Image>()) image->picture = shown_;
}

}  // namespace engine
