/*
 * Walks, dresses and animates an ant, and opens and closes the bubble with its wish. Init comes
 * first, as it sets the wish, the place, the skin and the bubble's picture. MoveTo and ComeBack
 * share the counter walks_, by which an older walk notices that a newer one has replaced it. The
 * box collider goes off for a walk and when the ant gets its thing.
 */
#include "episodes/ants/game3/ant_view.h"

#include <algorithm>

namespace ants::game3 {

static const Registered<AntView> kAntView("ants.game3/AntView");
static const Registered<BubbleView> kBubbleView("ants.game3/BubbleView");

constexpr float s_idleDelay = 1;  // seconds after a walk, so that not all breathe together
constexpr float kBubbleSeconds = 0.5f;
constexpr float kWayBackSeconds = 2.2f;

// ---- the ant

void AntView::Fields(FieldList& f) {
  BaseSlot::Fields(f);
  f("_queueSettings", _queueSettings)("_gameSounds", _gameSounds);
  f("_stepAnimationName", _stepAnimationName)("_tapAnimationName", _tapAnimationName);
  f("_idleAnimationName", _idleAnimationName)("_itemReceiveAnimationName", _itemReceiveAnimationName);
  f("scarves", scarves)("_antAnimation", _antAnimation)("_bubbleView", _bubbleView);
}

void AntView::Init(ItemDataRef itemData, Ref<SceneObject> pivot) {
  ItemData = itemData;
  Pivot = pivot;
  _bubbleView->Init(itemData->SmallSprite);
  // There must be at least one scarf, as at() throws on an empty list.
  _antAnimation->SetSkin(scarves.at(static_cast<std::size_t>(RandomInt(0, static_cast<int>(scarves.size()) - 1))));
  PlayIdleAnimation();
}

Task<> AntView::MoveTo(Vec3 target, bool activate) {
  // Each walk takes a new number. If walk 2 starts during walk 1, the first finds walks_ at 2 when
  // it wakes and leaves, so it neither ends the newer step animation nor switches the collider on
  // too early.
  const int walk = ++walks_;
  const auto collider = Object().Get<BoxCollider>();
  collider->SetOn(false);
  _antAnimation->Play(0, _stepAnimationName, kLoop);
  const int steps = PlaySoundEffect(_gameSounds->AntMove);
  const float seconds = Distance(Object().Position(), target) / _queueSettings->Speed;
  co_await engine::MoveTo(Object(), target, seconds).Ease(Ease::Linear);
  // This comes before the check, because a walk that was replaced must still end the sound it
  // started itself.
  StopSoundEffect(steps);
  if (walk != walks_) co_return;  // it has been sent on meanwhile
  PlayIdleAnimation();
  co_await Seconds(RandomFloat(0, s_idleDelay));
  // Asked again, since a new walk may have begun during the pause.
  if (walk != walks_) co_return;
  PlayIdleAnimation();
  if (activate) collider->SetOn(true);
}

Task<> AntView::ComeBack(float x) {
  // Raised before the tweens are killed, so that a walk that wakes up finds itself replaced.
  ++walks_;
  KillTweens(Object());
  Object().SetScale({-1, 1});  // the other way round
  _antAnimation->Play(0, _stepAnimationName, kLoop)->timeScale = 1.5f;
  co_await MoveXTo(Object(), x, kWayBackSeconds).Ease(Ease::OutSine);
}

void AntView::PlayTapAnimation() {
  const auto playing = _antAnimation->Playing(0);
  // Further taps during the tap animation neither restart it nor repeat the sound.
  if (playing && playing->name == _tapAnimationName) return;
  _antAnimation->Play(0, _tapAnimationName);
  _antAnimation->Queue(0, _idleAnimationName, kLoop);
  PlaySoundEffect(_gameSounds->AntTap);
}

void AntView::SetItem(Ref<DragSystem::DraggableItem> item) {
  BaseSlot::SetItem(item);
  Object().Get<BoxCollider>()->SetOn(false);
  IsCompleted = true;
  // The enum value is the index, so kNames must keep the order of the enum: Leaf is 2 and gives
  // "Leaf".
  PlayItemReceiveAnimation(EnumNames<ItemType>::kNames[static_cast<int>(ItemData->ItemType)]);
}

void AntView::PlayItemReceiveAnimation(const std::string& itemName) {
  std::string part = itemName;
  // The part is looked up in lower case, "Acorn" as "acorn". Taking an unsigned char keeps the
  // argument in the range that tolower allows.
  std::ranges::transform(part, part.begin(), [](unsigned char c) { return std::tolower(c); });
  _antAnimation->SetPart("item", part);
  _antAnimation->Play(0, _itemReceiveAnimationName);
  _antAnimation->Queue(0, _idleAnimationName, kLoop);
  _bubbleView->HideAsync();
  PlaySoundEffect(_gameSounds->AntItem);
}

// ---- what it thinks of

void BubbleView::Init(PictureRef icon) {
  _spriteRenderer->SetPicture(icon);
  Object().SetScale(0);
}

Task<> BubbleView::ShowAsync() {
  // UpdateBubbles asks again after each update; a bubble that is fully open stays silent.
  if (Object().Scale() == Vec2{1, 1}) co_return;
  PlaySoundEffect(_gameSounds->BubbleShow);
  co_await ScaleTo(Object(), 1, kBubbleSeconds);
}

Task<> BubbleView::HideAsync() { co_await ScaleTo(Object(), 0, kBubbleSeconds); }

}  // namespace ants::game3
