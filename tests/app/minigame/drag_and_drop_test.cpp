/*
 * Plays the board as a person would: simulated fingers press, move and lift at places given in
 * world units, and the world is stepped after each act so that the game gets to see it. A
 * recording board writes its hooks, the clips that were played and the changes of drawing order
 * into one list, so a test can compare whole sequences. Reading that list also empties it, so each
 * check covers what happened since the one before. Time is then let run before a test looks at
 * where a piece came to rest.
 */
#include "minigame/drag_and_drop_base.h"

#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/scene/audio.h"
#include "engine/scene/camera.h"
#include "minigame/draggable_pieces.h"
#include "minigame/hint_timers.h"
#include "minigame/input/recent_touch_only_input_module.h"
#include "silence.h"

namespace minigame::CommonDragAndDropSystem {
namespace {

using Lines = std::vector<std::string>;

// Writes down what it is told, and all that is heard and seen between.
struct Board : DragAndDropBase {
  void CustomActionWhenPointerDown() override { Add("down"); }
  void CustomActionWhenDrag() override { Add("drag"); }
  void CustomActionWhenPointerUp() override { Add("up"); }
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> item) override {
    Add(item->Object().name + " home");
  }
  void CustomActionWhenWrong(bool) override { Add("wrong"); }
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> item, Ref<SceneObject> slot) override {
    // The ending about the hand would show up if the board still held the piece when this hook is
    // called. The tests expect lines without it, so the hand has to be emptied first.
    Add(item->Object().name + " in " + slot->name + (touchedObject ? " and in the hand" : ""));
  }
  void StartDragDrop() override { Add("start"); }

  // Clips played since the last call go in first, in parentheses, so a sound stands before the
  // hook that followed it. The index into the plays is never set back, which is why a clip is
  // written down just once.
  void Add(const std::string& line) {
    const auto& plays = WorldSounds().Plays();
    for (; heard < plays.size(); ++heard) lines.push_back("(" + plays[heard].clip + ")");
    lines.push_back(line);
  }
  // The empty line is added only to fetch the clips played after the last hook, and is taken off
  // again at once. What is returned leaves an empty list behind.
  Lines Told() {
    Add("");
    lines.pop_back();
    return std::exchange(lines, {});
  }
  std::size_t heard = 0;
  Lines lines;
};

class DragAndDropTest : public testing::Test {
 protected:
  DragAndDropTest() {
    SetScreenSize({1920, 1080});  // a hundred pixels for each unit
    world.draws = false;
    SceneObject& camera = MakeObject("camera");
    camera.Add<Camera>();
    camera.Add<PhysicsRaycaster>();
    SceneObject& events = MakeObject("events");
    touches = events.Add<RecentTouchWithExceptions>();
    module = events.Add<RecentTouchOnlyInputModule>();
    board = MakeObject("board").Add<Board>();
    board->settings = std::make_shared<CommonDragAndDropSettings>();
    // The clips go to the fields by position, and their names are what appears in parentheses in
    // the expected lines.
    auto& sounds = board->settings->dragAndDropBaseAudio;
    sounds = {SilentClip("touch", 0.1), SilentClip("correct", 0.1), SilentClip("wrong", 0.1),
              SilentClip("released", 0.1)};
    // The slots stand at y = 3 and the pieces three units below the middle line, each under its
    // own slot. The third slot belongs to no piece.
    for (const float x : {-6.0f, 0.0f, 6.0f}) {
      SceneObject& slot = Square("slot" + std::to_string(slots.size()), {x, 3});
      slots.push_back(slot);
    }
    banana = Piece("banana", {-6, -3}, slots[0]);
    apple = Piece("apple", {0, -3}, slots[1]);
    board->slots = slots;
  }
  static SceneObject& Square(const std::string& name, Vec2 place, Ref<SceneObject> parent = nullptr, float width = 2) {
    SceneObject& object = MakeObject(name, parent);
    object.SetPosition(place);
    // The picture is measured in pixels: a width of 2 gives 200 pixels, so the square reaches one
    // unit from its middle to each side.
    object.Add<Sprite>().picture = std::make_shared<Picture>("", Box::Around({}, Vec2{width, width} * 100), nullptr);
    object.Add<BoxCollider>();
    return object;
  }
  Ref<CommonDraggableElement> Piece(const std::string& name, Vec2 place, Ref<SceneObject> slot) {
    auto& piece = Square(name, place, board->Object()).Add<CommonDraggableElement>();
    piece.slotObjects = {slot};
    // The drawing order goes into the same list as the hooks, so the tests also see when a piece
    // is raised and lowered in relation to them.
    piece.ItemLayerChanged.Add({board.Get(), [this](int order) { board->Add("order " + std::to_string(order)); }});
    return piece;
  }
  Vec2 Pixels(Vec2 point) { return Camera::Main()->ToScreen(point); }
  // The step lets the game notice the press before anything else happens. The returned number is
  // what Move and Lift need to go on with the same finger.
  int Press(Vec2 point) {
    const int finger = Input::Now().PutDown(Pixels(point));
    world.Step();
    return finger;
  }
  void Move(int finger, Vec2 point) {
    Input::Now().MoveTo(finger, Pixels(point));
    world.Step();
  }
  void Lift(int finger) {
    Input::Now().Lift(finger);
    world.Step();
  }
  void Drag(Vec2 from, Vec2 to) {
    const int finger = Press(from);
    Move(finger, to);
    Lift(finger);
  }
  Vec2 Place(Ref<CommonDraggableElement> piece) { return piece->Object().Position().XY(); }
  // The remainder makes full turns count as none: 359.9995 degrees becomes -0.0005 and passes. A
  // piece at rest must also be back at order 1 and be neither held nor flying.
  void ExpectRests(Ref<CommonDraggableElement> piece, Vec2 place) {
    EXPECT_NEAR(Distance(Place(piece), place), 0, 1e-3f) << piece->Object().name;
    EXPECT_NEAR(piece->Object().Scale().x, 1, 1e-3f);
    EXPECT_NEAR(std::remainder(piece->Object().Angle(), 360), 0, 1e-3f);
    EXPECT_EQ(piece->spriteRenderer->order, 1);
    EXPECT_FALSE(piece->IsDragged() || piece->isReturning);
  }

