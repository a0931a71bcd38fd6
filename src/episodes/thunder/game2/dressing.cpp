// A helmet, a coat and boots lie on a shelf, and are pulled onto a friend.
#include <algorithm>

#include "episodes/thunder/game2/host.h"
#include "minigame/actions_utils.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/side_shelf.h"
#include "minigame/kit/tap_hero.h"

namespace thunder::game2 {
namespace {

// The garments are named "helmet", "body" and "boots", and so are the places on the friend where they go.
class ThunderGame2Mini1 : public DragToPlace<> {
 public:
  ThunderGame2Mini1() {
    rules = {.snaps = {0.15f, Span::HalfScreen},
             .takes = {0.3f, Span::HalfScreen},
             .winner = Winner::Wrong,
             .heldScale = 1,
             .homeOrder = 25,
             .placedOrder = 10,
             .hand = {.anyPiece = true, .appears = 0.5f, .moves = 1}};
  }
  void Fields(FieldList& f) override {
    f("mainGame", mainGame)("rig", rig)("shelf", shelf)("items", pieces)("slots", slots)("_time", hint.period);
    f("rightSounds", rightSounds)("onWrong", onWrong);
    f.Does("Introduction", &ThunderGame2Mini1::Introduction);
  }
  void OnStart() override {
    shelf->SetPosition(Vec2{SideShelf::Place(shelf, false) + 0.5f, 0});
    for (const Piece& item : pieces) item->SetActive(false);
  }
  void Introduction() { SortTheItems(); }

  void Taken(Piece item) override {
    DragToPlace::Taken(item);
    rig->Play(TrackOf(item->name), item->name + "_hint", kLoop);
  }
  void Missed(Piece item) override { TakeOff(item); }
  void Refused(Piece item, Slot slot) override {
    TakeOff(item);
    DragToPlace::Refused(item, slot);
  }
  void TurnsHome(Piece) override { hint.Restart(); }  // it counts from then on
  Task<> Settle(Piece item, Slot slot) override;

 private:
  void TakeOff(Piece item) { rig->Play(TrackOf(item->name), item->name + "_out", kLoop); }
  Task<> SortTheItems();

  Ref<ThunderGame2> mainGame;
  Ref<Actor> rig;
  Ref<SceneObject> shelf;
  std::vector<ClipPtr> rightSounds;
};
const Registered<ThunderGame2Mini1> kStage("thunder.game2/ThunderGame2Mini1");

Task<> ThunderGame2Mini1::SortTheItems() {
  constexpr float kPart = 0.65f;  // of half the screen, from place to place
  const float unit = ActionsUtils::GetScreenSizeInWorld().y;
  PlaySoundEffect(sounds->ShelfAppearSound);
  co_await MoveXTo(shelf, SideShelf::Place(shelf, true), 0.5f);
  Shuffle(pieces);
  float y = kPart * unit;
  for (const Piece& item : std::vector(pieces)) {
    const Vec2 place{shelf->Position().x, y};
    y -= kPart * unit;
    item->SetActive(true);
    item->SetPosition(Vec2{place.x, -1.5f * unit});
    const Vec2 size = item->Get<Sprite>()->Size();
    item->SetScale(0.7f * shelf->Get<Sprite>()->Size().x / std::max(size.x, size.y));
    HomeOf(item) = Home::Of(item);
    HomeOf(item).place = Vec3(place, 0);
    const float seconds = ActionsUtils::GetAnimationBetweenObjects(item->Position(), Vec3(place, 0)) / 2;
    MoveTo(item, place, seconds);
    PlaySoundEffect(sounds->AppearSoundEffect);
    co_await Seconds(seconds / 2);
  }
  Open();
}

Task<> ThunderGame2Mini1::Settle(Piece item, Slot slot) {
  SetOrderOfAll(item, *rules.placedOrder);
  PlaySoundEffect(AnyOf(mainGame->wearClothes));
  co_await MoveTo(item, slot->Position().XY(), 0.2f);
  FadeTo(item->Get<Sprite>(), 0, 0.1f);
  rig->Play(TrackOf(item->name), item->name + "_in", kLoop);
  rig->React("right");
  PlaySoundEffect(AnyOf(rightSounds));
  if (!AllArePlaced() || !isOpen) co_return;
  Close();
  co_await Seconds(0.5f);
  rig->Object().Get<TapHero>()->isOpen = false;
  co_await mainGame->Rejoice(rig);
  mainGame->OnCompleteStage();
}

}  // namespace
}  // namespace thunder::game2
