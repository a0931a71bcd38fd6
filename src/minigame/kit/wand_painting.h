// A picture is coloured with a magic wand. Wherever the finger goes the wand follows with a trail of stars, and its brush
// brings the colours in. When little enough is left and the finger lets go, the finished picture fades in and the game ends.
//
//   class DrawingArt : public WandPainting {
//    public:
//     Task<> Introduction() override { ...; _enableTouch = true; StartHint(); }
//     bool IsColoured(float left) override { return left <= 0.1f; }
//
// The controller stands on an object with a box collider that takes the fingers.
#pragma once

#include <optional>
#include <vector>

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/screen/paint_surface.h"
#include "engine/screen/particle_sprite.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/zig_zag_hint.h"

namespace minigame {

class WandPainting : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

  void StartHint() { hint.Start(); }
  void StopHint() { hint.Stop(); }
  virtual void CheckGameEnded();  // the colouring is over
  Task<> ActionOnDrawnEnd();

  // ---- from the scene
  Ref<PaintSurface> _texture;               // the colours, switched off until the first press
  PictureRef textureToReplace;              // what they are taken from
  std::vector<Ref<PaintSurface>> _counter;  // count what is left; none: all surfaces do
  Ref<Sprite> colored;                      // the finished picture
  Ref<SceneObject> maskParent;              // goes when that is seen
  Ref<SceneObject> magicStick;              // its first child is the wand's picture
  Ref<SceneObject> brush;                   // of the surface
  Ref<ParticleSprite> starsParticle;
  ClipPtr getSound, finalSound, outro;
  ZigZagHint hint;

 protected:
  // ---- what differs from game to game
  virtual std::optional<Vec2> FingerInWorld(const Pointer& finger) const;  // none: it does not count
  virtual bool IsOnPicture(const Pointer&) const { return true; }  // stars fly only there, and the wand is heard
  virtual void SoundWand(bool on) = 0;
  virtual bool IsColoured(float left) = 0;  // told the part that has no colour yet

  // ---- for its introduction
  void HideWand();
  void ShowWand();

  bool _enableTouch = false;
  bool isDraggable = false;  // the wand has reached the finger and paints
  bool isGameEnded = false;

 private:
  void Take(Vec2 place);
  void StartStroke();
  Task<> EndStroke();
  void Shine(bool on, Vec2 place = {});
  Ref<Sprite> WandPicture() const { return magicStick->Child(0)->Get<Sprite>(); }
  bool _isParticlesEnabled = false;
};

}  // namespace minigame
