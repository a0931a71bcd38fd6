// Asks for a rating in the store, once the app has been played for a while, and at most once in three days. Who counts
// is rating_popup_manager.h.
#pragma once

#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace engagement {

class RateUs : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<RateUs>> instance;
  void OnStart() override {
    if (*instance) return;
    *instance = this;
    Survive(Object());
  }

  void ShowRateUsPopup(bool isCounter);  // false: what has just ended gets a moment first

  // Another way to choose the moment: by a score, which begins anew with every question. Nothing raises it by itself.
  static int GetScore();
  static void SetScore(int score);
  static void IncreamentScore(int increment) { SetScore(GetScore() + increment); }
  static bool GetRated();  // somebody has been asked before
  static void SetRated(bool rated);
  void ShowIfNeeded(int firstScore, int repeatedScore);

 private:
  engine::Task<> ShowAmazonDialog(bool isCounter);  // that store has no rating page of its own over the app
};

}  // namespace engagement
