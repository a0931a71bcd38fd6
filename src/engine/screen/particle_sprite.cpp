/*
 * Both components step an emitter each frame and share DrawParticles, but they keep their
 * particles in different spaces. ParticleSprite steps and draws them in the world. ParticleImage
 * keeps them in the canvas's space, 100 canvas units to one, and Sky brings them into the world
 * only for drawing, so they move along with the canvas.
 */
#include "engine/screen/particle_sprite.h"

#include "engine/pictures/draw.h"
#include "engine/scene/world.h"

namespace engine {

static const Registered<ParticleSprite> kParticleSprite("ParticleSprite");
static const Registered<ParticleImage> kParticleImage("ParticleImage");

void FieldOf<ParticleSettings>::Read(ParticleSettings& v, const Json& j, const ReadPlace& place) {
  const std::string name = j.IsText() ? j.Text() : j.TextOr("like", "");
  const auto preset = name.empty() ? ParticleSettings() : ParticlePreset(name);
  if (!preset) throw JsonError("there are no particles \"" + name + "\"");
  // The preset has to be in place before the fields are read, as these change only what is named:
  // smoke with a rate of 4 keeps all else of smoke.
  v = *preset;
  if (j.IsText()) return;
  Json::Object changes = j.Members();
  std::erase_if(changes, [](const auto& member) { return member.first == "like"; });
  FieldList list;
  v.Fields(list);
  ReadFields(list, Json(std::move(changes)), place);
}

void ParticleSprite::Fields(FieldList& f) {
  Drawn::Fields(f);
  f("particles", emitter.settings)("playsAtOnce", playsAtOnce);
  f.Does("Play", &ParticleSprite::Play).Does("Stop", &ParticleSprite::Stop);
}

void ParticleSprite::OnEnabled() {
  Drawn::OnEnabled();
  if (playsAtOnce) emitter.Play();
}

void ParticleSprite::OnDisabled() {
  emitter.Stop();
  emitter.Clear();
}

void ParticleSprite::OnUpdate() { emitter.Step(FrameSeconds(), Object().ToWorld(), World::Now().Random()); }

static void DrawParticles(Painter& painter, const ParticleEmitter& emitter, PictureRef& picture, const Affine& sky,
                          float alpha) {
  // Comparing names at each draw lets a change of the settings' picture show without further
  // calls.
  if (!picture || picture->Name() != emitter.settings.picture) picture = LoadPicture(emitter.settings.picture);
  const Blend blend = emitter.settings.additive ? Blend::Add : Blend::Normal;
  for (const Particle& one : emitter.Particles()) {
    // The size is the height, and the width follows the picture's shape: size 0.5 with a picture
    // 200 high gives a scale of 0.25.
    const float scale = one.size * 100 / picture->Size().y;
    painter.Draw(*picture, sky * Affine::Place(one.place, one.degrees, {scale, scale}) * kUnitsToWorld,
                 {.tint = one.colour.WithAlpha(one.colour.a * alpha), .blend = blend});
  }
}

void ParticleSprite::Draw(Painter& painter) { DrawParticles(painter, emitter, picture_, {}, 1); }

Box ParticleSprite::Bounds() const {
  const Vec2 at = Object().Position().XY();
  Box box{at, at};
  for (const Particle& one : emitter.Particles()) {
    // A square turned by 45 degrees is about 1.42 times as wide, which 1.5 covers.
    const Box around = Box::Around(one.place, Vec2{one.size, one.size} * 1.5f);  // however it is turned
    box.Include(around.min);
    box.Include(around.max);
  }
  return box;
}

// ---- on a canvas

void ParticleImage::Fields(FieldList& f) {
  CanvasItem::Fields(f);
  f("particles", emitter.settings)("playsAtOnce", playsAtOnce);
}

void ParticleImage::OnStart() {
  if (playsAtOnce) emitter.Play();
}

Affine ParticleImage::Sky() const { return Area().OnCanvas()->Object().ToWorld() * Affine{100, 0, 0, 100, 0, 0}; }

void ParticleImage::OnUpdate() {
  if (!emitter.IsPlaying()) return;
  // Gives the object's place in the settings' units: 300 canvas units to the right of the canvas's
  // origin become 3. The canvas's scale must not be 0, or Sky has no inverse.
  const Affine place = Sky().Inverse() * Object().ToWorld() * Affine{100, 0, 0, 100, 0, 0};
  emitter.Step(FrameSeconds(), place, World::Now().Random());
}

void ParticleImage::Draw(Painter& painter, float alpha) { DrawParticles(painter, emitter, picture_, Sky(), alpha); }

Box ParticleImage::Bounds() const { return Area().OnCanvas()->Object().Get<Rectangle>()->Bounds(); }

}  // namespace engine
