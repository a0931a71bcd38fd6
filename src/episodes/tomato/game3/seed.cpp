// The second part: of three bags of seeds the right one is emptied into the hole.
#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "episodes/tomato/game3/host.h"
#include "minigame/actions_utils.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/fade_all.h"

namespace tomato::game3 {
namespace {

class TomatoGame3Seed : public DragToPlace<> {
 public:
  TomatoGame3Seed() {
    rules = {.snaps = {0.2f, Span::HalfScreen},
             .refuses = {0.2f, Span::HalfScreen},
             .heldScale = 1,
             .hand = {.whileHeld = true}};
  }
  void Fields(FieldList& f) override {
    f("mainGame", mainGame)("items", pieces)("tomatoSil", tomatoSil)("finalAnimationGO", finalAnimationGO);
    f("_timerDuration", hint.period).Does("StartStage", &TomatoGame3Seed::StartStage);
  }
  void StartStage() {
    slots = {tomatoSil};
    Introduction();
  }

  void TurnsHome(Piece) override { hint.Restart(); }  // it counts from then on
  Task<> Settle(Piece bag, Slot silhouette) override;

 private:
  Task<> Introduction();
  Task<> ShowItems();
  Task<> HideItems(Piece right);

  Ref<TomatoGame3> mainGame;
  Ref<SceneObject> tomatoSil, finalAnimationGO;
};
const Registered<TomatoGame3Seed> kStage("tomato.game3/TomatoGame3Seed");

Task<> TomatoGame3Seed::Introduction() {
  const Task<> shown = ShowItems();
  co_await PlayVoiceOver(mainGame->round_2_intro);
  while (!shown.IsOver()) co_await NextFrame();
  PlayVoiceOver(mainGame->round_2_task);
  Open();
}

// They wait above the screen.
Task<> TomatoGame3Seed::ShowItems() {
  const float way = 1.1f * ActionsUtils::GetScreenSizeInWorld().y;
  for (const Piece& item : std::vector(pieces)) {
    HomeOf(item).place.y -= way;
    MoveYTo(item, item->Position().y - way, 0.5f).Ease(Ease::OutBack);
    PlaySoundEffect(sounds->AppearSoundEffect);
    co_await Seconds(0.25f);
  }
  co_await Seconds(0.25f);
  co_await FadeTo(tomatoSil->Get<Sprite>(), 1, 0.3f);
}

Task<> TomatoGame3Seed::HideItems(Piece right) {
  for (const Piece& item : std::vector(pieces)) {
    if (item == right) continue;
    EndWay(item);
    MoveYTo(item, 1.5f * ActionsUtils::GetScreenSizeInWorld().y, 0.3f).Ease(Ease::InBack);
    co_await Seconds(0.15f);
  }
  co_await Seconds(0.15f);
  FadeTo(tomatoSil->Get<Sprite>(), 0, 0.3f);
}

Task<> TomatoGame3Seed::Settle(Piece bag, Slot silhouette) {
  Close();
  HideItems(bag);
  co_await MoveTo(bag, silhouette->Position().XY(), 0.2f);
  co_await ScaleTo(bag, 1.1f, 0.2f);
  FadeAll(bag, 0, 0.5f);
  co_await ScaleTo(bag, 1, 0.2f);
  finalAnimationGO->SetActive(true);
  const auto animator = finalAnimationGO->Get<Animator>();
  animator->Play("Seed-animation");
  PlaySoundEffect(sounds->FinalSoundEffect);
  co_await Seconds(ActionsUtils::AnimationTime(animator, "Seed-animation"));
  animator->SetOn(false);
  mainGame->StartNextRound();
}

}  // namespace
}  // namespace tomato::game3
