// The finger rubs the skin off a potato.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/paint_surface.h"
#include "engine/screen/particle_sprite.h"
#include "episodes/coloradobeetle/game3/game.h"
#include "minigame/kit/zig_zag_hint.h"

namespace coloradobeetle::game3 {

// Stands on an object with a collider that takes the finger.
class ColoradoBeetleGame3Mini1 : public ColoradoBeetleGame3Stage {
 public:
  void Fields(FieldList& f) override;
  void Launch(Ref<ColoradoBeetleGame3> gameController) override;
  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer&) override;

  Ref<PaintSurface> _texture;  // the skin
  PictureRef textureToReplace;
  std::vector<Ref<PaintSurface>> _counter;
  Ref<Sprite> coloredImage;             // lies over it until the stage begins
  Ref<Sprite> colored, fullImageFinal;  // the peeled potato, without any rest of skin
  Ref<ParticleSprite> pealingParticleSystem;
  Ref<SceneObject> brush;
  Ref<AudioSource> cleanPotatoSound;  // plays all the time, and is heard while the finger is down
  ClipPtr round_1_intro;
  ZigZagHint hint;

 private:
  Task<> Introduction();
  Task<> EndStroke();
  Task<> Finish();
  void Follow(const Pointer& finger);
  bool isRubbing = false, isGameEnded = false;
};

}  // namespace coloradobeetle::game3
