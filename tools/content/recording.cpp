#include "content/recording.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace content {
namespace {

constexpr float kHearable = 0.004f;  // -48 dB
constexpr double kLoudestSample = 0.8;

std::runtime_error Trouble(const char* what, const std::filesystem::path& file) {
  return std::runtime_error(std::string(what) + " " + file.string() + ": " + sf_strerror(nullptr));
}

}  // namespace

Recording ReadRecording(const std::filesystem::path& file) {
  SF_INFO info{};
  SNDFILE* in = sf_open(file.c_str(), SFM_READ, &info);
  if (!in) throw Trouble("Can't read", file);
  Recording recording{info.samplerate, info.channels, {}};
  // A length in the file is not to be trusted: a synthesizer that writes into a pipe doesn't know it.
  std::vector<float> some(8192 * info.channels);
  while (const sf_count_t frames = sf_readf_float(in, some.data(), 8192))
    recording.samples.insert(recording.samples.end(), some.begin(), some.begin() + frames * info.channels);
  sf_close(in);
  return recording;
}

void WriteOgg(const Recording& recording, const std::filesystem::path& file) {
  SF_INFO info{};
  info.samplerate = recording.rate;
  info.channels = recording.channels;
  info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
  SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
  if (!out) throw Trouble("Can't write", file);
  double quality = 0.4;
  sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
  const sf_count_t frames = static_cast<sf_count_t>(recording.samples.size()) / recording.channels;
  sf_count_t written = 0;
  while (written < frames) {  // in pieces, for the encoder keeps each on the stack
    const sf_count_t piece = std::min<sf_count_t>(4096, frames - written);
    if (sf_writef_float(out, recording.samples.data() + written * recording.channels, piece) != piece) break;
    written += piece;
  }
  if (sf_close(out) != 0 || written < frames) throw Trouble("Can't write", file);
}

double Loudness(const Recording& recording) {
  const std::size_t window = static_cast<std::size_t>(recording.rate * recording.channels / 20);
  double sum = 0;
  std::size_t counted = 0;
  for (std::size_t from = 0; from < recording.samples.size(); from += window) {
    const std::size_t to = std::min(from + window, recording.samples.size());
    double power = 0;
    for (std::size_t i = from; i < to; ++i) power += recording.samples[i] * recording.samples[i];
    if (power / (to - from) < kHearable * kHearable) continue;
    sum += power;
    counted += to - from;
  }
  return counted ? 10 * std::log10(sum / counted) : -100;
}

void SetLoudness(Recording& recording, double decibels) {
  float loudest = 1e-6f;
  for (float sample : recording.samples) loudest = std::max(loudest, std::fabs(sample));
  const double factor = std::min(std::pow(10, (decibels - Loudness(recording)) / 20), kLoudestSample / loudest);
  for (float& sample : recording.samples) sample *= static_cast<float>(factor);
}

void TrimSilence(Recording& recording) {
  auto& samples = recording.samples;
  const auto heard = [](float sample) { return std::fabs(sample) > kHearable; };
  const auto first = std::find_if(samples.begin(), samples.end(), heard);
  const auto last = std::find_if(samples.rbegin(), samples.rend(), heard).base();
  if (first >= last) return;
  const auto frame = [&](auto at) { return (at - samples.begin()) / recording.channels * recording.channels; };
  const auto from = frame(first), to = std::min<std::ptrdiff_t>(frame(last) + recording.channels, samples.size());
  samples = std::vector<float>(samples.begin() + from, samples.begin() + to);
}

void Fade(Recording& recording, double inSeconds, double outSeconds) {
  const double frames = static_cast<double>(recording.samples.size()) / recording.channels;
  for (std::size_t i = 0; i < recording.samples.size(); ++i) {
    const double at = static_cast<double>(i / recording.channels), left = frames - at;
    const double in = inSeconds > 0 ? std::min(1.0, at / (inSeconds * recording.rate)) : 1;
    const double out = outSeconds > 0 ? std::min(1.0, left / (outSeconds * recording.rate)) : 1;
    recording.samples[i] *= static_cast<float>(in * out);
  }
}

}  // namespace content
