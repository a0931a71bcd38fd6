/*
 * Keeps every play twice: as a voice that runs on the game's clock, and, while a device is open,
 * as an SDL_mixer channel that is made to follow it. Starting a sound only puts a voice on the
 * list; each Step first brings the channels in line with the voices, then moves the clock on and
 * drops the voices that have ended. Short clips are decoded whole on the device's own decoder
 * thread and can be heard once they are marked ready. Long ones at normal pitch are decoded on the
 * sound thread while they play, and streams are mixed in there too, under a lock of their own.
 */
#include "engine/machine/sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/kept.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/media.h"

namespace engine {

using Samples = std::vector<std::int16_t>;  // stereo, kSoundRate pairs a second

// Shared by the clip, the decoding queue and the channels that play it at its own pitch. Until
// ready is set, the samples belong to the decoder thread alone, so look at ready before reading
// them.
struct Recording {
  BytesRef file;
  bool isLong = false;             // a melody is decoded while it plays: a minute of samples takes 11 MB
  Samples samples;                 // filled by the device's decoder
  std::atomic<bool> ready{false};  // from now on nobody writes them
};

namespace {

constexpr double kMissingSeconds = 1;
constexpr double kShortest = 0.01;  // a clip without length would loop for ever inside one frame
// Up to this many seconds a clip is kept decoded: 15 * 48,000 pairs * 4 bytes make about 2.9 MB.
constexpr double kLong = 15;

// ---- the device

constexpr int kChannels = 64;
constexpr int kSoftEndMilliseconds = 15;  // a sound cut off within one sample clicks

// Where a voice is heard. Channels are used again, so the number of the play goes with them.
struct Output {
  int channel = -1;
  // A voice can hold on to its output after the channel went to another sound. If it remembers
  // play 7 and the channel now has play 9, Plays() says no and the newcomer is left alone.
  std::uint64_t play = 0;
  bool loops = false;
};

// Plays a long recording on a channel, in place of the silence that the channel itself plays. It goes with the sound.
class Melody {
 public:
  static void Begin(int channel, const BytesRef& file, bool loop) {
    // Call it after the channel has started, as SDL_mixer drops a channel's effects when it ends,
    // and before any panning: effects run in the order they were registered, and this one
    // overwrites what it is given. When the file can't be opened, the silence plays on.
    if (auto reader = SoundReader::Open(file))
      Mix_RegisterEffect(channel, Fill, End, new Melody(std::move(reader), loop));
  }

 private:
  Melody(std::unique_ptr<SoundReader> reader, bool loop) : reader_(std::move(reader)), loop_(loop) {}

  // Both are called on the sound thread, or while it waits.
  static void Fill(int, void* out, int bytes, void* self) {
    static_cast<Melody*>(self)->Fill(static_cast<std::int16_t*>(out), static_cast<std::size_t>(bytes) / 2);
  }
  static void End(int, void* self) { delete static_cast<Melody*>(self); }

  void Fill(std::int16_t* out, std::size_t count) {
    // Reads until the buffer can be filled or the recording is over. Samples beyond count wait in
    // next_ for the following call; when there are too few, the rest of out keeps the silence that
    // was in it.
    while (next_.size() < count && Read()) {}
    const auto taken = static_cast<std::ptrdiff_t>(std::min(count, next_.size()));
    std::copy_n(next_.begin(), taken, out);
    next_.erase(next_.begin(), next_.begin() + taken);
  }
  bool Read() {
    if (reader_->Read(next_)) return true;
    if (!loop_) return false;
    // A looping melody reads on from its start within the same buffer, so no gap is heard. If even
    // the start gives nothing, false gets Fill out of its loop.
    reader_->Seek(0);
    return reader_->Read(next_);
  }

  const std::unique_ptr<SoundReader> reader_;
  const bool loop_;
  Samples next_;
};

class Loudspeakers {
 public:
  static std::unique_ptr<Loudspeakers> Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) < 0) return nullptr;
    if (Mix_OpenAudioDevice(kSoundRate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0)
      return std::make_unique<Loudspeakers>();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return nullptr;
  }

