/*
 * Runs a world frame by frame over small scene files in a temporary folder and checks what its
 * objects live through. Write makes a scene, LoadScene asks for it, and the next Step brings it
 * in. Components such as Teller note each hook in a shared list, which Told hands over and
 * empties, so every check sees what happened since the last one. Most of the rules tested are
 * about order: of hooks, of the phases of a frame, and of leaving one scene for another.
 */
#include "engine/scene/scene.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/window.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/scene/tweens.h"
#include "engine/scene/world.h"
#include "engine/screen/coming_pictures.h"
#include "temporary_folder.h"

namespace engine {
namespace {

using Lines = std::vector<std::string>;
// Shared by the hooks of different components, so that their order among each other can be read
// from one list.
PerRun<Lines> g_lines;

// Notes the object's name at the moment of the call, which is how a rename between two hooks
// shows. Steps are noted on request, as they would otherwise fill the list in each frame.
struct Teller : Component {
  void Tell(const char* what) { g_lines->push_back(Object().name + " " + what); }
  void OnCreated() override { Tell("created"); }
  void OnEnabled() override { Tell("enabled"); }
  void OnStart() override { Tell("start"); }
  void OnUpdate() override {
    if (steps) Tell("step");
  }
  void OnDisabled() override { Tell("disabled"); }
  void OnDestroyed() override { Tell("destroyed"); }
  bool steps = false;
};
// Makes the component known under the name that the scene files below use.
const Registered<Teller> kTeller("test/Teller");

struct Spot {
  Vec2 at;
  Ref<SceneObject> what;
  void Fields(FieldList& f) { f("at", at)("what", what); }
};
enum class Mood { Calm, Joy };

// Has one field of each kind that a scene file can fill, so loading, copying and error messages
// can be tested on it.
struct Keeper : Component {
  void Fields(FieldList& f) override {
    f("friend", other)("spots", spots)("all", all)("mood", mood)("colour", colour)("onDone", onDone);
    // The child is found by its name and has to exist: a keeper without a box does not load.
    f.Child("box", box);
    // Lets an event in a scene file name this method.
    f.Does("Say", &Keeper::Say);
  }
  void Say(std::string text) { said.push_back(text); }
  Ref<Teller> other;
  std::vector<Spot> spots;
  std::vector<Ref<SceneObject>> all;
  Mood mood = Mood::Calm;
  Colour colour;
  WiredEvent<std::string> onDone;
  Ref<SceneObject> box;
  Lines said;
};
const Registered<Keeper> kKeeper("test/Keeper");

class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    std::filesystem::create_directories(folder / "scenes");
    SetContentFolder(folder.path);
  }
  void Write(const std::string& name, const std::string& objects) {
    std::ofstream(folder / "scenes/" + name + ".json") << "{\"objects\": [\n" << objects << "]}\n";
  }
  // Empties the list as it reads it, so each check starts afresh.
  Lines Told() { return std::exchange(*g_lines, {}); }
  TemporaryFolder folder;
  // Declared after the folder, so the world ends while its files still exist.
  World world;
  Lines errors;
  // Declared after the list it writes to, so it stops listening before that list goes.
  LogListener listener{[this](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  }};
};

TEST_F(SceneTest, WhatComesLaterGetsItsPicturesOneByOne) {
  const Window window({.title = "test", .offScreen = true});
  std::vector<PictureRef> leaves;
  for (const char* name : {"first", "second"}) {
    std::ofstream(folder / (std::string(name) + ".svg")) << R"(<svg viewBox="0 0 9 9"><circle r="4"/></svg>)";
    leaves.push_back(LoadPicture(name));
  }
  // The parent is switched off, so neither leaf is visible when the scene arrives and their
  // pictures can be made ready later.
  Write("Tree", R"({"name": "autumn", "active": false},
    {"name": "autumn/first", "Sprite": {"picture": "first"}},
    {"name": "autumn/second", "Sprite": {"picture": "second"}})");
  PrepareComingPictures();
  world.LoadScene("Tree");
  // One frame brings the scene in, and the others leave time for the two pictures.
  for (int frame = 0; frame < 3; ++frame) world.Step();
  // Prepare answers whether there was still something to do. False means that the frames have done
  // it; the greater closeness below needs new pixels.
  for (const auto& leaf : leaves) EXPECT_FALSE(leaf->Prepare()) << leaf->Name() << " has its pixels";
  EXPECT_TRUE(leaves[0]->Prepare(9)) << "not those to be seen so close";
}

