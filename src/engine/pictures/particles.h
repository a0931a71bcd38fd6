// Many small pictures that fly: stars behind a wand, confetti at the end, snow over a meadow.
//
//   ParticleEmitter stars(ParticlePreset("stars"));
//   stars.Play();
//   stars.Step(FrameSeconds(), wand.ToWorld(), World::Now().Random());   // each frame
//   for (const Particle& star : stars.Particles()) ...                   // draw it
//
// What has been born stays in the world where it is, however its emitter moves on.
#pragma once

#include <optional>
#include <random>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/fields.h"

namespace engine {

enum class EmitShape { Point, Circle, Box, Line };
template <>
struct EnumNames<EmitShape> {
  static constexpr const char* kNames[] = {"Point", "Circle", "Box", "Line"};
};

using FromTo = Vec2;  // each particle gets a number between x and y

struct ParticleSettings {
  void Fields(FieldList& f);

  std::string picture = "pictures/shapes/circle";
  bool additive = false;  // brightens what is behind it

  float rate = 10;    // born in a second
  int burst = 0;      // born at once, at each Play()
  float seconds = 0;  // how long it emits; 0: until Stop(), or for the burst only when there is no rate
  int most = 400;     // alive at the same time

  EmitShape shape = EmitShape::Point;
  Vec2 shapeSize{1, 1};  // of a line and a circle only x, its length and width
  Vec2 shapePlace;       // from the emitter

  FromTo life{1, 1};                    // seconds
  FromTo speed{1, 1};                   // units a second
  FromTo direction{0, 360};             // degrees, counter-clockwise from the right, as the emitter is turned
  Vec2 gravity;                         // units a second, each second; of the world
  float drag = 0;                       // the part of its speed that it loses in a second, roughly
  float sway = 0;                       // units a second to either side, as flakes and bubbles do
  FromTo size{0.2f, 0.2f};              // height in units
  std::vector<float> growth{1};         // times its size, evenly over its life
  FromTo angle{0, 0};                   // degrees at birth
  FromTo turn{0, 0};                    // degrees a second
  std::vector<Colour> colours{kWhite};  // each particle gets one...
  std::vector<Colour> fading{kWhite, kWhite, kWhite.WithAlpha(0)};  // ...times these, evenly over its life
};

// "stars", "confetti", "sparkles", "smoke", "dust", "bubbles", "snow", "rain"; none for other names.
std::optional<ParticleSettings> ParticlePreset(const std::string& name);

struct Particle {
  Vec2 place;
  float size, degrees;
  Colour colour;
};

class ParticleEmitter {
 public:
  explicit ParticleEmitter(ParticleSettings settings = {}) : settings(std::move(settings)) {}
  ParticleSettings settings;  // may change at any time

  void Play();   // while it is emitting already: nothing
  void Stop();   // no new ones; those in the air live on
  void Clear();  // takes away those in the air
  bool IsEmitting() const { return emitting_; }
  bool IsPlaying() const { return emitting_ || !flying_.empty(); }

  void Step(float seconds, const Affine& toWorld, std::mt19937_64& random);
  std::vector<Particle> Particles() const;  // the oldest first

 private:
  struct Flying {
    Vec2 place, velocity;
    float age, life, size, degrees, turn, swayTime;
    Colour colour;
  };
  void Move(Flying& particle, float seconds) const;
  void Emit(int count, float seconds, const Affine& toWorld, std::mt19937_64& random);
  Flying Born(const Affine& toWorld, float side, std::mt19937_64& random) const;  // side: 0 to 1 of `direction`

  std::vector<Flying> flying_;
  bool emitting_ = false, isNew_ = false;
  float emittedSeconds_ = 0, owed_ = 0;  // owed: the part of a particle that the rate has not yet made whole
  Vec2 before_;                          // where the emitter was at the last step
};

}  // namespace engine
