// What the controller of every game derives from:
//
//   class GameController : public CommonGameClass {
//    public:
//     void Fields(FieldList& f) override { f("intro", intro)("hooray", hooray); f.Child("items", items); }
//     void StartGame() override { Shuffle(...); }
//     Task<> Introduction() override {
//       co_await PlayVoiceOver(intro);
//       ...
//     }
//     Task<> EndGame() override {                // only if something happens before the end
//       Celebrate();
//       co_await PlayVoiceOver(hooray);
//       co_await CommonGameClass::EndGame();
//     }
//
// When its scene starts: the start event, StartGame, then Introduction up to its first wait, all in one go.
#pragma once

#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"
#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"
#include "minigame/game_event_manager.h"

namespace minigame {

class CommonGameClass : public Component {
 public:
  virtual void StartGame() = 0;
  virtual Task<> Introduction() = 0;
  virtual Task<> EndGame();  // one finger counts again, and the end is told. Called by the game, once

  // All heroes who are to be seen cheer from now on, with room for their arms, in a rain of confetti. Called where the last
  // line begins. Who is glad in his own way already ("hold-fun") goes on with it; `busy` has a last move of his own.
  void Celebrate(Ref<Actor> busy = nullptr);
  // For an end that happens somewhere small: the camera comes near within a second, and shows nothing that isn't drawn.
  void LookCloser(Vec2 place);

  // An override calls these too, unless the event is not to be told.
  void OnStart() override;
  void OnQuit() override { GameEventManager::TriggerApplicationQuit(); }
  void OnDestroyed() override { GameEventManager::TriggerGameSceneDestroyed(); }

 protected:
  void ThrowConfetti();  // alone: all heroes have last moves of their own

 private:
  bool celebrates_ = false;
};

}  // namespace minigame
