// A picture of a butterfly is coloured with a magic wand.
#pragma once

#include "minigame/common_game_sounds.h"
#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/wand_painting.h"

namespace art::game3 {
using namespace minigame;

class DrawingArt : public WandPainting {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  Routine OverallTurnOff();
  void OnDestroyed() override;

  ClipPtr round_1_intro, round_1_task;
  ClipPtr magicStickSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;

 private:
  std::optional<Vec2> FingerInWorld(const Pointer&) const override;  // the one that has the focus
  void SoundWand(bool on) override;
  bool IsColoured(float left) override { return left <= 0.1f; }

  int magicStickSoundId = -1;
};

}  // namespace art::game3
