// Something lies under dust and cobwebs. The child wipes with as many fingers as it likes, and a duster follows; when
// nearly all of it has been wiped, the duster does the rest and flies away.
#pragma once

#include <vector>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/screen/figure_actor.h"

namespace babytooth::game1 {
using namespace engine;

// On the dust, which has a collider and a PaintSurface that fingers rub off, switched off until then.
class BabyToothClearing : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnUpdate() override;

  Task<> StartGame();                      // ends when all is clean and the duster is gone
  bool IsOpen() const { return isOpen_; }  // there is still something to wipe

 private:
  bool Wipe();
  void CheckForPoints(Vec2 place);
  Task<> ActionOnDrawnEnd();
  Task<> BrushAway(Ref<SceneObject> web, Vec2 beside);
  void StartBrush();
  void StopBrush();

  Ref<Actor> brush;
  std::vector<Ref<SceneObject>> points;  // spread over the dust
  std::vector<Ref<SceneObject>> webs;    // two
  ClipPtr brushSound;

  std::vector<Ref<SceneObject>> reached_;
  int brushSoundId_ = -1;
  bool isOpen_ = false;
  Completion<> isWiped_;
};

}  // namespace babytooth::game1
