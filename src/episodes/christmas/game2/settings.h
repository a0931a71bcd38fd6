// What the dressing game can be told by its scene. Seconds and world units.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/audio.h"
#include "engine/scene/fields.h"
#include "minigame/kit/steps.h"

namespace christmas::game2 {
using namespace engine;
using minigame::ClipsInTurn;

enum class AnimationType { None, Idle, Fun, RightClothes, RightHat, Tap, Wrong };
enum class ClothType { BasePants, BaseShirt, Shirt, Pants, Shoes, Hat };

// ---- a character's own

// The garments that it gets, by the names that figures know them by.
struct CharacterSkins {
  void Fields(FieldList& f);
  const std::string& GetSkinName(ClothType type) const;

  std::string BasePantsKey = "base-pants", BaseShirtKey = "base-shirt";  // worn in the beginning
  std::string SkinPantsKey = "pants", SkinShirtKey = "shirt", SkinShoesKey = "boots", SkinHatKey = "hat";
};

struct CharacterSettings {
  void Fields(FieldList& f) { f("skins", skins); }
  const std::string& GetSkinName(ClothType type) const { return skins.GetSkinName(type); }
  static const std::string& GetAnimationKey(AnimationType type);  // all figures know these moves

  CharacterSkins skins;
};

struct CharacterReaction {
  void Fields(FieldList& f);
  ClipPtr GetTapReactionSFX() { return TapReactionsSFX.Next(); }

  ClipsInTurn TapReactionsSFX;
  ClipPtr WrongItemReactionSFX, RightClothReactionSFX, RightHatReactionSFX;
};

// ---- the game's

struct GameSettings {
  void Fields(FieldList& f);

  int TotalIterations = 4;
  // One for each iteration. The figures dress in the order hat, shirt, pants, shoes.
  std::vector<ClothType> ClothOrder;
  std::vector<float> ItemScaleValueInBubble;

  float DelayBetweenBubblesShowUp = 0.2f;  // before each of them
  float BubbleShowDuration = 1.5f, BubbleHideDuration = 0.5f;
  float DelayBetweenBubblesAndShowItems = 0.5f;

  std::vector<Vec3> HiddenPositions{
      {-2.8f, 8, 0}, {0, 8, 0}, {2.8f, 8, 0}};  // above the screen, one for each character
  float ItemVisibleYPos = 3.88f;                // down to here they drop
  float DelayBetweenItemsShowUp = 0.2f;         // before each of them
  float ItemShowDuration = 0.5f;

  float DelayBetweenIterations = 0.5f;
  float EndGameDelay = 3;
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr GetTapReactionSFX() { return ItemAppearSFXs.Next(); }

  ClipPtr IntroVoice, TaskVoice, OutroVoice;
  ClipPtr BubbleAppearSFX, GameWinSFX;
  ClipsInTurn ItemAppearSFXs;
};

}  // namespace christmas::game2

namespace engine {
template <>
struct EnumNames<christmas::game2::ClothType> {
  static constexpr const char* kNames[] = {"BasePants", "BaseShirt", "Shirt", "Pants", "Shoes", "Hat"};
};
}  // namespace engine
