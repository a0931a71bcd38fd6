// Instead of this the games use minigame/kit/tap_hero.h.
#pragma once

#include <string>

#include "engine/machine/sound.h"
#include "engine/screen/figure_actor.h"

namespace workshop {

// A figure that does something when it is tapped, and otherwise stands idle. Taps during that are ignored.
class PlayableRig : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnClick(engine::Pointer& pointer) override;
  void PlayIdle();
  virtual void PlayTapSound();  // the click of the SoundPlayer on its object, if there is a sound at all

  std::string _idleKey = "idle", _actionKey = "action";
  engine::ClipPtr _soundTap;

 private:
  engine::Actor& Skeleton() const { return *Object().Get<engine::Actor>(); }
  void EndAction();
  bool _isPlaying = false;
};

}  // namespace workshop