  Loudspeakers() : decoder_([this] { DecodeAll(); }) {
    Mix_AllocateChannels(kChannels);
    Mix_SetPostMix(MixStreams, nullptr);
  }

  ~Loudspeakers() {
    {
      // Set under the lock, because the decoder could otherwise find ends_ false, miss the notice
      // and then go to sleep, and join() would never return.
      std::lock_guard lock(lock_);
      ends_ = true;
    }
    work_.notify_one();
    decoder_.join();
    Mix_SetPostMix(nullptr, nullptr);
    // The sound thread reads the chunks and their samples until the channels are halted, so they
    // are freed only after that.
    Mix_HaltChannel(-1);
    for (Channel& channel : channels_) Mix_FreeChunk(channel.chunk);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  void Decode(std::shared_ptr<Recording> recording, bool first) {
    {
      std::lock_guard lock(lock_);
      // Hear asks again on every step until the recording is ready. Without this check one waiting
      // voice would fill the queue with copies of itself.
      if (first && !wanted_.empty() && wanted_.front() == recording) return;
      wanted_.insert(first ? wanted_.begin() : wanted_.end(), std::move(recording));
    }
    work_.notify_one();
  }

  // None when all channels are taken: with 64 sounds at once nobody misses one.
  Output Start(std::shared_ptr<const Samples> samples, bool loop, int volume) {
    if (samples->empty()) return {};
    for (int i = 0; i < kChannels; ++i) {
      // SDL_mixer counts a paused channel as playing, so a paused sound keeps its place.
      if (Mix_Playing(i)) continue;
      Channel& channel = channels_[static_cast<std::size_t>(i)];
      // The old chunk goes before the samples it points into. Mix_QuickLoad_RAW copies nothing, so
      // the samples must live as long as the chunk, and freeing the chunk leaves them to their
      // shared pointer.
      Mix_FreeChunk(channel.chunk);
      channel.samples = std::move(samples);
      channel.chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(const_cast<std::int16_t*>(channel.samples->data())),
                                        static_cast<Uint32>(channel.samples->size() * sizeof(std::int16_t)));
      channel.play = ++plays_;
      Mix_Volume(i, volume);
      if (Mix_PlayChannel(i, channel.chunk, loop ? -1 : 0) < 0) return {};
      return {i, channel.play, loop};
    }
    return {};
  }
  Output StartMelody(const BytesRef& file, bool loop, int volume) {
    // A tenth of a second of stereo, repeated without end. It is there to keep the channel
    // running, so that the melody's effect is called for every buffer.
    static const auto silence = std::make_shared<const Samples>(kSoundRate / 10 * 2);
    const Output output = Start(silence, true, volume);  // the game's clock ends it
    if (output.channel >= 0) Melody::Begin(output.channel, file, loop);
    return output;
  }

  bool Plays(Output output) const {
    return output.channel >= 0 && channels_[static_cast<std::size_t>(output.channel)].play == output.play &&
           Mix_Playing(output.channel);
  }

 private:
  struct Channel {
    Mix_Chunk* chunk = nullptr;
    std::shared_ptr<const Samples> samples;  // the device reads them until the channel is used again
    std::uint64_t play = 0;
  };

  void DecodeAll() {
    std::unique_lock lock(lock_);
    while (true) {
      work_.wait(lock, [this] { return ends_ || !wanted_.empty(); });
      if (ends_) return;
      const auto recording = std::move(wanted_.front());
      wanted_.pop_front();
      if (recording->ready || recording.use_count() == 1) continue;  // done before, or its clip is gone
      // Decoding goes on without the lock, or Decode() would hold up the game for a whole clip. A
      // recording that is asked for again meanwhile gets queued once more and is passed over later
      // because it is ready.
      lock.unlock();
      // When the file can't be opened, the samples stay empty and ready is set all the same. Start
      // then gives no channel, and Hear doesn't queue the recording again.
      if (const auto reader = SoundReader::Open(recording->file))
        while (!ends_ && reader->Read(recording->samples)) {}
      if (ends_) return recording->samples.clear();  // another device may want them whole
      if (!recording->isLong) recording->file = nullptr;
      recording->ready = true;
      lock.lock();
    }
  }

