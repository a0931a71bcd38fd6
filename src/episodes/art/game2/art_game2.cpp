#include "episodes/art/game2/art_game2.h"

#include "engine/base/log.h"
#include "minigame/actions_utils.h"
#include "minigame/multi_touch_manager.h"

namespace art::game2 {

static const Registered<ArtGame2> kArtGame2("art.game2/ArtGame2");

void ArtGame2::Fields(FieldList& f) {
  WandPainting::Fields(f);
  f("introAC", introAC)("taskAC", taskAC)("outroAC", outro)("magicStickSound", magicStickSound);
}

void ArtGame2::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);
  EnableCover(false);
  HideWand();
  magicStickSound->loop = true;
  SoundWand(false);
  magicStickSound->Play();
}

Task<> ArtGame2::Introduction() {
  co_await PlayVoiceOver(introAC);
  PlayVoiceOver(taskAC);
  ShowWand();
  Run(OverallTurnOff());
}

Routine ArtGame2::OverallTurnOff() {
  co_await Seconds(0.1f);
  MultiTouchManager::EnableMultiTouches(false);
  _enableTouch = true;
  StartHint();
}

// They make room to both sides, up and down.
void ArtGame2::EnableCover(bool enable) {
  const auto move = [&](const char* name, Vec3 away) {
    const auto piece = Object().Child("bg")->Child(name);
    piece->Get<Sprite>()->SetAlpha(enable ? 1 : 0);
    piece->SetPosition(piece->Position() + (enable ? away * -1 : away));
  };
  using ActionsUtils::GetScreenSizeInWorldPoint;
  move("pin-left", GetScreenSizeInWorldPoint(0.1f, -0.1f) * -1);
  move("pin-right", GetScreenSizeInWorldPoint(0.1f, 0.1f));
  move("cover-up", GetScreenSizeInWorldPoint(0, 0.1f));
  move("cover-down", GetScreenSizeInWorldPoint(0, 0.1f) * -1);
}

bool ArtGame2::IsColoured(float left) {
  if (left > 0.2f) return false;
  Log("Coloring Ended");
  return true;
}

void ArtGame2::CheckGameEnded() {
  _texture->Fill({0, 0, 0, 0});
  WandPainting::CheckGameEnded();
}

}  // namespace art::game2
