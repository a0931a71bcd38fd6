// Something that happens once, however many roads lead to it:
//
//   void Farm::Harvested() { if (isWon.FirstTime()) EndGame(); }
#pragma once

#include <utility>

namespace minigame {

class Once {
 public:
  bool FirstTime() { return !std::exchange(happened_, true); }
  bool Happened() const { return happened_; }
  void Again() { happened_ = false; }  // for the next round

 private:
  bool happened_ = false;
};

}  // namespace minigame
