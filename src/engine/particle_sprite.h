// Particles in a scene:
//
//   {"name": "confetti", "at": [0, 6], "ParticleSprite": {"particles": "confetti", "order": 50}}
//
//   confetti->emitter.Play();
#pragma once

#include "engine/drawn.h"
#include "engine/particles.h"
#include "engine/pictures.h"

namespace engine {

// The name of a preset, or all settings that are not the usual ones.
template <>
struct FieldOf<ParticleSettings> : PlainCopy {
  static void Read(ParticleSettings& v, const Json& j, const ReadPlace& place);
};

class ParticleSprite : public Drawn {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnUpdate() override;
  void Draw(Painter& painter) override;
  Box Bounds() const override;

  ParticleEmitter emitter;
  bool playsAtOnce = false;

 private:
  PictureRef picture_;
};

}  // namespace engine
