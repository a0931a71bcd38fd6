#include "episodes/candict/game2/game.h"

#include <algorithm>

#include "minigame/actions_utils.h"
#include "minigame/multi_touch_manager.h"

namespace candict::game2 {

static const Registered<CandictGame2> kGame("candict.game2/CandictGame2");

constexpr float kAside = 0.6f;  // the size of a piece that lies beside the frame
constexpr Vec2 kScattered[] = {{-0.75f, 0.5f}, {-0.75f, 0}, {-0.75f, -0.6f}, {0.75f, 0}, {0.75f, 0.5f}, {0.75f, -0.6f}};

// It sets a piece off from the kitchen as long as it is not in its place.
static Ref<Image> EdgeOf(Ref<SceneObject> piece) { return piece->Child("edge")->Get<Image>(); }

CandictGame2::CandictGame2() {
  rules.snaps = {0.2f, Span::Slot};
  rules.heldScale = 1;
  rules.home = {.seconds = 0.3f};
  rules.whileWobbling = rules.whileFlyingHome = Blocked::Piece;
}

void CandictGame2::Fields(FieldList& f) {
  f("mainPicParent", mainPicParent)("line", line)("pieceParent", pieceParent)("targetPieceParent", targetPieceParent);
  f("pexo", pexo)("intro", intro)("task", task)("outro", outro)("appearPicSound", appearPicSound);
  f("cardIntoPiecesSound", cardIntoPiecesSound);
}

void CandictGame2::StartGame() {
  pieces = ActionsUtils::GetChildrenOfSceneobject(pieceParent);
  slots = ActionsUtils::GetChildrenOfSceneobject(targetPieceParent);
  const Vec2 size = slots.at(0)->Get<Rectangle>()->Size();
  rules.refuses = {0.4f * std::max(size.x, size.y) / size.x, Span::Slot};

  const auto frame = mainPicParent->Get<Rectangle>();
  frame->SetAnchoredPlace(frame->AnchoredPlace() + Vec2{0, frame->Above()->Size().y});
  line->colour.a = 0;
}

Task<> CandictGame2::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await Seconds(0.5f);
  MoveAnchoredTo(mainPicParent, {}, 1.2f).Ease(Ease::OutBack);
  PlaySoundEffect(appearPicSound);
  MoveYTo(pexo->Object(), 1.2f, 0.8f).Delay(1.2f);
  co_await PlayVoiceOver(intro);
  PlayVoiceOver(task);
  FadeTo(line, 1, 0.5f);
  co_await Seconds(0.3f);
  co_await FallApart();
  co_await AllPlaced();
  FinalAction();
}

// The farther a place is, the sooner its piece is there.
Task<> CandictGame2::FallApart() {
  const Vec2 corner = ActionsUtils::GetScreenSizeInWorld();
  PlaySoundEffect(cardIntoPiecesSound);
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    const Vec2 place = corner * kScattered[i];
    const float seconds = corner.x / place.Length() * 0.5f;
    MoveTo(pieces[i], place, seconds);
    ScaleTo(pieces[i], kAside, seconds);
    FadeTo(EdgeOf(pieces[i]), 1, seconds);
    co_await Seconds(0.1f);
  }
  co_await Seconds(1);
  line->Object().SetSiblingIndex(pieceParent->SiblingIndex());  // from now on pieces pass over the cuts
  for (const Piece& piece : pieces) HomeOf(piece);
}

void CandictGame2::Refused(Piece, Slot) {
  PlaySoundEffect(sounds->WrongSoundEffect);
  Run(WrongPause(1));
}

Routine CandictGame2::WrongPause(float pauseDuration) {
  _canTap = false;
  co_await Seconds(pauseDuration);
  _canTap = true;
}

Task<> CandictGame2::Settle(Piece piece, Slot slot) {
  piece->Get<Image>()->catchesFingers = false;
  DragToPlace::Settle(piece, slot);
  FadeTo(EdgeOf(piece), 0, 0.3f);
  pexo->Play(0, "fun");
  pexo->Queue(0, "idle", kLoop);
  co_await Seconds(0.1f);
  piece->SetParent(targetPieceParent, Keep::Local);
  FadeTo(slot->Get<Image>(), 0, 0.2f);
  co_await Seconds(0.2f);
  slot->SetActive(false);
}

Task<> CandictGame2::FinalAction() {
  PlaySoundEffect(sounds->FinalSoundEffect);
  FadeTo(line, 0, 0.3f);
  for (const Piece& piece : pieces) {
    piece->ToLastSibling();
    ScaleTo(piece, 1.05f, 0.2f).Ease(Ease::OutBack);
    co_await Seconds(0.1f);
    ScaleTo(piece, 1, 0.2f).Ease(Ease::OutBack);
  }
  FadeTo(mainPicParent->Get<Image>(), 0, 0.3f);
  Celebrate();
  co_await PlayVoiceOver(outro);
  EndGame();
}

}  // namespace candict::game2
