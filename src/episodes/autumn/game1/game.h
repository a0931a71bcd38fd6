// Two leaves get their autumn colours, a red one for Pexo and a golden one for Brosker. The child rubs over a leaf with
// the brush until its colour shines through everywhere.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/paint_surface.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/idle_clock.h"
#include "minigame/input/recent_touch_only_input.h"

namespace autumn::game1 {
using namespace minigame;

class AutumnGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Task<> NextIteration();
  void FinishIteration(int gameIndex) { PLayAnimation(gameIndex); }
  Task<> PLayAnimation(int index);
  Routine PlaySoundWithDelay(ClipPtr audio, float delay);
  void PlayAppearanceSoundEffects() { PlaySoundEffect(_commonGameSounds->AppearanceSoundEffect); }

  Ref<Actor> pexo, brosker;
  std::vector<PictureRef> leaves;       // what they hold in the end
  std::vector<Ref<SceneObject>> games;  // inactive until their turn
  ClipPtr pexoHappy, broskerHappy;
  ClipPtr intro, round_1_task, round_1_outro, round_1_final;
  ClipPtr round_2_intro, round_2_task, round_2_outro, round_2_final;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  int activeStageId = 0;
  bool enableTouch = false;

 private:
  Task<> Give(Ref<Actor> who, int leaf, ClipPtr line);
  Task<> Cheer(Ref<Actor> who, std::string move, ClipPtr sound, float delay, ClipPtr line);
};

// One leaf. It lies above its "color", the leaf as it will be, on which the brush can be heard.
class ColoringTheLeaves : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnEnabled() override;
  void OnUpdate() override;
  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer&) override { _audioSource->Stop(); }

  Routine IntroAnimation();
  Routine FinishIteration();
  void ShowHint();

  Ref<AutumnGame1> _gameController;
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;
  Ref<PaintSurface> CardManager;  // the bare leaf, which is rubbed off
  Ref<Sprite> _colorObject, OverallNotColored;
  Ref<Sprite> _brush;
  Ref<AudioSource> _audioSource;
  Ref<SceneObject> _hintPoint1, _hintPoint2, _hintPoint3, _hintPoint4;
  int _indexGame = 0;
  bool isDraggable = false;  // the brush has reached the finger
  IdleClock idle;

 private:
  void Touched();
};

// Marks the brush of the colouring game.
class AutumnGame1Brush : public Component {};

// Ends the colouring when so many percent of the leaf have their colour.
class AutumnGame1ProgressShower : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  void OnUpdate() override;
  void OnEraseProgress(float progress);

  float targetProgress = 90;
  Ref<PaintSurface> CardManager;
  Ref<ColoringTheLeaves> _coloringTheLeaves;

 private:
  float _progress = 0;
  bool _completed = false;
};

}  // namespace autumn::game1
