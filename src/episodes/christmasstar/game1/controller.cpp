#include "episodes/christmasstar/game1/controller.h"

#include "minigame/multi_touch_manager.h"

namespace christmasstar::game1 {
namespace {
const Registered<GameController> kGame("christmasstar.game1/GameController");
}

void GameSounds::Fields(FieldList& f) {
  f("GameStartSound", GameStartSound)("GameEndSound", GameEndSound)("MoveSound", MoveSound)("FunSound", FunSound);
  f("ArrowSound", ArrowSound)("ObjectPutSound", ObjectPutSound)("BridgeDownSound", BridgeDownSound);
  f("SnowballAppearSound", SnowballAppearSound)("CardsMatchSound", CardsMatchSound)("WrongSound", WrongSound);
  f("HideCardsSound", HideCardsSound)("GetSound", GetSound)("MechanicInitSound", MechanicInitSound);
  f("MechanicLoopSound", MechanicLoopSound)("MechanicUpSound", MechanicUpSound);
  f("MechanicItemEndSound", MechanicItemEndSound)("GameAppearSound", GameAppearSound);
  f("BridgeInitSound", BridgeInitSound)("BridgeUpSound", BridgeUpSound)("CardFlipSounds", CardFlipSounds);
}

void GameController::Fields(FieldList& f) {
  f("_gameStages", _gameStages)("_rig", _rig)("_places", _places)("GameSounds", sounds);
}

void GameController::StartGame() { MultiTouchManager::EnableMultiTouches(true); }

Task<> GameController::Introduction() {
  PlaySoundEffect(sounds.GameStartSound);
  co_await Walk("character-in", 3, {.silentSeconds = 0.5f});
  StartNextStage();
}

void GameController::StartNextStage() {
  if (++_currentStageIndex == static_cast<int>(_gameStages.size())) {
    PlaySoundEffect(sounds.GameEndSound);
    EndGame();
    return;
  }
  WiredEvent<>& stage = _gameStages.at(static_cast<std::size_t>(_currentStageIndex));
  for (const auto& call : stage.wired) call.target->Object().SetActive(true);
  stage();
}

Task<> GameController::Walk(std::string place, float seconds, Steps steps) {
  _rig->Play(0, "move", kLoop)->timeScale = steps.pace;
  const Tween way = MoveTo(_rig->Object(), _places->Child(place)->Position().XY(), seconds).Ease(Ease::Linear);
  if (steps.silentSeconds > 0) co_await Seconds(steps.silentSeconds);
  const int sound = PlaySoundEffect(sounds.MoveSound, true);
  co_await way;
  StopSoundEffect(sound);
  _rig->Play(0, "idle", kLoop);
}

Task<> GameController::Rejoice(ClipPtr praise) {
  _rig->Play(0, "fun");
  PlaySoundEffect(sounds.FunSound);
  co_await Seconds(2);
  _rig->Play(0, "idle", kLoop);
  co_await PlayVoiceOver(praise);
}

}  // namespace christmasstar::game1
