#include "engine/machine/media.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace engine {
namespace {

constexpr int kLargestPicture = 4096 * 4096;  // a film from outside must not take all the memory

// One stream of a file: its packets come in, its decoded frames go out.
struct MediaStream {
  BytesRef file;
  std::string language;    // wanted, if there is a choice
  std::int64_t place = 0;  // in the file
  AVIOContext* source = nullptr;
  AVFormatContext* format = nullptr;
  AVStream* stream = nullptr;
  AVCodecContext* codec = nullptr;
  AVPacket* packet = av_packet_alloc();
  AVFrame* frame = av_frame_alloc();
  bool drained = false;  // the file has no more packets
  bool skims = false;    // what is in the packets does not count, only their times: nothing is read

  MediaStream() = default;
  MediaStream(const MediaStream&) = delete;
  ~MediaStream() {
    av_frame_free(&frame);
    av_packet_free(&packet);
    avcodec_free_context(&codec);
    avformat_close_input(&format);
    if (source) av_freep(&source->buffer);
    avio_context_free(&source);
  }

  bool Open(BytesRef bytes, AVMediaType kind) {
    av_log_set_level(AV_LOG_QUIET);  // whoever reads the file says in one line what is wrong with it
    file = std::move(bytes);
    constexpr int kBuffer = 32768;
    source = avio_alloc_context(static_cast<unsigned char*>(av_malloc(kBuffer)), kBuffer, 0, this, ReadFile, nullptr,
                                SeekFile);
    format = avformat_alloc_context();
    format->pb = source;
    // The library would also take playlists, which make it open other files and any address.
    format->format_whitelist = av_strdup("ogg,wav,mp3,flac,mov,matroska");
    if (avformat_open_input(&format, nullptr, nullptr, nullptr) < 0) return false;
    if (!Choose(kind) || !KnowsEnough()) {  // most formats say all in their head; looking further costs time
      if (avformat_find_stream_info(format, nullptr) < 0 || !Choose(kind)) return false;
    }
    return avcodec_find_decoder(stream->codecpar->codec_id) != nullptr;
  }

  bool Choose(AVMediaType kind) {
    const int index = av_find_best_stream(format, kind, StreamInLanguage(kind), -1, nullptr, 0);
    if (index < 0) return false;
    stream = format->streams[index];
    for (unsigned i = 0; i < format->nb_streams; ++i)
      format->streams[i]->discard = static_cast<int>(i) == index ? AVDISCARD_DEFAULT : AVDISCARD_ALL;
    return true;
  }

  int StreamInLanguage(AVMediaType kind) const {
    if (language.empty()) return -1;
    for (unsigned i = 0; i < format->nb_streams; ++i) {
      const AVDictionaryEntry* spoken = av_dict_get(format->streams[i]->metadata, "language", nullptr, 0);
      if (format->streams[i]->codecpar->codec_type == kind && spoken && language == spoken->value)
        return static_cast<int>(i);
    }
    return -1;
  }

  bool KnowsEnough() const {
    const AVCodecParameters& is = *stream->codecpar;
    if (is.codec_type == AVMEDIA_TYPE_VIDEO) return is.width > 0 && is.height > 0;
    return is.sample_rate > 0 && is.ch_layout.nb_channels > 0 && Length() > 0;
  }

  // Only when something is decoded: who asks for a length need not wait for it.
  bool OpenCodec() {
    if (codec) return avcodec_is_open(codec);
    const AVCodec* decoder = avcodec_find_decoder(stream->codecpar->codec_id);
    codec = decoder ? avcodec_alloc_context3(decoder) : nullptr;
    if (!codec || avcodec_parameters_to_context(codec, stream->codecpar) < 0) return false;
    codec->pkt_timebase = stream->time_base;
    codec->max_pixels = kLargestPicture;
    return avcodec_open2(codec, decoder, nullptr) >= 0;
  }

