/*
 * Picks the animation key or the clip that belongs to an item type, and ties the settings' members
 * to the names by which a FieldList knows them. The getters share one three-way choice.
 */
#include "episodes/episode37/game1/settings.h"

namespace episode37::game1 {
namespace {

// Whatever is neither Hat nor Loupe gets the third value, so a new ItemType would silently be
// treated as NoteBook. The result refers to one of the arguments, which must outlive it; here they
// are members.
template <class T>
const T& ForType(ItemType type, const T& hat, const T& loupe, const T& noteBook) {
  return type == ItemType::Hat ? hat : type == ItemType::Loupe ? loupe : noteBook;
}

}  // namespace

// With the default keys Loupe gives "loupe". The reference lasts as long as these settings do.
const std::string& GameSettings::GetCorrectAnimationKey(ItemType type) const {
  return ForType(type, HatReactionKey, LoupeReactionKey, NoteBookReactionKey);
}
ClipPtr GameAudio::GetTaskVO(ItemType type) const { return ForType(type, HatTaskVO, LoupeTaskVO, NoteBookTaskVO); }
ClipPtr GameAudio::GetRightReactionAudio(ItemType type) const {
  return ForType(type, HatRightReactionSFX, LoupeRightReactionSFX, NoteBookRightReactionSFX);
}

void GameSettings::Fields(FieldList& f) {
  f("IdleAnimationKey", IdleAnimationKey)("BubbleReactionKey", BubbleReactionKey);
  f("WrongItemReactionKey", WrongItemReactionKey)("OnTapReactionKey", OnTapReactionKey);
  f("HatReactionKey", HatReactionKey)("LoupeReactionKey", LoupeReactionKey);
  f("NoteBookReactionKey", NoteBookReactionKey)("TimeToEndIteration", TimeToEndIteration);
  f("BubbleReactionDelay", BubbleReactionDelay);
}
// Unlike the animation keys, these clips have no defaults in the header.
void GameAudio::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("OutroVO", OutroVO)("HatTaskVO", HatTaskVO)("LoupeTaskVO", LoupeTaskVO);
  f("NoteBookTaskVO", NoteBookTaskVO)("ItemCorrectSFX", ItemCorrectSFX)("ItemWrongSFX", ItemWrongSFX);
  f("BubbleAndItemsAppearSFX", BubbleAndItemsAppearSFX)("GameWinSFX", GameWinSFX);
  f("BubbleWatchReactionSFX", BubbleWatchReactionSFX)("WrongItemReactionSFX", WrongItemReactionSFX);
  f("OnTapReactionSFX", OnTapReactionSFX)("HatRightReactionSFX", HatRightReactionSFX);
  f("LoupeRightReactionSFX", LoupeRightReactionSFX)("NoteBookRightReactionSFX", NoteBookRightReactionSFX);
}

}  // namespace episode37::game1
