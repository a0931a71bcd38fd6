// Two small games that are made of the kit alone, played from start to finish, and what it promises to all games.
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

#include "engine/machine/content.h"
#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "engine/screen/figure_actor.h"
#include "engine/screen/input.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/gait.h"
#include "minigame/kit/latest_finger.h"
#include "minigame/kit/path_tracing.h"
#include "minigame/kit/steps.h"
#include "minigame/kit/tap_hero.h"
#include "minigame/kit/tap_to_answer.h"
#include "minigame/kit/thought_bubble.h"
#include "play_test.h"
#include "silence.h"
#include "temporary_folder.h"

namespace minigame {
namespace {

// A sorting game that writes down what the kit tells it. Its hooks append "what piece" to story in
// the order they are called, so a test can compare a whole course of play with one list. The game
// ends when AllPlaced is over, whatever the voice is doing then.
struct FruitGame : DragToPlace<CommonGameClass> {
  void StartGame() override { rules = {.snaps = {0.05f}, .takes = {0.1f}, .refuses = {0.15f}, .heldOrder = 200}; }
  Task<> Introduction() override {
    // The condition is there so that the task is not explained to a child who has already placed
    // everything.
    SayInTurn({SilentClip("intro", 2), SilentClip("task", 1)}, [this] { return !AllArePlaced(); });
    co_await AllPlaced();
    EndGame();
  }
  void Taken(Piece piece) override { Note("taken", piece); }
  void Refused(Piece piece, Slot) override { Note("refused", piece); }
  void Missed(Piece piece) override { Note("missed", piece); }
  void CameHome(Piece piece) override { Note("home", piece); }
  void ShowHint() override { story.push_back("hint"); }
  // Notes the placing in the call itself and hands back the base's task, so "placed" stands in the
  // story before the piece has finished settling.
  Task<> Settle(Piece piece, Slot slot) override {
    Note("placed", piece);
    return DragToPlace::Settle(piece, slot);
  }
  void Note(const std::string& what, Piece piece) { story.push_back(what + " " + piece->name); }
  std::vector<std::string> story;
};
// Ties the class to the name under which the scene texts below ask for it; a changed name must be
// changed there too.
const Registered<FruitGame> kFruitGame("test/FruitGame");

// Counts the verdicts on taps. Wrong also calls the base, which makes the thing shake its head;
// without that call ATapIsJudged would see no turning.
struct OrchardGame : TapToAnswer<> {
  void Right(Ref<SceneObject>) override { ++right; }
  void Wrong(Ref<SceneObject> thing) override { TapToAnswer::Wrong(thing), ++wrong; }
  int right = 0, wrong = 0;
};
const Registered<OrchardGame> kOrchardGame("test/OrchardGame");

// A game that does nothing but end. Its introduction is over at once, so finished can rise only
// through Arrive, which the road calls by name when the cart gets there.
struct CartGame : CommonGameClass {
  void Fields(FieldList& f) override { f.Does("Arrive", &CartGame::Arrive); }
  void StartGame() override {}
  Task<> Introduction() override { co_return; }
  void Arrive() { EndGame(); }
};
const Registered<CartGame> kCartGame("test/CartGame");

// One scene for most tests. Pieces and baskets bear the same names, and that is how a piece finds
// its right slot. The apple has an angle of 20, an order of 5 and a leaf of order 7, so that a
// test can see whether a piece gets back its own values and not plain defaults.
constexpr const char* kFruits = R"({"objects": [
{"name": "camera", "Camera": {}, "PhysicsRaycaster": {}},
{"name": "events", "EventSystem": {}},
{"name": "game", "test/FruitGame": {"pieces": "fruits/*", "slots": "baskets/*"}},
{"name": "orchard", "test/OrchardGame": {"things": "/orchard/*"}},
{"name": "bubble", "minigame/ThoughtBubble": {"parts": ["small", "main"], "item": "item"}},
{"name": "bubble/small"},
{"name": "bubble/main"},
{"name": "bubble/item", "Sprite": {}},
{"name": "orchard/apple", "at": [-7, 0], "BoxCollider": {"size": [1, 1]}},
{"name": "orchard/pear", "at": [7, 0], "BoxCollider": {"size": [1, 1]}},
{"name": "game/fruits"},
{"name": "game/fruits/apple", "at": [-4, -3], "angle": 20, "Sprite": {"order": 5}, "BoxCollider": {"size": [1, 1]}},
{"name": "game/fruits/apple/leaf", "Sprite": {"order": 7}},
{"name": "game/fruits/pear", "at": [0, -3], "BoxCollider": {"size": [1, 1]}},
{"name": "game/fruits/plum", "at": [4, -3], "BoxCollider": {"size": [1, 1]}},
{"name": "game/baskets"},
{"name": "game/baskets/apple", "at": [-4, 3]},
{"name": "game/baskets/pear", "at": [0, 3]},
{"name": "game/baskets/plum", "at": [4, 3]}
]})";

