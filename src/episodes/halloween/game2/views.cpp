#include "episodes/halloween/game2/views.h"

#include "engine/base/log.h"
#include "minigame/extensions.h"
#include "minigame/game_audio_manager.h"
#include "minigame/kit/any_of.h"

namespace halloween::game2 {
using namespace minigame;

static const Registered<CharacterView> kCharacterView("halloween.game2/CharacterView");
static const Registered<ItemView> kItemView("halloween.game2/ItemView");
static const Registered<ShelfView> kShelfView("halloween.game2/ShelfView");

// ---- who dresses up

void CharacterView::OnStart() {
  _skeletonAnimation = Object().Get<Actor>();
  _skeletonAnimation->Play(1, _idleAnimation, kLoop);
  _bubbleSceneObject->SetScale(0);
  AddSkin("standart");
}

void CharacterView::ShowSkinAsync(int currentIteration) {
  AddSkin(_skinNames.at(static_cast<std::size_t>(currentIteration)));
  _skeletonAnimation->SetSkin(_combinedSkin);
  _skeletonAnimation->ResetSlots();
  PlaySoundEffect(AnyOf(_sounds->Wear));
}

void CharacterView::AddSkin(const std::string& name) {
  if (const FigureSkin* piece = _skeletonAnimation->FindSkin(name)) _combinedSkin.Add(*piece);
}

void CharacterView::PlayRightAnimation() {
  _skeletonAnimation->React(_rightAnimation);
  PlaySoundEffect(AnyOf(_sounds->Right));
}
void CharacterView::PlayWrongAnimation() {
  _skeletonAnimation->React(_wrongAnimation);
  PlaySoundEffect(AnyOf(_sounds->Wrong));
}
void CharacterView::PlayFunAnimation() {
  _skeletonAnimation->React(_funAnimation);
  PlaySoundEffect(_sounds->Fun);
}
void CharacterView::PlayTapAnimation() {
  if (!_skeletonAnimation->IsResting()) return;
  _skeletonAnimation->React(_tapAnimation);
  PlaySoundEffect(AnyOf(_sounds->Tap));
}

void CharacterView::EnableBubbleAnimation(int iteration, bool enable) {
  constexpr float kSeconds = 0.5f;
  const auto bubble = _bubbleSceneObject, wish = _bubbleObjects.at(static_cast<std::size_t>(iteration));
  if (enable) {
    wish->SetActive(true);
    ScaleTo(bubble, 1, kSeconds).Then([=] {
      ScaleTo(bubble, 1.05f, 1).Ease(Ease::InOutSine).Loops(-1, Loop::ThereAndBack);
    });
  } else {
    KillTweens(bubble);
    ScaleTo(bubble, 0, kSeconds).Then([=] { wish->SetActive(false); });
  }
}

Vec2 CharacterView::CurrentIterationSlotPosition(int currentIteration) const {
  const std::string& name = _slotNames.at(static_cast<std::size_t>(currentIteration));
  if (const auto place = _skeletonAnimation->SlotInWorld(name)) return *place;
  LogWarning("No character slot named: " + name);
  return {};
}

// ---- a piece

void ItemView::EnableInnerItems(bool enable) {
  for (const auto& inner : _innerItems) inner->SetActive(enable);
  if (!_innerItems.empty()) Object().Get<Sprite>()->SetOn(!enable);
}

Task<> ItemView::InstallToCharacterAsync(Ref<SceneObject> parentTransform, Vec2 positionToSet) {
  constexpr float kSeconds = 0.2f;
  IsInstalledToCharacter = true;
  Object().SetParent(parentTransform);
  EnableInnerItems(false);
  FadeTo(Object().Get<Sprite>(), 0, kSeconds).Then({this, [this] { Object().SetActive(false); }});
  co_await MoveTo(Object(), Vec3(positionToSet, 0), kSeconds);
}

// ---- the wardrobe

Task<> ShelfView::ShowItems(int currentShelfIndex) {
  _instantiatedItems.clear();
  if (currentShelfIndex < 0 || currentShelfIndex >= GetShelfIterationCount()) {
    LogError("Invalid shelf index.");
    co_return;
  }
  auto& offered = _shelfItems[static_cast<std::size_t>(currentShelfIndex)].Clothing;
  Shuffle(offered);
  const auto pieces = offered;
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    SceneObject& piece = Copy(pieces[i].ClothingTemplate, _shelfItemParents.at(i));
    piece.SetLocalPosition(Vec3());
    piece.SetScale(0);
    piece.SetActive(true);
    piece.Get<ItemView>()->_isCorrectItem = pieces[i].ItemToDressUp;
    if (pieces[i].ItemToDressUp) _correctItemSceneObject = piece;
    _instantiatedItems.push_back(piece);
    PlaySoundEffect(_sounds->ObjectAppear);
    ScaleTo(piece, 1, 0.5f);
    co_await Milliseconds(200);
  }
}

Task<> ShelfView::HideItems() {
  co_await Milliseconds(2000);
  const auto items = _instantiatedItems;
  for (const auto& item : items) {
    if (!item || item->Get<ItemView>()->IsInstalledToCharacter) continue;
    ScaleTo(item, 0, 0.5f).Then([=] { Destroy(item); });
    co_await Milliseconds(200);
  }
  _instantiatedItems.clear();
}

// ---- from the scene

void Sounds::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("TaskVO", TaskVO)("OutroVO", OutroVO)("Wrong", Wrong)("Right", Right)("Wear", Wear)("Tap", Tap);
  f("Fun", Fun)("GameWinSFX", GameWinSFX)("ItemGrab", ItemGrab)("ItemWrong", ItemWrong)("ItemRelease", ItemRelease);
  f("ObjectAppear", ObjectAppear);
}
void CharacterView::Fields(FieldList& f) {
  f("_slotNames", _slotNames)("_skinNames", _skinNames)("_rightAnimation", _rightAnimation);
  f("_tapAnimation", _tapAnimation)("_wrongAnimation", _wrongAnimation)("_funAnimation", _funAnimation);
  f("_idleAnimation", _idleAnimation)("_bubbleSceneObject", _bubbleSceneObject)("_bubbleObjects", _bubbleObjects);
  f("_sounds", _sounds);
}
void ItemView::Fields(FieldList& f) { f("_innerItems", _innerItems); }
void ShelfView::Fields(FieldList& f) {
  f("_shelfItems", _shelfItems)("_shelfItemParents", _shelfItemParents)("_sounds", _sounds);
}

}  // namespace halloween::game2
