// Tulma packs for the wood. She thinks of one thing after the other, and the child finds it on the shelf.
#pragma once

#include "episodes/episode37/game1/shelf.h"
#include "episodes/episode37/game1/thinking_character.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace episode37::game1 {
using namespace minigame;

class GameController : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  void Wrong(Ref<SceneObject> thing) override;

 private:
  Task<> StartNewIteration(Iteration iteration, bool isFirst);  // ends a moment after the right tap
  Task<> HandleGameCompleted();

  std::vector<Iteration> _iterations;
  Ref<ShelfController> _shelfController;
  Ref<SceneObject> board;  // behind it
  Ref<ThinkingCharacter> _thinkingCharacter;
  std::shared_ptr<GameAudio> _audio;
  std::shared_ptr<GameSettings> _settings;
};

}  // namespace episode37::game1
