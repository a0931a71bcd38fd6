// A dark room. Five candles are lit (candle.h), and then there is light enough to put one half of an old map together.
// After that it all begins again, for the other half.
#pragma once

#include "engine/screen/figure_actor.h"
#include "episodes/night/game2/candle.h"
#include "minigame/kit/drag_to_place.h"

namespace night::game2 {

// The pieces are cut from the map when the game begins. Where one belongs, its half of the map has a child of its name.
class ZumelGame2Controller : public DragToPlace<CommonGameClass> {
 public:
  ZumelGame2Controller();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnDestroyed() override {}  // nobody hears that this scene has gone

  void OnPointerDown(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;
  Task<> Settle(Piece piece, Slot slot) override;

  std::vector<Ref<ZumelGame2Candle>> _candles;

 private:
  using Puzzles = std::vector<Ref<SceneObject>>;

  void CutPuzzles(Ref<SceneObject> map, Puzzles puzzles, float middle);
  Task<> LightCandle(Ref<ZumelGame2Candle> candle);
  Task<> Explain();
  Task<> PlayHalf(Ref<SceneObject> map, Puzzles puzzles, ClipPtr welcome);
  Task<> IterationCandles();
  Task<> ExplainPuzzles(ClipPtr welcome);
  Task<> Show(Ref<SceneObject> map, float sinks, float grows);
  Task<> ChangeHalves();
  Task<> PraiseFirstHalf();
  Task<> JoinHalves();
  Task<> PraiseSecondHalf();
  void HintCandles();
  bool AllAreLit() const;

  Ref<SceneObject> _map, _mapLeft, _mapRight, _candlesParent;
  Puzzles _puzzlesLeft, _puzzlesRight;
  Ref<Sprite> _black;  // over everything while the halves change
  Ref<Actor> hero;
  std::vector<ClipPtr> _voice, _voiceCompliment;  // in the order of Line and Praise
  ClipPtr _faerSound, _shortSound, _longSounds;
  int _numberCandles = 0;  // that were lit, in both halves
  Completion<> allAreLit;
};

}  // namespace night::game2
