// What is seen of the dressing-up: somebody who puts on a costume piece by piece, the pieces, and the wardrobe that offers
// them.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"
#include "engine/screen/figure_actor.h"

namespace halloween::game2 {
using namespace engine;

struct Sounds {
  void Fields(FieldList& f);
  ClipPtr IntroVO, TaskVO, OutroVO;
  std::vector<ClipPtr> Wrong, Right, Wear, Tap;  // any of them
  ClipPtr Fun, GameWinSFX, ItemGrab, ItemWrong, ItemRelease, ObjectAppear;
};

class CharacterView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  void OnClick(Pointer&) override { PlayTapAnimation(); }

  void EnableBubbleAnimation(int iteration, bool enable);         // what is wished for
  Vec2 CurrentIterationSlotPosition(int currentIteration) const;  // where it belongs
  void ShowSkinAsync(int currentIteration);                       // wears it, too

  void PlayRightAnimation();
  void PlayWrongAnimation();
  void PlayFunAnimation();
  void PlayTapAnimation();

  std::vector<std::string> _slotNames, _skinNames;  // one for each round
  std::string _rightAnimation = "right", _tapAnimation = "tap", _wrongAnimation = "wrong", _funAnimation = "fun",
              _idleAnimation = "idle";
  Ref<SceneObject> _bubbleSceneObject;
  std::vector<Ref<SceneObject>> _bubbleObjects;
  std::shared_ptr<Sounds> _sounds;

 private:
  void AddSkin(const std::string& name);  // to what it wears together
  Ref<Actor> _skeletonAnimation;
  FigureSkin _combinedSkin{"combined", {}};
};

// A piece in the wardrobe.
class ItemView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override { EnableInnerItems(false); }
  void EnableInnerItems(bool enable);
  // Flies to the character and vanishes there.
  Task<> InstallToCharacterAsync(Ref<SceneObject> parentTransform, Vec2 positionToSet);

  std::vector<Ref<SceneObject>> _innerItems;  // seen instead of it while it is held
  bool IsInstalledToCharacter = false;
  bool _isCorrectItem = false;
};

struct Clothing {
  void Fields(FieldList& f) { f("ItemToDressUp", ItemToDressUp)("ClothingTemplate", ClothingTemplate); }
  bool ItemToDressUp = false;  // the one that is wished for
  Ref<SceneObject> ClothingTemplate;
};
struct ShelfItems {
  void Fields(FieldList& f) { f("Clothing", Clothing); }
  std::vector<game2::Clothing> Clothing;
};

class ShelfView : public Component {
 public:
  void Fields(FieldList& f) override;
  Task<> ShowItems(int currentShelfIndex);
  Task<> HideItems();  // all but the one that is worn
  const std::vector<Ref<SceneObject>>& Items() const { return _instantiatedItems; }
  Ref<SceneObject> GetCorrectItem() const { return _correctItemSceneObject; }
  int GetShelfIterationCount() const { return static_cast<int>(_shelfItems.size()); }

  std::vector<ShelfItems> _shelfItems;  // one for each round
  std::vector<Ref<SceneObject>> _shelfItemParents;
  std::shared_ptr<Sounds> _sounds;

 private:
  std::vector<Ref<SceneObject>> _instantiatedItems;
  Ref<SceneObject> _correctItemSceneObject;
};

}  // namespace halloween::game2