// The same game on a canvas, with a single piece and places in canvas units. The slot lies below
// another rectangle, so its place in the world has to be worked out through its parent.
constexpr const char* kCards = R"({"objects": [
{"name": "camera", "Camera": {}},
{"name": "events", "EventSystem": {}},
{"name": "table", "Canvas": {}, "CanvasRaycaster": {}},
{"name": "table/game", "Rectangle": {"size": [0, 0]}, "test/FruitGame": {"pieces": ["apple"], "slots": ["tree/apple"]}},
{"name": "table/game/apple", "at": [-400, 0], "Image": {}},
{"name": "table/game/tree", "Rectangle": {}},
{"name": "table/game/tree/apple", "at": [400, 200], "Rectangle": {}}
]})";

// A bent road from (-4, 0) to (4, 0). The complete event names the object and the method that
// CartGame offers in Fields; both spellings have to agree.
constexpr const char* kRoad = R"({"objects": [
{"name": "camera", "Camera": {}, "PhysicsRaycaster": {}},
{"name": "events", "EventSystem": {}},
{"name": "game", "test/CartGame": {}},
{"name": "road", "minigame/PathTracing": {"draggableObject": "cart", "onCompleteEvent": "/game:Arrive",
 "path": [{"point": [-4, 0], "out": [2, 3]}, {"point": [4, 0], "in": [-2, -3]}]}},
{"name": "road/cart", "BoxCollider": {"size": [1, 1]}}
]})";

// Builds a small content folder of its own, so that the tests open the scenes above and depend on
// the real content for nothing but the figures' moves. Tests then act through fingers and waiting,
// as a player would, and look at places, stories and the count of finished games.
class KitTest : public PlayTest {
 protected:
  KitTest() {
    std::filesystem::create_directories(folder_ / "templates");
    std::filesystem::create_directories(folder_ / "scenes");
    std::filesystem::create_directories(folder_ / "figures");
    std::filesystem::create_directories(folder_ / "settings");
    std::ofstream(folder_ / "settings/common-game-sounds.json") << "{}";
    // Has to run before SetContentFolder below: ContentFolder() still names the real content here,
    // and afterwards it would name the temporary folder.
    std::filesystem::copy(ContentFolder() + "/figures/moves.json", folder_ / "figures");
    std::ofstream(folder_ / "scenes/fruits.json") << kFruits;
    std::ofstream(folder_ / "scenes/cards.json") << kCards;
    std::ofstream(folder_ / "scenes/road.json") << kRoad;
    std::ofstream(folder_ / "templates/empty.json") << R"({"objects": []})";
    SetContentFolder(folder_.path);
  }
  // Compares world places in the plane and leaves out depth. The tolerance of 0.01 allows for
  // rounding at the end of a flight, and the path is printed to tell which object is astray.
  void ExpectAt(const char* path, Vec2 place) {
    EXPECT_NEAR(Distance(Object(path).Position().XY(), place), 0, 0.01f) << path;
  }

 private:
  TemporaryFolder folder_;
};

