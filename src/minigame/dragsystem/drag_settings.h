// What the scenes of the drag system set: one data asset for each, in which only the differences stand. Seconds,
// degrees, world units, and scales as factors.
#pragma once

#include "engine/scene/fields.h"
#include "engine/scene/scene_file.h"
#include "engine/scene/tweens.h"

namespace minigame::DragSystem {
using namespace engine;

// What a second finger may do.
enum class MultiTouchType {
  FirstTouchOnly,  // nothing, while the first one holds an item
  LastTouchOnly,   // take an item, and the others let go
  Multitouch,      // hold an item of its own
};

struct DragSounds {  // a data asset; what it holds is up to the game
  void Fields(FieldList&) {}
};

struct DefaultDragHandlerSettings {
  float DragHoldScale = 1.1f, DragHoldScaleDuration = 0.2f;  // the pulse when an item is taken
  float SlotOffsetZ = 0.001f;                                // how far before its slot it lies
  float WrongTweenAngle = 15, WrongTweenDuration = 0.6f;
  float ApplyPositionDuration = 0.3f, ApplyRotationDuration = 0.15f, ApplyScaleDuration = 0.15f;
  Ease ApplyPositionEase = Ease::Linear, ApplyRotationEase = Ease::Linear, ApplyScaleEase = Ease::OutBack;
  float ApplyScaleOvershoot = 2;
  float ApplySlotEndTweenDuration = 0.15f, ApplySlotEndTweenMultiplier = 0.95f;  // the squash when it has arrived
  float ItemReturnDuration = 0.5f;
  Ease ItemReturnPositionEase = Ease::OutBack, ItemReturnRotationEase = Ease::Default,
       ItemReturnScaleEase = Ease::Default;
  std::shared_ptr<minigame::DragSystem::DragSounds> DragSounds;

  void Fields(FieldList& f) {
    f("DragHoldScale", DragHoldScale)("DragHoldScaleDuration", DragHoldScaleDuration)("SlotOffsetZ", SlotOffsetZ);
    f("WrongTweenAngle", WrongTweenAngle)("WrongTweenDuration", WrongTweenDuration);
    f("ApplyPositionDuration", ApplyPositionDuration)("ApplyPositionEase", ApplyPositionEase);
    f("ApplyRotationDuration", ApplyRotationDuration)("ApplyRotationEase", ApplyRotationEase);
    f("ApplyScaleDuration", ApplyScaleDuration)("ApplyScaleEase", ApplyScaleEase);
    f("ApplyScaleOvershoot", ApplyScaleOvershoot)("ApplySlotEndTweenDuration", ApplySlotEndTweenDuration);
    f("ApplySlotEndTweenMultiplier", ApplySlotEndTweenMultiplier)("ItemReturnDuration", ItemReturnDuration);
    f("ItemReturnPositionEase", ItemReturnPositionEase)("ItemReturnRotationEase", ItemReturnRotationEase);
    f("ItemReturnScaleEase", ItemReturnScaleEase)("DragSounds", DragSounds);
  }
};

struct DragParticlesSettings {
  std::shared_ptr<const Template> DragParticlesTemplate;  // of items without their own; its root has DragParticles
  void Fields(FieldList& f) { f("DragParticlesTemplate", DragParticlesTemplate); }
};

struct DragSettings {
  minigame::DragSystem::MultiTouchType MultiTouchType = minigame::DragSystem::MultiTouchType::Multitouch;
  std::uint32_t RaycastLayerMask = 0xffff;  // the physics layers of items and slots, a bit for each
  minigame::DragSystem::DefaultDragHandlerSettings DefaultDragHandlerSettings;
  DragParticlesSettings DefaultDragParticlesSettings;
  void Fields(FieldList& f) {
    f("MultiTouchType", MultiTouchType)("RaycastLayerMask", RaycastLayerMask);
    f("DefaultDragHandlerSettings", DefaultDragHandlerSettings);
    f("DefaultDragParticlesSettings", DefaultDragParticlesSettings);
  }
};

}  // namespace minigame::DragSystem

namespace engine {
template <>
struct EnumNames<minigame::DragSystem::MultiTouchType> {
  static constexpr const char* kNames[] = {"FirstTouchOnly", "LastTouchOnly", "Multitouch"};
};
}  // namespace engine
