/*
 * Leads through the rounds in listOfGames, with the figure's reactions, the voices and a mark for
 * each round won. StartGame sets the scene and lets PlayRounds run on by itself, while
 * Introduction speaks and brings in the panel. All of them share activeGameID, which picks the
 * round, its task, its outro and its mark, so these lists must be in the same order.
 */
#include "episodes/art/game1/art_game1.h"

#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace art::game1 {
namespace {

const Registered<ArtGame1> kArtGame1("art.game1/ArtGame1");

constexpr int kBodyTrack = 1;
constexpr const char* kHand = "far-item";

}  // namespace

void ArtGame1::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);
  rig->Play(kBodyTrack, "idle2", kLoop);
  // With zero seconds the panel is out of view at once, and ShowPanel can bring it in from there.
  HidePanel(0);
  PlayRounds();
}

Task<> ArtGame1::Introduction() {
  // If the first round is won during the intro, its task is not spoken any more.
  co_await SayInTurn({intro, tasks[activeGameID]}, [this] { return !listOfGames.front()->IsOver(); });
  co_await ShowPanel();
}

Task<> ArtGame1::PlayRounds() {
  while (true) {
    co_await listOfGames[activeGameID]->StartGame();
    OnGameCompleted();
    React();
    if (IsLast()) Celebrate(rig);  // he has caught it, and reacts
    co_await PlayVoiceOver(outros[activeGameID]);
    // Left before the index is raised, as no round follows the last one.
    if (IsLast()) break;
    co_await Seconds(1);
    // The caught thing leaves the hand before ThrowBack shows the flying one there, so that it is
    // not seen twice.
    rig->ClearSlot(kHand);
    listOfGames[activeGameID]->Object().SetActive(false);
    // The old round is switched off before the index goes up. ThrowBack and the task come after,
    // since they need the new round.
    listOfGames[++activeGameID]->Object().SetActive(true);
    ThrowBack();
    PlayVoiceOver(tasks[activeGameID]);
  }
  co_await StopGame();
}

// He throws it to where the next throw begins.
void ArtGame1::ThrowBack() {
  thrown->Object().SetPosition(*rig->BoneInWorld("far-hand"));
  thrown->SetAlpha(1);
  // It fades only after landing, at the place of the round's own draggable object.
  JumpTo(thrown->Object(), listOfGames[activeGameID]->draggableObject->Position(), 1.5f, 1, 1).Then([this] {
    FadeTo(thrown, 0, 0.5f);
  });
}

void ArtGame1::OnGameCompleted() {
  const auto mark = progressPanel->Child(static_cast<int>(activeGameID));
  FadeTo(mark->Get<Sprite>(), 1, 0.2f);
  ScaleTo(mark->Child(0), 1, 0.5f);
}

void ArtGame1::React() {
  // Only the second round, index 1, has its own sound and action; the others share the first set.
  // After the last round "fun" replaces the idle animation, so a second round that is also the
  // last plays "action2" and then "fun".
  const bool isSecond = activeGameID == 1;
  rig->SetPart(kHand, caught);
  PlaySoundEffect(isSecond ? soundAction2 : soundAction1);
  const char* then = isSecond ? "idle2" : "idle1";
  AnimateRig(rig, {isSecond ? "action2" : "action1", IsLast() ? "fun" : then}, kBodyTrack, kLoop);
}

// ---- the panel, above the upper edge until the game has been told

Task<> ArtGame1::ShowPanel() {
  MoveTo(progressPanel, ActionsUtils::GetScreenPosInWorldPoint(0.5f, 0.9f), 0.5f).Ease(Ease::OutBack);
  PlaySoundEffect(_commonGameSounds->AppearSoundEffect);
  // As long as the move above, which is not awaited itself.
  co_await Seconds(0.5f);
}

Tween ArtGame1::HidePanel(float seconds) {
  // A height of 1.3 lies above the upper edge of the screen, while ShowPanel's 0.9 is just below
  // it.
  return MoveTo(progressPanel, ActionsUtils::GetScreenPosInWorldPoint(0.5f, 1.3f), seconds).Ease(Ease::InBack);
}

Task<> ArtGame1::StopGame() {
  co_await HidePanel(0.5f);
  EndGame();
}

void ArtGame1::Fields(FieldList& f) {
  f("listOfGames", listOfGames)("rig", rig)("caught", caught)("thrown", thrown)("intro", intro);
  f("soundAction1", soundAction1)("soundAction2", soundAction2)("tasks", tasks)("outros", outros);
  f.Child("progress-panel", progressPanel);
}

}  // namespace art::game1
