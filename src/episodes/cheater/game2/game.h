// Grey digits jump onto the board one by one and are traced there. Coloured they jump back, and make a sum in the end.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"

namespace cheater::game2 {
using namespace minigame;

class TracingGame;

class CheaterGame2 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;  // of every turn

  std::vector<Ref<TracingGame>> bigNumbers;
  std::vector<Ref<Sprite>> smallNumbers;
  std::vector<Colour> color;  // of each small number once it is traced
  Ref<Actor> tulma;
  ClipPtr intro, task, outro, jumpSound, appearanceSound, happySound, finalSound;

 private:
  Task<> ShowNextNumber();
  void BackToPlace();
  Task<> EndingAnimation();  // with the children of "sample", which wait above the screen

  std::size_t activeNumberId = 0;
  Vec2 posOfSmallNumber, scaleOfSmallNumber;  // where it waits for its turn
};

}  // namespace cheater::game2
