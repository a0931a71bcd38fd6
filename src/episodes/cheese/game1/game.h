// Three parcels. The child cuts along the line of each, it falls away, and there is the gift.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/path_shape.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"

namespace cheese::game1 {
using namespace minigame;

// One parcel, with its parts below it. Only one is active at a time; it wakes the next one.
class CheeseGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void StartGame() override;
  Task<> Introduction() override;

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

  Ref<SceneObject> objectToDrag;  // what holds the marker, until it has arrived
  Ref<SceneObject> nextGame;
  bool lastGame = false;
  Ref<Actor> hero;  // is glad about each gift
  ClipPtr roundIntro, roundTask, roundOutro;
  ClipPtr box_open, appearGift, jamSound, coockiesSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  Task<> ActionOnTarget();
  void ShowHint();
  void FadeAll(float alpha);
  const Path& Line() const { return frontLine->Get<PathShape>()->InWorld(); }

  Ref<SceneObject> gift, pointer, box, frontLine, backLine, maskObject;
  Ref<SceneObject> marker;
  Vec2 maskDeltaPoint;  // from the marker to the mask that uncovers the cut behind it
  bool isOpen_ = false;
  int finger_ = -1;
  IdleHint hint_;
};

}  // namespace cheese::game1
