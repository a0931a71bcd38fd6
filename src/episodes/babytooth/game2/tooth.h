// A tooth that gets clean step by step while it is brushed, under more and more foam.
#pragma once

#include <vector>

#include "engine/pictures/sprite.h"
#include "engine/scene/tasks.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/particle_sprite.h"

namespace babytooth::game2 {
using namespace engine;

class BabyToothState : public Component {
 public:
  enum class DirtyState { Extremely, Medium, Small, None };

  void Fields(FieldList& f) override;
  void OnStart() override;

  bool IsTop() const { return Object().Position().y > 0; }
  bool IsClean() const { return currentDirtyState == DirtyState::None; }

  Task<> PlayBubble();             // a half-second of brushing: one step cleaner
  void ShowBubble(Vec2 touchPos);  // one more, if there is one near enough

  DirtyState currentDirtyState = DirtyState::Extremely;

 private:
  void UpdateDirtyState(DirtyState state);
  void HideBubbles();
  void AnimateBubble(Ref<SceneObject> bubble);

  std::vector<Ref<Sprite>> dirt_;     // a picture for each state but the last
  std::vector<Ref<Sprite>> bubbles_;  // those that are not seen yet
  std::vector<Ref<Sprite>> shown_;
  Ref<ParticleSprite> foam_;
  Ref<Actor> face_;
  bool staysSad_ = false;  // it is the one that hurts
  bool isBrushed_ = false;
};

}  // namespace babytooth::game2

template <>
struct engine::EnumNames<babytooth::game2::BabyToothState::DirtyState> {
  static constexpr const char* kNames[] = {"Extremely", "Medium", "Small", "None"};
};
