// A town whose lamps burn with the power of three smoking factories. They go into the bin; then batteries and wind wheels
// light the lamps again.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace electricity::game2 {
using namespace minigame;

class Factories : public Component {  // on each factory
 public:
  bool isActive = true;  // it smokes
};

// Stands above the factories, the batteries and the turbines. What is dragged has the name of its silhouette.
class ElectricityGameTwo : public DragToPlace<CommonGameClass> {
 public:
  ElectricityGameTwo();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece piece, Slot slot) override;
  void Taken(Piece piece) override;
  void CameHome(Piece piece) override;
  Task<> Settle(Piece piece, Slot slot) override;

  std::vector<Ref<SceneObject>> _smokes, _factories;  // a factory has a child "pos", its chimney
  std::vector<Ref<SceneObject>> _shelves;  // that of the bin, with the lid "trash_cup", and that of the new things
  Ref<SceneObject> _trashCanMain, _trashCanHole;
  std::vector<Ref<Sprite>> _lights;
  std::vector<Ref<SceneObject>> _silhouettes, _batteries, _turbines;  // a turbine has a child "front", its wheel
  std::vector<Ref<SceneObject>> _batteriesInitPoses, _turbinesInitPoses, _clouds;
  Ref<Actor> hero;  // stands where the shelf was in the end
  ClipPtr introMain, taskMain, taskOne, outroOne, taskTwo, outroTwo, taskThree, outroThree;
  std::vector<ClipPtr> trashSounds, powerOffSounds, batterySounds;
  ClipPtr fanSound;

 private:
  Task<> CloudsAnimation(Ref<SceneObject> cloud);
  Task<> FactoriesSmoke(Ref<SceneObject> factory);
  Task<> SmokeAnimation(Vec3 chimney);  // one puff
  void TurnOffLight(std::size_t factory);
  void TurnOnLight();

  Task<> ShelfSetup();
  Task<> RemoveFactories(Piece factory);

  Task<> RoundTwoSetup();
  Task<> ShowSilhouettes();
  void ShowBatteries();
  Task<> ShowTurbines();
  void Rise(Piece item, Ref<SceneObject> place);
  Task<> Put(Piece item, Slot silhouette);

  float _width = 0, _height = 0;  // of what is seen
  int _round = 0;                 // 0: factories, 1: what comes after them
  int a = 0, b = 0;               // factories thrown away, things put in their places
};

}  // namespace electricity::game2