  double Length() const {
    if (stream->duration > 0) return static_cast<double>(stream->duration) * av_q2d(stream->time_base);
    return format->duration > 0 ? static_cast<double>(format->duration) / AV_TIME_BASE : 0;
  }

  bool NextPacket() {
    while (av_read_frame(format, packet) >= 0) {
      if (packet->stream_index == stream->index) return true;
      av_packet_unref(packet);
    }
    return false;
  }

  bool NextFrame() {
    if (!OpenCodec()) return false;
    while (true) {
      const int got = avcodec_receive_frame(codec, frame);
      if (got == 0) return true;
      if (got != AVERROR(EAGAIN) && (drained || got == AVERROR_EOF)) return false;
      if (drained) return false;
      if (NextPacket()) {
        avcodec_send_packet(codec, packet);  // a damaged one is left out, the next may be good
        av_packet_unref(packet);
      } else {
        avcodec_send_packet(codec, nullptr);
        drained = true;
      }
    }
  }

  // To the last place before that time, on the file's own clock, from which decoding can begin.
  void Seek(double seconds) {
    const auto at = static_cast<std::int64_t>(std::floor(seconds / av_q2d(stream->time_base) + 0.01));
    if (av_seek_frame(format, stream->index, at, AVSEEK_FLAG_BACKWARD) < 0)
      av_seek_frame(format, stream->index, 0, AVSEEK_FLAG_BACKWARD | AVSEEK_FLAG_ANY);
    if (codec && avcodec_is_open(codec)) avcodec_flush_buffers(codec);
    drained = false;
  }

  static int ReadFile(void* self, std::uint8_t* into, int size) {
    auto& s = *static_cast<MediaStream*>(self);
    std::size_t taken = 0;
    if (s.skims) {
      const auto left = static_cast<std::int64_t>(s.file->Size()) - s.place;
      taken = static_cast<std::size_t>(std::clamp<std::int64_t>(left, 0, size));
      std::fill_n(into, taken, std::uint8_t{0});  // some formats look into them all the same
    } else {
      taken = s.file->Read(static_cast<std::uint64_t>(s.place), into, static_cast<std::size_t>(size));
    }
    if (taken == 0) return AVERROR_EOF;
    s.place += static_cast<std::int64_t>(taken);
    return static_cast<int>(taken);
  }

  static std::int64_t SeekFile(void* self, std::int64_t to, int whence) {
    auto& s = *static_cast<MediaStream*>(self);
    const auto size = static_cast<std::int64_t>(s.file->Size());
    if (whence & AVSEEK_SIZE) return size;
    whence &= ~AVSEEK_FORCE;
    to += whence == SEEK_CUR ? s.place : whence == SEEK_END ? size : 0;
    if (to < 0) return AVERROR(EINVAL);
    return s.place = to;
  }
};

}  // namespace

// ---- sound

struct SoundReader::Insides : MediaStream {
  SwrContext* resampler = nullptr;
  std::array<int, 3> form{};  // what the resampler takes: sample format, rate, channels
  double skipUntil = -1;      // after a seek: what lies before is thrown away

  ~Insides() { swr_free(&resampler); }

  // A few bytes can claim any rate, and the resampler's memory grows with it.
  static bool CanBeHeard(int rate, int channels) { return rate >= 1000 && rate <= 768000 && channels <= 8; }

  // A damaged file may change its form on the way, and the resampler would read beyond the samples.
  bool PrepareResampler() {
    const std::array now{frame->format, frame->sample_rate, frame->ch_layout.nb_channels};
    if (resampler && form == now) return true;
    swr_free(&resampler);
    if (!CanBeHeard(frame->sample_rate, frame->ch_layout.nb_channels)) return false;
    form = now;
    AVChannelLayout from{}, stereo{};
    av_channel_layout_default(&stereo, 2);
    if (frame->ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
      av_channel_layout_default(&from, frame->ch_layout.nb_channels);
    else av_channel_layout_copy(&from, &frame->ch_layout);
    swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_S16, kSoundRate, &from,
                        static_cast<AVSampleFormat>(frame->format), frame->sample_rate, 0, nullptr);
    const double full[] = {1, 1};  // the library would play one channel on two loudspeakers at 0.7 of its strength
    if (resampler && from.nb_channels == 1) swr_set_matrix(resampler, full, 1);
    av_channel_layout_uninit(&from);
    return resampler && swr_init(resampler) >= 0;
  }

