// A picture is coloured part by part: a dot shows which colour each part would like.
#pragma once

#include "engine/pictures/sprite.h"
#include "episodes/sharing/audio_manager_new.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/once.h"

namespace sharing::game2 {
using namespace minigame;

// Stands above the colours, whose names contain "paint", and the parts, whose names contain "image".
class SharingGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnClick(Pointer& finger) override;

  Ref<AudioManagerNew> _audioManager;
  std::vector<Ref<SceneObject>> _peletteColors;  // each has a "paint" with a "highlight", and a "shadow"
  std::vector<Ref<SceneObject>> _imagesList;     // the parts; the first child is the dot
  IdleHint hint;

 private:
  void SelectColor(Ref<SceneObject> paint);
  void ColorImage(Ref<SceneObject> image);
  Task<> DefaultColor();
  Task<> MarkersAppearAnimation();
  Task<> MovePalette(float x, float alpha);
  void ShowHint();

  Once isDone_;
  Colour _selectedColor{0, 0, 0, 0};                   // none yet
  std::vector<Ref<SceneObject>> paints_, imagesLeft_;  // still to be used, still white
};

}  // namespace sharing::game2
