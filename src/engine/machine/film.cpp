#include "engine/machine/film.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include "engine/base/kept.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/sound.h"

namespace engine {
namespace {

constexpr std::size_t kPicturesAhead = 4;
constexpr std::size_t kSoundAhead = kSoundRate / 2 * 2;  // half a second of stereo samples
constexpr double kFarAhead = 2;                          // seconds from where on a seek is quicker than decoding on

}  // namespace

FilmClip::FilmClip(std::string name, BytesRef file) : name_(std::move(name)), file_(std::move(file)) {
  if (const auto reader = PictureReader::Open(file_)) film_ = reader->Measure();
  if (film_.frames == 0) LogError("The film \"" + name_ + "\" has no pictures that can be read");
  else if (film_.cutOff)
    LogError("The film \"" + name_ + "\" breaks off after " + std::to_string(film_.frames) + " pictures");
}

FilmClipPtr FindFilm(const std::string& path) {
  static Kept<std::string, const FilmClip> films;
  return films.Get(path, [&]() -> FilmClipPtr {
    for (const char* ending : {".mp4", ".webm", ".mkv"})
      if (const BytesRef file = OpenContent(path + ending))
        return std::make_shared<const FilmClip>(path.substr(path.rfind('/') + 1), file);
    return nullptr;
  });
}

// ---- the thread that decodes

// Pictures and sound are read by two readers, each with its own place in the file: so neither ever waits for the other,
// however the file mixes them.
class FilmPlayer::Reel {
 public:
  Reel(FilmClipPtr clip, std::string language, int frame)
      : clip_(std::move(clip)), language_(std::move(language)), hasSound_(HasSoundDevice()) {
    SeekTo(frame);
    thread_ = std::thread([this] { Decode(); });
    if (hasSound_)
      stream_ = std::make_unique<SoundStream>([this](std::int16_t* into, int pairs) { FillSound(into, pairs); });
  }

  ~Reel() {
    stream_ = nullptr;  // first, for the sound thread looks in here
    {
      std::lock_guard lock(lock_);
      ends_ = true;
    }
    changed_.notify_all();
    thread_.join();
  }

  void SeekTo(int frame) {
    std::lock_guard lock(lock_);
    SeekPictures(frame);
    soundSeek_ = soundAt_ = frame / clip_->FramesPerSecond();
    ++soundRound_;
    sound_.clear();
    soundEnds_ = !hasSound_;
  }

  // The picture of that frame, or the nearest one before it that is ready. `wait` waits for the right one. None: what
  // was taken last is still the one to show.
  std::shared_ptr<const FilmPicture> Take(int frame, bool wait) {
    std::unique_lock lock(lock_);
    if (taken_ == frame) return nullptr;
    if (frame > newest_ + kFarAhead * clip_->FramesPerSecond() && !picturesEnd_) SeekPictures(frame);
    std::shared_ptr<const FilmPicture> best;
    while (true) {
      while (!pictures_.empty() && pictures_.front()->frame <= frame) {
        best = std::move(pictures_.front());
        pictures_.pop_front();
        taken_ = best->frame;
      }
      changed_.notify_all();
      const bool right = taken_ == frame || !pictures_.empty() || picturesEnd_;
      if (right || !wait) break;
      changed_.wait(lock);
    }
    if (!best && !wait) best = std::exchange(passing_, nullptr);
    TellIfBroken();
    return best;
  }

  bool IsReady() {
    std::lock_guard lock(lock_);
    return !pictures_.empty() || picturesEnd_;
  }

  void Play(bool plays, float volume) {
    std::lock_guard lock(lock_);
    plays_ = plays;
    volume_ = volume;
  }

  // How far the sound has come, in seconds of the film; none when there is no sound to go by.
  std::optional<double> SoundSeconds() {
    std::lock_guard lock(lock_);
    if (soundEnds_ && sound_.empty()) return std::nullopt;
    return soundAt_;
  }