  void Append(std::vector<std::int16_t>& into, const std::uint8_t** data, int count) {
    const int room = swr_get_out_samples(resampler, count);
    if (room <= 0) return;
    const std::size_t before = into.size();
    into.resize(before + static_cast<std::size_t>(room) * 2);
    auto* out = reinterpret_cast<std::uint8_t*>(into.data() + before);
    const int made = swr_convert(resampler, &out, room, data, count);
    into.resize(before + static_cast<std::size_t>(std::max(made, 0)) * 2);
  }

  double Begins() const {
    if (stream->start_time == AV_NOPTS_VALUE) return 0;
    return static_cast<double>(stream->start_time) * av_q2d(stream->time_base);
  }
  double FrameSeconds() const {
    return static_cast<double>(frame->best_effort_timestamp) * av_q2d(stream->time_base) - Begins();
  }
};

SoundReader::SoundReader(std::unique_ptr<Insides> insides) : insides_(std::move(insides)) {}
SoundReader::~SoundReader() = default;

std::unique_ptr<SoundReader> SoundReader::Open(BytesRef file, const std::string& language) {
  auto insides = std::make_unique<Insides>();
  insides->language = language;
  if (!insides->Open(std::move(file), AVMEDIA_TYPE_AUDIO)) return nullptr;
  const AVCodecParameters& is = *insides->stream->codecpar;
  if (!Insides::CanBeHeard(is.sample_rate, is.ch_layout.nb_channels)) return nullptr;
  return std::unique_ptr<SoundReader>(new SoundReader(std::move(insides)));
}

double SoundReader::Seconds() const { return insides_->Length(); }

bool SoundReader::Read(std::vector<std::int16_t>& into) {
  Insides& in = *insides_;
  if (!in.NextFrame()) {
    if (in.resampler) in.Append(into, nullptr, 0);  // the last few that it held back
    swr_free(&in.resampler);
    return false;
  }
  if (!in.PrepareResampler()) return false;
  const std::size_t before = into.size();
  in.Append(into, const_cast<const std::uint8_t**>(in.frame->extended_data), in.frame->nb_samples);
  if (in.skipUntil >= 0) {
    const auto early = static_cast<std::int64_t>(std::llround((in.skipUntil - in.FrameSeconds()) * kSoundRate)) * 2;
    const auto made = static_cast<std::int64_t>(into.size() - before);
    const auto dropped = std::clamp<std::int64_t>(early, 0, made);
    into.erase(into.begin() + static_cast<std::ptrdiff_t>(before),
               into.begin() + static_cast<std::ptrdiff_t>(before) + dropped);
    if (early < made) in.skipUntil = -1;
  }
  return true;
}

void SoundReader::Seek(double seconds) {
  insides_->Seek(seconds + insides_->Begins());
  swr_free(&insides_->resampler);
  insides_->skipUntil = seconds;
}

// ---- pictures

struct PictureReader::Insides : MediaStream {
  SwsContext* painter = nullptr;
  bool holdsFrame = false;  // found by a seek, not yet read

  ~Insides() { sws_freeContext(painter); }

  int FrameNumber(const FilmMeasures& film) const {
    const double time = static_cast<double>(frame->best_effort_timestamp) * av_q2d(stream->time_base) - film.begins;
    return std::clamp(static_cast<int>(std::lround(time * film.framesPerSecond)), 0, std::max(film.frames - 1, 0));
  }

  // The library works in blocks of pixels, and goes past the last row when the width does not fit them.
  static constexpr std::size_t kRoomBehind = 256;

