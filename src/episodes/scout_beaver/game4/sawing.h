// A saw follows the finger down along a line, and a piece of the trunk comes off. One line after the other.
#pragma once

#include <vector>

#include "engine/audio.h"
#include "engine/input.h"
#include "engine/paths.h"
#include "engine/sprite.h"
#include "engine/tasks.h"
#include "minigame/kit/idle_hint.h"

namespace scout_beaver::game4 {
using namespace minigame;

struct Cut {
  void Fields(FieldList& f) { f("path", path)("arrows", arrows)("crack", crack)("piece", piece)("final", final); }
  std::vector<PathAnchor> path;            // of the saw, in the world, from the top down
  std::vector<Ref<Sprite>> arrows;         // show the way
  Ref<Sprite> crack;                       // what is left behind the saw
  Ref<SceneObject> piece, final;           // what comes off, and how it lies then
};

class ScoutBeaverGame4Mini1 : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

  Ref<SceneObject> objectToDrag;  // the saw
  Ref<Sprite> shadowOfObject;
  std::vector<Cut> lines;
  std::vector<Ref<SceneObject>> partsOfObject;
  Ref<SceneObject> finalOfRest;  // how the last part lies once all the others are off
  Ref<SceneObject> nextSceneObject;
  ClipPtr roundIntro, roundTask, roundOutro, showLinesSound, getSound, appearObjectSound;
  std::vector<ClipPtr> cuttingSounds;
  IdleHint hint;

 private:
  Task<> Introduction();
  Task<> ActionOnTarget();
  Task<> ReturnBack();
  Task<> Finish();
  void StartHint();
  const Path& Way() const { return path_; }

  std::size_t currentRoundId = 0;
  Path path_;
  int finger_ = -1;
  bool isOpen_ = false;
};

}  // namespace scout_beaver::game4
