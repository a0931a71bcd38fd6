// What a drag-to-place game sets in its own way: one data asset for each game, in which only the differences stand.
//
//   {"dropType": "SlotObjects", "autoInstallFactor": 0.2, "returnBack": {"returnCase": "Never"}}
//
// Seconds, world units, and scales as factors.
#pragma once

#include "engine/scene/audio.h"
#include "engine/scene/fields.h"
#include "engine/scene/tweens.h"

namespace minigame::CommonDragAndDropSystem {
using namespace engine;

enum class ItemCount {
  SingleItem,     // the element itself flies to its slot
  CombinedItems,  // it holds several pieces, each with a place of its own
};
enum class DropType {
  DropArea,     // slots are colliders: the first one with the element's middle in it counts
  SlotObjects,  // slots are pictures: the nearest one counts, when it is near enough
};
enum class InstallationCheck { None, AutoInstallation /* while it is dragged */, OnTouchRelease, Both };
enum class PutAnimation { LinearMove, JumpMove };
enum class ReturnCase {
  WhenNotInstalled,
  OnlyWhenWrong,  // let go anywhere else, it stays there
  Never,
};

struct BaseAnimation {
  float duration;
  engine::Ease ease;
  void Fields(FieldList& f) { f("duration", duration)("ease", ease); }
};

struct RotationAnimationSettings : BaseAnimation {};

struct ScalingAnimationSettings : BaseAnimation {
  bool useIntermediateScale = true;  // a little beyond on the way, half of the time each
  float scaleReductionFactor = 0.95f;
  void Fields(FieldList& f) {
    BaseAnimation::Fields(f);
    f("useIntermediateScale", useIntermediateScale)("scaleReductionFactor", scaleReductionFactor);
  }
};

struct LinearMoveSettings {
  LinearMoveSettings(bool useAutoDuration, engine::Ease ease) : useAutoDuration(useAutoDuration), ease(ease) {}
  LinearMoveSettings(float duration, engine::Ease ease) : useAutoDuration(false), duration(duration), ease(ease) {}

