// Particles in a scene:
//
//   {"name": "confetti", "at": [0, 6], "ParticleSprite": {"particles": "confetti", "order": 50}}
//   {"name": "steam", "ParticleSprite": {"particles": {"like": "smoke", "rate": 4}, "playsAtOnce": true}}
//
//   confetti->emitter.Play();
//   stars->emitter.settings.shapePlace = ...;       // settings may change at any time
#pragma once

#include "engine/drawn.h"
#include "engine/particles.h"
#include "engine/pictures.h"

namespace engine {

// The name of a preset, or settings: those of the preset that it is "like", or the usual ones, with changes.
template <>
struct FieldOf<ParticleSettings> : PlainCopy {
  static void Read(ParticleSettings& v, const Json& j, const ReadPlace& place);
};

class ParticleSprite : public Drawn {
 public:
  void Fields(FieldList& f) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnUpdate() override;
  void Draw(Painter& painter) override;
  Box Bounds() const override;

  void Play() { emitter.Play(); }  // these two are for wired events
  void Stop() { emitter.Stop(); }

  ParticleEmitter emitter;
  bool playsAtOnce = false;  // whenever its object is switched on

 private:
  PictureRef picture_;
};

}  // namespace engine
