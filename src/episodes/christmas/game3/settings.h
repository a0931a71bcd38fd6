// What the game with the presents can be told by its scene. Seconds and world units.
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/tweens.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/particle_sprite.h"

namespace christmas::game3 {
using namespace engine;

class BezierTracing;

struct GameData {
  void Fields(FieldList& f);

  // ---- the groups that slide in and out, each with a friend and a present
  float IterationContainerMoveDuration = 1.2f;
  Ease IterationContainerMoveEase = Ease::InOutQuad;
  Vec2 OutOfScreenPosition;
  static constexpr Vec2 InOfScreenPosition{0, 0};

  // ---- the present: it comes to the front, and goes when it is open
  float BoxFadeDuration = 0.4f, BoxFadeAmount = 1, BoxFadeOutAmount = 0;
  float BoxScaleDuration = 0.6f, BoxScaleAmount = 1, BoxFinalScaleOutAmount = 0.4f;
  Ease BoxScaleEase = Ease::OutBack;
  Vec2 BoxFinalPosition;
  float BoxMoveDuration = 0.6f;
  Ease BoxMoveEase = Ease::OutQuad;

  // ---- the zipper
  float BezierPathFadeDuration = 0.35f;
  int AutoCompletionTracingAmount = 10;  // percent of the way that it goes by itself

  // ---- the toy
  float ToyInitialScaleDuration = 0.6f;
  Ease ToyInitialScaleEase = Ease::OutBack;
  int DelayBeforeFinalAnimation = 900;  // milliseconds
  float ToyFinalScaleDuration = 0.7f, ToyMoveDuration = 0.7f, ToyRotationDuration = 0.7f, ToyFadeDuration = 0.15f;
  Ease ToyScaleEase = Ease::InOutQuad, ToyMoveEase = Ease::InOutQuad;
};

struct SoundData {
  void Fields(FieldList& f);
  ClipPtr IntroVoice, TaskVoice;
  ClipPtr WinSound;      // a present is open
  ClipPtr ScreenChange;  // the next one slides in
  ClipPtr ZipperSound;
  ClipPtr BoxAppearSound;  // a present comes to the front
};

struct CharacterAnimation {
  void Fields(FieldList& f) { f("_animationReference", AnimationName)("_loop", Loop); }
  std::string AnimationName;
  bool Loop = false;
};

// One friend with one present.
class Iteration : public Component {
 public:
  void Fields(FieldList& f) override;

  Ref<SceneObject> IterationTransformContainer;
  Ref<Actor> CharacterSkeletonAnimation;
  CharacterAnimation IdleAnimation, IdleFinalAnimation, FunAnimation;  // waiting, seeing the toy, having it

  Ref<SceneObject> ToyTransform;
  Ref<Sprite> ToySprite;
  float ToyInitialScale = 1;
  Ref<SceneObject> _finalToyTransform;  // in the friend's hands
  Vec2 ToyFinalScale() const { return _finalToyTransform->Scale(); }
  Vec3 ToyFinalPosition() const { return _finalToyTransform->Position(); }
  float ToyFinalRotation() const { return _finalToyTransform->LocalAngle(); }

  Ref<SceneObject> BoxTransform;
  Ref<Sprite> BoxSprite;
  std::vector<Ref<BezierTracing>> BezierTracings;  // the zipper's two halves
  std::vector<Ref<Sprite>> TracingZigZag;          // its teeth

  ClipPtr CharacterSound;      // of joy, once the toy is there
  ClipPtr RoundCompleteVoice;  // says what was in the present
};

class GameView : public Component {
 public:
  void Fields(FieldList& f) override { f("_iterations", Iterations)("_particles", Particles); }
  std::vector<Ref<Iteration>> Iterations;      // in the order in which they are played
  std::vector<Ref<ParticleSprite>> Particles;  // fly when a present opens
};

}  // namespace christmas::game3
