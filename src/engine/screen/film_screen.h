// Shows a film on the Sprite or the Image beside it, in the place of its picture. An Image without one is black at first.
//
//   {"name": "screen", "Image": {"picture": "./pictures/poster"}, "FilmScreen": {"film": "bees/video-part-1",
//                                                                                "onEnd": "/story:NextPart"}}
//
//   screen->SetClip(FindFilm("bees/video-part-2"));     // all that film.h says of a FilmPlayer
//   screen->onReady.Add(this, &Story::BeginFilm);
//   screen->Prepare();
#pragma once

#include "engine/machine/film.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/scene.h"

namespace engine {

template <>
FilmClipPtr LoadAsset<FilmClip>(const std::string& path);

class FilmScreen : public Component, public FilmPlayer {
 public:
  FilmScreen();
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisabled() override;  // the film waits until it is switched on again

  FilmClipPtr film;    // at first
  bool plays = false;  // at once
  WiredEvent<> onReady, onEnd;

 private:
  std::shared_ptr<engine::Picture> shown_;
  std::shared_ptr<const FilmPicture> frame_;
  bool waits_ = false;
};

}  // namespace engine
