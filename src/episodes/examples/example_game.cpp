#include "episodes/examples/example_game.h"

#include <algorithm>

namespace Examples {

static const Registered<ExampleGame> kGame("examples/ExampleGame");
static const Registered<Utils::RestartSceneButton> kRestart("examples/RestartSceneButton");

Task<> ExampleGame::Introduction() {
  hero->Play(0, "wave");
  hero->Queue(0, "idle", kLoop);
  co_await PlayVoiceOver(intro);
}

Task<> ExampleGame::EndGame() {
  co_await Seconds(0.7f);  // the last thing reaches its place
  hero->Play(0, "fun", kLoop);
  PlaySoundEffect(sounds->FinalSoundEffect);
  co_await PlayVoiceOver(hooray);
  co_await CommonGameClass::EndGame();
}

void ExampleGame::EndWhenAllAreInPlace(
    const std::vector<Ref<CommonDragAndDropSystem::CommonDraggableElement>>& elements) {
  if (std::ranges::all_of(elements, [](const auto& element) { return element->IsInstalled(); })) EndGame();
}

}  // namespace Examples
