// A way through the snow in four parts: a bridge comes down, a snowball brings cards, a lift is repaired, and a second
// bridge gets its stones. After each part Ravina walks on.
#pragma once

#include "engine/screen/figure_actor.h"
#include "episodes/christmasstar/game_voices.h"
#include "minigame/common_game_class.h"

namespace christmasstar::game1 {
using namespace minigame;

struct GameSounds {
  void Fields(FieldList& f);
  ClipPtr GameStartSound, GameEndSound, MoveSound, FunSound, ArrowSound, ObjectPutSound, BridgeDownSound;
  ClipPtr SnowballAppearSound, CardsMatchSound, WrongSound, HideCardsSound, GetSound;
  ClipPtr MechanicInitSound, MechanicLoopSound, MechanicUpSound, MechanicItemEndSound, GameAppearSound;
  ClipPtr BridgeInitSound, BridgeUpSound;
  std::vector<ClipPtr> CardFlipSounds;
};

struct Steps {
  float pace = 1;           // of the legs
  float silentSeconds = 0;  // before they are heard
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void StartNextStage();  // or the end, after the last one

  // To a place of that name. Ends when the character stands there.
  Task<> Walk(std::string place, float seconds, Steps steps = {});
  Task<> Rejoice(ClipPtr praise);
  Ref<Actor> Rig() const { return _rig; }
  using CommonGameClass::ThrowConfetti;

  GameSounds sounds;

 private:
  std::vector<WiredEvent<>> _gameStages;  // their operations "Launch"; their objects are not active before
  int _currentStageIndex = -1;
  Ref<Actor> _rig;
  Ref<SceneObject> _places;
};

// What the parts have in common. Each is a component too, of whatever kind its play needs.
class GameStage {
 public:
  void StageFields(FieldList& f) { f("_gameVoices", _gameVoices)("_gameController", _gameController); }

 protected:
  const GameSounds& Sounds() const { return _gameController->sounds; }
  void End() { _gameController->StartNextStage(); }
  GameVoices _gameVoices;
  Ref<GameController> _gameController;
};

}  // namespace christmasstar::game1