TEST_F(SceneTest, EverythingIsCreatedBeforeAnythingStarts) {
  Write("One", R"({"name": "a", "test/Teller": {}},
    {"name": "a/b", "test/Teller": {}, "active": false},
    {"name": "a/c", "test/Teller": {}})");
  world.LoadScene("One");
  world.Step();
  EXPECT_EQ(world.ActiveScene(), "One");
  // The frame that brings the scene in creates and enables, parents before children, and the
  // starts wait for the next frame. What is switched off, like b, is not even created.
  EXPECT_EQ(Told(), (Lines{"a created", "a enabled", "c created", "c enabled"}));
  world.Step();
  EXPECT_EQ(Told(), (Lines{"a start", "c start"}));

  FindByName("a")->Child("b")->SetActive(true);
  EXPECT_EQ(Told(), (Lines{"b created", "b enabled"})) << "inside the call";
  world.Step();
  EXPECT_EQ(Told(), Lines{"b start"});
  // Reaches the children as well, although they were not switched off themselves.
  FindByName("a")->SetActive(false);
  EXPECT_EQ(Told(), (Lines{"a disabled", "b disabled", "c disabled"}));
  // Something inactive is not found by name, so the object is reached through the roots. If it
  // were found, nothing would be switched on and the next check would fail.
  FindByName("a") ? void() : void(world.Roots().front()->SetActive(true));
  EXPECT_EQ(Told(), (Lines{"a enabled", "b enabled", "c enabled"}));

  Write("Two", R"({"name": "d", "test/Teller": {}})");
  Survive(MakeObject("keeps"));
  world.LoadScene("Two");
  world.Step();
  // The old scene is disabled as a whole before any of it is destroyed, and the new one is created
  // after that.
  EXPECT_EQ(Told(), (Lines{"a disabled", "b disabled", "c disabled", "a destroyed", "b destroyed", "c destroyed",
                           "d created", "d enabled"}));
  EXPECT_TRUE(FindByName("keeps"));
  // These are the survivor and d.
  EXPECT_EQ(world.LiveObjects(), 2);
}

// Each thing that can happen in a frame tells when it does.
struct Clockwork : Component {
  static void Tell(const char* what) { g_lines->push_back(what); }
  Task<> Wait() {
    co_await NextFrame();
    Tell("task");
  }
  // The same routine serves three times and differs in what it waits for; the name decides.
  Routine WaitFor(std::string what) {
    if (what == "physics") co_await PhysicsStep();
    if (what == "routine") co_await NextFrame();
    if (what == "end") co_await EndOfFrame();
    Tell(what.c_str());
  }
  void OnCreated() override {
    Wait();
    // Started in the reverse of the expected order, so the result must come from the kind of wait
    // and not from who began first.
    for (const char* what : {"end", "routine", "physics"}) Run(WaitFor(what));
    // A tween without duration ends in the first frame, which shows where tweens have their turn.
    MoveXTo(Object(), 1, 0).Then([] { Tell("tween"); });
  }
  void OnStart() override { Tell("start"); }
  void OnUpdate() override { Tell("step"); }
  void OnLateUpdate() override { Tell("late step"); }
  void OnDestroyed() override { Tell("destroyed"); }
};

