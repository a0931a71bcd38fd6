// The pieces of the pictures, and the shelf at the right edge of the screen on which they appear.
#pragma once

#include <array>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "minigame/kit/home.h"

namespace imagination::game1 {
using namespace minigame;

constexpr int kIterations = 3;

class ImaginationGame1Item : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;  // unseen until it appears

  Tween AppearItemInShelf();
  void ApplySlotRotationAndScale();  // as large as in the picture
  bool HasAppeared() const { return hasAppeared_; }

  Ref<Sprite> _sprite;
  float _scaleInShelf = 1;
  Ref<SceneObject> _positionInSheet;  // its place, which also says how large it is there

 private:
  bool hasAppeared_ = false;
};

class ImaginationGame1Shelf : public Component {
 public:
  using Items = std::vector<Ref<SceneObject>>;
  void Fields(FieldList& f) override;
  void OnStart() override;  // takes its place

  Task<> AppearItemsInShelf(int iterationNumber);
  void HideAnimal(int iterationNumber);
  void HideShelf();
  const Items& GetActualIterationList(int iterationNumber) const;

  Ref<Sprite> _spriteRenderer;
  std::array<Items, kIterations> items;
  ClipPtr _appearItem;
};

}  // namespace imagination::game1
