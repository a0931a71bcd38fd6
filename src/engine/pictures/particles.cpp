/*
 * Gives birth to particles at a moving emitter, flies them through the world and works out how
 * each looks at its present age. Play() only arms the emitter; Step() does the work, first ageing
 * and removing those already in the air, then adding new ones through Emit(), Born() and Move().
 * The settings are read anew at each step, so a change to gravity or drag also reaches particles
 * in flight, while size, colour and life are fixed at birth. Particles() changes nothing and can
 * be called as often as needed between steps.
 */
#include "engine/pictures/particles.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float kSwaysPerSecond = 0.4f;

float Pick(FromTo span, std::mt19937_64& random) {
  // The upper 24 bits fit a float exactly, so the share handed to Lerp can be 0 but never 1.
  return Lerp(span.x, span.y, static_cast<float>(random() >> 40) / static_cast<float>(1 << 24));
}

// Spreads the values evenly over a life and blends the two neighbours. With {0.2, 1, 0.9, 0.5} and
// part 0.5, `at` is 1.5, so the answer lies halfway between 1 and 0.9: 0.95.
template <class T>
T OverLife(const std::vector<T>& values, float part, T otherwise) {
  if (values.empty()) return otherwise;
  // The clamp matters: a particle can be older than its life when it is shown, as Emit() moves
  // newborns after Step() has removed the dead.
  const float at = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(values.size() - 1);
  const auto first = static_cast<std::size_t>(at);
  // At the end of life `first` is already the last index; the min keeps its neighbour inside the
  // list.
  return Lerp(values[first], values[std::min(first + 1, values.size() - 1)], at - static_cast<float>(first));
}

Colour Rgb(int hex) {
  return {static_cast<float>(hex >> 16) / 255, static_cast<float>(hex >> 8 & 255) / 255,
          static_cast<float>(hex & 255) / 255, 1};
}

}  // namespace

// Each branch sets only what differs from the defaults in ParticleSettings. Those that leave
// `fading` alone stay opaque for half their life and then fade out.
std::optional<ParticleSettings> ParticlePreset(const std::string& name) {
  const Colour sun = Rgb(0xffc93c), coral = Rgb(0xf2545b), blue = Rgb(0x3d7dca), green = Rgb(0x7cc36a);
  const Colour clear = kWhite.WithAlpha(0);
  ParticleSettings s;
  if (name == "stars") {  // a trail behind a wand
    s.picture = "pictures/particles/star";
    s.rate = 28;
    s.shape = EmitShape::Circle;
    s.shapeSize = {0.5f, 0.5f};
    s.life = {0.6f, 1.1f};
    s.speed = {0.4f, 1.6f};
    s.gravity = {0, -1.5f};
    s.size = {0.18f, 0.42f};
    s.growth = {0.2f, 1, 0.9f, 0.5f};
    s.angle = {0, 72};
    s.turn = {-120, 120};
    s.colours = {sun, Rgb(0xffe08a), Rgb(0xfff8ea)};
  } else if (name == "confetti") {
    s.picture = "pictures/particles/strip";
    // The default rate is 10, so it must be put to 0 here: with no rate and no `seconds`, emitting
    // ends in the same step as the burst.
    s.rate = 0;
    s.burst = 70;
    s.life = {2, 3.2f};
    s.speed = {5, 11};
    s.direction = {50, 130};
    s.gravity = {0, -7};
    s.drag = 1.4f;
    s.sway = 0.8f;
    s.size = {0.2f, 0.34f};
    s.angle = {0, 360};
    s.turn = {-260, 260};
    s.colours = {sun, coral, blue, green, Rgb(0xb78be0)};
    // Four values make three equal stretches: opaque for two thirds of the life, then fading out.
    s.fading = {kWhite, kWhite, kWhite, clear};
  } else if (name == "sparkles") {  // something went well
    s.picture = "pictures/shapes/sparkle";
    s.rate = 0;
    s.burst = 16;
    s.life = {0.6f, 1};
    s.speed = {1.2f, 3.6f};
    s.drag = 2.5f;
    s.size = {0.25f, 0.55f};
    s.growth = {0.2f, 1, 0.2f};
    s.colours = {sun, Rgb(0xfff8ea)};
  } else if (name == "smoke") {
    s.picture = "pictures/particles/puff";
    s.rate = 7;
    s.life = {1.4f, 2.2f};
    s.speed = {0.6f, 1.1f};
    s.direction = {75, 105};
    s.sway = 0.25f;
    s.size = {0.5f, 0.8f};
    s.growth = {0.4f, 1, 1.5f};
    s.turn = {-20, 20};
    s.colours = {Rgb(0xdfe3e8), Rgb(0xcdd3da)};
    s.fading = {clear, kWhite.WithAlpha(0.85f), kWhite.WithAlpha(0.5f), clear};
  } else if (name == "dust") {  // under feet, wheels and brooms
    s.picture = "pictures/shapes/circle";
    s.rate = 16;
    s.shape = EmitShape::Line;
    s.shapeSize = {0.6f, 0};
    s.life = {0.4f, 0.8f};
    s.speed = {0.3f, 1};
    s.direction = {20, 160};
    s.drag = 1;
    s.size = {0.12f, 0.3f};
    s.growth = {0.5f, 1, 1.3f};
    s.colours = {Rgb(0xe6d3b0), Rgb(0xd8c19a)};
    s.fading = {kWhite.WithAlpha(0.8f), kWhite.WithAlpha(0.6f), clear};
  } else if (name == "bubbles") {
    s.picture = "pictures/particles/bubble";
    s.rate = 6;
    s.shape = EmitShape::Circle;
    s.shapeSize = {1, 1};
    s.life = {1.6f, 2.8f};
    s.speed = {0.5f, 1.2f};
    s.direction = {70, 110};
    s.sway = 0.35f;
    s.size = {0.2f, 0.55f};
    s.growth = {0.3f, 1, 1, 1.1f};
    s.colours = {kWhite, Rgb(0xd6f0ff)};
    s.fading = {kWhite, kWhite, kWhite, clear};
  } else if (name == "snow") {  // place it above the screen
    s.picture = "pictures/particles/flake";
    s.rate = 14;
    s.shape = EmitShape::Line;
    s.shapeSize = {24, 0};
    s.life = {9, 12};
    s.speed = {0.9f, 1.6f};
    s.direction = {265, 275};
    s.sway = 0.4f;
    s.size = {0.16f, 0.36f};
    s.angle = {0, 60};
    s.turn = {-30, 30};
    s.fading = {kWhite, kWhite, kWhite, kWhite, clear};
  } else if (name == "rain") {  // place it above the screen
    s.picture = "pictures/particles/drop";
    s.rate = 70;
    s.shape = EmitShape::Line;
    s.shapeSize = {24, 0};
    s.life = {1.1f, 1.3f};
    s.speed = {10, 12};
    s.direction = {270, 270};
    s.size = {0.4f, 0.7f};
    s.colours = {Rgb(0xe3f3fd).WithAlpha(0.75f)};
    // A single value holds for the whole life, so drops do not fade as they would by default.
    s.fading = {kWhite};
  } else {
    return std::nullopt;
  }
  return s;
}

