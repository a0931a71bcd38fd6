#include "episodes/manners/game1/game.h"

#include <algorithm>

#include "minigame/extensions.h"
#include "minigame/game_audio_manager.h"

namespace manners::game1 {
namespace {

const Registered<MannersGame1> kGame("manners.game1/MannersGame1");

constexpr int kTrack = 1;
constexpr int kFirstOrder = 15, kOrdersPerBook = 5;  // of the books on the shelves, in the order in which they came

}  // namespace

MannersGame1::MannersGame1() {
  rules = {.fit = Fit::Tag,
           .takes = {1, Span::Inside},
           .heldOrder = 200,
           .homeOrder = 10,
           .home = {.speed = {2, Span::Unit}}};
}

void MannersGame1::StartGame() {
  Shuffle(_floorPlaces);
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    pieces[i]->SetPosition(_floorPlaces[i]->Position());
    pieces[i]->SetAngle(static_cast<float>(RandomInt(-15, 14)));
  }
}

Task<> MannersGame1::Introduction() {
  co_await Seconds(0.5f);
  PlayVoiceOver(_intro);
  Open();
}

// There is room for every book on its shelf.
Verdict MannersGame1::Judge(Piece book, Slot shelf) {
  return book->tag == shelf->tag ? Verdict::Right : Verdict::Wrong;
}

void MannersGame1::Taken(Piece book) {
  PlaySoundEffect(_takeBook);
  TurnTo(book, 0, 0.15f);
}

void MannersGame1::Refused(Piece, Slot) {
  PlaySoundEffect(sounds->WrongSoundEffect);
  AnimateRig(hero, {"sad", "idle"}, kTrack, kLoop);
  _listOfwrongActions.Say();
}

Task<> MannersGame1::Settle(Piece book, Slot shelf) {
  const auto onShelf = std::ranges::count_if(pieces, [&](const Piece& other) { return SlotOf(other) == shelf; });
  const Vec2 place = shelf->Child(static_cast<int>(onShelf) - 1)->Position().XY();
  SetOrderOfAll(book, kFirstOrder + kOrdersPerBook * (PlacedCount() - 1));
  const bool isLast = AllArePlaced();
  const float seconds = Distance(book->Position().XY(), place) / 3;
  ScaleTo(book, 1, 0.1f);
  MoveTo(book, place, seconds).Then([this] { PlaySoundEffect(_putBook); });
  co_await Seconds(std::max<double>(seconds, _putBook->Seconds()) + 0.1);

  AnimateRig(hero, {"fun", "idle"}, kTrack, kLoop);
  co_await PlayVoiceOver(_listOfcompliments.Next());
  if (!isLast) co_return;
  Celebrate();
  co_await PlayVoiceOver(_outro);
  EndGame();
}

void MannersGame1::Fields(FieldList& f) {
  DragToPlace::Fields(f);
  f("_floorPlaces", _floorPlaces)("hero", hero)("_intro", _intro)("_outro", _outro);
  f("_takeBook", _takeBook)("_putBook", _putBook)("_returnBook", _returnBook);
  f("_listOfcompliments", _listOfcompliments)("_listOfwrongActions", _listOfwrongActions);
}

}  // namespace manners::game1
