// What the packing game can be told by its scene. Seconds.
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/pictures.h"
#include "engine/scene/audio.h"
#include "engine/scene/fields.h"

namespace episode37::game1 {
using namespace engine;

enum class ItemType { Hat, Loupe, NoteBook };

struct Iteration {
  void Fields(FieldList& f) { f("ItemType", ItemType)("Sprites", Sprites)("CorrectSprite", CorrectSprite); }
  enum ItemType ItemType = ItemType::Hat;  // what is wanted
  std::vector<PictureRef> Sprites;         // what stands on the shelf
  PictureRef CorrectSprite;                // one of them
};

struct GameSettings {
  void Fields(FieldList& f);
  const std::string& GetCorrectAnimationKey(ItemType type) const;

  std::string IdleAnimationKey = "idle", BubbleReactionKey = "bubble";
  std::string WrongItemReactionKey = "wrong", OnTapReactionKey = "tap";
  std::string HatReactionKey = "hat", LoupeReactionKey = "loupe", NoteBookReactionKey = "notebook";
  float TimeToEndIteration = 2.5f;   // from the right tap to the next round
  float BubbleReactionDelay = 0.5f;  // until the thinker looks at the bubble
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr GetTaskVO(ItemType type) const;
  ClipPtr GetRightReactionAudio(ItemType type) const;

  ClipPtr IntroVO, OutroVO, HatTaskVO, LoupeTaskVO, NoteBookTaskVO;
  ClipPtr ItemCorrectSFX, ItemWrongSFX, BubbleAndItemsAppearSFX, GameWinSFX;
  ClipPtr BubbleWatchReactionSFX, WrongItemReactionSFX;
  std::vector<ClipPtr> OnTapReactionSFX;
  ClipPtr HatRightReactionSFX, LoupeRightReactionSFX, NoteBookRightReactionSFX;
};

}  // namespace episode37::game1

template <>
struct engine::EnumNames<episode37::game1::ItemType> {
  static constexpr const char* kNames[] = {"Hat", "Loupe", "NoteBook"};
};