void ParticleSettings::Fields(FieldList& f) {
  f("picture", picture)("additive", additive)("rate", rate)("burst", burst)("seconds", seconds)("most", most);
  f("shape", shape)("shapeSize", shapeSize)("shapePlace", shapePlace)("life", life)("speed", speed);
  f("direction", direction)("gravity", gravity)("drag", drag)("sway", sway)("size", size)("growth", growth);
  f("angle", angle)("turn", turn)("colours", colours)("fading", fading);
}

// The burst is born in the next Step(), not here. Particles from an earlier run stay in the air.
void ParticleEmitter::Play() {
  if (emitting_) return;
  emitting_ = isNew_ = true;
  emittedSeconds_ = owed_ = 0;
}

void ParticleEmitter::Stop() { emitting_ = false; }
void ParticleEmitter::Clear() { flying_.clear(); }

void ParticleEmitter::Step(float seconds, const Affine& toWorld, std::mt19937_64& random) {
  // Written this way round, it turns away NaN as well as negative times.
  if (!(seconds >= 0)) return;
  // The old ones move before new ones are born, because Emit() already moves each newborn by its
  // own part of this step.
  for (Flying& particle : flying_) Move(particle, seconds);
  std::erase_if(flying_, [](const Flying& particle) { return particle.age >= particle.life; });

  const Vec2 now{toWorld.tx, toWorld.ty};
  if (emitting_) {
    if (isNew_) {
      // Without this, the first particles would be strewn along the way from wherever the emitter
      // was last.
      before_ = now;
      Emit(settings.burst, 0, toWorld, random);
    }
    isNew_ = false;
    const float left = settings.seconds > 0 ? settings.seconds - emittedSeconds_ : seconds;
    // At a rate of 28 and 60 steps a second, each step adds about 0.47: nothing is born in the
    // first two, and in the third 1.4 gives one particle and leaves 0.4.
    owed_ += std::max(settings.rate, 0.0f) * std::min(seconds, left);
    // The limit also keeps the number small enough for an int; births beyond it are dropped, not
    // owed.
    const auto whole = static_cast<int>(std::min(owed_, static_cast<float>(std::max(settings.most, 0))));
    owed_ -= std::floor(owed_);
    Emit(whole, seconds, toWorld, random);
    emittedSeconds_ += seconds;
    const bool isOver = settings.seconds > 0 ? emittedSeconds_ >= settings.seconds : settings.rate <= 0;
    if (isOver) emitting_ = false;
  }
  before_ = now;
}