TEST_F(SceneTest, AFrameGoesInItsOrder) {
  // Added from last to first, so the order of adding cannot pass for the order of the phases.
  for (const auto& [phase, name] : {std::pair{Phase::Draw, "drawing"},
                                    {Phase::Layout, "layout"},
                                    {Phase::Fingers, "fingers"},
                                    {Phase::Input, "input"}})
    world.At(phase, [name](float) { g_lines->push_back(name); });
  // Destroy takes effect at the end of the frame, so the clock still lives through one whole
  // frame.
  Destroy(MakeObject("clock").Add<Clockwork>().Object());
  world.Step();
  EXPECT_EQ(Told(), (Lines{"input", "physics", "start", "fingers", "step", "tween", "task", "routine", "late step",
                           "layout", "drawing", "end", "destroyed"}));
}

Task<> SwitchOnInTheNextFrame(Ref<SceneObject> what) {
  co_await NextFrame();
  what->SetActive(true);
}

TEST_F(SceneTest, WhatATaskSwitchesOnHasStartedWhenItIsDrawn) {
  const Ref<SceneObject> round = MakeObject("round");
  // Switched off before it gets its component, so no hook is called until the task switches it on.
  round->SetActive(false);
  round->Add<Teller>();
  world.At(Phase::Draw, [](float) { g_lines->push_back("drawing"); });
  // The task goes on after the usual place for starts in the frame, yet the start has to come
  // before the drawing.
  SwitchOnInTheNextFrame(round);
  world.Step();
  EXPECT_EQ(Told(), (Lines{"round created", "round enabled", "round start", "drawing"}));
}

TEST_F(SceneTest, ACopyIsCreatedInTheCallAndCanBeSetUpBeforeItStarts) {
  auto& original = MakeObject("a").Add<Teller>();
  SceneObject& copy = Copy(original.Object());
  // The copy still bears the name of its original, as both hooks run inside the call. The new name
  // shows from the start on.
  EXPECT_EQ(Told(), (Lines{"a created", "a enabled", "a created", "a enabled"}));
  copy.name = "b";
  world.Step();
  EXPECT_EQ(Told(), (Lines{"a start", "b start"}));

  // The copy was made before this, so b stays silent in the checks below.
  original.steps = true;
  original.SetOn(false);
  world.Step();
  EXPECT_EQ(Told(), Lines{"a disabled"}) << "no steps while it is off";
  original.SetOn(true);
  original.Object().SetActive(false);
  world.Step();
  // Both changes are told at once, and no step follows, since the object is inactive when the
  // frame comes.
  EXPECT_EQ(Told(), (Lines{"a enabled", "a disabled"}));
  original.Object().SetActive(true);
  world.Step();
  EXPECT_EQ(Told(), (Lines{"a enabled", "a step"})) << "it starts but once";
}

TEST_F(SceneTest, ThingsAreFoundByNameByPathAndInOrder) {
  SceneObject& shelf = MakeObject("shelf");
  for (const char* name : {"cup", "jug", "pot"}) MakeObject(name, shelf);
  const auto order = [&] {
    std::string names;
    for (const auto& child : shelf.Children()) names += child->name + " ";
    return names;
  };
  shelf.Child("pot")->ToFirstSibling();
  EXPECT_EQ(order(), "pot cup jug ");
  // Moves pot behind cup, which gives cup, pot, jug; sending cup to the end then leaves pot, jug,
  // cup.
  shelf.Child(0)->SetSiblingIndex(1);
  shelf.Child("cup")->ToLastSibling();
  EXPECT_EQ(order(), "pot jug cup ");
  EXPECT_EQ(shelf.Child("cup")->SiblingIndex(), 2);
  // An index past the end and a path to nothing both give an empty reference.
  EXPECT_FALSE(shelf.Child(3));
  EXPECT_FALSE(shelf.Child("cup/lid"));
  MakeObject("lid", shelf.Child("cup"));
  EXPECT_EQ(FindByName("shelf")->Child("cup/lid")->tag, "Untagged");

  Write("More", R"({"name": "guest"})");
  // The second argument adds the scene to what is there, so the shelf remains.
  world.LoadScene("More", true);
  world.Step();
  Survive(MakeObject("Guest"));
  EXPECT_EQ(FindByName("guest")->name, "guest") << "names are exact";
  EXPECT_EQ(FindByName("Guest")->name, "Guest") << "also of what survives";

  // These are pot and jug, the first two after the sorting above.
  for (const int child : {0, 1}) shelf.Child(child)->Add<Teller>();
  EXPECT_EQ(FirstInScene<Teller>()->Object().name, "pot");
  shelf.Child(0)->SetActive(false);
  EXPECT_EQ(FirstInScene<Teller>()->Object().name, "jug") << "the first active one";
}