  World world;
  Ref<Board> board;
  Ref<RecentTouchWithExceptions> touches;
  Ref<RecentTouchOnlyInputModule> module;
  DragAndDropBase::Slots slots;
  Ref<CommonDraggableElement> banana, apple;
};

// What taking a piece and moving it once tells, in this order. A press without a move ends before
// "drag".
const Lines kTaken{"down", "(touch)", "order 100", "drag"};
Lines After(Lines first, const Lines& then) {
  first.insert(first.end(), then.begin(), then.end());
  return first;
}

TEST_F(DragAndDropTest, TellsEachOutcomeInItsOrder) {
  const struct {
    const char* name;
    Vec2 to;
    DropType dropType;
    // The first list is what has been told when the finger is up, the second what follows while
    // the animations run. A wrong drop, for example, plays its "released" clip only in the second,
    // when the way home begins.
    Lines atOnce, later;
    Vec2 rests;
  } cases[] = {
      {"right, let go",
       {-6.5f, 3.5f},
       DropType::DropArea,
       {"(correct)", "order 50", "registered", "banana in slot0", "up"},
       {"placed", "order 1"},
       {-6, 3}},
      {"right, near the middle of a picture",
       {-5.5f, 3.9f},
       DropType::SlotObjects,
       {"(correct)", "order 50", "registered", "banana in slot0", "up"},
       {"placed", "order 1"},
       {-6, 3}},
      {"wrong",
       {0.5f, 3},
       DropType::DropArea,
       {"order 99", "(wrong)", "wrong", "up"},
       {"(released)", "order 50", "order 1", "banana home"},
       {-6, -3}},
      {"wrong picture",
       {0.5f, 3},
       DropType::SlotObjects,
       {"order 99", "(wrong)", "wrong", "up"},
       {"(released)", "order 50", "order 1", "banana home"},
       {-6, -3}},
      {"nowhere", {3, 0}, DropType::DropArea, {"(released)", "order 50", "up"}, {"order 1", "banana home"}, {-6, -3}},
      {"far from all pictures",
       {3, 0},
       DropType::SlotObjects,
       {"(released)", "order 50", "up"},
       {"order 1", "banana home"},
       {-6, -3}},
  };
  banana->actionWhenRegisteredOnSlot = {board.Get(), [this] { board->Add("registered"); }};
  banana->actionWhenPlaced = {board.Get(), [this] { board->Add("placed"); }};
  world.Step();
  // The first step starts the game and gives both pieces their resting order. Reading it here
  // keeps these lines out of the first case.
  EXPECT_EQ(board->Told(), (Lines{"start", "order 1", "order 1"}));
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    board->settings->dropType = one.dropType;
    // The piece is gripped 0.2 left of and below its middle, and the target is shifted by the same
    // amount, so a kept grip brings the middle of the piece to the place in the table. In the
    // first case the finger ends at (-6.7, 3.3) and the piece at (-6.5, 3.5).
    Drag({-6.2f, -3.2f}, one.to + Vec2{-0.2f, -0.2f});
    EXPECT_EQ(board->Told(), After(kTaken, one.atOnce));
    StepFor(2.5f);
    EXPECT_EQ(board->Told(), one.later);
    ExpectRests(banana, one.rests);
    // Only the slots are at y = 3, so a resting place at that height means that the piece was
    // installed.
    EXPECT_EQ(banana->IsInstalled(), one.rests.y == 3);

    // The next case presses at the starting place again, so an installed piece has to be made
    // free, touchable and put back there by hand.
    banana->SetAsNotInstalled();
    banana->Object().Get<BoxCollider>()->SetOn(true);
    banana->Object().SetPosition(Vec2{-6, -3});
  }
}

