// Clips and what plays them.
//
// Everything here follows the game's clock: whether a sound still plays is worked out from its clip's length, never
// asked of the device. So a game plays the same with loudspeakers, without any, and a thousand times faster in a test.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/math.h"

namespace engine {

struct Recording;  // the file and its decoded samples

// One recording, loaded once and shared by all who play it.
class Clip {
 public:
  Clip(std::string name, std::string file);          // the bytes of an ogg, opus, wav, mp3 or flac file, from wherever
  const std::string& Name() const { return name_; }  // "intro" for "episodes/sea/game1/voices/intro"
  double Seconds() const { return seconds_; }

 private:
  friend class Sounds;
  std::string name_;
  double seconds_;
  std::shared_ptr<Recording> recording_;  // none: silence
};
using ClipPtr = std::shared_ptr<const Clip>;

// By its path in the content and without the ending: "sounds/pop". The same clip for everybody while anybody holds it.
ClipPtr FindClip(const std::string& path);  // none when there is no such file
ClipPtr LoadClip(const std::string& path);  // a missing one is an error in the log and a second of silence

// Music, sounds and the interface have a volume each for the whole app. What is a source's own follows none of them.
enum class SoundKind { Music, Sound, Interface, Own };

// Where a sound comes from. It is heard in full up to the near distance and half as loud at twice that, down to the far
// one, from where on it stays as it is. Distances are flat: the depth of the listener does not count.
struct SoundPlace {
  Vec2 at;
  float nearDistance = 10, farDistance = 40;  // on the screen everything is heard in full, to the left or to the right
};

struct PlaySettings {
  float volume = 1;
  bool loop = false;
  bool survivesScene = false;                      // plays on when the scene changes
  std::optional<SoundPlace> place = std::nullopt;  // none: the same from everywhere
};

// For tests: one for each start of a sound. Kept only while there is no sound device.
struct PlayRecord {
  int id;  // -1 for a source
  std::string clip;
  SoundKind kind;
  double time;           // when it began, in seconds since the first step
  bool stopped = false;  // by somebody, before its end
};

struct Voice;  // one clip while it plays

// Plays clips by id. The ids count up from 0 and are never used again; one that has ended or never was does nothing.
class Sounds {
 public:
  Sounds();
  ~Sounds();  // silence
  Sounds(const Sounds&) = delete;

  int Play(ClipPtr clip, SoundKind kind = SoundKind::Sound, PlaySettings how = {});
  void Stop(int id, double fadeSeconds = 0);
  bool IsPlaying(int id) const;  // also while it fades out
  void SetVolume(int id, float volume);
  void SetPlace(int id, Vec2 place);  // of one that was started with a place

  void SetVolume(SoundKind kind, float volume);  // of all that play and will play; 0 to 1
  float Volume(SoundKind kind) const { return volumes_[static_cast<int>(kind)]; }
  void SetListener(Vec2 place) { listener_ = place; }

  void PauseAll();  // the app went out of sight: time stands still for every sound until ResumeAll
  void ResumeAll();
  void EndScene();  // stops all that was not told to survive; sources end with their owner instead

  void Step(double seconds);

  const std::vector<PlayRecord>& Plays() const { return plays_; }

 private:
  friend class SoundSource;
  Voice* Find(int id) const;
  void Begin(std::shared_ptr<Voice> voice);
  void Stop(Voice& voice);
  void Advance(Voice& voice, double seconds);
  void Hear(Voice& voice);  // makes the device do what the voice says
  float Loudness(const Voice& voice) const;

  std::vector<std::shared_ptr<Voice>> voices_;
  std::vector<PlayRecord> plays_;
  std::array<float, 4> volumes_{1, 1, 1, 1};
  Vec2 listener_;
  bool paused_ = false;
  int nextId_ = 0;
  double time_ = 0;
};

// Sound that belongs to one object: it plays one clip at a time, and beside it short ones once. All goes silent with
// the source. It must not outlive its Sounds. Changes are heard at once.
class SoundSource {
 public:
  explicit SoundSource(Sounds& sounds, SoundKind kind = SoundKind::Own) : sounds_(sounds), kind_(kind) {}
  ~SoundSource() { Stop(); }
  SoundSource(const SoundSource&) = delete;

  ClipPtr clip;                      // for the next Play
  bool loop = false, muted = false;  // a muted one plays on unheard
  float volume = 1;
  float pitch = 1;  // 2 is an octave higher and twice as fast; for the next Play
  std::optional<SoundPlace> place;

  void Play();                                     // from the start, also when it plays already
  void PlayOnce(ClipPtr other, float volume = 1);  // beside everything else
  void Stop();                                     // those played once too
  void Pause();
  void Resume();           // at the same place; does nothing unless paused
  bool IsPlaying() const;  // the clip, or one played once; not while paused
  double Seconds() const;  // how far the clip has played, 0 when it does not

 private:
  friend class Sounds;
  std::shared_ptr<Voice> Begin(const ClipPtr& what, float ownVolume);

  Sounds& sounds_;
  SoundKind kind_;
  std::shared_ptr<Voice> voice_;
  std::vector<std::shared_ptr<Voice>> once_;
};

// The loudspeakers, for the whole program. Without them all sounds play unheard, which is what tests want.
bool OpenSoundDevice();
void CloseSoundDevice();
bool HasSoundDevice();

// Sound that is made while it plays, such as a film's. `fill` runs on the sound thread and writes stereo samples,
// 48,000 pairs a second, into a silent buffer. Once the stream is destroyed it is never called again.
class SoundStream {
 public:
  using Fill = std::function<void(std::int16_t* samples, int pairs)>;
  explicit SoundStream(Fill fill);
  ~SoundStream();
  SoundStream(const SoundStream&) = delete;

  const Fill fill;
};

}  // namespace engine