 private:
  void SeekPictures(int frame) {
    pictureSeek_ = frame;
    ++pictureRound_;
    newest_ = frame - 1;
    taken_ = -1;
    pictures_.clear();
    picturesEnd_ = false;
    changed_.notify_all();
  }

  void TellIfBroken() {
    if (!picturesEnd_ || newest_ >= clip_->Frames() - 1 || std::exchange(toldBroken_, true)) return;
    LogError("The film \"" + clip_->Name() + "\" is broken: no pictures after number " + std::to_string(newest_));
  }

  void Decode() {
    const auto pictures = PictureReader::Open(clip_->file_);
    const auto sound = hasSound_ ? SoundReader::Open(clip_->file_, language_) : nullptr;
    std::unique_lock lock(lock_);
    while (true) {
      const auto wantsSound = [&] { return !soundEnds_ && sound_.size() < kSoundAhead; };
      const auto wantsPicture = [&] { return !picturesEnd_ && pictures_.size() < kPicturesAhead; };
      changed_.wait(lock, [&] { return ends_ || wantsSound() || wantsPicture(); });
      if (ends_) return;
      if (wantsSound()) ReadSound(lock, sound.get());
      else ReadPicture(lock, pictures.get());
      changed_.notify_all();
    }
  }

  // The lock is open while they decode. Who seeks meanwhile starts a new round, and what the old one made is void.
  void ReadPicture(std::unique_lock<std::mutex>& lock, PictureReader* reader) {
    const int seek = std::exchange(pictureSeek_, -1), round = pictureRound_;
    lock.unlock();
    const auto picture = std::make_shared<FilmPicture>();
    picture->width = clip_->Width();
    picture->height = clip_->Height();
    if (reader && seek >= 0) reader->Seek(clip_->film_, seek, ends_);
    picture->frame = reader && !ends_ ? reader->Read(clip_->film_, picture->colours) : -1;
    lock.lock();
    if (round != pictureRound_) {
      // A finger on the slider seeks in every frame. It sees at least the places that it passes.
      if (picture->frame >= 0) passing_ = picture;
    } else if (picture->frame < 0) {
      picturesEnd_ = true;
    } else {
      newest_ = picture->frame;
      passing_ = nullptr;
      pictures_.push_back(picture);
    }
  }

  void ReadSound(std::unique_lock<std::mutex>& lock, SoundReader* reader) {
    const double seek = std::exchange(soundSeek_, -1);
    const int round = soundRound_;
    lock.unlock();
    std::vector<std::int16_t> samples;
    if (reader && seek >= 0) reader->Seek(seek);
    const bool more = reader && reader->Read(samples);
    lock.lock();
    if (round != soundRound_) return;
    sound_.insert(sound_.end(), samples.begin(), samples.end());
    soundEnds_ = !more;
  }

  void FillSound(std::int16_t* into, int pairs) {
    std::lock_guard lock(lock_);
    if (!plays_) return;
    const auto count = static_cast<std::ptrdiff_t>(std::min(sound_.size(), static_cast<std::size_t>(pairs) * 2));
    for (std::ptrdiff_t i = 0; i < count; ++i)
      into[i] = static_cast<std::int16_t>(static_cast<float>(sound_[static_cast<std::size_t>(i)]) * volume_);
    sound_.erase(sound_.begin(), sound_.begin() + count);
    soundAt_ += static_cast<double>(count / 2) / kSoundRate;
    changed_.notify_all();
  }

  const FilmClipPtr clip_;
  const std::string language_;
  const bool hasSound_;
  std::mutex lock_;  // for all below
  std::condition_variable changed_;
  std::atomic<bool> ends_{false};

  std::deque<std::shared_ptr<FilmPicture>> pictures_;
  std::shared_ptr<FilmPicture> passing_;
  int newest_ = -1, taken_ = -1;  // frames
  int pictureSeek_ = -1, pictureRound_ = 0;
  bool picturesEnd_ = false, toldBroken_ = false;

