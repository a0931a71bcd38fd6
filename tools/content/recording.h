// Sound while it is being made: samples from -1 to 1.
#pragma once

#include <filesystem>
#include <vector>

namespace content {

struct Recording {
  int rate = 48000;  // a second
  int channels = 1;
  std::vector<float> samples;  // left, right, left ... with two channels

  double Seconds() const { return static_cast<double>(samples.size()) / channels / rate; }
};

Recording ReadRecording(const std::filesystem::path& file);
void WriteOgg(const Recording& recording, const std::filesystem::path& file);

// In decibels below the loudest possible, over the parts that can be heard; pauses don't make it quieter.
double Loudness(const Recording& recording);
// Brings the recording to that loudness, or as near as it gets without a single sample coming out too loud.
void SetLoudness(Recording& recording, double decibels);

void TrimSilence(Recording& recording);
void Fade(Recording& recording, double inSeconds, double outSeconds);

}  // namespace content
