// The ant. It walks on as far as the path is whole.
#pragma once

#include <string>
#include <vector>

#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace ants::game2 {
using namespace minigame;

class MazeItemView;

struct GameSounds {
  ClipPtr TurnItem, CompleteItem, AntMove, AntIdle, AntFun;
  void Fields(FieldList& f) {
    f("TurnItem", TurnItem)("CompleteItem", CompleteItem)("AntMove", AntMove)("AntIdle", AntIdle)("AntFun", AntFun);
  }
};

struct CharacterSettings {
  std::string GoAnimation, IdleAnimation, OutAnimation;
  float StepDuration = 1;  // seconds from one piece to the next
  void Fields(FieldList& f) {
    f("GoAnimation", GoAnimation)("IdleAnimation", IdleAnimation)("OutAnimation", OutAnimation);
    f("StepDuration", StepDuration);
  }
};

class CharacterView : public Component {
 public:
  using Points = std::vector<Ref<MazeItemView>>;
  void Fields(FieldList& f) override;
  void OnStart() override { Stand(); }

  void TryMove(const Points& points);
  Ref<Actor> Ant() const { return _skeletonAnimation; }

 private:
  bool CanMove(const Points& points) const;
  Task<> Move(Points points);
  Task<> StepTo(Vec2 point);
  void FlipToPoint(Vec2 nextPoint);
  void Stand();
  void PlayFinalAnimation();

  Ref<Actor> _skeletonAnimation;
  CharacterSettings _characterSettings;
  std::shared_ptr<GameSounds> _gameSounds;
  Task<> _moveTask;
  int _idleSoundId = -1;
  std::size_t _currentPointIndex = 0;  // where it stands
};

}  // namespace ants::game2
