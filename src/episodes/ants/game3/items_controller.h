// The things that the child gives to the ants. They lie on a panel, and a new one comes where one has gone.
#pragma once

#include <vector>

#include "episodes/ants/game3/ants_controller.h"
#include "minigame/dragsystem/default_drag_handler.h"

namespace ants::game3 {

class ItemView : public DragSystem::DefaultDragHandler {
 public:
  void Fields(FieldList& f) override;

  void Init(ItemDataRef itemData, Ref<SceneObject> pivot);
  Task<> ShowAsync(Vec3 toPosition, float duration);  // flies in; nobody takes it on the way

  Task<> PlayWrongTween(bool dragActiveAfterTween) override;
  Task<> SetInSlot(Ref<DragSystem::BaseSlot> slot) override;
  bool IsCanSetInSlot(Ref<DragSystem::BaseSlot> slot) override;
  Task<> DragHoldHandler() override;
  Task<> PlayDragHoldTween(CancelToken token) override;
  void DragReleaseHandler() override;

  ItemDataRef ItemData;
  Ref<SceneObject> Pivot;  // its place on the panel
  Event<> OnStartDrag, OnRelease;

 private:
  std::shared_ptr<GameSounds> _gameSounds;
};

class ItemsController : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { _freePositions = Pivots; }

  Task<> UpdateItemsPanel(std::shared_ptr<ItemsQueue> itemsQueue);  // takes as many as there is room for
  Ref<ItemView> GetItemByType(ItemDataRef itemData) const;          // none when there is no such one
  Event<> OnTaskCompleted;                                          // an ant has its thing
  Event<> OnStartDrag, OnRelease;                                   // of any item

  std::shared_ptr<ItemsSettings> _itemsSettings;
  Ref<ItemView> ItemTemplate;
  std::vector<Ref<SceneObject>> Pivots;

 private:
  Task<> ShowNext(ItemDataRef itemData);
  void OnSetItemInSlotDone(Ref<DragSystem::DefaultDragHandler> handler, Ref<DragSystem::BaseSlot> slot);

  std::vector<Ref<SceneObject>> _freePositions;
  std::vector<Ref<ItemView>> _items;
};

}  // namespace ants::game3
