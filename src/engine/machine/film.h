// Films: what is known of one without playing it, and the player that gives its pictures and its sound.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/machine/media.h"

namespace engine {

class FilmClip {
 public:
  // An mp4, webm or mkv file. A broken one is logged once and has the pictures that are left, if any. Only what is played
  // is read into memory.
  FilmClip(std::string name, BytesRef file);
  const std::string& Name() const { return name_; }
  int Frames() const { return film_.frames; }
  double FramesPerSecond() const { return film_.framesPerSecond; }
  double Seconds() const { return film_.frames / film_.framesPerSecond; }
  int Width() const { return film_.width; }
  int Height() const { return film_.height; }

 private:
  friend class FilmPlayer;
  std::string name_;
  BytesRef file_;
  FilmMeasures film_;
};
using FilmClipPtr = std::shared_ptr<const FilmClip>;

// By its path in the content and without the ending: "bees/video-part-1". None when there is no such film.
FilmClipPtr FindFilm(const std::string& path);

struct FilmPicture {
  int frame = 0;
  int width = 0, height = 0;
  std::vector<std::uint8_t> colours;  // RGBA, not transparent anywhere, the first row on top
};

// Plays one film at a time. Pictures are decoded ahead on a thread of their own.
// - With a sound device the film keeps to its sound, and a picture that is late leaves the one before it in place.
// - Without one the clock alone moves the film and Picture() waits for exactly the right one. Nothing is decoded before
//   somebody looks: a test that draws nothing runs through a film in no time.
class FilmPlayer {
 public:
  FilmPlayer();
  ~FilmPlayer();  // at any moment
  FilmPlayer(const FilmPlayer&) = delete;

  void SetClip(FilmClipPtr clip);  // stops; stands at frame 0 and wants to be prepared
  const FilmClipPtr& Clip() const { return clip_; }
  void Prepare();  // onReady is told in one of the next steps, once the first picture can be shown
  bool IsReady() const { return ready_; }

  void Play();  // prepares first if nobody has; after the end it begins again
  void Pause();
  bool IsPlaying() const { return plays_; }  // false after the end
  int Frame() const;
  void SetFrame(int frame);  // also while it plays; outside the film: its first or last one
  void SetVolume(float volume);
  void SetLanguage(const std::string& tag);                  // "de-AT"; of the films set from now on, if they speak it
  const std::string& Language() const { return language_; }  // "deu"

  std::function<void()> onReady, onEnd;  // they may do anything with the player, also destroy it

  void Step(double seconds);

  // What to show now; the same object as long as nothing changes. After SetClip the last picture of the film before
  // stays until there is one of the new film. None before the first.
  std::shared_ptr<const FilmPicture> Picture();

 private:
  class Reel;
  Reel& Thread();
  void MoveOn(double seconds);

  FilmClipPtr clip_;
  std::unique_ptr<Reel> reel_;  // decodes; none until it is needed
  std::shared_ptr<const FilmPicture> picture_;
  double at_ = 0;  // in frames
  float volume_ = 1;
  std::string language_;
  bool preparing_ = false, ready_ = false, plays_ = false, ended_ = false;
};

}  // namespace engine
