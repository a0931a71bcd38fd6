// A hero who is glad to be tapped: a short move, a sound, then he goes on as before. While he does something else,
// or walks, he lets nobody disturb him. All of it stands in the scene:
//
//   {"name": "pexo", "Actor": {"figure": "pexo", "plays": "idle"}, "FigureSprite": {},
//    "minigame/TapHero": {"plays": "fun", "sounds": ["sounds/giggle"], "pauseSeconds": 1.5}}
//
// He can be tapped all over. Where that is too much, give him a collider.
#pragma once

#include <string>

#include "engine/screen/input.h"
#include "minigame/kit/steps.h"

namespace minigame {

class TapHero : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  void OnPointerDown(Pointer&) override;

  std::string plays = "fun";
  ClipsInTurn sounds;
  float pauseSeconds = 1.5f;  // until he can be tapped again
  bool isOpen = true;         // closed: he has something else to do
  bool onlyInPlay = false;    // he waits until the game takes touch, too
  WiredEvent<> onTapped;      // at every press, also when he lets nobody disturb him

 private:
  double readyAt_ = 0;
};

}  // namespace minigame