TEST_F(DragAndDropTest, PutsItselfInPlaceWhenItPassesTheMiddle) {
  world.Step();
  board->Told();
  for (const auto type : {DropType::DropArea, DropType::SlotObjects}) {
    board->settings->dropType = type;
    const auto piece = type == DropType::DropArea ? banana : apple;
    // A piece and its slot share the same x, so the finger only has to go straight up.
    const float x = Place(piece).x;
    const int finger = Press(Place(piece));
    // The slot's middle is at y = 3. Here the piece is 0.16 away, more than 0.1414, and stays in
    // the hand; at 2.88 it is 0.12 away and goes in while the finger is still down.
    Move(finger, {x, 2.84f});  // a tenth of the way to the corner is 0.1414
    EXPECT_FALSE(piece->IsInstalled());
    Move(finger, {x, 2.88f});
    EXPECT_EQ(board->Told(),
              After(kTaken, {"(correct)", "order 50", piece->Object().name + " in " + piece->slotObjects.front()->name,
                             "drag", "order 1"}));
    Move(finger, {3, 0});
    Lift(finger);
    EXPECT_TRUE(board->Told().empty()) << "the finger has nothing to do with it any more";
    StepFor(1);
    ExpectRests(piece, {x, 3});
    board->Told();
    // Not even "down" may be told, so a press on an installed piece must not count as taking it.
    Drag({x, 3}, {x, 0});
    EXPECT_TRUE(board->Told().empty()) << "it is there for good";
  }
}

// Each interruption has to end like a release on nothing: the piece flies home and the hand is
// empty. If the board kept the piece, it would hang in the air with no finger to let it go.
TEST_F(DragAndDropTest, LetsGoOfNothingHalfWay) {
  world.Step();
  const struct {
    const char* name;
    std::function<void(int finger)> interrupt;
  } cases[] = {
      {"lifted outside of the window",
       [&](int finger) {
         Input::Now().MoveTo(finger, {-500, 500});
         Lift(finger);
       }},
      {"the app pauses",
       [&](int) {
         Input::Now().CancelAll();
         // A step of no length lets the game see the cancelled touches before the pause is told.
         world.Step(0);
         world.TellPause(true);
         world.TellPause(false);
       }},
      {"the app loses the focus",
       [&](int finger) {
         world.TellFocus(false);
         StepFor(0.1f);
         world.TellFocus(true);
         // The finger stayed down while the focus was away. Its later move and lift must not pull
         // the piece along again.
         Move(finger, {3, 3});
         Lift(finger);
       }},
      {"fingers are switched off",
       [&](int finger) {
         module->SetOn(false);
         // The finger goes up while the module is off, so the hold cannot depend on the module
         // seeing the lift.
         Lift(finger);
         StepFor(0.1f);
         module->SetOn(true);
       }},
      {"the game is switched off for a moment",
       [&](int finger) {
         // The pieces are children of the board and go off together with it, in the middle of a
         // drag.
         board->Object().SetActive(false);
         Lift(finger);
         StepFor(0.1f);
         board->Object().SetActive(true);
       }},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    // Both a piece that was only pressed and one already on its way are interrupted, since the
    // first has had no drag yet.
    for (const bool moved : {false, true}) {
      board->Told();
      const int finger = Press({-6, -3});
      if (moved) Move(finger, {-2, -1});
      EXPECT_TRUE(banana->IsDragged());
      one.interrupt(finger);
      StepFor(2);
      EXPECT_EQ(board->Told().back(), "banana home");
      ExpectRests(banana, {-6, -3});
      EXPECT_EQ(board->touchedObject, nullptr);
    }
  }
}

