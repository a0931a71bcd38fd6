// Reads the sound and the pictures out of media files. For sounds and films; nobody else needs it.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/machine/bytes.h"

namespace engine {

constexpr int kSoundRate = 48000;  // stereo pairs a second, everywhere in the layer

class SoundReader {
 public:
  // None when there is no sound in it. Of several tracks the one in that language ("deu"), or else the main one.
  static std::unique_ptr<SoundReader> Open(BytesRef file, const std::string& language = "");
  ~SoundReader();

  double Seconds() const;
  bool Read(std::vector<std::int16_t>& into);  // appends the next stereo samples; false when there are no more
  void Seek(double seconds);                   // the next samples begin exactly there

 private:
  struct Insides;
  explicit SoundReader(std::unique_ptr<Insides> insides);
  std::unique_ptr<Insides> insides_;
};

struct FilmMeasures {
  int frames = 0;
  double framesPerSecond = 25;
  int width = 0, height = 0;
  double begins = 0;    // the time of the first picture on the file's own clock, in seconds
  bool cutOff = false;  // the file promises more than it holds
};

class PictureReader {
 public:
  static std::unique_ptr<PictureReader> Open(BytesRef file);  // none when there are no pictures in it
  ~PictureReader();

  FilmMeasures Measure();  // without decoding. Goes through the whole file when its head doesn't tell all times
  // The number of the next picture, its colours (RGBA, first row on top) in `into`; -1 when there are no more.
  int Read(const FilmMeasures& film, std::vector<std::uint8_t>& into);
  // The next picture read is this one, or the first one after it. Setting `enough` from elsewhere gives up early.
  void Seek(const FilmMeasures& film, int frame, const std::atomic<bool>& enough);

 private:
  struct Insides;
  explicit PictureReader(std::unique_ptr<Insides> insides);
  std::unique_ptr<Insides> insides_;
};

}  // namespace engine
