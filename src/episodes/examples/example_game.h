// What the example games have in common: a hero who asks for something, and is glad when it is done.
// They show the older ways to drag things, piece by piece. A new game takes the kit, as manners/game1 does.
#pragma once

#include "engine/screen/controls.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/draggable_element.h"

namespace Examples {
using namespace minigame;

class ExampleGame : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  Task<> EndGame() override;
  void BeSad();  // for a moment
  bool EndWhenAllAreInPlace(const std::vector<Ref<CommonDragAndDropSystem::CommonDraggableElement>>& elements);

  ClipPtr intro, hooray;
  Ref<Actor> hero;
  std::shared_ptr<CommonGameSounds> sounds = CommonGameSounds::Usual();
};

namespace Utils {

// Beside a button: begins the scene anew.
class RestartSceneButton : public Component {
 public:
  void OnCreated() override { Object().Get<Button>()->onClick.Add(this, &RestartSceneButton::RestartScene); }
  void RestartScene() { World::Now().LoadScene(World::Now().ActiveScene()); }
};

}  // namespace Utils
}  // namespace Examples
