// The wall is decorated for the party: things come out of a basket one by one and go to their outlines. Then comes the cake.
#pragma once

#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace friendsday::game3 {
using namespace minigame;

class FriendsDayGame3 : public DragToPlace<CommonGameClass> {
 public:
  FriendsDayGame3();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Refused(Piece, Slot) override;
  void Missed(Piece) override { rules.whileFlyingHome = Blocked::Nobody; }
  Task<> Settle(Piece item, Slot slot) override;
  void ShowHint() override;

  Ref<SceneObject> centrepiece, _bucket;
  Ref<SceneObject> _position;  // where things are shown. It has a "circle" and a "shine"
  ClipPtr intro, mainTask, appearSoundEffect, finalSoundEffect;
  std::vector<ClipPtr> roundCompliments;  // one for each thing, and one for the end

 private:
  void NextRound();
  Task<> Finale();
  int _round = -1;
};

}  // namespace friendsday::game3