TEST_F(SceneTest, TheMainCameraIsTheNextOneWhenItsSceneGoes) {
  EXPECT_FALSE(Camera::Main());
  // Outlives the scenes and is there before the guest, so it can take over again once the guest is
  // unloaded.
  Survive(MakeObject("camera").Add<Camera>().Object());
  Write("More", R"({"name": "guest", "Camera": {}})");
  world.LoadScene("More", true);
  world.Step();
  EXPECT_EQ(Camera::Main()->Object().name, "guest");
  world.UnloadScene("More");
  world.Step();
  EXPECT_EQ(Camera::Main()->Object().name, "camera");
}

TEST_F(SceneTest, AnEventReachesInOrderWhoListensAtThatMoment) {
  Event<int> event;
  std::string told;
  // Adds a listener while the event is being called; the newcomer has to wait for the next call.
  const Callback<int> second([&](int) {
    told += "b";
    event.Add([&](int) { told += "d"; });
  });
  auto& listener = MakeObject("listener").Add<Teller>();
  // Removes the second listener during the call, yet that one is still reached, because a call
  // goes to those who listened when it began.
  event.Add([&](int) {
    told += "a";
    event.Remove(second);
  });
  event.Add(second);
  event.Add(Callback<int>(&listener, [&](int n) { told += std::to_string(n); }));
  event(7);
  EXPECT_EQ(told, "ab7");
  DestroyNow(listener.Object());
  event(8);
  // In the second call "b" has been removed and the listener with the number is destroyed, so "a"
  // is followed by the "d" added during the first call.
  EXPECT_EQ(told, "ab7ad");
}

// Each visit to a menu adds listeners to events that are hardly ever called.
TEST_F(SceneTest, AnEventForgetsThoseWhoAreGone) {
  Event<> rare;
  // Each listener holds a share of this, so the count of shares tells how many listeners are still
  // kept.
  const auto memory = std::make_shared<int>();
  for (int i = 0; i < 1000; ++i) {
    SceneObject& card = MakeObject("card");
    rare.Add({&card.Add<Component>(), [memory] {}});
    DestroyNow(card);
  }
  // The event is not called at all, so the listeners that are gone have to be dropped while others
  // are added.
  EXPECT_LT(memory.use_count(), 50);
}

TEST_F(SceneTest, WhatSurvivesGoesOnAndWhatNeverBeganHasNoEnd) {
  struct Walker : Component {
    Routine Walk() {
      // Counts after each wait, so two frames make two steps, even though the scene changes in
      // both.
      for (;; ++steps) co_await NextFrame();
    }
    int steps = 0;
  };
  // This teller is never switched on. As it was not created, it hears nothing of its end either.
  Write("One", R"({"name": "asleep", "active": false, "test/Teller": {}})");
  Write("Two", R"({"name": "two"})");
  auto& walker = MakeObject("walker").Add<Walker>();
  Survive(walker.Object());
  walker.Run(walker.Walk());
  // Fails at each of the two scene changes, which must go through all the same and leave one error
  // each.
  world.onSceneLeft.Add([] { throw std::runtime_error("ouch"); });
  for (const char* scene : {"One", "Two"}) {
    world.LoadScene(scene);
    world.Step();
    EXPECT_EQ(world.ActiveScene(), scene) << "whoever listens has an error";
  }
  EXPECT_EQ(walker.steps, 2);
  EXPECT_EQ(Told(), Lines{});
  EXPECT_EQ(errors.size(), 2u);
}

