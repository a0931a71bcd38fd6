#include "episodes/halloween/game2/views.h"

#include "engine/log.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/game_audio_manager.h"
#include "minigame/kit/any_of.h"
#include "minigame/wobble.h"

namespace halloween::game2 {
using namespace minigame;

static const Registered<CharacterView> kCharacterView("halloween.game2/CharacterView");
static const Registered<ItemView> kItemView("halloween.game2/ItemView");
static const Registered<ShelfView> kShelfView("halloween.game2/ShelfView");

// ---- who dresses up

void CharacterView::OnStart() {
  _skeletonAnimation = Object().Get<Actor>();
  _boxCollider = Object().Get<BoxCollider>();
  PlayAnimation(_idleAnimation);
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

Task<> CharacterView::PlayAnimation(std::string animationName) {
  _isAnimPlaying = true;
  _skeletonAnimation->Play(1, animationName);
  _skeletonAnimation->Queue(1, _idleAnimation, kLoop);
  co_await Milliseconds(1000 * SkeletalAnimationDuration(_skeletonAnimation, animationName));
  _isAnimPlaying = false;
}

void CharacterView::PlayRightAnimation() {
  PlayAnimation(_rightAnimation);
  PlaySoundEffect(AnyOf(_sounds->Right));
}
void CharacterView::PlayWrongAnimation() {
  PlayAnimation(_wrongAnimation);
  PlaySoundEffect(AnyOf(_sounds->Wrong));
}
void CharacterView::PlayFunAnimation() {
  PlayAnimation(_funAnimation);
  PlaySoundEffect(_sounds->Fun);
}
void CharacterView::PlayTapAnimation() {
  if (_isAnimPlaying) return;
  PlayAnimation(_tapAnimation);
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

void ItemView::EnableInnerItems(bool enable, int sortingOrder) {
  for (const auto& inner : _innerItems) {
    inner->SetActive(enable);
    inner->Get<Sprite>()->order = sortingOrder;
  }
  if (!_innerItems.empty()) Object().Get<Sprite>()->SetOn(!enable);
}

void ItemView::OnDragSetup() {
  wobble_.Kill();
  KillTweens(Object());
  Object().Get<Sprite>()->order = _onDragOrder;
  Object().SetScale(1);
  DoReflection(Object(), 1, 0.05f, 0, 0.1f);
  EnableInnerItems(true, _onDragOrder);
}

void ItemView::PlayAsWrong(Callback<> onComplete) {
  KillTweens(Object());
  wobble_ = Wobble(Object(), {.about = Object().LocalAngle()});
  wobble_.Then(std::move(onComplete));
}

void ItemView::ReturnObjectToBack() {
  const float seconds = ActionsUtils::GetAnimationBetweenObjects(Object().Position(), Vec3(), 2);
  Object().Get<Sprite>()->order = _onReturnLayer;
  EnableInnerItems(false, _onReturnLayer);
  KillTweens(Object());
  MoveLocalTo(Object(), Vec3(), seconds).Ease(Ease::OutBack).Then({this, [this] {
                                                                     Object().Get<Sprite>()->order = _onDropOrder;
                                                                     EnableInnerItems(false, _onDropOrder);
                                                                   }});
  TurnLocalTo(Object(), 0, seconds).Ease(Ease::OutSine);
  ScaleTo(Object(), 1, seconds);
}

Task<> ItemView::InstallToCharacterAsync(Ref<SceneObject> parentTransform, Vec2 positionToSet) {
  constexpr float kSeconds = 0.2f;
  IsInstalledToCharacter = true;
  Object().SetParent(parentTransform);
  EnableInnerItems(false, _onDragOrder);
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
void ItemView::Fields(FieldList& f) {
  f("_innerItems", _innerItems)("_onDragOrder", _onDragOrder)("_onDropOrder", _onDropOrder);
  f("_onReturnLayer", _onReturnLayer);
}
void ShelfView::Fields(FieldList& f) {
  f("_shelfItems", _shelfItems)("_shelfItemParents", _shelfItemParents)("_sounds", _sounds);
}

}  // namespace halloween::game2