  void Paint(const FilmMeasures& film, std::vector<std::uint8_t>& into) {
    const std::size_t size = static_cast<std::size_t>(film.width) * static_cast<std::size_t>(film.height) * 4;
    into.reserve(size + kRoomBehind);
    into.resize(size);
    painter = sws_getCachedContext(painter, frame->width, frame->height, static_cast<AVPixelFormat>(frame->format),
                                   film.width, film.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!painter) return;
    const int* colours = sws_getCoefficients(frame->colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_ITU601);
    sws_setColorspaceDetails(painter, colours, frame->color_range == AVCOL_RANGE_JPEG, colours, 1, 0, 1 << 16, 1 << 16);
    std::uint8_t* rows[4] = {into.data(), nullptr, nullptr, nullptr};
    const int widths[4] = {film.width * 4, 0, 0, 0};
    sws_scale(painter, frame->data, frame->linesize, 0, frame->height, rows, widths);
  }
};

PictureReader::PictureReader(std::unique_ptr<Insides> insides) : insides_(std::move(insides)) {}
PictureReader::~PictureReader() = default;

std::unique_ptr<PictureReader> PictureReader::Open(BytesRef file) {
  auto insides = std::make_unique<Insides>();
  if (!insides->Open(std::move(file), AVMEDIA_TYPE_VIDEO)) return nullptr;
  return std::unique_ptr<PictureReader>(new PictureReader(std::move(insides)));
}

FilmMeasures PictureReader::Measure() {
  Insides& in = *insides_;
  const double unit = av_q2d(in.stream->time_base);
  std::int64_t first = INT64_MAX, last = INT64_MIN;
  int pictures = 0;
  in.skims = in.stream->nb_frames > 0 && avformat_index_get_entries_count(in.stream) == in.stream->nb_frames;
  for (; in.NextPacket(); av_packet_unref(in.packet)) {
    const std::int64_t time = in.packet->pts == AV_NOPTS_VALUE ? in.packet->dts : in.packet->pts;
    if (time == AV_NOPTS_VALUE || (in.packet->flags & AV_PKT_FLAG_DISCARD)) continue;
    first = std::min(first, time);
    last = std::max(last, time);
    ++pictures;
  }
  if (std::exchange(in.skims, false)) in.source->buf_ptr = in.source->buf_end = in.source->buffer;
  FilmMeasures film;
  film.width = in.stream->codecpar->width;
  film.height = in.stream->codecpar->height;
  if (pictures > 1 && last > first) {
    // Times are rounded in some formats: 30 pictures a second must not come out as 29.9998.
    const double rate = (pictures - 1) / (static_cast<double>(last - first) * unit);
    const bool whole = std::fabs(rate - std::round(rate)) < 0.02;
    film.framesPerSecond = std::clamp(whole ? std::round(rate) : rate, 1.0, 240.0);
  }
  film.frames = pictures;
  film.cutOff = in.Length() > pictures / film.framesPerSecond + 0.5;
  if (pictures > 0) film.begins = static_cast<double>(first) * unit;
  in.Seek(film.begins);
  return film;
}

int PictureReader::Read(const FilmMeasures& film, std::vector<std::uint8_t>& into) {
  Insides& in = *insides_;
  if (!in.holdsFrame && !in.NextFrame()) return -1;
  in.holdsFrame = false;
  in.Paint(film, into);
  return in.FrameNumber(film);
}

void PictureReader::Seek(const FilmMeasures& film, int frame, const std::atomic<bool>& enough) {
  Insides& in = *insides_;
  in.holdsFrame = false;
  // Some files are found by the order of decoding, which can lead a little past the picture: then from further back.
  for (const double back : {0.0, 1.0, 1e6}) {
    in.Seek(film.begins + std::max(frame / film.framesPerSecond - back, 0.0));
    bool past = true;
    while (!enough && in.NextFrame()) {
      const int number = in.FrameNumber(film);
      if (number < frame) past = false;
      if (number < frame) continue;
      in.holdsFrame = true;
      if (number == frame || !past) return;
      break;
    }
    if (enough || !past) return;
  }
}

}  // namespace engine
