/*
 * Ties the settings, clips and skins of the dressing game to the names under which a scene can set
 * them, and turns the game's enums into the names that figures know. The lookups return references
 * to strings that outlive the call.
 */
#include "episodes/christmas/game2/settings.h"

namespace christmas::game2 {

void CharacterSkins::Fields(FieldList& f) {
  f("BasePantsKey", BasePantsKey)("BaseShirtKey", BaseShirtKey)("SkinPantsKey", SkinPantsKey);
  f("SkinShirtKey", SkinShirtKey)("SkinShoesKey", SkinShoesKey)("SkinHatKey", SkinHatKey);
}

// The reference points into this object and follows later changes of the keys. A value outside the
// enum gets an empty name, which is static so that the reference stays valid.
const std::string& CharacterSkins::GetSkinName(ClothType type) const {
  static const std::string kNone;
  switch (type) {
    case ClothType::BasePants: return BasePantsKey;
    case ClothType::BaseShirt: return BaseShirtKey;
    case ClothType::Shirt: return SkinShirtKey;
    case ClothType::Pants: return SkinPantsKey;
    case ClothType::Shoes: return SkinShoesKey;
    case ClothType::Hat: return SkinHatKey;
  }
  return kNone;
}

const std::string& CharacterSettings::GetAnimationKey(AnimationType type) {
  // Indexed by the enum's number, so both lists must keep the same order: RightHat is 4 and gives
  // "right-hat". None gives an empty name, and nothing checks the range.
  static const std::string kNames[] = {"", "idle", "fun", "right-clothes", "right-hat", "tap", "wrong"};
  return kNames[static_cast<std::size_t>(type)];
}

void CharacterReaction::Fields(FieldList& f) {
  f("TapReactionsSFX", TapReactionsSFX)("WrongItemReactionSFX", WrongItemReactionSFX);
  f("RightClothReactionSFX", RightClothReactionSFX)("RightHatReactionSFX", RightHatReactionSFX);
}

void GameSettings::Fields(FieldList& f) {
  f("TotalIterations", TotalIterations)("ClothOrder", ClothOrder)("ItemScaleValueInBubble", ItemScaleValueInBubble);
  f("DelayBetweenBubblesShowUp", DelayBetweenBubblesShowUp)("BubbleShowDuration", BubbleShowDuration);
  f("BubbleHideDuration", BubbleHideDuration)("DelayBetweenBubblesAndShowItems", DelayBetweenBubblesAndShowItems);
  f("HiddenPositions", HiddenPositions)("ItemVisibleYPos", ItemVisibleYPos);
  f("DelayBetweenItemsShowUp", DelayBetweenItemsShowUp)("ItemShowDuration", ItemShowDuration);
  f("DelayBetweenIterations", DelayBetweenIterations)("EndGameDelay", EndGameDelay);
}

void GameAudio::Fields(FieldList& f) {
  f("IntroVoice", IntroVoice)("TaskVoice", TaskVoice)("OutroVoice", OutroVoice)("BubbleAppearSFX", BubbleAppearSFX);
  f("GameWinSFX", GameWinSFX)("ItemAppearSFXs", ItemAppearSFXs);
}

}  // namespace christmas::game2
