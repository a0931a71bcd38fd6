#include "episodes/cheater/game2/game.h"

#include "engine/base/log.h"
#include "episodes/cheater/game2/tracing.h"
#include "minigame/multi_touch_manager.h"

namespace cheater::game2 {
namespace {
const Registered<CheaterGame2> kGame("cheater.game2/CheaterGame2");
}

void CheaterGame2::Fields(FieldList& f) {
  f("bigNumbers", bigNumbers)("smallNumbers", smallNumbers)("color", color)("tulma", tulma)("intro", intro);
  f("task", task);
  f("outro", outro)("jumpSound", jumpSound)("appearanceSound", appearanceSound)("happySound", happySound);
  f("finalSound", finalSound);
}

void CheaterGame2::StartGame() {
  for (const auto& digit : smallNumbers) digit->colour = {0, 0, 0, 0.15f};
  tulma->Play(1, "idle", kLoop);
}

Task<> CheaterGame2::Introduction() {
  co_await Seconds(0.5f);
  MultiTouchManager::EnableMultiTouches(true);
  if (activeNumberId == 0) co_await PlayVoiceOver(intro);
  if (activeNumberId == smallNumbers.size()) {
    EndingAnimation();
    co_return;
  }
  PlayVoiceOver(task);
  ShowNextNumber();
}

Task<> CheaterGame2::ShowNextNumber() {
  const auto digit = smallNumbers[activeNumberId];
  const auto number = bigNumbers.at(activeNumberId);
  posOfSmallNumber = digit->Object().Position().XY();
  scaleOfSmallNumber = digit->Object().Scale();
  Log("Number Jumping");
  PlaySoundEffect(jumpSound);
  digit->order = static_cast<int>(activeNumberId) * 100 + 100;
  JumpTo(digit->Object(), number->Object().Position(), 4, 1, 0.5f).Ease(Ease::InOutSine);
  ScaleTo(digit->Object(), 1, 0.5f).Ease(Ease::InOutSine);
  co_await Seconds(0.5f);
  number->Object().SetActive(true);
  number->StartGame([this] { BackToPlace(); });
}

void CheaterGame2::BackToPlace() {
  const auto digit = smallNumbers[activeNumberId];
  digit->colour = color.at(activeNumberId);
  PlaySoundEffect(happySound);
  tulma->Play(1, "right");
  tulma->Queue(1, "idle", kLoop)->mixSeconds = 0.3f;
  bigNumbers[activeNumberId]->Object().SetActive(false);
  MoveTo(digit->Object(), posOfSmallNumber, 0.5f);
  ScaleTo(digit->Object(), scaleOfSmallNumber, 0.5f);
  ++activeNumberId;
  Introduction();
}

Task<> CheaterGame2::EndingAnimation() {
  const auto symbols = Object().Child("sample")->Children();
  for (const auto& symbol : symbols) {
    MoveYTo(symbol, 0, 0.5f).Ease(Ease::OutBack);
    PlaySoundEffect(appearanceSound);
    co_await Seconds(0.25f);
  }
  PlayVoiceOver(outro);
  for (const auto& symbol : symbols) {
    const Vec2 scale = symbol->Scale();
    co_await ScaleTo(symbol, scale + Vec2{0.1f, 0.1f}, 0.25f).Ease(Ease::OutSine);
    co_await ScaleTo(symbol, scale, 0.25f).Ease(Ease::InOutSine);
  }
  PlaySoundEffect(finalSound);
  Celebrate();
  tulma->Play(1, "happy", kLoop);
  co_await Seconds(1);
  EndGame();
}

}  // namespace cheater::game2