TEST_F(KitTest, PiecesFindTheirPlacesWithOneWrongDropOnTheWay) {
  Open("fruits");
  auto& game = Get<FruitGame>("game");
  Drag("fruits/apple", "baskets/pear");
  Wait(0.8f);
  // The leaf is drawn in front of its apple, and on the way home it has 199, one below the 200 of
  // a held piece, yet far above the 5 and 7 of pieces at rest.
  EXPECT_EQ(Get<Sprite>("apple/leaf").order, game.rules.heldOrder - 1) << "on its way home it passes before the others";
  Wait(2.2f);
  ExpectAt("fruits/apple", {-4, -3});
  EXPECT_NEAR(Object("fruits/apple").Angle(), 20, 0.01f);
  EXPECT_EQ(Get<Sprite>("fruits/apple").order, 5);
  // Halfway between the start and the basket, 3 units from either, so no slot is near enough to
  // take or to refuse it: this is a miss and not a refusal.
  Drag("fruits/apple", Vec2{-4, 0});
  Wait(3);
  Drag("fruits/apple", "baskets/apple");
  Drag("fruits/apple", "baskets/pear");  // it stays
  Drag("fruits/pear", Vec2{0, 2.1f});    // near enough to be taken when it is let go
  // The plum is still out, so two placed pieces must not end the game.
  EXPECT_EQ(finished, 0);
  Drag("fruits/plum", "baskets/plum");
  Wait(1);
  ExpectAt("fruits/apple", {-4, 3});
  ExpectAt("fruits/pear", {0, 3});
  EXPECT_EQ(finished, 1);
  // The apple is taken three times and not four: the drag of the placed apple leaves no trace in
  // the story.
  const Names story{"taken apple", "refused apple", "home apple", "taken apple", "missed apple", "home apple",
                    "taken apple", "placed apple",  "taken pear", "placed pear", "taken plum",   "placed plum"};
  EXPECT_EQ(game.story, story);
  EXPECT_EQ(spoken, (Names{"intro", "task"}));
}

TEST_F(KitTest, ARoundTakesOnePiece) {
  Open("fruits");
  // The round has to be asked for before the first drag, as it ends with the first piece placed
  // after that. The pear, dragged next, is then back at or still on its start.
  const Task<Piece> next = Get<FruitGame>("game").NextPlaced();
  Drag("fruits/apple", "baskets/apple", 0.1f);
  Drag("fruits/pear", "baskets/pear", 0.1f);  // too late
  Wait(1);
  EXPECT_TRUE(next.IsOver());
  ExpectAt("fruits/pear", {0, -3});
}

TEST_F(KitTest, ThingsComeAndGoOneByOne) {
  Open("fruits");
  SceneObject &apple = Object("fruits/apple"), &pear = Object("fruits/pear");
  // A scale other than 1 shows that coming back restores the thing's own size; a plain growth to 1
  // would fail below.
  apple.SetScale(2);
  for (const bool flies : {false, true}) {
    const Things things{apple, pear};
    const Task<> out = flies ? FlyOut(things, {0, 9}, nullptr) : Vanish(things, nullptr);
    // The things start one after another in the order of the list: at 0.6 seconds the apple is
    // gone and the pear is not, and at 0.8 both are. Coming in keeps the same order, with the
    // apple active at once and the pear waiting for its turn.
    Wait(0.6f);
    EXPECT_FALSE(apple.IsActive());
    EXPECT_TRUE(pear.IsActive());
    Wait(0.2f);
    EXPECT_TRUE(out.IsOver());
    const Task<> in = flies ? FlyIn(things, {0, 9}, nullptr) : Appear(things, nullptr);
    EXPECT_TRUE(apple.IsActive());
    EXPECT_FALSE(pear.IsActive());
    Wait(0.8f);
    EXPECT_TRUE(in.IsOver());
    EXPECT_EQ(apple.Scale(), (Vec2{2, 2}));
    ExpectAt("fruits/apple", {-4, -3});
  }
}

// A pear is let go between the apples' basket, the first one, and its own, which is nearer.
TEST_F(KitTest, EachGameSaysWhichSlotWins) {
  // The pear is dropped at (-1.5, 3), which is 2.5 from the apples' basket and 1.5 from its own.
  // Hence the first in the list refuses it and the nearest takes it.
  const std::pair<Winner, const char*> rules[] = {{Winner::FirstInList, "refused pear"},
                                                  {Winner::Right, "placed pear"},
                                                  {Winner::Wrong, "refused pear"},
                                                  {Winner::Nearest, "placed pear"}};
  for (const auto& [winner, outcome] : rules) {
    // Opened anew for each rule, since a pear placed under the last rule could not be dragged
    // again.
    Open("fruits");
    auto& game = Get<FruitGame>("game");
    // Both reaches are made equal and wide enough for the two baskets, so that the winner rule
    // alone decides.
    game.rules.takes = game.rules.refuses = {0.9f, Span::HalfScreen};
    game.rules.winner = winner;
    Drag("fruits/pear", Vec2{-1.5f, 3});
    EXPECT_EQ(game.story.back(), outcome) << static_cast<int>(winner);
  }
}

