// A big number that is traced with a star. Its colour comes out behind the star.
#pragma once

#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/path_tracing.h"

namespace cheater::game2 {
using namespace minigame;

class TracingGame : public PathTracing {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;

  void StartGame(Callback<> OnGameFinished);

  void Taken() override;
  void Released() override {
    if (isOpen) StartHint();
  }
  void Reached(int) override { maskParent->SetActive(true); }  // no colour before the star sets out
  void Finished() override { TracingEnded(); }

 private:
  Task<> Introduction();
  void StartHint();
  void TracingEnded();

  Callback<> OnGameEndAction;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  IdleHint hint;
};

}  // namespace cheater::game2
