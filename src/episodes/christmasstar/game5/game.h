// The big tree is decorated. A shelf at the edge holds three things at a time; each goes to its place and begins to shine.
#pragma once

#include "episodes/christmasstar/filled_shelf.h"
#include "episodes/christmasstar/game_voices.h"

namespace christmasstar::game5 {
using namespace minigame;

// Stands above the things, which are named like their places and like what they become.
class ChristmasStarGame5 : public FilledShelf<CommonGameClass> {
 public:
  ChristmasStarGame5();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void ShelfIsThere() override { PlayVoiceOver(_gameVoices.TaskRoundVoice); }
  Task<> Install(Piece item, Slot slot) override;
  Task<> ShelfIsEmpty() override;

 private:
  GameVoices _gameVoices;
  std::vector<Ref<SceneObject>> finalObjects;
};

}  // namespace christmasstar::game5