  static void MixStreams(void*, Uint8* out, int bytes);

  std::array<Channel, kChannels> channels_;
  std::uint64_t plays_ = 0;
  std::mutex lock_;
  std::condition_variable work_;
  std::deque<std::shared_ptr<Recording>> wanted_;
  std::atomic<bool> ends_{false};
  // Must stay the last member: the thread starts in the constructor and uses the lock, the queue
  // and ends_ at once.
  std::thread decoder_;
};

std::unique_ptr<Loudspeakers> g_loudspeakers;
// Held while the fills run, so a fill must not create or destroy a SoundStream: it would wait for
// itself.
std::mutex g_streamLock;
std::vector<const SoundStream*> g_streams;
std::atomic<bool> g_streamsPaused{false};

void Loudspeakers::MixStreams(void*, Uint8* out, int bytes) {
  if (g_streamsPaused) return;
  std::lock_guard lock(g_streamLock);
  static Samples buffer;
  for (const SoundStream* stream : g_streams) {
    // Every stream gets a buffer of zeros, so one that writes less than asked for adds silence and
    // not the sound of the stream before it. A pair is two samples of two bytes: 4,096 bytes are
    // 1,024 pairs.
    buffer.assign(static_cast<std::size_t>(bytes) / sizeof(std::int16_t), 0);
    stream->fill(buffer.data(), bytes / 4);
    SDL_MixAudioFormat(out, reinterpret_cast<const Uint8*>(buffer.data()), AUDIO_S16SYS, static_cast<Uint32>(bytes),
                       SDL_MIX_MAXVOLUME);
  }
}

// Moves through the recording in steps of pitch and mixes the two nearest pairs. At pitch 1.5 the
// new pair 1 lies at place 1.5, half of old pair 1 and half of old pair 2. At pitch 1 nothing is
// copied: the result points at the recording's own samples and keeps the whole recording alive.
std::shared_ptr<const Samples> AtPitch(const std::shared_ptr<Recording>& recording, float pitch) {
  const Samples& from = recording->samples;
  if (pitch == 1 || from.size() < 4) return {recording, &from};
  const std::size_t last = from.size() / 2 - 1;
  // A second of 48,000 pairs has 47,999 as its last, which makes 23,999 pairs at pitch 2.
  auto to = std::make_shared<Samples>(static_cast<std::size_t>(static_cast<double>(last) / pitch) * 2);
  for (std::size_t i = 0; i < to->size() / 2; ++i) {
    const double place = static_cast<double>(i) * pitch;
    // Stays below last, so that the pair after it can always be read.
    const std::size_t before = std::min(static_cast<std::size_t>(place), last - 1);
    const double share = place - static_cast<double>(before);
    for (std::size_t side = 0; side < 2; ++side)
      (*to)[i * 2 + side] =
          static_cast<std::int16_t>(from[before * 2 + side] * (1 - share) + from[before * 2 + 2 + side] * share);
  }
  return to;
}

// Without a slash rfind gives npos, and npos + 1 wraps round to 0: the whole path is the name.
std::string NameIn(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// The first ending that is found wins: with both pop.ogg and pop.wav there, "pop" is the ogg.
std::optional<std::string> ReadSound(const std::string& path) {
  for (const char* ending : {".ogg", ".opus", ".wav", ".mp3", ".flac"})
    if (auto file = ReadContent(path + ending)) return file;
  return std::nullopt;
}

}  // namespace

bool OpenSoundDevice() {
  if (!g_loudspeakers) g_loudspeakers = Loudspeakers::Open();
  if (!g_loudspeakers) LogWarning(std::string("No sound device, all plays unheard: ") + SDL_GetError());
  return HasSoundDevice();
}
void CloseSoundDevice() { g_loudspeakers.reset(); }
bool HasSoundDevice() { return g_loudspeakers != nullptr; }

SoundStream::SoundStream(Fill fill) : fill(std::move(fill)) {
  std::lock_guard lock(g_streamLock);
  g_streams.push_back(this);
}
SoundStream::~SoundStream() {
  // Waits for a mix that is under way, so the fill is not running any more when it is destroyed.
  std::lock_guard lock(g_streamLock);
  std::erase(g_streams, this);
}