TEST_F(KitTest, PiecesOnACanvasDoTheSame) {
  Open("cards");
  Drag("game/apple", Vec2{0, 0});
  Wait(3);
  EXPECT_EQ(Get<FruitGame>("game").story, (Names{"taken apple", "missed apple", "home apple"}));
  Drag("game/apple", "tree/apple");
  Wait(1);
  EXPECT_EQ(finished, 1);
  // Compared with the slot and not with 400 and 200, because those are canvas units and Position()
  // is in the world.
  ExpectAt("game/apple", Object("tree/apple").Position().XY());
}

TEST_F(KitTest, AFingerOverAButtonLeadsAsTheGameSays) {
  Open("fruits");
  const Vec2 kButton{5, 0}, kBeside{0, 0};
  SceneObject& button = MakeObject("button");
  button.SetPosition(kButton);
  button.Add<BoxCollider>().SetSize({1, 1});
  // Where it leads: to the button, beside it or nowhere, as it comes down there, goes beside it and comes back.
  const std::pair<OverButtons, std::string> rules[] = {
      {OverButtons::NeverLeads, "nowhere nowhere nowhere "},
      {OverButtons::IsUnseen, "nowhere beside nowhere "},
      {OverButtons::Rests, "button beside beside "},
  };
  for (const auto& [rule, expected] : rules) {
    // A new one for each rule, so that no place remembered from the last round leaks into this
    // one.
    LatestFinger latest{rule};
    std::string led;
    const auto look = [&] {
      const auto touch = latest.Look();
      // The finger's place is on the screen and the button's in the world, so it is converted
      // first. The two places lie 5 apart, which makes a radius of 1 unmistakable.
      const bool onButton = touch && Distance(Camera::Main()->ToWorld(touch->place), kButton) < 1;
      led += !touch ? "nowhere " : onButton ? "button " : "beside ";
    };
    const int finger = Press(kButton);
    look();
    for (const Vec2 place : {kBeside, kButton}) Move(finger, place, 0), look();
    Lift(finger);
    // Lets the lift take effect before the next rule presses again.
    Wait(0);
    EXPECT_EQ(led, expected);
  }
}

TEST_F(KitTest, APieceCaughtOnItsWayStaysInTheHand) {
  Open("fruits");
  Input::Now().multiTouch = true;
  auto& game = Get<FruitGame>("game");
  game.rules.home.seconds = 0.5f;
  // Blocks just the piece that flies, so the others can still be taken meanwhile.
  game.rules.whileFlyingHome = Blocked::Piece;
  Lift(Press("fruits/plum"));
  const int again = Press("fruits/plum");  // it has not left its place
  EXPECT_EQ(game.Held(), Ref(Object("fruits/plum")));
  Lift(again);

  // Two fingers lie on one plum and both go to (2, 0). When the first lifts, the plum goes home,
  // although the second is still down. Its later move of 0.05 is too small to count as a new grip.
  const int one = Press("fruits/plum"), two = Press("fruits/plum");
  Move({{one, Vec2{2, 0}}, {two, Vec2{2, 0}}});
  Lift(one);
  Wait(1);
  Move(two, Vec2{2.05f, 0});
  ExpectAt("fruits/plum", {4, -3});  // it is home, and leaps to no finger that still rests
  Lift(two);

  Drag("fruits/apple", "baskets/pear");
  Wait(0.2f);  // it still wobbles
  EXPECT_LT(Get<Sprite>("apple/leaf").order, game.rules.heldOrder) << "it may cover what is taken next";
  // Caught again before it is home. After 3 seconds, far more than the flight of 0.5, it is still
  // at (2, 0), so being caught must also stop the flight.
  const int finger = Press("fruits/apple");
  Move(finger, Vec2{2, 0});
  const int other = Press("fruits/pear");  // a second finger takes nothing
  Move(other, Vec2{-2, 0});
  Wait(3);
  ExpectAt("fruits/apple", {2, 0});
  ExpectAt("fruits/pear", {0, -3});
  EXPECT_EQ(game.Held()->name, "apple");

  // With the event system off the two lifts below reach nobody. The game has to find out by itself
  // that the finger is gone and send the apple home, or it would be held for good.
  Get<EventSystem>("events").SetOn(false);  // a press that never ends with a release
  Lift(finger);
  Lift(other);
  Wait(3);
  ExpectAt("fruits/apple", {-4, -3});
}

