/*
 * Puts a ParticleEmitter into a scene: the settings come from JSON, each update steps the emitter,
 * and Draw() and Bounds() read the particles that it holds at that moment.
 */
#include "engine/particle_sprite.h"

#include "engine/draw.h"
#include "engine/world.h"

namespace engine {

static const Registered<ParticleSprite> kParticleSprite("ParticleSprite");

void FieldOf<ParticleSettings>::Read(ParticleSettings& v, const Json& j, const ReadPlace& place) {
  if (!j.IsText()) {
    FieldList list;
    v.Fields(list);
    return ReadFields(list, j, place);
  }
  // A text replaces all settings by those of the preset; an unknown name throws and leaves v as it
  // was.
  const auto preset = ParticlePreset(j.Text());
  if (!preset) throw JsonError("there are no particles \"" + j.Text() + "\"");
  v = *preset;
}

void ParticleSprite::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("particles", emitter.settings)("playsAtOnce", playsAtOnce);
}

void ParticleSprite::OnCreated() {
  if (playsAtOnce) emitter.Play();
}

void ParticleSprite::OnUpdate() { emitter.Step(FrameSeconds(), Object().ToWorld(), World::Now().Random()); }

void ParticleSprite::Draw(Painter& painter) {
  // The settings may name another picture at any time, so the name is compared at each drawing.
  if (!picture_ || picture_->Name() != emitter.settings.picture) picture_ = LoadPicture(emitter.settings.picture);
  const Blend blend = emitter.settings.additive ? Blend::Add : Blend::Normal;
  for (const Particle& one : emitter.Particles()) {
    // A size of 0.5 with a picture 200 high gives 0.5 * 100 / 200 = 0.25.
    const float scale = one.size * 100 / picture_->Size().y;
    painter.Draw(*picture_, Affine::Place(one.place, one.degrees, {scale, scale}) * kUnitsToWorld,
                 {.tint = one.colour, .blend = blend});
  }
}

Box ParticleSprite::Bounds() const {
  const Vec2 at = Object().Position().XY();
  Box box{at, at};
  for (const Particle& one : emitter.Particles()) {
    // A square's diagonal is about 1.42 times its side, so 1.5 covers each angle.
    const Box around = Box::Around(one.place, Vec2{one.size, one.size} * 1.5f);  // however it is turned
    box.Include(around.min);
    box.Include(around.max);
  }
  return box;
}

}  // namespace engine