TEST_F(SceneTest, WhoEndsInItsFirstHookHearsNoMore) {
  struct Brief : Teller {
    // Replaces the telling of the parent class, so "created" is missing from the list on purpose.
    // Neither enabled nor disabled may follow.
    void OnCreated() override { DestroyNow(Object()); }
  };
  MakeObject("brief").Add<Brief>();
  world.Step();
  EXPECT_EQ(Told(), (Lines{"brief destroyed"}));
}

TEST_F(SceneTest, TheSameNameIsAnotherSceneInEachEpisode) {
  for (const char* episode : {"ants", "bees"}) {
    const auto folder = std::filesystem::path(ContentFolder()) / "episodes" / episode / "game1";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "scene.json") << R"({"objects": [{"name": ")" << episode << R"("}]})";
  }
  const auto expectLoaded = [&](const std::string& nameOrPath, const std::string& object) {
    world.LoadScene(nameOrPath);
    world.Step();
    // The scene takes its name from the folder, as its file is called scene in both episodes.
    EXPECT_EQ(world.ActiveScene(), "Game1");
    EXPECT_TRUE(FindByName(object)) << nameOrPath;
  };
  expectLoaded("episodes/ants/game1/scene", "ants");
  expectLoaded("Game1", "ants");  // anew
  // From here on the short name leads to the other episode, though the scene of that name from the
  // first one is still active.
  LookForScenesIn("episodes/bees");
  expectLoaded("Game1", "bees");
  expectLoaded("Game1", "bees");
  Write("Menu", R"({"name": "menu"})");
  // A scene outside the episode is still found by its short name.
  world.LoadScene("Menu");
  world.Step();
  EXPECT_TRUE(FindByName("menu"));
  EXPECT_EQ(world.ActiveScene(), "Menu");
}

TEST_F(SceneTest, FieldsReferencesAndWiredEventsComeFromTheFile) {
  Write("Fields", R"~({"name": "k", "test/Keeper": {"friend": "/t", "mood": 1, "colour": "#ff0000",
      "spots": [{"at": [1, 2], "what": "box"}, {"what": "../t"}], "all": "box/*",
      "onDone": ["../k:Say(hello)", "../k:Say"]}},
    {"name": "k/box"}, {"name": "k/box/x"}, {"name": "k/box/y"}, {"name": "t", "test/Teller": {}})~");
  world.LoadScene("Fields");
  world.Step();
  ASSERT_TRUE(errors.empty()) << errors.front();
  const auto keeper = FirstInScene<Keeper>();
  EXPECT_EQ(keeper->other->Object().name, "t");
  EXPECT_EQ(keeper->spots[0].what, keeper->box);
  EXPECT_EQ(keeper->all.size(), 2u);
  EXPECT_EQ(keeper->mood, Mood::Joy);
  keeper->onDone("told");
  EXPECT_EQ(keeper->said, (Lines{"hello", "told"}));

  SceneObject& twin = Copy(keeper->Object());
  // Every check from here compares the twin with its original, so mistakes in copying show as a
  // reference to the wrong keeper.
  const auto other = twin.Get<Keeper>();
  EXPECT_EQ(other->spots[0].what, twin.Child("box")) << "a copy refers to its own parts";
  EXPECT_EQ(other->other, keeper->other) << "and to what is outside like the original";
  other->onDone("told");
  EXPECT_EQ(other->said, (Lines{"hello", "told"}));
  // The twin's event has called the twin, so the original has heard nothing new.
  EXPECT_EQ(keeper->said.size(), 2u);
}

