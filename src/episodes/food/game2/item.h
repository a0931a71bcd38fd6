// What is known of a food: where it lands, and whether it may.
#pragma once

#include "engine/scene/scene.h"

namespace food::game2 {
using namespace engine;

class FoodGame2Item : public Component {
 public:
  void Fields(FieldList& f) override {
    f("isItem", isItem)("PlaceOnTray", PlaceOnTray)("SortingLayer", SortingLayer)("Shadow", Shadow);
  }
  bool isItem = false;  // the right one of its round; a part of the burger may be placed now
  Ref<SceneObject> PlaceOnTray;
  int SortingLayer = 5;     // its order there
  Ref<SceneObject> Shadow;  // seen once it lies on the tray
};

}  // namespace food::game2
