// The second task: the pipes under the ground are turned until the coin can roll through them.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/path_shape.h"
#include "engine/screen/input.h"
#include "minigame/common_game_sounds.h"
#include "minigame/game_audio_manager.h"
#include "minigame/kit/idle_hint.h"

namespace gravity::game1 {
using namespace minigame;

// Stands above the "items". In the scene each piece lies as it is right, and has a mask of its name, which hides the
// finished road under it. A piece with an "m" in its name is right upside down, too.
class GravityGame1Mini2 : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  Task<> Play();
  void OnClick(Pointer& finger) override;

 private:
  Task<> AnimaterWrongTubes();
  Task<> Turn(Ref<SceneObject> piece);
  Task<> RollThrough();
  void ShowHint();
  bool IsInPlace(Ref<SceneObject> piece) const;

  std::vector<Ref<SceneObject>> items, masks;
  Ref<SceneObject> coin;
  Ref<PathShape> way;
  ClipPtr rotateSound, intro, task, outro;
  std::shared_ptr<CommonGameSounds> sounds = CommonGameSounds::Usual();

  std::vector<float> itemsCorrectRotation;        // of each piece
  std::vector<Ref<SceneObject>> turning_, open_;  // open: not in place yet
  bool isGameEnabled = false;
  IdleHint hint_;
  Completion<> stageDone_;
};

}  // namespace gravity::game1