  bool useAutoDuration;  // longer ways take longer
  float speed = 2;       // half screen heights a second
  float duration = 0.5f;
  engine::Ease ease;
  void Fields(FieldList& f) {
    f("useAutoDuration", useAutoDuration)("speed", speed)("duration", duration)("ease", ease);
  }
};

struct JumpMoveSettings {
  float duration = 0.5f;
  float jumpPower = 1;  // height
  int jumpNumbs = 0;    // none is one as well
  void Fields(FieldList& f) { f("duration", duration)("jumpPower", jumpPower)("jumpNumbs", jumpNumbs); }
};

struct TouchAnimationSettings {
  bool scaleToFinalValue = true;   // else to the element's own scale
  bool rotateToFinalValue = true;  // else to its own rotation
  float duration = 0.2f;
  float scaleMagnificationFactor = 1.05f;  // how far beyond on the way when the element grows...
  float scaleReductionFactor = 0.95f;      // ...and when it shrinks
  engine::Ease rotationEase = Ease::Linear;
  void Fields(FieldList& f) {
    f("scaleToFinalValue", scaleToFinalValue)("rotateToFinalValue", rotateToFinalValue)("duration", duration);
    f("scaleMagnificationFactor", scaleMagnificationFactor)("scaleReductionFactor", scaleReductionFactor);
    f("rotationEase", rotationEase);
  }
};

struct PutInPlaceAnimationSettings {
  PutAnimation putAnimation = PutAnimation::LinearMove;
  LinearMoveSettings linearMoveSettings{true, Ease::Linear};
  JumpMoveSettings jumpMoveSettings;
  bool useMoveDurationForScalingAndRotating = false;
  bool scaleWhenFinalPositionReached = true;               // else while it moves
  ScalingAnimationSettings scaling{{0.2f, Ease::Linear}};  // the ease is that of combined pieces in flight
  RotationAnimationSettings rotating{{0.2f, Ease::Linear}};
  // With a final transform the element takes these from it, not from the slot:
  bool takeFinalTransformPosition = true, takeFinalTransformRotation = true, takeFinalTransformScale = true;
  bool autoChangeSortingOrder = true;  // to the placed one, at the end of a move or half-way through a jump
  void Fields(FieldList& f) {
    f("putAnimation", putAnimation)("linearMoveSettings", linearMoveSettings)("jumpMoveSettings", jumpMoveSettings);
    f("useMoveDurationForScalingAndRotating", useMoveDurationForScalingAndRotating);
    f("scaleWhenFinalPositionReached", scaleWhenFinalPositionReached)("scaling", scaling)("rotating", rotating);
    f("takeFinalTransformPosition", takeFinalTransformPosition);
    f("takeFinalTransformRotation", takeFinalTransformRotation)("takeFinalTransformScale", takeFinalTransformScale);
    f("autoChangeSortingOrder", autoChangeSortingOrder);
  }
};

struct ReturnAnimationSettings {
  ReturnCase returnCase = ReturnCase::WhenNotInstalled;
  LinearMoveSettings positioning{true, Ease::OutBack};
  bool useMoveDurationForScalingAndRotating = false;
  BaseAnimation scaling{0.2f, Ease::Linear};
  BaseAnimation rotating{0.2f, Ease::Linear};
  void Fields(FieldList& f) {
    f("returnCase", returnCase)("positioning", positioning)("scaling", scaling)("rotating", rotating);
    f("useMoveDurationForScalingAndRotating", useMoveDurationForScalingAndRotating);
  }
};

struct DragAndDropBaseAudio {
  ClipPtr touchSound, correctSound, wrongSound;
  ClipPtr releasedSound;  // at the start of every way home
  void Fields(FieldList& f) {
    f("touchSound", touchSound)("correctSound", correctSound)("wrongSound", wrongSound)("releasedSound", releasedSound);
  }
};

struct CommonDragAndDropSettings {
  ItemCount itemCount = ItemCount::SingleItem;
  bool useBaseDragAndDropAudio = true;
  DragAndDropBaseAudio dragAndDropBaseAudio;
  DropType dropType = DropType::DropArea;
  InstallationCheck installationCheck = InstallationCheck::Both;
  bool blockItemsWhenInstalled = true;
  // How near is near enough, as parts of the distance from the middle of a slot to its corner:
  float autoInstallFactor = 0.1f;  // while it is dragged
  float onMouseReleaseFactor = 1;  // when it is let go; for SlotObjects
  TouchAnimationSettings touch;
  PutInPlaceAnimationSettings putInPlace;
  ReturnAnimationSettings returnBack;
  void Fields(FieldList& f) {
    f("itemCount", itemCount)("useBaseDragAndDropAudio", useBaseDragAndDropAudio);
    f("dragAndDropBaseAudio", dragAndDropBaseAudio)("dropType", dropType)("installationCheck", installationCheck);
    f("blockItemsWhenInstalled", blockItemsWhenInstalled)("autoInstallFactor", autoInstallFactor);
    f("onMouseReleaseFactor", onMouseReleaseFactor)("touch", touch)("putInPlace", putInPlace)("returnBack", returnBack);
  }
};

}  // namespace minigame::CommonDragAndDropSystem

namespace engine {
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::ItemCount> {
  static constexpr const char* kNames[] = {"SingleItem", "CombinedItems"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::DropType> {
  static constexpr const char* kNames[] = {"DropArea", "SlotObjects"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::InstallationCheck> {
  static constexpr const char* kNames[] = {"None", "AutoInstallation", "OnTouchRelease", "Both"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::PutAnimation> {
  static constexpr const char* kNames[] = {"LinearMove", "JumpMove"};
};
template <>
struct EnumNames<minigame::CommonDragAndDropSystem::ReturnCase> {
  static constexpr const char* kNames[] = {"WhenNotInstalled", "OnlyWhenWrong", "Never"};
};
}  // namespace engine
