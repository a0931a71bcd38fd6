// Writes an mp4 file: pictures one after the other, and the sound of the whole film in each language.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace films {

struct FilmFormat {
  int width, height, framesPerSecond;
};

struct FilmSound {
  std::string language;        // "deu"
  std::vector<float> samples;  // stereo, at 48000 Hz
};

class FilmWriter {
 public:
  // Throws what it has to complain about.
  FilmWriter(const std::string& file, const FilmFormat& format, std::vector<FilmSound> sounds);
  ~FilmWriter();

  // False: this machine has neither an H.264 nor a VP9 encoder, and the film gets an older, coarser format.
  bool IsFine() const;
  void Add(const std::uint8_t* pixels, int bytesInRow);  // blue, green, red and one byte that doesn't count
  void Finish();

 private:
  struct Insides;
  std::unique_ptr<Insides> insides_;
};

}  // namespace films
