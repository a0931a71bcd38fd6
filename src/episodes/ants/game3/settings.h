// What the ants want, and the numbers of this game.
#pragma once

#include <memory>
#include <vector>

#include "engine/pictures/pictures.h"
#include "minigame/game_audio_manager.h"

namespace ants::game3 {
using namespace minigame;

enum class ItemType { Acorn, Bell, Leaf, Nut, Spica, Strawberry };

// One kind of thing. An ant and an item belong together when they have the same one.
struct ItemData {
  game3::ItemType ItemType{};
  PictureRef Sprite, SmallSprite;  // on the panel; in a bubble
  void Fields(FieldList& f) { f("ItemType", ItemType)("Sprite", Sprite)("SmallSprite", SmallSprite); }
};
using ItemDataRef = std::shared_ptr<ItemData>;

struct GameVoices {
  ClipPtr Intro, Task, Outro;
  void Fields(FieldList& f) { f("Intro", Intro)("Task", Task)("Outro", Outro); }
};

struct GameSounds {
  ClipPtr BubbleShow, GrabItem, ReleaseItem, WrongItem, RightItem;
  std::vector<ClipPtr> ItemsAppear;  // one of them for each item
  ClipPtr AntIdle, AntItem, AntTap, AntMove;
  void Fields(FieldList& f) {
    f("BubbleShow", BubbleShow)("GrabItem", GrabItem)("ReleaseItem", ReleaseItem)("WrongItem", WrongItem);
    f("RightItem", RightItem)("ItemsAppear", ItemsAppear);
    f("AntIdle", AntIdle)("AntItem", AntItem)("AntTap", AntTap)("AntMove", AntMove);
  }
};

struct ItemsSettings {
  std::vector<ItemDataRef> ItemDatas;
  float ShowDuration = 0.5f, DelayBetweenItems = 0.2f;  // seconds
  float ItemOffsetY = 0;                                // from so far above its place an item flies in, or below
  void Fields(FieldList& f) {
    f("ItemDatas", ItemDatas)("ShowDuration", ShowDuration)("DelayBetweenItems", DelayBetweenItems);
    f("ItemOffsetY", ItemOffsetY);
  }
};

struct QueueSettings {
  std::size_t InteractableAntCount = 0;                 // so many at the head show what they want
  float Speed = 1;                                      // units a second
  float DelayBetweenAnts = 0, DelayBetweenBubbles = 0;  // seconds
  void Fields(FieldList& f) {
    f("InteractableAntCount", InteractableAntCount)("Speed", Speed)("DelayBetweenAnts", DelayBetweenAnts);
    f("DelayBetweenBubbles", DelayBetweenBubbles);
  }
};

}  // namespace ants::game3

template <>
struct engine::EnumNames<ants::game3::ItemType> {
  static constexpr const char* kNames[] = {"Acorn", "Bell", "Leaf", "Nut", "Spica", "Strawberry"};
};
