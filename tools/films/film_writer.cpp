#include "films/film_writer.h"

#include <algorithm>
#include <stdexcept>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace films {
namespace {

constexpr int kSoundRate = 48000;

int Check(int result, const char* what) {
  if (result >= 0) return result;
  char why[AV_ERROR_MAX_STRING_SIZE];
  throw std::runtime_error(std::string(what) + ": " + av_make_error_string(why, sizeof why, result));
}

const AVCodec* FindEncoder() {
  for (const char* name : {"libx264", "libvpx-vp9"})
    if (const AVCodec* encoder = avcodec_find_encoder_by_name(name)) return encoder;
  return avcodec_find_encoder(AV_CODEC_ID_MPEG4);
}

struct Track {
  std::vector<float> samples;
  AVStream* stream = nullptr;
  AVCodecContext* encoder = nullptr;
  AVFrame* frame = nullptr;
  std::int64_t written = 0;  // in the encoder's time: pictures, or samples
};

}  // namespace

struct FilmWriter::Insides {
  AVFormatContext* file = nullptr;
  AVPacket* packet = av_packet_alloc();
  SwsContext* scaler = nullptr;
  Track pictures;
  std::vector<Track> sounds;
  FilmFormat format;

  ~Insides() {
    Free(pictures);
    for (Track& sound : sounds) Free(sound);
    sws_freeContext(scaler);
    av_packet_free(&packet);
    if (file && file->pb) avio_closep(&file->pb);
    avformat_free_context(file);
  }

  static void Free(Track& track) {
    avcodec_free_context(&track.encoder);
    av_frame_free(&track.frame);
  }

  void Open(Track& track, const AVCodec* codec, AVRational time) {
    track.encoder = avcodec_alloc_context3(codec);
    track.encoder->time_base = time;
    if (file->oformat->flags & AVFMT_GLOBALHEADER) track.encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    track.frame = av_frame_alloc();
  }
  void Begin(Track& track) {
    Check(avcodec_open2(track.encoder, nullptr, nullptr), "Can't start the encoder");
    track.stream = avformat_new_stream(file, nullptr);
    track.stream->time_base = track.encoder->time_base;
    Check(avcodec_parameters_from_context(track.stream->codecpar, track.encoder), "Can't describe the film");
  }

  void OpenPictures() {
    const AVCodec* codec = FindEncoder();
    if (!codec) throw std::runtime_error("There is no encoder for films");
    Open(pictures, codec, {1, format.framesPerSecond});
    AVCodecContext& encoder = *pictures.encoder;
    encoder.width = pictures.frame->width = format.width;
    encoder.height = pictures.frame->height = format.height;
    encoder.pix_fmt = AV_PIX_FMT_YUV420P;
    pictures.frame->format = encoder.pix_fmt;
    encoder.framerate = {format.framesPerSecond, 1};
    encoder.gop_size = format.framesPerSecond;  // a finger on the slider finds a whole picture every second
    encoder.thread_count = 1;                   // other films are being made beside this one
    encoder.bit_rate = codec->id == AV_CODEC_ID_H264 ? 0 : 1'200'000;
    av_opt_set(encoder.priv_data, "preset", "veryfast", 0);
    av_opt_set(encoder.priv_data, "tune", "animation", 0);
    av_opt_set(encoder.priv_data, "crf", "22", 0);
    av_opt_set(encoder.priv_data, "deadline", "realtime", 0);
    av_opt_set(encoder.priv_data, "cpu-used", "8", 0);
    Begin(pictures);
    Check(av_frame_get_buffer(pictures.frame, 0), "No memory for a picture");
    scaler = sws_getContext(format.width, format.height, AV_PIX_FMT_BGR0, format.width, format.height,
                            AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr);
  }

