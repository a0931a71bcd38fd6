// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#include "episodes/examples/example_game.h"

#include <algorithm>

namespace Examples {

static const Registered<ExampleGame> kGame("examples/ExampleGame");
static const Registered<Utils::RestartSceneButton> kRestart("examples/RestartSceneButton");

void ExampleGame::Fields(FieldList& f) { f("intro", intro)("hooray", hooray)("hero", hero); }

Task<> ExampleGame::Introduction() {
  hero->Play(0, "wave");
  hero->Queue(0, "idle", kLoop);
  co_await PlayVoiceOver(intro);
}

void ExampleGame::BeSad() {
  hero->Play(0, "sad");
  hero->Queue(0, "idle", kLoop);
}

Task<> ExampleGame::EndGame() {
  co_await Seconds(0.7f);  // the last thing reaches its place
  Celebrate();
  PlaySoundEffect(sounds->FinalSoundEffect);
  co_await PlayVoiceOver(hooray);
  co_await CommonGameClass::EndGame();
}

bool ExampleGame::EndWhenAllAreInPlace(
    const std::vector<Ref<CommonDragAndDropSystem::CommonDraggableElement>>& elements) {
  const bool areThere = std::ranges::all_of(elements, [](const auto& element) { return element->IsInstalled(); });
  if (areThere) EndGame();
  return areThere;
}

}  // namespace Examples