// Those of one step are born one after another along the way of the emitter: a quick finger draws an even trail.
void ParticleEmitter::Emit(int count, float seconds, const Affine& toWorld, std::mt19937_64& random) {
  const Vec2 way = Vec2{toWorld.tx, toWorld.ty} - before_;
  for (int i = 0; i < count && static_cast<int>(flying_.size()) < settings.most; ++i) {
    // With a count of 4 the parts are 0.25, 0.5, 0.75 and 1. The first is put back by three
    // quarters of the way and flies for three quarters of the step; the last is born where the
    // emitter is now.
    const float part = static_cast<float>(i + 1) / static_cast<float>(count);
    // A burst goes to all sides, not by chance to one.
    const float any = Pick({0, 1}, random);
    // Each particle of a burst gets its own slice of the directions: with 16 over 360 degrees, a
    // slice is 22.5 degrees wide, and chance decides only the place within it.
    const float side = seconds > 0 ? any : (static_cast<float>(i) + any) / static_cast<float>(count);
    Flying particle = Born(toWorld, side, random);
    particle.place += way * (part - 1);
    Move(particle, seconds * (1 - part));
    flying_.push_back(particle);
  }
}

ParticleEmitter::Flying ParticleEmitter::Born(const Affine& toWorld, float side, std::mt19937_64& random) const {
  const ParticleSettings& s = settings;
  Vec2 place = s.shapePlace;
  const Vec2 half = s.shapeSize / 2;
  if (s.shape == EmitShape::Circle) {
    // The root spreads them evenly over the area; without it they would crowd at the centre.
    const float turn = Pick({0, 2 * kPi}, random), distance = half.x * std::sqrt(Pick({0, 1}, random));
    place += Vec2{std::cos(turn), std::sin(turn)} * distance;
  } else if (s.shape != EmitShape::Point) {
    place.x += Pick({-half.x, half.x}, random);
    if (s.shape == EmitShape::Box) place.y += Pick({-half.y, half.y}, random);
  }
  const float direction = Lerp(s.direction.x, s.direction.y, side) * kDegreesToRadians, speed = Pick(s.speed, random);
  // The root of the determinant is one scale for both axes, and fabs keeps it usable when the
  // emitter is mirrored.
  const float scale = std::sqrt(std::fabs(toWorld.a * toWorld.d - toWorld.b * toWorld.c));
  Flying particle;
  particle.place = toWorld.Apply(place);
  particle.velocity = toWorld.ApplyToDirection(Vec2{std::cos(direction), std::sin(direction)} * speed);
  particle.age = 0;
  particle.life = Pick(s.life, random);
  particle.size = Pick(s.size, random) * scale;
  particle.degrees = Pick(s.angle, random);
  particle.turn = Pick(s.turn, random);
  // A random start within one full sway of 2.5 seconds, so that neighbours do not swing in step.
  particle.swayTime = Pick({0, 1 / kSwaysPerSecond}, random);
  particle.colour = s.colours.empty() ? kWhite : s.colours[random() % s.colours.size()];
  return particle;
}

void ParticleEmitter::Move(Flying& particle, float seconds) const {
  particle.age += seconds;
  // Dividing slows a particle without ever turning it round, however long the step. With a drag of
  // 1.4 and a gravity of -7, the fall settles at 5 units a second.
  particle.velocity = (particle.velocity + settings.gravity * seconds) / (1 + settings.drag * seconds);
  const float sway = settings.sway * std::sin(2 * kPi * kSwaysPerSecond * (particle.age + particle.swayTime));
  // Sway moves the place but stays out of the velocity, so it does not build up from step to step.
  particle.place += (particle.velocity + Vec2{sway, 0}) * seconds;
  particle.degrees += particle.turn * seconds;
}

std::vector<Particle> ParticleEmitter::Particles() const {
  std::vector<Particle> shown;
  shown.reserve(flying_.size());
  for (const Flying& p : flying_) {
    // A life of 0 counts as finished, which avoids dividing by zero.
    const float part = p.life > 0 ? p.age / p.life : 1;
    const Colour fade = OverLife(settings.fading, part, kWhite), c = p.colour;
    shown.push_back({p.place,
                     p.size * OverLife(settings.growth, part, 1.0f),
                     p.degrees,
                     {c.r * fade.r, c.g * fade.g, c.b * fade.b, c.a * fade.a}});
  }
  return shown;
}

}  // namespace engine
