// Friends walk through a landscape that is three screens wide. On each of them a task waits, and then a leaf in a bubble
// for their book.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"

namespace thunder::game1 {
using namespace minigame;

class ThunderGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void SetRigsAnimation(const std::string& animationName, bool loop);  // of all friends
  void Carry(Ref<SceneObject> thing);  // the friends take it along, as far as their leaf
  void OnMiniGameEnd();                // every task calls it when it is solved

 private:
  struct Stage {  // one screen
    void Fields(FieldList& f);
    WiredEvent<> start;     // its task becomes playable
    Ref<SceneObject> leaf;  // in its bubble
    Ref<SceneObject> book;  // with that leaf; its animator knows "BookAnimationIn"
    ClipPtr intro, task, outro, leafVoice;
  };
  Task<> PlayVoices();
  Task<> MoveRigToAnotherStep();
  Task<> TakeLeaf();
  Task<> WalkTo(float x, float seconds);
  void MoveToNextGame(float seconds);  // the view; the sky, which is far away, moves along
  Stage& Now() { return stages.at(currentStageId); }

  Ref<SceneObject> rigs;  // its children are the friends, who can be tapped while they stand
  Ref<SceneObject> rigsInitPos, mainCamera, sky;
  Ref<Sprite> carried_;
  float sizeOfBg = 0;  // the width of a screen
  std::vector<Stage> stages;
  ClipPtr funSound, wrongSound, bubbleIn;
  std::size_t currentStageId = 0;
  bool isSolved_ = false;  // before all was said
};

}  // namespace thunder::game1