TEST_F(KitTest, AFingerThatComesAMomentTooEarlyTakesHoldWhenItMay) {
  Open("fruits");
  auto& game = Get<FruitGame>("game");
  game.isOpen = false;
  // Pressed while the game is closed. The first move changes nothing; once the game is open, the
  // next move of the same finger takes the apple without a new press.
  int finger = Press("fruits/apple");
  Move(finger, Vec2{-3, -2});
  ExpectAt("fruits/apple", {-4, -3});
  game.isOpen = true;
  Move(finger, Vec2{-3, 0});
  ExpectAt("fruits/apple", {-3, 0});
  Lift(finger);

  game.isOpen = false;
  finger = Press("fruits/plum");
  game.isOpen = true;
  // A move of 0.15 is below what counts as a wish to drag.
  Move(finger, Vec2{4.15f, -3});
  EXPECT_FALSE(game.Held()) << "a thumb that rests there only trembles";
  Lift(finger);

  game.isOpen = false;
  finger = Press("fruits/pear");
  // The pear is put elsewhere, so the finger that came down on its old place no longer has it
  // beneath. A late grip would make it leap to the finger.
  Object("fruits/pear").SetPosition({4, 0});  // it still flies in
  game.isOpen = true;
  Move(finger, Vec2{1, -2});
  ExpectAt("fruits/pear", {4, 0});
  Lift(finger);

  Open("road");
  auto& road = Get<PathTracing>("road");
  road.isOpen = false;
  finger = Press("cart");
  Wait(0.5f);
  road.isOpen = true;
  // Ten moves of a twentieth each lead to the middle of the road. The bound is 0.4 and not 0.5, as
  // the cart may trail the finger a little.
  for (int i = 1; i <= 10; ++i) Move(finger, road.InWorld().PointAtTime(0.05f * static_cast<float>(i)), 0.1f);
  EXPECT_GT(road.Progress(), 0.4f);
}

TEST_F(KitTest, TheHintComesOnlyWhenNothingHappens) {
  Open("fruits");
  auto& game = Get<FruitGame>("game");
  Wait(7.5f);
  // The tap at 7.5 seconds starts the wait anew; without it the hint would have come before 15.
  Tap("fruits/apple");
  Wait(7.5f);
  EXPECT_EQ(std::ranges::count(game.story, "hint"), 0);
  const int finger = Press(Vec2{0, 0});  // strokes the ground: a hand that is due waits for it, no longer
  // Two seconds of strokes carry the wait from 7.5 to 9.5, past the 8 after which a hand is due.
  // It is held back while the finger moves and comes within 0.6 seconds of the lift.
  for (int i = 0; i < 20; ++i) Move(finger, Vec2{i % 2 ? 3.0f : -3.0f, 1}, 0.1f);
  EXPECT_EQ(std::ranges::count(game.story, "hint"), 0);
  Lift(finger);
  Wait(0.6f);
  EXPECT_EQ(std::ranges::count(game.story, "hint"), 1);
  Wait(8);
  EXPECT_EQ(std::ranges::count(game.story, "hint"), 2);
  game.SetOn(false);  // another task has begun
  Wait(20);
  EXPECT_EQ(std::ranges::count(game.story, "hint"), 2);
}

TEST_F(KitTest, TheHintMayComeWhileAPieceIsHeldStill) {
  Open("fruits");
  auto& game = Get<FruitGame>("game");
  game.rules.hand.whileHeld = true;
  const auto hints = [&] { return std::ranges::count(game.story, "hint"); };
  Drag("fruits/pear", "baskets/pear");
  Wait(5);
  // A tap on a placed piece must not count as play. 5 and 2.5 make 7.5 seconds without a hint, and
  // 0.6 more pass the 8; had the tap restarted the wait, none would come yet.
  Tap("fruits/pear");  // it lies where it belongs
  Wait(2.5f);
  EXPECT_EQ(hints(), 0);
  Wait(0.6f);
  EXPECT_EQ(hints(), 1) << "8 seconds after it was put there";

  const int finger = Press("fruits/apple");
  Move(finger, Vec2{-6, 0});
  // 79 moves of a tenth make 7.9 seconds, in which x swings between -6 and -5.98. If such
  // trembling counted as play, the hint would not come 0.6 seconds later.
  for (int i = 0; i < 79; ++i) Move(finger, Vec2{-6 + 0.02f * static_cast<float>(i % 2), 0}, 0.1f);  // it trembles
  EXPECT_EQ(hints(), 1);
  Wait(0.6f);
  EXPECT_EQ(hints(), 2);
  Lift(finger);
}

