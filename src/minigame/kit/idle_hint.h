// Shows what to do when a child has done nothing for a while, and again and again until something happens:
//
//   hint.Start([this] { HintController::ShowHint(leaf, basket, 0.35f, 0.5f); });
//   void Garden::OnPointerDown(Pointer&) { hint.Restart(); }
//   hint.Stop();                                                  // the round is won
//
// It counts only while the component that started it works, and ends with it. A hint that is due waits for a finger that
// moves. HintManager (hint_timers.h) does the same for games that drag elements of the framework.
#pragma once

#include <functional>
#include <memory>

#include "engine/scene/tasks.h"

namespace minigame {
using namespace engine;

class IdleHint {
 public:
  explicit IdleHint(float period = 8, float repeat = 0) : period(period), repeat(repeat) {}
  void Fields(FieldList& f) { f("period", period)("repeat", repeat); }

  float period;                      // seconds until the first time
  float repeat;                      // from one time to the next; 0: the same
  std::function<bool()> showsWhile;  // none: always. A hint that is due waits for it
  bool anyFinger = false;            // on the glass, also one that rests, hides the hand and puts the count back

  void Start(Callback<> show);  // from the beginning, whatever it did before
  void Takes(float seconds);    // the hand, or what it shows, is on its way for so long. Then the count begins
  void Restart();               // the hand is hidden, the count begins anew. On or off stays as it was
  void Stop();                  // the same, and off
  bool IsOn() const { return !run_.IsOver(); }

 private:
  struct Count {
    float left = 0, period = 0;  // seconds
    bool anyFinger = false;
    double arrives = 0;  // the hand, though somebody may have hidden it on its way
  };
  static Task<> Run(std::shared_ptr<Count> count, Callback<> show, float repeat, std::function<bool()> showsWhile);
  std::shared_ptr<Count> count_ = std::make_shared<Count>();
  Task<> run_;
};

bool AFingerMoves();  // one that only trembles does not

}  // namespace minigame
