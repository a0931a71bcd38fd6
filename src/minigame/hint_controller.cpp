/*
 * Plays the hints as sequences of tweens on one hand. The static functions find the scene's hand
 * and give Show a plan, a function that fills an empty Sequence with steps. Show puts the hand at
 * the start, runs the plan and waits for the sequence to end. Press and Release frame each plan,
 * so a hint leaves the hand as the next one expects it: full size and transparent.
 */
#include "minigame/hint_controller.h"

namespace minigame {
namespace {
const Registered<HintController> kHintController("minigame/HintController");
constexpr float kStepSeconds = 0.35f;
}  // namespace

void HintController::OnCreated() {
  *instance_ = this;
  if (!hintSpriteRenderer)
    if (const auto sprites = Object().GetBelow<Sprite>(); !sprites.empty()) hintSpriteRenderer = sprites.front();
}
void HintController::OnDestroyed() {
  // A hand that was created later may have taken this place already, and must not be erased by the
  // end of the older one.
  if (*instance_ == Ref<HintController>(this)) *instance_ = nullptr;
}

// ---- what it can show

void HintController::ShowHint(const std::vector<Vec3>& points, float showHideDuration, float secondsForEach) {
  // The list needs at least one point, because the first is where the hand appears. The others
  // become one move each.
  const auto me = Instance();
  if (!me) return;
  me->Show(points.front(), [=](Sequence& hand) {
    me->Press(hand, showHideDuration);
    for (std::size_t i = 1; i < points.size(); ++i) hand.Add(MoveTo(me->Object(), points[i], secondsForEach));
    me->Release(hand, showHideDuration);
  });
}

void HintController::ShowHint(Vec3 from, Vec3 to, float showHideDuration, float moveDuration) {
  ShowHint({from, to}, showHideDuration, moveDuration);
}

void HintController::ShowHint(Vec3 from, Vec3 first, Vec3 second, Vec3 final, float showHideDuration,
                              float moveDuration) {
  // The duration is for the whole way, and three moves share it: 1.5 seconds give 0.5 for each.
  ShowHint({from, first, second, final}, showHideDuration, moveDuration / 3);
}

void HintController::ShowHintInOnePoinWitoutMoving(Vec3 to) {
  const auto me = Instance();
  if (me) me->Show(to, [=](Sequence& hand) { me->Tap(hand); });
}

void HintController::ShowHintInTwoPoinWitoutMoving(Vec3 from, Vec3 to) {
  const auto me = Instance();
  if (!me) return;
  me->Show(from, [=](Sequence& hand) {
    me->Tap(hand);
    // The jump is a step of the sequence, after the first tap has faded out, so the hand is not
    // seen leaping across.
    hand.Call([=] { me->Object().SetPosition(to); });
    me->Tap(hand);
  });
}

void HintController::ShowHintInPath(Ref<SceneObject> /*from*/, std::vector<Vec3> pathPoints, float duration) {
  // The path must not be empty. Here the duration covers the whole path, and pressing and letting
  // go are added to it.
  const Vec3 start = pathPoints.front();
  Show(start, [this, pathPoints, duration](Sequence& hand) {
    Press(hand, kStepSeconds);
    hand.Add(MoveAlong(Object(), pathPoints, duration));
    Release(hand, kStepSeconds);
  });
}

void HintController::ShowHint(Ref<SceneObject> from, Ref<SceneObject> to, float showHideDuration, float moveDuration) {
  // Asked before the objects are touched, so that in a scene without a hand they are not even
  // read.
  if (Instance()) ShowHint(from->Position(), to->Position(), showHideDuration, moveDuration);
}
void HintController::ShowHintZigZag(Ref<SceneObject> from, Ref<SceneObject> first, Ref<SceneObject> second,
                                    Ref<SceneObject> final, float showHideDuration, float moveDuration) {
  if (Instance())
    ShowHint(from->Position(), first->Position(), second->Position(), final->Position(), showHideDuration,
             moveDuration);
}

void HintController::HideHint() {
  if (Instance()) Instance()->hintSpriteRenderer->SetOn(false);
}

// ---- what all of that is made of

Task<> HintController::Show(Vec3 start, Plan plan) {
  // The flag is held until the sequence has ended. Without it two sequences would move and fade
  // the same hand together.
  if (isBusy_) co_return;
  isBusy_ = true;
  hintSpriteRenderer->SetOn(true);
  // Transparent first, because Press fades in from whatever is there.
  hintSpriteRenderer->colour = kWhite.WithAlpha(0);
  Object().SetPosition(start);
  Sequence hand;
  plan(hand);
  co_await hand;
  hintSpriteRenderer->SetOn(false);
  isBusy_ = false;
}

// Two steps one after the other, as in Release. A drag with 0.35 and 1.5 seconds therefore takes 4
// * 0.35 + 1.5 = 2.9 seconds.
void HintController::Press(Sequence& hand, float seconds) {
  hand.Add(FadeTo(hintSpriteRenderer, 1, seconds));
  hand.Add(ScaleTo(hintSpriteRenderer->Object(), 0.9f, seconds));
}

void HintController::Release(Sequence& hand, float seconds) {
  hand.Add(ScaleTo(hintSpriteRenderer->Object(), 1, seconds));
  hand.Add(FadeTo(hintSpriteRenderer, 0, seconds));
}

void HintController::Tap(Sequence& hand) {
  Press(hand, kStepSeconds);
  Release(hand, kStepSeconds);
}

}  // namespace minigame
