// The sheet with the unfinished pictures, the animals that come out of them, and the picture with all three.
#pragma once

#include <array>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/screen/figure_actor.h"
#include "episodes/imagination/game1/shelf.h"

namespace imagination::game1 {

class ImaginationGame1SheetController : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;

  void ShowSheet(int iteration);
  void HideAnimalOnSheet(int iteration);
  void HideSheet();

  Ref<Sprite> _sheetSprite;
  std::array<Ref<Sprite>, kIterations> drawings;
  ClipPtr _appearSound, _disappearItem;

 private:
  Ref<Sprite> GetCurrentSprite(int iteration) const { return drawings.at(static_cast<std::size_t>(iteration - 1)); }
};

class ImaginationGame1RigController : public Component {
 public:
  void Fields(FieldList& f) override { f("_skeleton", _skeleton)("_idle", _idle)("_action", _action); }

  void SetIdleAnimation();
  void SetActionAnimaton();
  void SetFinishSheetSettings() { Object().SetActive(false); }

  Ref<Actor> _skeleton;
  ClipPtr _idle, _action;
};

class ImaginationGame1FinishSheet : public Component {
 public:
  void Fields(FieldList& f) override;
  void AppearFinishRigs();

  Ref<Sprite> _sheetSprite;
  std::array<Ref<Actor>, kIterations> rigs;
  std::array<Ref<AudioSource>, kIterations> sources;
};

}  // namespace imagination::game1
