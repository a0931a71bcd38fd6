// The big tree is decorated. A shelf at the edge holds three things at a time; each goes to its place and begins to shine.
#pragma once

#include <set>

#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace christmasstar::game5 {
using namespace minigame;

struct GameVoices {
  void Fields(FieldList& f) {
    f("IntroVoice", IntroVoice)("IntroRoundVoice", IntroRoundVoice)("TaskRoundVoice", TaskRoundVoice);
    f("OutroRoundVoice", OutroRoundVoice)("OutroVoice", OutroVoice);
  }
  ClipPtr IntroVoice, IntroRoundVoice, TaskRoundVoice, OutroRoundVoice, OutroVoice;
};

// Stands above the things, which are named like their places and like what they become.
class ChristmasStarGame5 : public DragToPlace<CommonGameClass> {
 public:
  ChristmasStarGame5();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Taken(Piece item) override;
  void Refused(Piece item, Slot) override;
  void CameHome(Piece item) override;
  Task<> Settle(Piece item, Slot slot) override;
  void ShowHint() override;

  GameVoices _gameVoices;
  Ref<SceneObject> shelf, bigShelf;  // the big one is for long phones
  std::vector<Ref<SceneObject>> finalObjects;
  ClipPtr wrongSound, objectPutSound, getSound, shelfAppearSound;

 private:
  Task<> EnableShelf(bool canShowShelf);
  Task<> AlignObjectsOnShelf();
  Task<> Finish();
  Ref<SceneObject> chosenShelf_;
  std::set<std::string> busy_;  // things that shake their heads or fly home
  bool needAlignItemsInShelf = false;
  int _nextSortLayer = 100;
};

}  // namespace christmasstar::game5
