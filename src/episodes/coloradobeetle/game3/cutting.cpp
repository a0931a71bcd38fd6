#include "episodes/coloradobeetle/game3/cutting.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "engine/scene/path_shape.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/steps.h"

namespace coloradobeetle::game3 {
namespace {

const Registered<ColoradoBeetleGame3Mini2> kMini2("coloradobeetle.game3/ColoradoBeetleGame3Mini2");

Ref<SceneObject> Tagged(Ref<SceneObject> parent, const std::string& tag) {
  for (const auto& child : parent->Children())
    if (child->tag == tag) return child;
  return nullptr;
}

void HideAllBut(Ref<SceneObject> parent, const std::string& tag) {
  for (const auto& child : parent->Children())
    if (child->tag != tag) child->SetActive(false);
}

void FadeIn(Ref<Sprite> sprite) {
  sprite->SetAlpha(0);
  FadeTo(sprite, 1, 0.3f);
}

}  // namespace

void ColoradoBeetleGame3Mini2::Launch(Ref<ColoradoBeetleGame3> gameController) {
  ColoradoBeetleGame3Stage::Launch(gameController);
  PrepareLine();
  Introduction();
}

Task<> ColoradoBeetleGame3Mini2::Introduction() {
  EnableTouch(true);
  co_await SayInTurn({round_1_intro, round_1_task}, [this] { return currentRoundID < lines.size(); });
  StartHint();
}

void ColoradoBeetleGame3Mini2::PrepareLine() {
  const auto view = allStages[currentRoundID], line = lines[currentRoundID];
  view->SetActive(true);
  line->SetActive(true);
  PlaySoundEffect(showLinesSound);
  for (const auto& part : line->Children()) FadeIn(part->Get<Sprite>());
  bezierPositions = Tagged(view, "1")->Get<PathShape>()->InWorld().Vertices();
  slot = Tagged(view, "2");
  knife = Tagged(view, "3");
  knife->SetPosition(bezierPositions.front());
  FadeIn(knife->Get<Sprite>());
  StartHint();
}

// ---- the knife

void ColoradoBeetleGame3Mini2::OnPointerDown(Pointer& finger) {
  if (finger.pressHit != knife) return;
  hint.Stop();
  objectToDrag = knife;
  KillTweens(knife);
  knife->SetScale(1);
  ScaleTo(knife, 1.1f, 0.1f).Then([knife = knife] { ScaleTo(knife, 1, 0.1f); });
  knife->Get<Sprite>()->order = 100;
  PlaySoundEffect(getSound);
}

void ColoradoBeetleGame3Mini2::OnDrag(Pointer& finger) {
  if (!objectToDrag) return;
  const float height = Camera::Main()->ToWorld(finger.place).y;
  const auto isNearer = [=](Vec2 a, Vec2 b) { return std::fabs(a.y - height) < std::fabs(b.y - height); };
  const Vec2 place = *std::ranges::min_element(bezierPositions.begin(), bezierPositions.end() - 1, isNearer);
  objectToDrag->SetPosition(place);
  if (std::fabs(slot->Position().y - place.y) < 0.2f * knife->Get<Sprite>()->Size().x) Cut();
}

void ColoradoBeetleGame3Mini2::OnPointerUp(Pointer&) {
  if (const auto held = std::exchange(objectToDrag, nullptr)) {
    const Vec3 start(bezierPositions.front(), 0);
    MoveTo(held, start, ActionsUtils::GetAnimationBetweenObjects(start, held->Position(), 2));
    StartHint();
  }
}

Task<> ColoradoBeetleGame3Mini2::Cut() {
  objectToDrag = nullptr;
  CloseView(allStages[currentRoundID], lines[currentRoundID]);
  if (++currentRoundID < lines.size()) {
    Log("Switching to another target");
    PrepareLine();
    co_return;
  }
  EnableTouch(false);
  hint.Stop();
  allStages[currentRoundID]->SetActive(true);
  co_await Seconds(1);
  mainCamera->Play("game-3-view");
  StopAllVoiceOver();
  End();
  co_await Seconds(ActionsUtils::AnimationTime(mainCamera, "game-3-view"));
  Object().SetActive(false);
}

Task<> ColoradoBeetleGame3Mini2::CloseView(Ref<SceneObject> view, Ref<SceneObject> line) {
  SetColliderEnabled(knife, false);
  PlaySoundEffect(AnyOf(cuttingPotatoSounds));
  line->Get<Animator>()->Play("cut-animation");
  co_await Seconds(1.0f / 6);
  HideAllBut(view, "4");
  HideAllBut(line, "10");
}

// A stroke downwards, beside the knife.
void ColoradoBeetleGame3Mini2::StartHint() {
  if (currentRoundID == lines.size()) return;
  hint.Start([this] {
    const Vec3 from = Vec3(bezierPositions.front() - Vec2{0.7f, 0}, 0);
    HintController::ShowHint(from, Vec3(from.x, -2.5f, 0), 0.35f, 1.5f);
  });
}

void ColoradoBeetleGame3Mini2::Fields(FieldList& f) {
  f("allStages", allStages)("lines", lines)("mainCamera", mainCamera)("round_1_intro", round_1_intro);
  f("round_1_task", round_1_task)("showLinesSound", showLinesSound)("getSound", getSound);
  f("cuttingPotatoSounds", cuttingPotatoSounds);
}

}  // namespace coloradobeetle::game3
