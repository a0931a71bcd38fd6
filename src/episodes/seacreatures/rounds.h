// What both games of this episode are made of: in each round one thing is asked for, and others lie beside it.
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/pictures.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/first_of.h"

namespace seacreatures {
using namespace minigame;

struct GameItem {
  PictureRef Sprite;
  bool IsTargetItem = false;      // asked for, in a round of its own
  std::string RigAttachmentName;  // its name on the figures
  void Fields(FieldList& f) {
    f("Sprite", Sprite)("IsTargetItem", IsTargetItem)("RigAttachmentName", RigAttachmentName);
  }
};
using GameItems = std::vector<GameItem>;

struct Iteration {
  seacreatures::GameItems GameItems;
  const GameItem& GetRightItem() const { return FirstOf(GameItems, "item that is asked for", &GameItem::IsTargetItem); }
};

class RoundsGame : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  Task<> NextIteration();  // called by the game when a round is over

  // Ends when everything is set out. The first round has no prompt: the intro is spoken meanwhile.
  virtual Task<> StartIteration(Iteration iteration, ClipPtr prompt, bool isLastIteration) = 0;
  virtual Task<> CompleteGame();

  GameItems _itemSettings;
  int ItemsCount = 0;  // in each round
  ClipPtr Intro, Outro, WinSound;
  std::vector<ClipPtr> Tasks;  // prompts, from the second round on

 private:
  void SetupIterations();
  std::vector<Iteration> _iterations;
  std::size_t next_ = 0;
};

}  // namespace seacreatures
