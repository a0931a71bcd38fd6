/*
 * Scene changes fill a shared queue with the components that are not working yet; each frame's end
 * takes it up from the front and stops at the first Prepare that returns true.
 */
#include "engine/screen/coming_pictures.h"

#include <cmath>
#include <deque>

#include "engine/pictures/sprite.h"
#include "engine/scene/world.h"
#include "engine/screen/figure_actor.h"

namespace engine {

void PrepareComingPictures() {
  const auto coming = std::make_shared<std::deque<Ref<Component>>>();
  World& world = World::Now();
  world.onSceneChanged.Add({nullptr, [coming](const std::string&, const std::string&) {
                              // What is left of the scene before is dropped, so the queue holds
                              // components of the new scene only.
                              coming->clear();
                              for (const auto& root : World::Now().Roots())
                                for (const auto& component : root->GetBelow<Component>(true))
                                  if (!component->IsWorking()) coming->push_back(component);
                            }});
  world.At(Phase::FrameEnd, [coming](float) {
    while (!coming->empty()) {
      const Ref<Component> next = coming->front();
      if (const auto sprite = dynamic_cast<Sprite*>(next.Get()); sprite && sprite->picture)
        if (sprite->picture->Prepare(std::fabs(sprite->Object().WorldScale().x))) return;
      if (const auto actor = dynamic_cast<Actor*>(next.Get()); actor && actor->drawing)
        if (actor->drawing->Prepare(std::fabs(actor->Object().WorldScale().y), true)) return;
      // Reached when no Prepare returned true. Until then the component stays in front and is
      // asked again in the next frame.
      coming->pop_front();  // it has all that it needs
    }
  });
}

}  // namespace engine
