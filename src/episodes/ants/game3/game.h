// Ants stand in a queue, and each thinks of a thing. Whoever gets it carries it home.
#pragma once

#include "episodes/ants/game3/items_controller.h"
#include "minigame/common_game_class.h"
#include "minigame/hint_timers.h"
#include "minigame/kit/once.h"

namespace ants::game3 {

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void InitTasks();  // what will be wanted, one after the other
  Task<> UpdateControllers();
  void ShowHint();
  Task<> HandleGameCompleted();

  int ItemCount = 0;  // ants and things in one game
  GameVoices _gameVoices;
  Ref<AntsController> _antsController;
  Ref<ItemsController> _itemsController;
  Ref<HintManager> _hintManager;

 private:
  std::shared_ptr<ItemsQueue> _itemsQueue = std::make_shared<ItemsQueue>();  // what has not come to the panel yet
  Once isCompleted_;
};

}  // namespace ants::game3
