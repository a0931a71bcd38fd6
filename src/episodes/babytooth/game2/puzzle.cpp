#include "episodes/babytooth/game2/puzzle.h"

#include "minigame/actions_utils.h"
#include "minigame/kit/steps.h"

namespace babytooth::game2 {
namespace {

const Registered<BabyToothPuzzle> kPuzzle("babytooth.game2/BabyToothPuzzle");

// Where the parts wait, in half screens from the middle, and how high they are there.
constexpr Vec2 kShelf[] = {{-0.7f, -0.55f}, {0.7f, -0.7f}, {-0.7f, 0.55f}, {0.6f, 0.7f}, {0.7f, 0}};
constexpr float kHeightOnShelf = 0.55f;
constexpr int kTrack = 1;

}  // namespace

BabyToothPuzzle::BabyToothPuzzle() {
  rules = {.snaps = {0.1f, Span::HalfScreen},
           .takes = {0.2f, Span::HalfScreen},
           .winner = Winner::Right,
           .heldScale = 1,
           .heldOrder = 100,
           .placedOrder = 20,
           .settleSeconds = 0.2f,
           .hand = {.anyPiece = true, .whileHeld = true, .appears = 0.5f, .moves = 1}};
}

void BabyToothPuzzle::Fields(FieldList& f) {
  f("parts", pieces)("places", slots)("faceRig", faceRig)("wholeTooth", wholeTooth)("hippo", hippo);
  f("_timerDuration", hint.period);
  f("round_2_task", round_2_task)("round_2_outro", round_2_outro);
}

void BabyToothPuzzle::StartGame() {
  faceRig->alpha = 0;
  const Vec2 screen = ActionsUtils::GetScreenSizeInWorld();
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    Home& home = HomeOf(pieces[i]);
    const float scale = kHeightOnShelf * screen.y / pieces[i]->Get<Sprite>()->Size().y;
    home.place = kShelf[i] * screen;
    home.scale = {scale, scale};
  }
}

Task<> BabyToothPuzzle::Introduction() {
  co_await Seconds(0.5f);
  OneByOne(pieces, 0.3f, [this](Piece part) {
    PlaySoundEffect(sounds->AppearSoundEffect);
    return HomeOf(part).FlyThere(part, 0.5f);
  });
  co_await Seconds(1);
  PlayVoiceOver(round_2_task);
  StartHint();
  co_await Seconds(0.5f);  // until the last part has set out
  co_await AllPlaced();
  EndAnimation();
}

Task<> BabyToothPuzzle::EndAnimation() {
  hippo->Object().SetActive(true);
  hippo->Play(0, "intro");  // he drops in
  FadeTo(wholeTooth, 1, 0.8f);
  co_await Seconds(1);
  FadeTo(faceRig, 1, 0.17f);
  Celebrate();
  PlaySoundEffect(sounds->FinalSoundEffect);
  faceRig->Play(kTrack, "fun");
  faceRig->Queue(kTrack, "idle", kLoop);
  co_await PlayVoiceOver(round_2_outro);
  EndGame();
}

}  // namespace babytooth::game2