TEST_F(DragAndDropTest, ASecondFingerTakesOverUnlessItRestsOnASlot) {
  world.Step();
  board->UpdateSlotList(slots);
  const int first = Press({-6, -3});
  Move(first, {-4, 0});
  // This finger comes down on the empty third slot. The first one must keep the banana, which the
  // next move shows by bringing it to y = 1.
  const int onSlot = Press({6, 3});
  Move(first, {-4, 1});
  EXPECT_NEAR(Place(banana).y, 1, 1e-3f);
  Lift(onSlot);

  board->Told();
  const int second = Press({0, -3});
  // The banana is let go completely, "up" included, before the apple is taken. At no time are two
  // pieces in the hand.
  EXPECT_EQ(board->Told(), (Lines{"(released)", "order 50", "up", "down", "(touch)", "order 100"}));
  Move(second, {2, 0});
  Move(first, {-6, 3});  // it has nothing in its hand
  Lift(first);
  Lift(second);
  StepFor(2);
  ExpectRests(banana, {-6, -3});
  ExpectRests(apple, {0, -3});
}

TEST_F(DragAndDropTest, AFingerThatCameTooEarlyTakesItsPieceOnceItMay) {
  world.Step();
  board->BlockTouch(true);
  const int finger = Press({-6, -3});
  // While touches are blocked the finger moves without the piece. The finger is not lifted in
  // between, so it needs no second press once the block is gone.
  Move(finger, {-5, -2});
  EXPECT_EQ(Place(banana), (Vec2{-6, -3}));
  board->BlockTouch(false);
  Move(finger, {-4, 0});
  // The point (-4, 0) lies outside the picture around (-6, -3), so the piece is not found under
  // the finger's new place. It still comes to the finger exactly, as it was pressed in its middle.
  EXPECT_NEAR(Distance(Place(banana), {-4, 0}), 0, 1e-3f);
}

TEST_F(DragAndDropTest, CanBeTakenAgainOnItsWayHomeAndWhileItShakes) {
  world.Step();
  Drag({-6, -3}, {3, -1});
  StepFor(0.2f);
  EXPECT_TRUE(banana->isReturning);
  board->Told();
  const int finger = Press(Place(banana));
  const Vec2 taken = Place(banana);
  // The flag of the way home stays set in the hand although the flight itself has stopped. It is
  // gone after the next release, which ExpectRests checks below.
  EXPECT_TRUE(banana->isReturning);
  StepFor(1);
  EXPECT_EQ(Place(banana), taken) << "in the hand it stays";
  EXPECT_EQ(board->Told(), (Lines{"down", "(touch)", "order 100"})) << "that flight has no end";

  // With this setting a drop on nothing leaves the piece where it is, so (3, -1) becomes its
  // resting place.
  board->settings->returnBack.returnCase = ReturnCase::OnlyWhenWrong;
  Move(finger, {3, -1});
  Lift(finger);
  StepFor(1);
  ExpectRests(banana, {3, -1});  // where it was let go, no longer on its way

  Drag({3, -1}, {0, 3});
  StepFor(0.3f);
  const int again = Press({0, 3});
  StepFor(1);
  EXPECT_TRUE(banana->IsDragged());
  EXPECT_NEAR(Distance(Place(banana), {0, 3}), 0, 1e-3f);
  Lift(again);
  StepFor(2);
  // Home is still the first place, (-6, -3), and not (3, -1), where the piece was last left lying.
  ExpectRests(banana, {-6, -3});  // a wrong drop does go home
}

