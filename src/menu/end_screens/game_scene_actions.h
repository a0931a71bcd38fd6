// What happens around a game, which itself knows nothing of menus: it gets its corner buttons and its music when it
// starts, and the child gets home from it.
//
//   GameSceneActions::SetupGameSceneEvents();                    // before any game is opened
//   GameSceneModel::SetupGameSceneData("ants", 2, false);
//   SceneTransition::_instance().LoadSceneAsyncWithTransition("Game2", 1, black);
#pragma once

namespace menu::GameSceneActions {

void SetupGameSceneEvents();  // once per run, however often it is called

void OnHomeButtonPressed();
void OnSkipButtonPressed();                                     // in stories: asks first
void OnRepeatButtonPressed();                                   // once the game has ended
inline void OnEscapeButtonClicked() { OnHomeButtonPressed(); }  // the back key

}  // namespace menu::GameSceneActions
