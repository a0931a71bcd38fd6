#include "episodes/halloween/game1/game_item.h"

#include "minigame/wobble.h"

namespace halloween::game1 {

constexpr float kFadeSeconds = 0.5f;

void GameItem::Fields(FieldList& f) {
  f("_item", _item)("_slot", _slot)("_highlite", _highlite)("_rig", _rig)("_shadow", _shadow);
  f("_idleAnimation", _idleAnimation)("_enablingSprite", _enablingSprite)("_disablingSprite", _disablingSprite);
}

// ---- its place

void GameItem::HighliteSlot() {
  if (!_isHighliteActive) return;
  KillTweens(_highlite);
  _highlite->SetAlpha(1);
  FadeTo(_highlite, 0.5f, 1).Loops(-1, Loop::ThereAndBack);
}

void GameItem::StopHighlite() {
  if (!_isHighliteActive) return;
  KillTweens(_highlite);
  FadeTo(_highlite, 1, kFadeSeconds);
}

void GameItem::DisableHighlite() {
  _isHighliteActive = false;
  KillTweens(_highlite);
  FadeTo(_highlite, 0, kFadeSeconds);
}

void GameItem::EnableShadow() {
  if (_shadow) FadeTo(_shadow, 1, kFadeSeconds);
}

// ---- it is there

void GameItem::OnItemFinalPositionReached(Ref<SceneObject> item) {
  if (_enablingSprite)
    FadeTo(_enablingSprite, 1, kFadeSeconds).Then([hidden = _disablingSprite] {
      if (hidden) hidden->Object().SetActive(false);
    });
  if (_rig) {
    item->SetActive(false);
    _rig->Object().SetActive(true);
    _rig->Play(0, "idle", kLoop);
    return;
  }
  switch (_idleAnimation) {
    case AnimationType::None: return;
    case AnimationType::Levitating: return PlayLevitatingAnimation();
    case AnimationType::Shaking: return PlayShakingAnimation();
    case AnimationType::Bouncing: return PlayBouncingAnimation();
    case AnimationType::MultiplePlacement: return PlaceAllPieces();
  }
}

void GameItem::PlayLevitatingAnimation() {
  const Ref<SceneObject> item = _item->Object();
  const float y = item->Position().y;
  KillTweens(item);
  MoveYTo(item, y + 0.3f, 2).Ease(Ease::OutSine).Then([=] {
    MoveYTo(item, y - 0.2f, 4).Ease(Ease::InOutSine).Loops(-1, Loop::ThereAndBack);
  });
}

// It swings from a point near its upper edge. The pivot takes over its place among the things, which are found by it.
void GameItem::PlayShakingAnimation() {
  SceneObject& item = _item->Object();
  FinishTweens(item);  // the turn that its drop began would leave it leaning
  if (_shadow) _shadow->Object().SetParent(item);
  const int index = item.SiblingIndex();
  SceneObject& pivot = MakeObject("ShakingPivot", item.Parent());
  pivot.SetPosition(item.Position() + Vec3(0, 0.8f * _item->spriteRenderer->Bounds().Size().y / 2, 0));
  item.SetParent(pivot);
  pivot.SetSiblingIndex(index);
  Wobble(pivot, {.angles = {5, -5, 5, -5, 0}, .seconds = {0.1f, 0.2f, 0.2f, 0.2f, 0.1f}, .ease = Ease::InOutSine});
}

void GameItem::PlayBouncingAnimation() {
  constexpr float kSeconds = 0.5f;
  const Ref<SceneObject> item = _item->Object();
  const float y = item->Position().y;
  KillTweens(item);
  Sequence bounces;
  for (const float height : {0.8f, 0.64f, 0.48f}) {
    bounces.Add(MoveYTo(item, y + height, kSeconds).Ease(Ease::OutQuad));
    bounces.Add(MoveYTo(item, y, kSeconds).Ease(Ease::InQuad));
  }
  if (!_shadow) return;
  KillTweens(_shadow);
  Sequence pulse;
  for (const float alpha : {0.1f, 0.2f, 0.4f}) {
    pulse.Add(FadeTo(_shadow, alpha, kSeconds).Ease(Ease::OutQuad));
    pulse.Add(FadeTo(_shadow, 1, kSeconds).Ease(Ease::InQuad));
  }
  pulse.Pause(2).Loops(-1);
}

void GameItem::PlaceAllPieces() {
  constexpr float kSeconds = 0.2f;
  _item->spriteRenderer->SetAlpha(0);
  const auto pieces = _item->Object().Children(), places = _slot->Children();
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    pieces[i]->Get<Sprite>()->SetAlpha(1);
    MoveTo(pieces[i], places.at(i)->Position(), kSeconds);
    TurnTo(pieces[i], places.at(i)->Angle(), kSeconds);
  }
}

}  // namespace halloween::game1
