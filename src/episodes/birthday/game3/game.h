// Zumel has got a key to a music box. The child draws dance steps with an arrow, and Zumel dances each of them.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "episodes/birthday/game3/tracing.h"
#include "minigame/common_game_class.h"
#include "minigame/idle_clock.h"
#include "minigame/kit/steps.h"

namespace birthday::game3 {
using namespace minigame;

// What he does after the shapes whose names begin so.
struct Reaction {
  std::string kind, move;
  void Fields(FieldList& f) { f("kind", kind)("move", move); }
};

// A shape is a picture, with its lines as the first child and its BezierTracing as the second.
class ZumelBdayGame3 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  void OnUpdate() override;

  void TurnOnNextTracing() { Run(TurnOnSprites()); }  // each shape tells when it is done
  void StartHint() { idle.Start(); }
  void StopHint();
  void ShowHint();

  void TurnOnFirstObject() { TurnOnObjects(firstSceneObject); }
  void TurnOnTShapedObjectLeft() { TurnOnObjects(tShapedLeft); }
  void TurnOnTShapedObjectRight() { TurnOnObjects(tShapedRight); }
  void TurnOnObjects(Ref<SceneObject> tracingObject);
  void RandomGetLeft() { RandomGet(leftObjects, "randomLeft"); }
  void RandomGetRight() { RandomGet(rightObjects, "randomRight"); }
  void CallRandomFunction();
  void MoveKeyToTargetPos();
  Task<> FinalAction();

  int roundCounter = 0;
  Ref<SceneObject> firstSceneObject, tShapedLeft, tShapedRight;
  std::vector<Ref<SceneObject>> rightObjects, leftObjects;  // never the same one twice in a row
  Vec2 keyTargetPos;
  Ref<Sprite> keySprite;
  Ref<Actor> skeletonAnimation;
  std::vector<Reaction> reactions;
  Things drawn;  // all that the child has drawn, one thing for each round. Seen in the end
  ClipPtr intro, task, compliment, outro, finalSound, keySound;
  Ref<BezierTracing> activeObj;
  IdleClock idle;
  bool gameOver = false;

 private:
  Routine TurnOnSprites();
  void RandomGet(const std::vector<Ref<SceneObject>>& shapes, const char* lastOne);
  void React(const std::string& shape);
};

}  // namespace birthday::game3
