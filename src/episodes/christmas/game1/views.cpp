/*
 * Turns the events of a round into movement and sound: the bubble assembles itself part by part,
 * the character plays a move and falls back to idle, a found thing shows its effect and the tree
 * lights up. Methods that return a Task let the caller wait for the end, while the Show methods of
 * the appearances only start their movements. The sounds belong to the running game, so
 * GameController::Instance must be set before the bubble is shown.
 */
#include "episodes/christmas/game1/views.h"

#include "episodes/christmas/game1/game.h"
#include "minigame/kit/steps.h"

namespace christmas::game1 {

static const Registered<BubbleView> kBubbleView("christmas.game1/BubbleView");
static const Registered<CharacterView> kCharacterView("christmas.game1/CharacterView");
static const Registered<AppearanceFade> kAppearanceFade("christmas.game1/AppearanceFade");
static const Registered<AppearanceJump> kAppearanceJump("christmas.game1/AppearanceJump");
static const Registered<AppearanceMove> kAppearanceMove("christmas.game1/AppearanceMove");
static const Registered<ItemView> kItemView("christmas.game1/ItemView");
static const Registered<TreeView> kTreeView("christmas.game1/TreeView");

// ---- the thought bubble

Task<> BubbleView::ShowAsync(PictureRef itemSprite) {
  PlaySoundEffectAsync(Sounds()->BubbleAppear);
  _itemSpriteRenderer->SetPicture(std::move(itemSprite));
  // The coroutine is suspended between the parts, so it walks over a copy of its own; its
  // iterators stay valid even if _elements changes meanwhile.
  const auto elements = _elements;
  for (const BubbleElement& element : elements) co_await BubbleElement::ShowAsync(element);
}

Task<> BubbleView::HideAsync(bool isInstant) {
  const auto elements = _elements;
  for (auto element = elements.rbegin(); element != elements.rend(); ++element)
    co_await BubbleElement::HideAsync(*element, isInstant);
}

Task<> BubbleElement::ShowAsync(BubbleElement element) {
  co_await Seconds(element.Delay);
  co_await FadeAsync(element, 1, element.EndPosition->Position());
}

Task<> BubbleElement::HideAsync(BubbleElement element, bool isInstant) {
  if (!isInstant) co_return co_await FadeAsync(element, 0, element.StartPosition->Position());
  element.Sprite->SetAlpha(0);
  element.Sprite->Object().SetPosition(element.StartPosition->Position());
}

Task<> BubbleElement::FadeAsync(BubbleElement element, float endValue, Vec3 position) {
  return Together({FadeTo(element.Sprite, endValue, element.Duration),
                   MoveTo(element.Sprite->Object(), position, element.Duration)});
}

// ---- who thinks

void CharacterView::OnCreated() { _rigAnimation->Play(0, _idleAnimation, kLoop); }

void CharacterView::OnPointerDown(Pointer&) {
  PlaySoundEffectAsync(GameController::GetSoundsByCharacter(_characterType).TapSound);
  PlayAnimationSequenceAsync(_tapAnimation, _idleAnimation);
}

Task<> CharacterView::InitAsync() {
  PlaySoundEffectAsync(GameController::GetSoundsByCharacter(_characterType).ThinkSound);
  return PlayAnimationSequenceAsync(_thinkAnimation, _idleAnimation);
}

Task<> CharacterView::PlayRightAsync() {
  PlaySoundEffectAsync(GameController::GetSoundsByCharacter(_characterType).RightSound);
  return PlayAnimationSequenceAsync(_rightAnimation, _idleAnimation);
}

// Idle is queued behind the move, and the task lasts as long as the move does, so the caller goes
// on about when idle takes over. The wait is by length alone: if another move replaces this one on
// track 0, it still runs to its end.
Task<> CharacterView::PlayAnimationSequenceAsync(std::string primary, std::string secondary) {
  _rigAnimation->Play(0, primary);
  _rigAnimation->Queue(0, secondary, kLoop);
  co_await Seconds(Figure::Seconds(primary));
}

// ---- what happens to a thing when it is found

void AppearanceFade::Show() {
  // The two loops are the way up and the way back. With the default values the thing reaches 1.15
  // after 0.3 seconds, when the sprites are fully visible, and has its old size after 0.6.
  ScaleTo(Object(), _scaleCoef, _duration).Loops(2, Loop::ThereAndBack);
  for (const auto& sprite : _sprites) FadeTo(sprite, 1, _duration);
}
void AppearanceFade::Hide() {
  for (const auto& sprite : _sprites) sprite->SetAlpha(0);
}

void AppearanceJump::Show() { JumpTo(_target, _target->Position(), 1, 1, _duration).Ease(Ease::OutBack); }

void AppearanceMove::Show() {
  // No walk is awaited, so all pieces set out at the same time, each on its own path.
  for (const MoveElement& element : _moveElements) Walk(element);
}
void AppearanceMove::Hide() {
  // The first place of a path is where its piece waits, so a path must not be empty.
  for (const MoveElement& element : _moveElements) element.Element->SetLocalPosition(element.Path.front());
}
Task<> AppearanceMove::Walk(MoveElement element) {
  // The first step leads to where Hide has put the piece and still takes its time: three places at
  // 0.25 seconds make 0.75, with movement only in the last 0.5.
  for (const Vec3& place : element.Path) co_await MoveLocalTo(element.Element, place, _duration);
}

// ---- the tree

Task<> TreeView::Activate() {
  co_await FadeTo(_lamps, 1, _duration);
  co_await Seconds(1);
}

// ---- from the scene

void BubbleElement::Fields(FieldList& f) {
  f("Sprite", Sprite)("StartPosition", StartPosition)("EndPosition", EndPosition)("Delay", Delay)("Duration", Duration);
}
void BubbleView::Fields(FieldList& f) { f("_itemSpriteRenderer", _itemSpriteRenderer)("_elements", _elements); }
void CharacterView::Fields(FieldList& f) {
  f("_characterType", _characterType)("_rigAnimation", _rigAnimation)("_idleAnimation", _idleAnimation);
  f("_tapAnimation", _tapAnimation)("_thinkAnimation", _thinkAnimation)("_rightAnimation", _rightAnimation);
}
void ItemView::Fields(FieldList& f) {
  f("_selectedType", ItemName)("_boxCollider2D", _boxCollider2D)("_appearance", _appearance);
}
void CharacterSounds::Fields(FieldList& f) {
  f("CharacterType", CharacterType)("ThinkSound", ThinkSound)("RightSound", RightSound)("TapSound", TapSound);
}
void GameSounds::Fields(FieldList& f) {
  f("IntroVoice", IntroVoice)("OutroVoice", OutroVoice)("TaskVoice", TaskVoice)("ItemRight", ItemRight);
  f("ItemWrong", ItemWrong)("BubbleAppear", BubbleAppear)("CharacterSoundsArray", CharacterSoundsArray);
}

}  // namespace christmas::game1