// ---- clips

Clip::Clip(std::string name, std::string file) : name_(std::move(name)), seconds_(kMissingSeconds) {
  if (file.empty()) return;
  const auto bytes = InMemory(std::move(file));
  const auto reader = SoundReader::Open(bytes);
  if (!reader) {
    LogError("The sound \"" + name_ + "\" is in no format that can be played");
    return;
  }
  seconds_ = std::max(reader->Seconds(), kShortest);
  recording_ = std::make_shared<Recording>();
  recording_->file = bytes;
  recording_->isLong = seconds_ > kLong;
  // Without a device nothing is decoded. If one is opened later, Hear asks for the recording when
  // a voice first needs it.
  if (g_loudspeakers && !recording_->isLong) g_loudspeakers->Decode(recording_, false);
}

ClipPtr FindClip(const std::string& path) {
  static Kept<std::string, const Clip> clips;
  return clips.Get(path, [&]() -> ClipPtr {
    auto file = ReadSound(path);
    return file ? std::make_shared<const Clip>(NameIn(path), std::move(*file)) : nullptr;
  });
}

ClipPtr LoadClip(const std::string& path) {
  if (ClipPtr found = FindClip(path)) return found;
  LogError("There is no sound \"" + path + "\"");
  return std::make_shared<const Clip>(NameIn(path), "");
}

// ---- voices

struct Voice {
  ClipPtr clip;
  SoundKind kind;
  PlaySettings how;
  int id = -1;
  const SoundSource* source = nullptr;  // its settings count on top of the voice's own
  bool once = false;                    // played by a source beside its clip
  float pitch = 1;

  double at = 0;  // seconds into the clip
  bool paused = false, ended = false;
  double fadeSeconds = 0, fadeLeft = 0;  // fading out when the first is not 0
  // Index into plays_; SIZE_MAX stands for a play that was not recorded.
  std::size_t record = SIZE_MAX;

  Output output;
  bool begun = false;  // on the device, in this round of the clip
  float heardPan = 0;

  // Read anew each time, so a change of the source's loop also counts for the clip it is playing
  // now.
  bool Loops() const { return how.loop || (source && !once && source->loop); }
  std::optional<SoundPlace> Place() const { return source ? source->place : how.place; }
};

Sounds::Sounds() = default;
Sounds::~Sounds() {
  for (const auto& voice : voices_) Stop(*voice);
  g_streamsPaused = false;
}

int Sounds::Play(ClipPtr clip, SoundKind kind, PlaySettings how) {
  // The id is used up even without a clip. The caller can pass it on like any other, and it finds
  // nothing.
  const int id = nextId_++;
  if (!clip) {
    LogWarning("A sound without a clip was played");
    return id;
  }
  auto voice = std::make_shared<Voice>();
  voice->clip = std::move(clip);
  voice->kind = kind;
  voice->how = how;
  voice->id = id;
  Begin(std::move(voice));
  return id;
}

void Sounds::Begin(std::shared_ptr<Voice> voice) {
  if (!g_loudspeakers) {
    voice->record = plays_.size();
    plays_.push_back({voice->id, voice->clip->Name(), voice->kind, time_});
  }
  voices_.push_back(std::move(voice));  // heard from the next step on, with all settings that follow in this frame
}

void Sounds::Stop(int id, double fadeSeconds) {
  Voice* voice = Find(id);
  if (!voice) return;
  if (fadeSeconds <= 0) return Stop(*voice);
  if (voice->fadeSeconds > 0 && voice->fadeLeft <= fadeSeconds) return;  // goes already, and sooner
  voice->fadeSeconds = voice->fadeLeft = fadeSeconds;
}

