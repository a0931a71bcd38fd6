#pragma once

#include <string>

#include "engine/figure_actor.h"
#include "engine/sound.h"

namespace toolkit {

// A figure that does something when it is tapped, and otherwise stands idle. Taps during that are ignored.
class PlayableRig : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnClick(engine::Pointer& pointer) override;
  void PlayIdle();
  virtual void PlayTapSound();  // the click of the SoundPlayer on its object, if there is a sound at all

  std::string idleKey = "idle", actionKey = "action";
  engine::ClipPtr soundTap;

 private:
  engine::Actor& Skeleton() const { return *Object().Get<engine::Actor>(); }
  void EndAction();
  bool isPlaying_ = false;
};

}  // namespace toolkit
