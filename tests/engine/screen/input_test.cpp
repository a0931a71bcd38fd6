/*
 * Scripts fingers through Input, steps a World frame by frame and compares what components on
 * scene objects hear. The fixture holds an EventSystem, a raycaster that knows squares by place
 * and depth, and two objects lying on the same spot. PutDown returns the id that MoveTo, Lift and
 * Cancel take afterwards. Handlers append words to their own component, so a test has to step the
 * world before it looks at them. The later tests run without multi-touch, compare slow with
 * trembling fingers, and destroy the scene from inside a handler.
 */
#include "engine/screen/input.h"

#include <gtest/gtest.h>

#include "engine/scene/camera.h"

namespace engine {
namespace {

using Lines = std::vector<std::string>;

struct Squares : Raycaster {  // every object is a square of 100 pixels around its place
  void Find(Vec2 point, std::vector<Hit>& hits) override {
    // Destroyed objects leave null refs in the list, as when a test destroys the piece, and the
    // loop below dereferences each entry.
    std::erase(all, nullptr);
    for (const auto& object : all) {
      if (!object->IsActive() || !Box::Around(object->Position().XY(), {100, 100}).Contains(point)) continue;
      Hit hit;
      hit.object = object;
      // A lower z counts as nearer: the piece at depth -1 gets nearness 1 and beats the panel at
      // depth 0.
      hit.place.outer.nearness = -object->Position().z;
      hits.push_back(hit);
    }
  }
  std::vector<Ref<SceneObject>> all;
};

// Each line starts with the object that owns the button, while "down on" names the object that was
// hit. The two differ when a parent handles a press on its child.
struct Button : Component {
  void OnPointerDown(Pointer& p) override { Tell("down on " + p.hit->name); }
  void OnPointerUp(Pointer&) override { Tell("up"); }
  void OnClick(Pointer&) override { Tell("click"); }
  void Tell(const std::string& what) { lines.push_back(Object().name + " " + what); }
  Lines lines;
};
struct Puller : Component {
  void OnBeginDrag(Pointer&) override { lines.push_back("begin"); }
  void OnDrag(Pointer&) override { lines.push_back("drag"); }
  void OnEndDrag(Pointer&) override { lines.push_back("end"); }
  Lines lines;
};

class InputTest : public testing::Test {
 protected:
  // Members are built in the order they are declared, so the world comes before the objects made
  // in it, and the caster before panel and piece, because At() adds to its list.
  World world;
  Input& input = Input::Now();
  Ref<EventSystem> events = MakeObject("events").Add<EventSystem>();
  Ref<Squares> squares = MakeObject("caster").Add<Squares>();
  Ref<SceneObject> panel = At("panel", {500, 500}, 0);
  Ref<SceneObject> piece = At("piece", {500, 500}, -1);
  // Makes an object and lists it with the caster, without which no finger could find it. The place
  // is in screen pixels, the same as fingers use.
  Ref<SceneObject> At(const char* name, Vec2 place, float depth) {
    auto& object = MakeObject(name);
    object.SetPosition(Vec3(place, depth));
    squares->all.push_back(object);
    return object;
  }
  void Frames(int n = 1) {
    while (n-- > 0) world.Step();
  }
};

TEST_F(InputTest, AFingerReachesTheTopmostThingThenTheFirstAboveItThatHandlesIt) {
  // The piece is hit first but has no handler, so the press goes up to its parent, the panel.
  piece->SetParent(panel);
  auto& button = panel->Add<Button>();
  const int id = input.PutDown({510, 510});
  Frames(3);
  input.Lift(id);
  Frames();
  EXPECT_EQ(button.lines, (Lines{"panel down on piece", "panel up", "panel click"}));
  EXPECT_EQ(input.PutDown({900, 900}), 0) << "the lowest free id";
}

TEST_F(InputTest, ATapBetweenTwoFramesIsATap) {
  auto& button = piece->Add<Button>();
  // Down and up both arrive before a single step. The press must still be delivered as a whole,
  // and the touch must be gone after three frames.
  input.Lift(input.PutDown({500, 500}));
  Frames(3);
  EXPECT_EQ(button.lines.back(), "piece click");
  EXPECT_TRUE(input.Touches().empty());
}

TEST_F(InputTest, APressKeepsItsDragAndReleaseWhateverIsSwitchedOff) {
  auto& puller = piece->Add<Puller>();
  auto& button = piece->Add<Button>();
  const int id = input.PutDown({500, 500});
  Frames();
  // Five pixels are too few to start a drag.
  input.MoveTo(id, {505, 500});
  Frames();
  EXPECT_TRUE(puller.lines.empty()) << "below the threshold";
  // From here on the caster finds nothing. The running press goes on because it keeps its object,
  // but the new press further down reaches nobody, so the button stays at two lines, down and up.
  squares->SetOn(false);
  input.MoveTo(id, {800, 100});
  // The finger moves once but two frames pass, so a drag told on a resting finger would show as a
  // second "drag".
  Frames(2);
  EXPECT_EQ(puller.lines, (Lines{"begin", "drag"})) << "and only when it moves";
  input.Cancel(id);  // as when the app pauses
  Frames();
  EXPECT_EQ(puller.lines.back(), "end");
  EXPECT_EQ(button.lines.back(), "piece up") << "no click";
  input.PutDown({500, 500});
  Frames();
  EXPECT_EQ(button.lines.size(), 2u) << "new presses are refused";
}

TEST_F(InputTest, APressEndsSilentlyWithWhoeverHandlesIt) {
  // The last way destroys the piece itself, so it has to stay last: the loop adds a new button to
  // the piece at the start of each round.
  const std::function<void(Button&)> ends[] = {[](Button& b) { b.SetOn(false); },
                                               [](Button& b) { b.Object().SetActive(false); },
                                               [](Button& b) { DestroyNow(b.Object()); }};
  for (const auto& end : ends) {
    // A Ref and not a plain reference, because it turns null when the button is destroyed, and the
    // check below depends on that.
    const Ref<Button> button = piece->Add<Button>();
    const int id = input.PutDown({500, 500});
    Frames();
    end(*button);
    input.MoveTo(id, {530, 500});
    Frames();
    input.Lift(id);
    Frames(2);
    // The single line is the "down" from before the end; neither up nor click may follow.
    if (button) EXPECT_EQ(button->lines.size(), 1u);
    // The second way leaves the piece inactive, and the next round needs it to be hit again.
    if (piece) piece->SetActive(true);
  }
}

TEST_F(InputTest, TellsWhatAFingerComesUponAndLeaves) {
  struct Watcher : Component {
    void OnPointerEnter(Pointer&) override { text += "enter "; }
    void OnPointerMove(Pointer&) override { text += "move "; }
    void OnPointerExit(Pointer&) override { text += "exit "; }
    std::string text;
  };
  auto& other = At("other", {800, 500}, 0)->Add<Watcher>();
  auto &one = piece->Add<Watcher>(), &two = piece->Add<Watcher>();
  const int id = input.PutDown({500, 500}), second = input.PutDown({800, 500});
  Frames();
  // Still inside the square, which reaches from 450 to 550, so this is a move. The next place,
  // {700, 100}, is outside and gives an exit without another move.
  input.MoveTo(id, {510, 500});
  Frames();
  input.MoveTo(id, {700, 100});
  Frames();
  EXPECT_EQ(one.text, "enter move exit ");
  EXPECT_EQ(two.text, one.text) << "all components of an object hear it";
  EXPECT_EQ(other.text, "enter ") << "each finger by itself";
  EXPECT_TRUE(IsOverInterface({800, 500}));
  EXPECT_FALSE(IsOverInterface({700, 100}));
  input.Lift(id);
  input.Lift(second);
  Frames(2);
  EXPECT_EQ(other.text, "enter exit ");
  // The first finger's last place counts, although the second one was lifted after it at {800,
  // 500}.
  EXPECT_EQ(input.PointerPlace(), Vec2(700, 100)) << "also when nothing is down";
}

TEST_F(InputTest, SwitchedOffItEndsPressesSilentlyAndAFingerStillDownStartsNothing) {
  auto& button = piece->Add<Button>();
  const int id = input.PutDown({500, 500});
  Frames();
  // The finger stays down while the event system is off and on again. Its later move and lift must
  // add nothing to the one "down", while a fresh press works as usual.
  events->SetOn(false);
  Frames();
  events->SetOn(true);
  Frames();
  input.MoveTo(id, {510, 500});
  Frames();
  input.Lift(id);
  Frames(2);
  EXPECT_EQ(button.lines.size(), 1u);
  input.Lift(input.PutDown({500, 500}));
  Frames(2);
  EXPECT_EQ(button.lines.back(), "piece click");
}

TEST_F(InputTest, WhenTheAppLosesTheFocusEveryFingerLetsGo) {
  auto& puller = piece->Add<Puller>();
  auto& button = piece->Add<Button>();
  // The first round ends a resting press, the second a drag of 40 pixels. Only the second adds to
  // the puller's lines, and its one "end" shows that losing the focus and CancelAll together end a
  // drag once.
  for (const bool drags : {false, true}) {
    const int id = input.PutDown({500, 500});
    Frames();
    if (drags) input.MoveTo(id, {540, 500});
    Frames();
    world.TellFocus(false);
    input.CancelAll();  // as when the app pauses a moment later
    Frames();
    EXPECT_EQ(button.lines.back(), "piece up");
    world.TellFocus(true);
    Frames();
  }
  EXPECT_EQ(puller.lines, (Lines{"begin", "drag", "end"}));
}

// A small child holds the tablet with a thumb on the glass, brushes it, and plays with two hands.
TEST_F(InputTest, WithoutMultiTouchTheNewestFingerPlaysUnlessTheOneBeforeIsOnItsWay) {
  const Vec2 kPiece{500, 500}, kOther{300, 500}, kHouse{60, 900};
  const auto frames = [&](int n) {
    for (; n > 0; --n) {
      Frames();
      // However many fingers are down, at most one touch may show in a frame.
      EXPECT_LE(input.Touches().size(), 1u);
    }
  };
  // Moves by 4 pixels a frame, starting from the given place. To pull on, pass the place already
  // reached: after 10 steps that is 40 pixels to the right.
  const auto pull = [&](int finger, Vec2 from, int n) {
    for (int i = 1; i <= n; ++i) input.MoveTo(finger, from + Vec2{4.0f * i, 0}), frames(1);
  };
  const auto tap = [&](Vec2 place) {
    const int finger = input.PutDown(place);
    frames(5);
    input.Lift(finger);
    frames(2);
  };
  struct Case {
    std::string hands;
    std::function<void()> play;
    // Lists left out are empty, so those objects must hear nothing, like the house when a brush
    // taps it during a pull.
    Lines piece, other = {}, house = {};  // what each hears
  };
  // A pull ends with "up" before "end" and has no click.
  const Lines clicked{"down", "up", "click"}, pulled{"down", "begin", "up", "end"};
  const Case cases[] = {
      {"a thumb trembles, the other hand taps and pulls",
       [&] {
         const int thumb = input.PutDown({1, 500});
         for (int i = 0; i < 60; ++i) input.MoveTo(thumb, {1.0f + i % 9, 500}), frames(1);
         tap(kPiece);
         const int finger = input.PutDown(kOther);
         // Thumb and finger both move before each step. The finger ends at x = 300 + 160 = 460,
         // inside the piece's square, yet the piece hears only its tap, since the press stays with
         // the object it began on.
         for (int i = 0; i < 40; ++i) {
           input.MoveTo(thumb, {1.0f + i % 9, 500});
           pull(finger, kOther + Vec2{4.0f * i, 0}, 1);
         }
         input.Lift(finger), input.Lift(thumb);
       },
       clicked, pulled},
      {"a brush beside a pull",
       [&] {
         const int finger = input.PutDown(kPiece);
         pull(finger, kPiece, 15);
         tap(kHouse);
         input.Lift(finger);
       },
       pulled},
      {"the palm lies on the glass, the pull pauses",
       [&] {
         const int finger = input.PutDown(kPiece);
         pull(finger, kPiece, 10);
         // This palm is never lifted by the script; CancelAll after the case takes it away.
         input.PutDown({900, 100});
         frames(60);
         pull(finger, kPiece + Vec2{40, 0}, 10);
         input.Lift(finger);
       },
       pulled},
      {"the palm lies on the glass, the pull pauses, the palm rolls by 4 mm",
       [&] {
         const int finger = input.PutDown(kPiece);
         pull(finger, kPiece, 10);
         const int palm = input.PutDown(kOther);
         frames(60);
         // 0.16 inch is about 4 mm, whatever the screen's density.
         input.MoveTo(palm, kOther + Vec2{ScreenDpi() * 0.16f, 0});
         pull(finger, kPiece + Vec2{40, 0}, 10);
         input.Lift(palm), input.Lift(finger);
       },
       pulled},
      {"the second hand has pulled already when the first one lifts",
       [&] {
         const int first = input.PutDown(kPiece);
         pull(first, kPiece, 15);
         const int second = input.PutDown(kOther);
         // The second finger moves while the first one still plays. Once the first lifts, the
         // other object must hear a whole pull, from down to end.
         input.MoveTo(second, {340, 560});
         frames(5);
         input.Lift(first);
         frames(5);
         input.Lift(second);
       },
       pulled, pulled},
      {"a thumb rolls as it takes hold, the other hand pulls on",
       [&] {
         const int thumb = input.PutDown({1, 500});
         input.MoveTo(thumb, {40, 500}), frames(1);
         const int finger = input.PutDown(kPiece);
         pull(finger, kPiece, 60);
         input.Lift(finger), input.Lift(thumb);
       },
       pulled},
      {"thumb and finger within two frames",
       [&] {
         input.PutDown({1, 500});
         frames(1);
         const int finger = input.PutDown(kPiece);
         input.MoveTo(finger, {500, 580});
         frames(5);
         input.Lift(finger);
       },
       pulled},
      {"drumming with two hands",
       [&] {
         const int left = input.PutDown(kPiece);
         frames(3);
         const int right = input.PutDown(kOther);
         frames(3);
         input.Lift(left), input.Lift(right);
       },
       clicked, clicked},
  };

  struct Ear : Component {
    void OnPointerDown(Pointer&) override { heard.push_back("down"); }
    void OnPointerUp(Pointer&) override { heard.push_back("up"); }
    void OnClick(Pointer&) override { heard.push_back("click"); }
    void OnBeginDrag(Pointer&) override { heard.push_back("begin"); }
    // Drags are not noted, as their number depends on how many frames a case plays.
    void OnDrag(Pointer&) override {}
    void OnEndDrag(Pointer&) override { heard.push_back("end"); }
    Lines heard;
  };
  input.multiTouch = false;
  auto &onPiece = piece->Add<Ear>(), &onOther = At("other", kOther, 0)->Add<Ear>(),
       &onHouse = At("house", kHouse, 0)->Add<Ear>();
  for (const Case& one : cases) {
    SCOPED_TRACE(one.hands);
    // The ears serve all cases, so what they heard before must go.
    onPiece.heard = onOther.heard = onHouse.heard = {};
    one.play();
    // The last lift needs frames to be delivered. CancelAll then removes fingers the case left
    // down, and the further frames let that settle before the next case.
    frames(5);
    input.CancelAll();
    frames(5);
    EXPECT_EQ(onPiece.heard, one.piece);
    EXPECT_EQ(onOther.heard, one.other);
    EXPECT_EQ(onHouse.heard, one.house);
  }
}

TEST_F(InputTest, ASlowFingerMovesAndATremblingOneRests) {
  const float millimetre = ScreenDpi() / 25.4f;
  // Counts the frames, out of 240, in which the touch is reported as moved. The finger is down
  // throughout, so there is a first touch to read.
  const auto movesIn4Seconds = [&](const std::function<float(int frame)>& wayInMillimetres) {
    const int finger = input.PutDown({500, 500});
    int moves = 0;
    for (int frame = 0; frame < 4 * 60; ++frame) {
      input.MoveTo(finger, {500 + millimetre * wayInMillimetres(frame), 500});
      Frames();
      moves += input.Touches()[0].phase == TouchPhase::Moved;
    }
    input.Lift(finger);
    Frames(2);
    return moves;
  };
  EXPECT_GT(movesIn4Seconds([](int frame) { return 4.0f * static_cast<float>(frame) / 60; }), 120) << "4 mm a second";
  // It creeps 0.1 mm a frame up to 2.8 mm and jumps back. Those steps are larger than the slow
  // finger's 4 / 60 = 0.07 mm, but it never gets far from where it landed.
  EXPECT_EQ(movesIn4Seconds([](int frame) { return 0.1f * static_cast<float>(frame % 29); }), 0) << "it trembles";
}

TEST_F(InputTest, LeavingTheSceneFromInsideAPressIsSafe) {
  struct Leaver : Component {
    void OnPointerDown(Pointer&) override {
      // The event system goes while it is delivering this press. The component's own object has to
      // go last, because the member "all" lives in it.
      DestroyNow(all);
      DestroyNow(Object());
    }
    void OnDrag(Pointer&) override {}
    Ref<SceneObject> all;
  };
  piece->Add<Leaver>().all = events->Object();
  input.PutDown({500, 500});
  // A second press on the same piece waits in the same frame, so there is still work left when the
  // first one destroys everything.
  input.PutDown({505, 500});
  Frames(3);
  EXPECT_FALSE(EventSystem::Current());
}

}  // namespace
}  // namespace engine