void Sounds::Stop(Voice& voice) {
  if (voice.ended) return;
  voice.ended = true;
  // The source may be destroyed right after this. The voice itself stays in voices_ until a Step
  // removes it, so callers can stop voices while they go through the list.
  voice.source = nullptr;
  if (voice.record < plays_.size()) plays_[voice.record].stopped = true;
  if (g_loudspeakers && g_loudspeakers->Plays(voice.output)) {
    // A fade makes no progress on a paused channel, which would then stay taken.
    if (Mix_Paused(voice.output.channel)) Mix_HaltChannel(voice.output.channel);
    else Mix_FadeOutChannel(voice.output.channel, kSoftEndMilliseconds);
  }
}

// Voices of a source have the id -1 and are never found here; the source holds them itself.
Voice* Sounds::Find(int id) const {
  for (const auto& voice : voices_)
    if (voice->id == id && id >= 0 && !voice->ended) return voice.get();
  return nullptr;
}

bool Sounds::IsPlaying(int id) const { return Find(id) != nullptr; }

void Sounds::SetVolume(int id, float volume) {
  if (Voice* voice = Find(id)) voice->how.volume = volume;
}
void Sounds::SetPlace(int id, Vec2 place) {
  Voice* voice = Find(id);
  if (voice && voice->how.place) voice->how.place->at = place;
}
void Sounds::SetVolume(SoundKind kind, float volume) {
  volumes_[static_cast<std::size_t>(kind)] = std::clamp(volume, 0.0f, 1.0f);
}

void Sounds::PauseAll() {
  paused_ = g_streamsPaused = true;
  for (const auto& voice : voices_) Hear(*voice);
}
void Sounds::ResumeAll() {
  paused_ = g_streamsPaused = false;
  for (const auto& voice : voices_) Hear(*voice);
}

void Sounds::EndScene() {
  for (const auto& voice : voices_)
    if (voice->id >= 0 && !voice->how.survivesScene) Stop(*voice);
}

void Sounds::Step(double seconds) {
  if (paused_) return;
  // Heard before the clock moves on, so that a ready clip shorter than one step still reaches the
  // device before Advance ends it.
  for (const auto& voice : voices_) Hear(*voice);
  time_ += seconds;
  for (const auto& voice : voices_) Advance(*voice, seconds);
  std::erase_if(voices_, [](const auto& voice) { return voice->ended; });
}

void Sounds::Advance(Voice& voice, double seconds) {
  if (voice.ended || voice.paused) return;
  if (voice.fadeSeconds > 0 && (voice.fadeLeft -= seconds) <= 0) return Stop(voice);
  voice.at += seconds * voice.pitch;
  const double length = voice.clip->Seconds();
  // Sixty steps of 1/60 may add up to a hair less than 1; without the tolerance a clip of one
  // second could last a step longer.
  if (voice.at < length - 1e-6) return;
  if (voice.Loops()) {
    // At 1.25 in a clip of one second the voice goes on at 0.25. A channel that loops by itself
    // just plays on; for one started without loop, the cleared begun lets Hear start it again once
    // it is empty.
    voice.at = std::fmod(voice.at, length);
    voice.begun = false;
    return;
  }
  voice.ended = true;  // what the device still has of it may sound out, unless it would begin again
  // This is also what ends a melody, as its channel repeats the silence for ever.
  if (g_loudspeakers && voice.output.loops && g_loudspeakers->Plays(voice.output))
    Mix_FadeOutChannel(voice.output.channel, kSoftEndMilliseconds);
}

float Sounds::Loudness(const Voice& voice) const {
  float loud = voice.how.volume * Volume(voice.kind);
  if (voice.source) loud *= voice.source->muted ? 0 : voice.source->volume;
  if (voice.fadeSeconds > 0) loud *= static_cast<float>(voice.fadeLeft / voice.fadeSeconds);
  if (const auto place = voice.Place()) {
    // With the distances 10 and 40, a sound 20 away has 10 / 20 = 0.5 of its loudness, and from 40
    // on it stays at 0.25. The lower limit for near keeps the division from 0 / 0.
    const float distance = std::min(Distance(place->at, listener_), place->farDistance);
    const float near = std::max(place->nearDistance, 0.01f);
    loud *= near / std::max(near, distance);
  }
  return std::clamp(loud, 0.0f, 1.0f);
}