TEST_F(DragAndDropTest, GrowsAndTurnsAsItsPlaceWantsIt) {
  SceneObject& final = MakeObject("final");
  final.SetPosition(Vec2{-6.5f, 3});
  final.SetAngle(90);
  final.SetScale(0.5f);
  banana->finalTransform = final;
  banana->finalScaleValue = 0.8f;
  world.Step();
  const int finger = Press({-6, -3});
  float least = 1;
  // The scale is looked at after each short step because its lowest value passes quickly. It dips
  // to 0.76, that is 0.95 of the wanted 0.8, before it settles.
  for (int i = 0; i < 15; ++i) StepFor(0), least = std::min(least, banana->Object().Scale().x);
  EXPECT_NEAR(least, 0.76f, 0.01f) << "a little less on the way";
  EXPECT_NEAR(banana->Object().Scale().x, 0.8f, 1e-3f);
  EXPECT_NEAR(banana->Object().Angle(), 90, 1e-2f);
  Move(finger, {-6, 3});
  StepFor(1);
  // The final transform decides over the slot: the piece ends at x = -6.5 instead of the slot's
  // -6, and at scale 0.5 instead of 0.8.
  EXPECT_NEAR(Distance(Place(banana), {-6.5f, 3}), 0, 1e-3f);
  EXPECT_NEAR(banana->Object().Scale().x, 0.5f, 1e-3f);

  apple->finalScaleValue = 1.2f;
  board->settings->putInPlace.putAnimation = PutAnimation::JumpMove;
  float height = 0;
  Drag({0, -3}, {0, 2.9f});
  board->Told();
  // The jump has to be caught on its way, as it ends at the slot's height again. The top must be
  // more than 0.8 above the slot at y = 3.
  for (int i = 0; i < 45; ++i) StepFor(0), height = std::max(height, Place(apple).y);
  EXPECT_GT(height, 3.8f);
  EXPECT_EQ(board->Told(), (Lines{"order 1"}));
  EXPECT_NEAR(apple->Object().Scale().x, 1.2f, 1e-3f);
}

TEST_F(DragAndDropTest, HintsPointAtWhatIsStillToBePlaced) {
  HintManager& hint = MakeObject("hint").Add<HintManager>();
  world.Step();
  // The empty entry is there on purpose, and so is the board in the next list, which is no piece.
  // Neither may disturb the search for a hint.
  const std::vector<Ref<CommonDraggableElement>> elements{banana, apple, nullptr};
  const std::vector<Ref<SceneObject>> objects{banana->Object(), board->Object(), apple->Object()};
  banana->SetAsDragging();
  hint.ChooseToShowDragHint(elements);
  EXPECT_FALSE(hint.idle.isOn) << "not while one is in the hand";
  // The banana still counts as held here. Unlike the list of elements, the list of objects gives a
  // hint all the same.
  hint.ChooseToShowDragHint(objects);
  EXPECT_TRUE(hint.idle.isOn);
  banana->SetAsInstalled();
  apple->slotObjects.clear();
  hint.ChooseToShowDragHint(objects);
  EXPECT_FALSE(hint.idle.isOn) << "nowhere to go";
}

TEST_F(DragAndDropTest, SeveralPiecesFlyEachToItsPlace) {
  auto& holder = banana->Object().Add<MultipleItemsHolder>();
  const Ref<Sprite> piece = Square("piece", {}, nullptr, 1).Get<Sprite>();
  piece->Object().Get<BoxCollider>()->SetOn(false);  // the whole is what a finger takes
  const struct {
    int count;
    float width;
    std::vector<float> places;
  } rows[] = {{1, 1, {0}}, {2, 2.5f, {-0.75f, 0.75f}}, {3, 3.4f, {-1.2f, 0, 1.2f}}};
  // Two pieces of width 1 stand 1.5 apart and so span 1.5 + 1 = 2.5; three stand 1.2 apart and
  // span 2.4 + 1 = 3.4. The places are counted from the banana's middle at x = -6.
  for (const auto& row : rows) {
    // Emptied so that the indexes below count from the pieces of this row.
    holder.rendObjects.clear();
    holder.SpawnItems(piece, row.count);
    EXPECT_NEAR(holder.boxCollider2D->Bounds().Size().x, row.width, 1e-4f);
    for (std::size_t i = 0; i < row.places.size(); ++i)
      EXPECT_NEAR(holder.rendObjects[i]->Object().Position().x, -6 + row.places[i], 1e-4f);
  }
  banana->multipleItemsHolder = holder;
  // The last row left three pieces, and each gets one place of its own, at x = -7, -6 and -5.
  for (const float x : {-7.0f, -6.0f, -5.0f}) holder.childPositions.push_back(Square("place", {x, 4}));
  board->settings->itemCount = ItemCount::CombinedItems;
  world.Step();
  Drag({-6, -3}, {-6, 3.5f});
  EXPECT_EQ(holder.rendObjects[2]->order, 50);
  StepFor(0.6f);
  for (int i = 0; i < 3; ++i) {
    EXPECT_NEAR(Distance(holder.rendObjects[i]->Object().Position().XY(), {-7.0f + i, 4}), 0, 1e-3f);
    EXPECT_EQ(holder.childPositions[i]->Scale().x, 0);
    EXPECT_EQ(holder.rendObjects[i]->order, 1);
  }
}

}  // namespace
}  // namespace minigame::CommonDragAndDropSystem