TEST_F(KitTest, TheTaskStaysUnsaidWhenSomebodyElseSpeaks) {
  Open("fruits");
  Wait(1);
  // Cuts in after one second of an introduction of two. The 5 seconds that follow outlast the 3 of
  // this clip, so a task that was merely delayed would show up in spoken.
  PlayVoiceOver(SilentClip("hooray", 3));
  Wait(5);
  EXPECT_EQ(spoken, (Names{"intro", "hooray"}));
}

TEST_F(KitTest, ATapIsJudged) {
  Open("fruits");
  auto& orchard = Get<OrchardGame>("orchard");
  // Asked before any tap, and for the pear alone: the apple's tap is judged wrong and leaves the
  // task waiting.
  const auto tapped = orchard.Tapped(Object("orchard/pear"));
  Tap("orchard/apple");
  Wait(0.1f);
  EXPECT_NE(Object("orchard/apple").Angle(), 0) << "it shakes its head";
  Wait(1);
  EXPECT_EQ(Object("orchard/apple").Angle(), 0);
  EXPECT_FALSE(tapped.IsOver());
  Tap("orchard/pear");
  EXPECT_TRUE(tapped.IsOver());
  // The counts below stay at one each, so a tap after the answer is neither right nor wrong.
  Tap("orchard/pear");  // nothing is asked any more
  EXPECT_EQ(orchard.right, 1);
  EXPECT_EQ(orchard.wrong, 1);
}

TEST_F(KitTest, AHeroLikesToBeTapped) {
  Open("fruits");
  auto& hero = Object("orchard/pear").Add<Actor>();  // things hop like heroes do
  auto& tap = hero.Object().Add<TapHero>();
  // There is one clip, yet next climbs to 2 at the end of this test. It is not wrapped at the
  // length of the list, so it can be read here as the number of giggles so far.
  tap.sounds.clips = {SilentClip("giggle", 1)};
  Tap("orchard/pear");
  Tap("orchard/pear");  // too soon
  EXPECT_EQ(hero.Playing(0)->name, "fun");
  EXPECT_EQ(tap.sounds.next, 1u);
  Wait(3);
  EXPECT_EQ(hero.Playing(0)->name, "idle");
  tap.isOpen = false;
  Tap("orchard/pear");
  EXPECT_EQ(tap.sounds.next, 1u);
  tap.isOpen = true;
  // A tap answers with "fun" in place of the walk while whatever moves him goes on, so he is left
  // alone until he is idle again.
  hero.Play(0, "walk", kLoop);  // he would glide on
  Tap("orchard/pear");
  EXPECT_EQ(tap.sounds.next, 1u);
  hero.Play(0, "idle", kLoop);

  tap.isOpen = tap.onlyInPlay = true;
  for (const bool plays : {false, true}) {
    // The scene has two games, and both are closed or opened together; one left open could pass
    // for play.
    Get<OrchardGame>("orchard").isOpen = Get<FruitGame>("game").isOpen = plays;
    Tap("orchard/pear");
    EXPECT_EQ(tap.sounds.next, plays ? 2u : 1u);
  }
}

TEST_F(KitTest, AHeroWalksWithASlowFingerButNotWithOneThatOnlyTrembles) {
  // The finger sways by 0.1 around a place that moves on at 0.5 or not at all. The sway reaches a
  // speed of 0.1 * 30 = 3, so even the finger that gets on runs backwards for moments, and the
  // hero must not turn round for that.
  for (const float speed : {0.5f, 0.0f}) {
    Gait gait;
    int walked = 0, turned = 0;
    for (int frame = 0; frame < 180; ++frame) {
      Wait(0);
      const float time = static_cast<float>(frame) / 60;
      const bool getsOn = gait.MakesStep({speed * time + 0.1f * std::sin(30 * time), 0}, 3);
      turned += getsOn && gait.Side() != 1;
      // Counted after the first second, which the gait may use to make up its mind. 180 frames
      // less 60 leave 120 in which it has to walk without a break, or not at all.
      walked += frame >= 60 && gait.Walks();
    }
    EXPECT_EQ(walked, speed > 0 ? 120 : 0);
    EXPECT_EQ(turned, 0);
  }
}