void Sounds::Hear(Voice& voice) {
  const std::shared_ptr<Recording>& recording = voice.clip->recording_;
  if (!g_loudspeakers || voice.ended || !recording) return;
  const bool still = paused_ || voice.paused;
  const int volume = static_cast<int>(std::lround(Loudness(voice) * MIX_MAX_VOLUME));
  bool plays = g_loudspeakers->Plays(voice.output);
  if (!plays && !voice.begun && !still) {
    if (recording->isLong && voice.pitch == 1)
      voice.output = g_loudspeakers->StartMelody(recording->file, voice.Loops(), volume);
    else if (recording->ready)
      voice.output = g_loudspeakers->Start(AtPitch(recording, voice.pitch), voice.Loops(), volume);
    else return g_loudspeakers->Decode(recording, true);  // a few milliseconds late, the first time
    // Set even when no channel was free: the voice then stays unheard for this round while its
    // clock runs on. It also keeps a sound from starting twice when the device is through with it
    // before the clock is.
    voice.begun = true;
    // Panning is an effect too and went with the channel's last sound, so a new one starts in the
    // middle.
    voice.heardPan = 0;
    plays = voice.output.channel >= 0;
  }
  if (!plays) return;
  const int channel = voice.output.channel;
  if (still != (Mix_Paused(channel) != 0)) still ? Mix_Pause(channel) : Mix_Resume(channel);
  if (Mix_Volume(channel, -1) != volume) Mix_Volume(channel, volume);
  constexpr float kAllToOneSide = 15;  // the edge of a wide screen is 10 away: both ears still hear it there
  const auto place = voice.Place();
  // At 7.5 to the right pan is 0.5: the left side gets 127 of 255 and the right one stays at 255.
  // The limit of 0.8 leaves about a fifth for the far ear.
  const float pan = place ? std::clamp((place->at.x - listener_.x) / kAllToOneSide, -0.8f, 0.8f) : 0;
  if (std::fabs(pan - voice.heardPan) < 0.01f) return;
  voice.heardPan = pan;
  const auto side = [](float share) { return static_cast<Uint8>(255 * std::min(share, 1.0f)); };
  Mix_SetPanning(channel, side(1 - pan), side(1 + pan));
}

// ---- sources

std::shared_ptr<Voice> SoundSource::Begin(const ClipPtr& what, float ownVolume) {
  auto voice = std::make_shared<Voice>();
  voice->clip = what;
  voice->kind = kind_;
  voice->how.volume = ownVolume;
  voice->source = this;
  // AtPitch divides by the pitch and Advance multiplies by it; at 0 the clip would never end.
  voice->pitch = std::clamp(pitch, 0.1f, 10.0f);
  sounds_.Begin(voice);
  return voice;
}

void SoundSource::Play() {
  if (voice_) sounds_.Stop(*voice_);
  voice_ = clip ? Begin(clip, 1) : nullptr;
}

void SoundSource::PlayOnce(ClipPtr other, float ownVolume) {
  if (!other) return;
  // Ended voices are let go here, so a source that plays many short sounds doesn't collect them.
  std::erase_if(once_, [](const auto& voice) { return voice->ended; });
  once_.push_back(Begin(other, ownVolume));
  once_.back()->once = true;
}

void SoundSource::Stop() {
  if (voice_ && !voice_->ended) sounds_.Stop(*voice_);
  for (const auto& voice : once_)
    if (!voice->ended) sounds_.Stop(*voice);  // an ended one may have outlived its Sounds
  once_.clear();
  voice_ = nullptr;
}

void SoundSource::Pause() {
  // Only a mark: Advance stops counting, and Hear pauses the channel in the next Step.
  if (voice_) voice_->paused = true;
  for (const auto& voice : once_) voice->paused = true;
}
void SoundSource::Resume() {
  if (voice_) voice_->paused = false;
  for (const auto& voice : once_) voice->paused = false;
}

bool SoundSource::IsPlaying() const {
  const auto plays = [](const auto& voice) { return voice && !voice->ended && !voice->paused; };
  return plays(voice_) || std::any_of(once_.begin(), once_.end(), plays);
}

double SoundSource::Seconds() const { return voice_ && !voice_->ended ? voice_->at : 0; }

}  // namespace engine
