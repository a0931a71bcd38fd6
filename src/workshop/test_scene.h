// "TestScene": a button for every game of every episode, for as long as a game has no place in the menu. Each shows the
// hero and a thing of its game.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene_file.h"
#include "engine/screen/controls.h"

namespace AgregateTest {

struct GameSceneListData {
  std::string EpisodeName;
  std::vector<std::string> SceneNames;  // their files
  void Fields(engine::FieldList& f) { f("EpisodeName", EpisodeName)("SceneNames", SceneNames); }
};

struct GameSceneList {
  std::vector<GameSceneListData> Data;
  void Fields(engine::FieldList& f) { f("Data", Data); }
  static GameSceneList OfContent();  // all that there are
};

class CommonSceneController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;  // the melody of the menu

 private:
  void AddButton(const std::string& episode, const std::string& sceneFile, engine::Colour colour);

  std::shared_ptr<GameSceneList> _gameSceneList;  // none: of the content
  engine::Ref<engine::SceneObject> _buttonsRoot;
  std::shared_ptr<const engine::Template> _gameButtonTemplate;  // its first label gets the name of the game
};

// Leads back to the list from every other scene: by its button, and when a game has ended.
class BackButtonHandler : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("backButton", _backButton); }
  void OnStart() override;
  void OnClickBackButton();

 private:
  static inline engine::PerRun<engine::Ref<BackButtonHandler>> s_instance;
  engine::Ref<engine::Button> _backButton;
};

}  // namespace AgregateTest
