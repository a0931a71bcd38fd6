// What every game tells its surroundings: that it starts, has ended, is left. Who listens for the whole run hands over
// callbacks that belong to no component of a scene.
#pragma once

#include "engine/base/events.h"
#include "engine/scene/world.h"

namespace minigame {
using namespace engine;

namespace GameEventManager {

inline PerRun<Event<>> OnStartGame;         // before the game sets itself up
inline PerRun<Event<>> OnFinishGame;        // the child has done it
inline PerRun<Event<>> OnApplicationQuit;   // while a game runs
inline PerRun<Event<>> OnGameSceneDestroy;  // finished or not

inline void TriggerStartGame() { (*OnStartGame)(); }
inline void TriggerFinishGame() { (*OnFinishGame)(); }
inline void TriggerApplicationQuit() { (*OnApplicationQuit)(); }
inline void TriggerGameSceneDestroyed() { (*OnGameSceneDestroy)(); }

}  // namespace GameEventManager
}  // namespace minigame