TEST_F(KitTest, AThoughtOpensPartByPart) {
  Open("fruits");
  auto& bubble = Get<ThoughtBubble>("bubble");
  const auto expectScales = [&](float small, float main, float item) {
    EXPECT_NEAR(Object("bubble/small").Scale().x, small, 0.01f);
    EXPECT_NEAR(Object("bubble/main").Scale().x, main, 0.01f);
    EXPECT_NEAR(Object("bubble/item").Scale().x, item, 0.01f);
  };
  int appeared = 0;
  expectScales(0, 0, 0);
  // The parts open in turn, small, main, item, with partSeconds for each. The callback has come
  // once by the end of the first part, while the item is still at 0. After three parts the item
  // stands at the 0.7 that was asked for and the others at 1.
  for (int i = 1; i <= 2; ++i) {  // the second time in the middle of its closing
    bubble.Show(nullptr, 0.7f, [&] { ++appeared; });
    Wait(bubble.partSeconds + 0.01f);
    EXPECT_EQ(appeared, i);
    EXPECT_EQ(Object("bubble/item").Scale().x, 0);
    Wait(2 * bubble.partSeconds + 0.05f);
    expectScales(1, 1, 0.7f);
    bubble.Hide();
    Wait(bubble.hideSeconds + 0.05f);
    EXPECT_NEAR(Object("bubble/item").Scale().x, 0, 0.01f);
  }
  // Only the item was sure to be closed after hideSeconds; the others need this longer wait.
  Wait(1);
  expectScales(0, 0, 0);
}

// What happens to a cart when the finger draws it over so much of its way, goes back to the beginning, and lifts.
TEST_F(KitTest, CartsHaveWaysOfTheirOwn) {
  // Each row sets up one cart and tells its progress after three acts: drawn to 0.6, led back to
  // 0.05, and let go.
  struct {
    const char* what;
    std::function<void(PathTracing&)> is;
    float drawnTo, afterGoingBack, afterLifting;
  } const carts[] = {
      {"waits", [](auto&) {}, 0.6f, 0.6f, 0.6f},
      {"slides back", [](auto& cart) { cart.onLift = OnLift::SlidesBack; }, 0.6f, 0.6f, 0},
      {"is a slider", [](auto& cart) { cart.follows = Follows::Nearest; }, 0.6f, 0.1f, 0.1f},
      {"ends alone", [](auto& cart) { cart.lastPointsAlone = 18; }, 1, 1, 1},
      {"does so once free", [](auto& cart) { cart.lastPointsAlone = 18, cart.aloneOnceLifted = true; }, 0.6f, 0.6f, 1},
  };
  for (const auto& [what, is, drawnTo, afterGoingBack, afterLifting] : carts) {
    SCOPED_TRACE(what);
    Open("road");
    // The rows that reach the end raise this, so it is set back for the next one.
    finished = 0;
    auto& road = Get<PathTracing>("road");
    is(road);
    const auto moveTo = [&](int finger, float part) { Move(finger, road.InWorld().PointAtTime(part), 0.1f); };
    const int finger = Press("cart");
    for (int i = 1; i <= 12; ++i) moveTo(finger, 0.05f * static_cast<float>(i));
    Wait(1);
    EXPECT_NEAR(road.Progress(), drawnTo, 0.1f);
    for (int i = 12; i >= 1; --i) moveTo(finger, 0.05f * static_cast<float>(i));
    Wait(1);
    EXPECT_NEAR(road.Progress(), afterGoingBack, 0.1f);
    Lift(finger);
    Wait(2);
    EXPECT_NEAR(road.Progress(), afterLifting, 0.1f);
    // Progress near 1 is not enough: the end has to be told to the game, and just once.
    EXPECT_EQ(finished, afterLifting == 1 ? 1 : 0);
  }
}

TEST_F(KitTest, ACartUncoversItsPath) {
  Open("road");
  auto& road = Get<PathTracing>("road");
  // The template is kept apart from maskParent, so that the count below meets the copies alone.
  road.maskTemplate = MakeObject("hole");
  road.maskTemplate->Add<SpriteMask>();
  road.maskTemplate->SetActive(false);
  road.maskParent = MakeObject("holes");
  const int finger = Press("cart");
  for (int i = 1; i <= 10; ++i) Move(finger, road.InWorld().PointAtTime(0.05f * static_cast<float>(i)), 0.1f);
  Wait(0.5f);
  // Makes sure that the cart has moved; with no holes the loop below would compare nothing and
  // pass.
  ASSERT_GT(road.movingIndex, 5);
  const auto holes = road.maskParent->GetBelow<SpriteMask>();
  ASSERT_EQ(static_cast<int>(holes.size()), road.movingIndex - 1) << "from the third point on";
  // Holes lie on vertices 2 to movingIndex in order: with a movingIndex of 8 there are 7, the
  // first on vertex 2 and the last on 8.
  for (std::size_t i = 0; i < holes.size(); ++i)
    EXPECT_EQ(holes[i]->Object().Position().XY(), road.InWorld().Vertex(static_cast<int>(i) + 2));
}