  void OpenSound(FilmSound from) {
    Track& sound = sounds.emplace_back();
    sound.samples = std::move(from.samples);
    Open(sound, avcodec_find_encoder(AV_CODEC_ID_AAC), {1, kSoundRate});
    AVCodecContext& encoder = *sound.encoder;
    encoder.sample_rate = kSoundRate;
    encoder.sample_fmt = AV_SAMPLE_FMT_FLTP;
    encoder.bit_rate = 96'000;
    encoder.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    Begin(sound);
    av_dict_set(&sound.stream->metadata, "language", from.language.c_str(), 0);
    if (sounds.size() == 1) sound.stream->disposition = AV_DISPOSITION_DEFAULT;
    sound.frame->format = encoder.sample_fmt;
    sound.frame->sample_rate = kSoundRate;
    sound.frame->nb_samples = encoder.frame_size;
    Check(av_channel_layout_copy(&sound.frame->ch_layout, &encoder.ch_layout), "No memory for sound");
    Check(av_frame_get_buffer(sound.frame, 0), "No memory for sound");
  }

  void Encode(Track& track, AVFrame* frame) {
    Check(avcodec_send_frame(track.encoder, frame), "The encoder failed");
    while (avcodec_receive_packet(track.encoder, packet) >= 0) {
      av_packet_rescale_ts(packet, track.encoder->time_base, track.stream->time_base);
      packet->stream_index = track.stream->index;
      Check(av_interleaved_write_frame(file, packet), "Can't write");
    }
  }

  void WriteSoundUntil(Track& sound, double seconds) {
    const std::vector<float>& samples = sound.samples;
    const auto end = std::min<std::int64_t>(static_cast<std::int64_t>(seconds * kSoundRate),
                                            static_cast<std::int64_t>(samples.size()) / 2);
    while (sound.written < end) {
      Check(av_frame_make_writable(sound.frame), "No memory for sound");
      for (int side = 0; side < 2; ++side) {
        auto* into = reinterpret_cast<float*>(sound.frame->data[side]);
        for (int i = 0; i < sound.frame->nb_samples; ++i) {
          const auto from = static_cast<std::size_t>(sound.written + i) * 2 + static_cast<std::size_t>(side);
          into[i] = from < samples.size() ? samples[from] : 0;
        }
      }
      sound.frame->pts = sound.written;
      sound.written += sound.frame->nb_samples;
      Encode(sound, sound.frame);
    }
  }
};

FilmWriter::FilmWriter(const std::string& path, const FilmFormat& format, std::vector<FilmSound> sounds)
    : insides_(std::make_unique<Insides>()) {
  av_log_set_level(AV_LOG_ERROR);
  insides_->format = format;
  Check(avformat_alloc_output_context2(&insides_->file, nullptr, "mp4", path.c_str()), "Can't begin the film");
  insides_->OpenPictures();
  for (FilmSound& sound : sounds) insides_->OpenSound(std::move(sound));
  Check(avio_open(&insides_->file->pb, path.c_str(), AVIO_FLAG_WRITE), "Can't write the film");
  Check(avformat_write_header(insides_->file, nullptr), "Can't write the film");
}

FilmWriter::~FilmWriter() = default;

bool FilmWriter::IsFine() const { return insides_->pictures.encoder->codec_id != AV_CODEC_ID_MPEG4; }

void FilmWriter::Add(const std::uint8_t* pixels, int bytesInRow) {
  Track& track = insides_->pictures;
  Check(av_frame_make_writable(track.frame), "No memory for a picture");
  sws_scale(insides_->scaler, &pixels, &bytesInRow, 0, insides_->format.height, track.frame->data,
            track.frame->linesize);
  track.frame->pts = track.written++;
  insides_->Encode(track, track.frame);
  for (Track& sound : insides_->sounds)
    insides_->WriteSoundUntil(sound, static_cast<double>(track.written) / insides_->format.framesPerSecond);
}

void FilmWriter::Finish() {
  insides_->Encode(insides_->pictures, nullptr);
  for (Track& sound : insides_->sounds) insides_->Encode(sound, nullptr);
  Check(av_write_trailer(insides_->file), "Can't write the film's end");
}

}  // namespace films
