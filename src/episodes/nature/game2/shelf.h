// The shelf of stickers. Three of them rise onto it, the one that is needed and two others, and fly off after the round.
#pragma once

#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace nature::game2 {
using namespace engine;

class NatureGame2Shelf : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;

  std::vector<Ref<SceneObject>> Choose(const std::string& needed);  // the needed one is the first
  Task<> AppearItemInShelf();
  Task<> HideShelf();

 private:
  void Store(Ref<SceneObject> item);

  std::vector<Ref<SceneObject>> _positionInShelfList, _itemsList, _currentItemsInShelf;
  ClipPtr _appearSound;
  Ref<SceneObject> _itemStorage;  // out of sight
  Vec2 scale_;
};

}  // namespace nature::game2