TEST_F(KitTest, ACartFollowsTheFingerAlongItsPath) {
  Open("road");
  auto& road = Get<PathTracing>("road");
  const auto at = [&](float part) { return road.InWorld().PointAtTime(part); };
  const int finger = Press("cart");
  for (int i = 1; i <= 10; ++i) Move(finger, at(0.05f * static_cast<float>(i)), 0.1f);
  Wait(0.5f);
  EXPECT_NEAR(road.Progress(), 0.5f, 0.06f);
  Move(finger, at(0.1f));       // back: it waits
  Move(finger, Vec2{0, 5.2f});  // beside the road
  Wait(0.5f);
  EXPECT_NEAR(road.Progress(), 0.5f, 0.1f);
  EXPECT_EQ(finished, 0);
  // Goes on from the middle, where the cart waits, up to 0.95. The road is finished by reaching
  // its end and not by coming close.
  for (int i = 10; i <= 19; ++i) Move(finger, at(0.05f * static_cast<float>(i)), 0.1f);
  Wait(0.5f);
  EXPECT_EQ(finished, 0) << "as good as there";
  Move(finger, at(1), 0.1f);
  Wait(0.5f);
  ExpectAt("cart", {4, 0});
  EXPECT_EQ(finished, 1);
  // The finger goes back and reaches the end a second time; the arrival must not be told twice.
  Move(finger, at(0.2f));
  Move(finger, at(1));
  Wait(0.5f);
  EXPECT_EQ(finished, 1);

  // The lift happens while the road is inactive, so the road may not hear of it. After Restart it
  // must not cling to the old finger, nor to the thumb that lies beside it, and has to obey the
  // third one that takes the cart.
  road.Object().SetActive(false);  // under the finger. The next round may be another one's
  Lift(finger);
  road.Object().SetActive(true);
  road.Restart();
  Press(Vec2{0, 5.2f});  // a thumb on the glass
  Wait(0.5f);
  const int other = Press("cart");
  for (int i = 1; i <= 10; ++i) Move(other, at(0.05f * static_cast<float>(i)), 0.1f);
  EXPECT_GT(road.Progress(), 0.4f);
}

TEST_F(KitTest, ACartGlidesAlongWithASlowFinger) {
  Open("road");
  auto& road = Get<PathTracing>("road");
  road.pointsApart = 1;
  // Both grips lie within the cart's box, which reaches 0.5 from its middle. The cart has to keep
  // this distance to the finger: it is measured against the place on the road without the grip,
  // and a cart that jumped under the finger would be 0.45 off.
  for (const Vec2 grip : {Vec2{0, -0.45f}, Vec2{0.45f, 0}}) {  // by its tail, or in front
    road.Restart();
    const int finger = Press(road.InWorld().Vertex(0) + grip);
    for (int i = 1; i <= 200; ++i) {
      // 200 steps of 0.002 lead over 0.4 of the road, while the finger strays up to 0.2 to either
      // side. The limit of 0.3 holds at each step and not just at the end, so a cart that waits
      // and then hops fails too.
      const Vec2 place = road.InWorld().PointAtTime(0.002f * static_cast<float>(i));
      const Vec2 strays{0, 0.2f * std::sin(0.1f * static_cast<float>(i))};
      Move(finger, place + grip + strays, 0);
      EXPECT_LT(Distance(place, Object("cart").Position().XY()), 0.3f) << "it stays behind, or hops ahead";
    }
    Lift(finger);
  }
}

TEST_F(KitTest, ACartFollowsAFingerThatLeapsOverAnArch) {
  Open("road");
  auto& road = Get<PathTracing>("road");
  road.path[0].out = road.path[1].in = {0, 6};
  road.Restart();
  const int finger = Press("cart");
  // Two leaps, to the top and to the end, with no time between them. The cart has to follow the
  // road in between and arrive, although the finger touched hardly any of it.
  for (const float part : {0.5f, 1.0f}) Move(finger, road.InWorld().PointAtTime(part), 0);
  Wait(1);
  EXPECT_EQ(finished, 1);
}

}  // namespace
}  // namespace minigame
