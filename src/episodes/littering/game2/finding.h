// The first task: a bin comes up and shows one piece of litter. It lies about among things that belong here, and the
// child taps it.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/tap_to_answer.h"

namespace littering::game2 {
using namespace minigame;

// The pieces and their slots are named "1", "2" and so on, as they are asked for.
class LitteringGame2Mini1 : public TapToAnswer<> {
 public:
  LitteringGame2Mini1();
  void Fields(FieldList& f) override;
  void OnStart() override;

  Task<> Play();

  void Wrong(Ref<SceneObject> thing) override;
  void OnDrag(Pointer&) override {
    if (AFingerMoves()) Touched();
  }

 private:
  Task<> AnimateItems();
  Task<> OnTapItem(Ref<SceneObject> piece);
  Tween EnableShelf(bool enable);

  Ref<SceneObject> shelf;  // the bin
  std::vector<Ref<SceneObject>> slots;
  std::vector<ClipPtr> tasks_1, outros_1;  // one for each piece
  Ref<Actor> hero;
  std::shared_ptr<CommonGameSounds> sounds = CommonGameSounds::Usual();
  std::size_t roundId = 0;
};

}  // namespace littering::game2
