// The click of a button. Whoever wants to act after the click hands over a callback:
//
//   player->PlayClickSound([=] { Open(page); });
#pragma once

#include <memory>

#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"

namespace toolkit {

struct UIKitSounds {  // a data asset
  void Fields(engine::FieldList& f) { f("soundClick", SoundClick); }
  engine::ClipPtr SoundClick;
};

class SoundPlayer : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;  // a button on the same object clicks by itself
  void OnDisabled() override;

  void PlayClickSound() { PlayClickSound(nullptr); }
  // Ignored while another callback waits for its click.
  void PlayClickSound(engine::Callback<> onFinishCallback);

  std::shared_ptr<UIKitSounds> _uiSounds;  // none: those of the whole app

 private:
  engine::Routine Finish();
  engine::Callback<> _clickCallback;
  bool _isPlaying = false;
};

}  // namespace toolkit
