// Particles in a scene:
//
//   {"name": "confetti", "at": [0, 6], "ParticleSprite": {"particles": "confetti", "order": 50}}
//   {"name": "steam", "ParticleSprite": {"particles": {"like": "smoke", "rate": 4}, "playsAtOnce": true}}
//
// On a canvas it is a "ParticleImage". 100 units of the canvas are one of the settings' units, as if it were the world.
//
//   confetti->emitter.Play();
//   stars->emitter.settings.shapePlace = ...;       // settings may change at any time
#pragma once

#include "engine/pictures/drawn.h"
#include "engine/pictures/particles.h"
#include "engine/pictures/pictures.h"
#include "engine/screen/canvas.h"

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

class ParticleImage : public CanvasItem {
 public:
  ParticleImage() { catchesFingers = false; }
  void Fields(FieldList& f) override;
  void OnStart() override;
  void OnUpdate() override;
  void Draw(Painter& painter, float alpha) override;
  Box Bounds() const override;  // of the whole canvas: they fly wherever they like

  ParticleEmitter emitter;
  bool playsAtOnce = false;  // as soon as it is there

 private:
  Affine Sky() const;  // from the settings' units to the canvas's world
  PictureRef picture_;
};

}  // namespace engine