TEST_F(SceneTest, AMistakeNamesItsPlaceAndLeavesTheOldSceneStanding) {
  Write("Good", R"({"name": "good"})");
  world.LoadScene("Good");
  world.Step();
  // Each case pairs the objects of a file with a part of the message expected. The keepers with
  // "freind" and "../z" also lack a box, yet the mistake in the field is the one that is told.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"name": "a", "test/Nobody": {}})", "a: there is no component \"test/Nobody\""},
      {R"({"name": "a"}, {"name": "a/box"}, {"name": "a/k", "test/Keeper": {"mood": "glad"}}, {"name": "a/k/box"})",
       "a/k: test/Keeper: mood: expected a whole number, found a text"},
      {R"({"name": "k", "test/Keeper": {}})", "k: test/Keeper: there is no child \"box\""},
      {R"({"name": "k", "test/Keeper": {"freind": "x"}})", "k: test/Keeper: there is no field \"freind\""},
      {R"({"name": "k", "test/Keeper": {"friend": "../z"}})", "friend: \"../z\": there is no \"z\""},
      {R"({"name": "a/b"})", "there is no \"a\" before it"},
      {R"({"name": "a", "at": "left"})", "a: expected [x, y] or [x, y, depth], found \"left\""},
      {R"({"name": )", "parse error"},
  };
  for (const auto& [objects, expected] : cases) {
    errors.clear();
    Write("Bad", objects);
    const auto done = world.LoadScene("Bad");
    world.Step();
    // Whoever waits for the scene is released even when loading fails.
    EXPECT_TRUE(done.IsOver());
    // One error per file, even where it holds two mistakes.
    ASSERT_EQ(errors.size(), 1u) << objects;
    EXPECT_NE(errors[0].find(expected), std::string::npos) << errors[0];
    EXPECT_NE(errors[0].find("Bad"), std::string::npos) << errors[0];
    EXPECT_TRUE(FindByName("good"));
  }
}

TEST_F(SceneTest, PlacesFollowParentsAndSurviveSquashing) {
  SceneObject& parent = MakeObject("parent");
  SceneObject& child = MakeObject("child", parent);
  parent.SetPosition({2, 0});
  parent.SetAngle(90);
  parent.SetScale(2);
  child.SetLocalPosition({1, 0});
  // Local (1, 0) is doubled and turned to (0, 2), and the parent's place makes it (2, 2).
  EXPECT_NEAR(child.Position().y, 2, 1e-5);
  EXPECT_NEAR(child.Angle(), 90, 1e-4);

  // Keeps the place in the world by default, so the parent's scale of 2 moves into the child.
  child.SetParent(nullptr);
  EXPECT_NEAR(child.Position().x, 2, 1e-5);
  EXPECT_NEAR(child.Scale().x, 2, 1e-5);
  // Keeps the local numbers instead, so the child lands elsewhere in the world.
  child.SetParent(parent, Keep::Local);
  EXPECT_NEAR(child.LocalPosition().x, 2, 1e-5);

  parent.SetScale({-1, 1});  // looks the other way
  child.SetAngle(30);
  EXPECT_NEAR(child.Angle(), 30, 1e-3);
  // A scale of zero cannot be undone, so there is no true local place for (5, 5). What matters is
  // that no infinity or NaN gets into the child.
  parent.SetScale({0, 0});
  child.SetPosition({5, 5});
  child.SetParent(nullptr);
  EXPECT_TRUE(std::isfinite(child.Position().x) && std::isfinite(child.Scale().x));

  SceneObject& card = MakeObject("card");
  card.SetCardTurn(180);
  EXPECT_TRUE(card.ShowsBack());
  // Half a turn of the card mirrors its x axis, and the cosine of 180 degrees is -1.
  EXPECT_NEAR(card.ToWorld().a, -1, 1e-5);
}

TEST_F(SceneTest, DestroyingDuringAWalkIsSafeAndAnErrorIsToldOnce) {
  struct Wild : Component {
    void OnUpdate() override {
      // Removes a component that the running walk has yet to reach. Its own object goes at the end
      // of the frame, and a new one joins in the middle.
      DestroyNow(other);
      Destroy(Object());
      MakeObject("new").Add<Teller>();
      throw std::runtime_error("ouch");
    }
    Ref<SceneObject> other;
  };
  auto& first = MakeObject("first").Add<Wild>();
  auto& second = MakeObject("second").Add<Wild>();
  first.other = second.Object();
  for (int i = 0; i < 3; ++i) world.Step();
  EXPECT_EQ(errors, Lines{"first (Wild), step: ouch"});
  // Just one "new" is left: the second was gone before its turn, and the first had a single step.
  EXPECT_EQ(world.LiveObjects(), 1);
}

}  // namespace
}  // namespace engine
