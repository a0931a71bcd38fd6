// Small components that a scene puts on its objects without a line of code.
//
// Instead of these the games use hooks, tweens and fields of their own, and toolkit/sound/background_music.h.
#pragma once

#include <string>
#include <vector>

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"

namespace workshop {
using namespace engine;

// Tells when a finger presses its object, and when that press ends, wherever the finger is by then.
class ColliderButtonController : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnPointerDown(Pointer&) override { onPointerDown(); }
  void OnPointerUp(Pointer&) override { onPointerUp(); }
  void Enable(bool status);

  WiredEvent<> onPointerDown, onPointerUp;
  Ref<Collider> collider;  // what Enable switches; none: its own
};

// Draws attention to a sprite by its colour.
class PulseAnimationManager : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;

  void StartPulsating();  // to the pulse colour and back, without end
  void StopPulsating();   // the colour stays as it is
  void ReturnBaseColor();
  void FinishWithPulseColor();                              // goes to the end colour
  void SetPeriod(float seconds) { pulsePeriod = seconds; }  // of the next pulse
  void SetColors(Colour base, Colour pulse) { baseColor = base, pulseColor = pulse; }

  float pulsePeriod = 1;  // seconds, there and back
  Ref<Sprite> rend;       // none: its own object's
  Colour baseColor, pulseColor, endColor;
  bool startOnAwake = false;

 private:
  Tween GoTo(Colour colour);
};

// Plays the games' melody once when its scene starts, from a source of its own that follows no sound switch.
class GameplayMusicPlayer : public Component {
 public:
  void OnStart() override;
};

struct Sound {
  std::string soundName;
  ClipPtr clip;
  void Fields(FieldList& f) { f("soundName", soundName)("clip", clip); }
};

// A data asset: clips by name.
struct SoundDatabase {
  std::vector<Sound> sounds;
  void Fields(FieldList& f) { f("sounds", sounds); }
  ClipPtr GetSoundByName(const std::string& name) const;  // the first of that name, or none
};

namespace Utilities {
constexpr int FloatSecToIntMs(float seconds) { return static_cast<int>(seconds * 1000); }
}  // namespace Utilities

}  // namespace workshop