  std::deque<std::int16_t> sound_;
  double soundAt_ = 0, soundSeek_ = -1;
  int soundRound_ = 0;
  bool soundEnds_ = false, plays_ = false;
  float volume_ = 1;

  std::thread thread_;
  std::unique_ptr<SoundStream> stream_;
};

// ---- the player

FilmPlayer::FilmPlayer() = default;
FilmPlayer::~FilmPlayer() = default;

void FilmPlayer::SetClip(FilmClipPtr clip) {
  reel_ = nullptr;
  clip_ = std::move(clip);
  at_ = 0;
  preparing_ = ready_ = plays_ = ended_ = false;
}

void FilmPlayer::Prepare() {
  if (!clip_) return;
  preparing_ = true;
  if (HasSoundDevice()) Thread();
}

void FilmPlayer::Play() {
  if (!clip_) return;
  if (!ready_ && !preparing_) Prepare();
  if (ended_) SetFrame(0);
  plays_ = true;
  if (reel_) reel_->Play(ready_, volume_);
}

void FilmPlayer::Pause() {
  plays_ = false;
  if (reel_) reel_->Play(false, volume_);
}

int FilmPlayer::Frame() const {
  constexpr double kRounding = 1e-6;  // many small steps add up to a little less than they should
  return clip_ ? std::clamp(static_cast<int>(at_ + kRounding), 0, std::max(clip_->Frames() - 1, 0)) : 0;
}

void FilmPlayer::SetFrame(int frame) {
  if (!clip_) return;
  frame = std::clamp(frame, 0, std::max(clip_->Frames() - 1, 0));
  ended_ = false;
  at_ = frame;
  if (reel_) reel_->SeekTo(frame);
}

void FilmPlayer::SetVolume(float volume) {
  volume_ = std::clamp(volume, 0.0f, 1.0f);
  if (reel_) reel_->Play(plays_ && ready_, volume_);
}

void FilmPlayer::SetLanguage(const std::string& tag) { language_ = LanguageIso3(tag); }

void FilmPlayer::Step(double seconds) {
  if (!clip_) return;
  const auto tell = [](std::function<void()> listener) {  // a copy: the player may be gone before it returns
    if (listener) listener();
  };
  if (preparing_) {
    if (HasSoundDevice() && !Thread().IsReady()) return;
    preparing_ = false;
    ready_ = true;
    if (reel_) reel_->Play(plays_, volume_);
    return tell(onReady);
  }
  if (!plays_) return;
  MoveOn(seconds);
  if (Frame() < clip_->Frames() - 1 || at_ < clip_->Frames() - 1e-6) return;
  plays_ = false;
  ended_ = true;
  if (reel_) reel_->Play(false, volume_);
  tell(onEnd);
}

// By the clock, drawn softly towards the sound, which the device takes in lumps.
void FilmPlayer::MoveOn(double seconds) {
  const double rate = clip_->FramesPerSecond(), before = at_;
  at_ += seconds * rate;
  const auto heard = reel_ && HasSoundDevice() ? reel_->SoundSeconds() : std::nullopt;
  if (!heard) return;
  constexpr double kTooFar = 0.2, kPull = 0.1;
  const double ahead = *heard - at_ / rate;  // of the sound
  if (ahead > kTooFar) at_ = *heard * rate;
  else if (ahead < -kTooFar) at_ = before;  // the sound has stopped for a moment
  else at_ = std::max(before, at_ + ahead * kPull * rate);
}

std::shared_ptr<const FilmPicture> FilmPlayer::Picture() {
  if (!ready_ || clip_->Frames() == 0) return picture_;
  if (auto newer = Thread().Take(Frame(), !HasSoundDevice())) picture_ = std::move(newer);
  return picture_;
}

FilmPlayer::Reel& FilmPlayer::Thread() {
  if (!reel_) reel_ = std::make_unique<Reel>(clip_, language_, Frame());
  return *reel_;
}

}  // namespace engine
