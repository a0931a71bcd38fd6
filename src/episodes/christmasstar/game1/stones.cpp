// The last part: a bridge gets its stones from a shelf, and is laid down for Ravina.
#include "episodes/christmasstar/filled_shelf.h"
#include "episodes/christmasstar/game1/controller.h"

namespace christmasstar::game1 {
namespace {

class ChristmasStarGame4 : public FilledShelf<>, public GameStage {
 public:
  ChristmasStarGame4() {
    rules.snaps = {0.5f, Span::Unit};
    rules.refuses = {0.7f, Span::Unit};
    rules.home.speed.amount = 3;
    places = {.count = 2, .top = 0.2f, .apart = 0.4f, .scale = 0.82f};
    hint.anyFinger = true;
  }
  void Fields(FieldList& f) override {
    FilledShelf::Fields(f);
    StageFields(f);
    f("gameSlotsParent", gameSlotsParent)("gap", gap)("star", star)("starLands", starLands)
        .Does("Launch", &ChristmasStarGame4::Launch);
  }
  void Launch() {
    HideShelfAndThings();
    gameSlotsParent->SetScale(0);
    StartRound();
  }

  void ShelfIsThere() override { PlayVoiceOver(_gameVoices.TaskRoundVoice); }
  void Taken(Piece stone) override {
    FilledShelf::Taken(stone);
    CanShowTheHint(stone, 1);
  }
  void Refused(Piece stone, Slot slot) override {
    CanShowTheHint(stone, 0);
    FilledShelf::Refused(stone, slot);
  }
  void Missed(Piece stone) override { CanShowTheHint(stone, 0); }
  Task<> Install(Piece stone, Slot) override {
    stone->SetParent(gameSlotsParent);
    co_return;
  }
  Task<> ShelfIsEmpty() override;

 private:
  Task<> StartRound();
  // The places of a stone that is held are bright.
  void CanShowTheHint(Piece stone, float opacity) {
    for (const auto& slot : slots)
      if (slot->name == stone->name)
        for (const auto& light : slot->Children()) FadeTo(light->Get<Sprite>(), opacity, 0.1f);
  }

  Ref<SceneObject> gameSlotsParent;  // the bridge
  Ref<SceneObject> gap;              // how it will lie
  Ref<SceneObject> star;             // for which she has come
  Vec2 starLands;
};
const Registered<ChristmasStarGame4> kStage("christmasstar.game1/ChristmasStarGame4");

Task<> ChristmasStarGame4::StartRound() {
  co_await PlayVoiceOver(_gameVoices.IntroVoice);
  PlaySoundEffect(Sounds().BridgeInitSound);
  ScaleTo(gameSlotsParent, 1, 0.5f).Ease(Ease::OutBack);
  co_await PlayVoiceOver(_gameVoices.IntroRoundVoice);
  EnableShelf(true);
  StartHint();
}

Task<> ChristmasStarGame4::ShelfIsEmpty() {
  _gameController->Rig()->React("fun");
  PlaySoundEffect(Sounds().FunSound);
  PlayVoiceOver(_gameVoices.OutroRoundVoice);
  co_await EnableShelf(false);
  PlaySoundEffect(Sounds().BridgeUpSound);
  co_await MoveBy(gameSlotsParent, {0, 0.6f}, 1.5f);
  ScaleTo(gameSlotsParent, gap->Scale(), 1).Ease(Ease::InOutSine);
  MoveTo(gameSlotsParent, gap->Position().XY(), 1).Ease(Ease::InOutSine);
  co_await _gameController->Walk("bridge", 1.5f);
  co_await Seconds(1.5f);
  MoveTo(star, starLands, 3.75f);
  const Task<> way = _gameController->Walk("character-game-5", 3.75f);
  co_await Seconds(2.5f);
  _gameController->ThrowConfetti();
  co_await way;
  _gameController->Rig()->Play(0, "fun", kLoop);
  End();
}

}  // namespace
}  // namespace christmasstar::game1
