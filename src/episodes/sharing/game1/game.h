// A sandwich for a friend. Bubbles show what comes next, the child taps it, and layer by layer the sandwich grows.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "episodes/sharing/audio_manager_new.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace sharing::game1 {
using namespace minigame;

// Stands above the foods and what is on the plate already.
class SharingGameController : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  void Wrong(Ref<SceneObject> food) override;

  Ref<AudioManagerNew> _audioManager;
  Ref<Actor> rig;
  std::vector<Ref<SceneObject>> _bubblesList;            // they open from the first to the last
  std::vector<Ref<Sprite>> _hintList;                    // what is asked in each round. Its name contains the food's
  std::vector<Ref<SceneObject>> _startPositionForItems;  // a food flies here, and turns and grows as this is...
  std::vector<Ref<SceneObject>>
      _finishPositionForItems;  // ...and comes down to this height. The last is the last piece's
  Ref<Sprite> _finishItem;
  std::vector<Ref<SceneObject>> _wrongCollider;  // what lies on the plate after each round is no answer any more

 private:
  Task<> BubblesAppearAnimation();
  Task<> BubblesDisappearAnimation(Ref<Sprite> asked);
  Task<> ShowMainItem(Ref<SceneObject> item, std::size_t round);
  Task<> ShowFinishItem();
  double canWrongTapAt_ = 0;
};

}  // namespace sharing::game1
