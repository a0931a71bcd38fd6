/*
 * Checks coroutines that belong to components: tasks, which begin when they are called, and
 * routines, which begin when they are run. Actor offers steps that wait, fail or can be cancelled
 * and notes its progress in a list; the tests advance the world by frames and compare that list.
 * Much of it is about endings: by cancelling, by an error, with the owner or with the world.
 * Outcome::CountLive then shows that nothing has been left behind.
 */
#include "engine/scene/tasks.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

struct Note {  // says when it unwinds
  // Has to outlive the task that holds the note, as the destructor writes to it.
  std::vector<std::string>* lines;
  std::string text;
  ~Note() { lines->push_back("~" + text); }
};

struct Actor : Component {
  std::vector<std::string> lines;
  CancelSource source;

  Task<> Two() {
    lines.push_back("a");
    co_await Seconds(1);
    lines.push_back("b");
  }
  Task<> Outer() {
    const Note note{&lines, "outer"};
    co_await Two();
    lines.push_back("c");
  }
  Task<int> Value() {
    co_await NextFrame();
    co_return 7;
  }
  Task<> Fails() {
    co_await NextFrame();
    // Comes after a wait, so the error arises inside a frame and not in the call that began the
    // task.
    throw std::runtime_error("lost the ball");
  }
  Task<> Cancellable() {
    co_await Seconds(5, source.Token());
    lines.push_back("never");
  }
  Task<> AwaitsCancellable() {
    co_await Cancellable();
    lines.push_back("never either");
  }
  Task<> Told() {
    // Turns cancelling into an answer, so the step goes on after it, where Cancellable above
    // simply ends.
    const bool cancelled = co_await Seconds(5, source.Token()).OrCancelled();
    lines.push_back(cancelled ? "cancelled" : "ended");
  }
  Routine Steps() {
    lines.push_back("r1");
    co_await NextFrame();
    lines.push_back("r2");
    co_await NextFrame();
    lines.push_back("r3");
  }
  Routine RunsOther() {
    co_await Steps();
    lines.push_back("after");
  }
};

class TasksTest : public testing::Test {
 protected:
  World world;
  Ref<Actor> actor = MakeObject("actor").Add<Actor>();
  // Refers into the actor, so it may not be read once the actor is destroyed.
  std::vector<std::string>& lines = actor->lines;
  void Frames(int n) {
    while (n-- > 0) world.Step();
  }
  using Lines = std::vector<std::string>;
};

TEST_F(TasksTest, RunsAtOnceToItsFirstWaitAndGoesOnInTheFirstFrameAtItsTime) {
  actor->Outer();
  EXPECT_EQ(lines, Lines{"a"});
  // A second is sixty frames: after 59 the wait still holds, and the next one ends it.
  Frames(59);
  EXPECT_EQ(lines, Lines{"a"});
  Frames(1);
  // Ending the inner task resumes the outer one in the same frame, and its note unwinds last.
  EXPECT_EQ(lines, (Lines{"a", "b", "c", "~outer"}));
  EXPECT_EQ(Outcome::CountLive(), 0);
}

TEST_F(TasksTest, ZeroSecondsTakeAFrame) {
  struct Looper : Component {
    int rounds = 0;
    Task<> Loop() {
      // If no time meant no wait, this loop would not return.
      for (;; ++rounds) co_await Seconds(0);
    }
  };
  auto& looper = MakeObject("looper").Add<Looper>();
  looper.Loop();
  Frames(5);
  EXPECT_EQ(looper.rounds, 5);
}

TEST_F(TasksTest, WaitsForManyThings) {
  struct Waiter : Component {
    Task<> Milliseconds50() {
      // Three frames are 50 milliseconds; counting the 0.9 would take a fourth.
      co_await Milliseconds(50.9);  // whole ones count: three frames
      lines.push_back("ms");
    }
    Task<> Condition() {
      co_await Until([this] { return isReady; });
      lines.push_back("condition");
    }
    Task<> Several(Ref<Actor> actor) {
      // The value is there after one frame, so the 50 milliseconds decide when both are done.
      co_await All(Milliseconds50(), actor->Value());
      lines.push_back("all");
      co_await Run(actor->Steps());
      lines.push_back("routine");
    }
    bool isReady = false;
    std::vector<std::string> lines;
  };
  auto& waiter = MakeObject("waiter").Add<Waiter>();
  waiter.Several(actor);
  waiter.Condition();
  Frames(2);
  EXPECT_EQ(waiter.lines, Lines{});
  Frames(1);
  EXPECT_EQ(waiter.lines, (Lines{"ms", "all"}));
  waiter.isReady = true;
  // The routine began in the third frame and waits twice, so it ends after the condition, which
  // the very next frame sees.
  Frames(3);
  EXPECT_EQ(waiter.lines, (Lines{"ms", "all", "condition", "routine"}));
}

TEST_F(TasksTest, AStoppedClockStopsAllButUnscaledWaits) {
  struct Sleeper : Component {
    std::string woke;
    Task<> Scaled() {
      co_await Seconds(0.1);
      woke += "scaled ";
    }
    Task<> Unscaled() {
      co_await UnscaledSeconds(0.1);
      woke += "unscaled ";
    }
  };
  auto& sleeper = MakeObject("sleeper").Add<Sleeper>();
  sleeper.Scaled();
  sleeper.Unscaled();
  world.timeScale = 0;
  // Ten frames are about 0.17 seconds of unscaled time, enough for the one wait and nothing for
  // the other.
  Frames(10);
  EXPECT_EQ(sleeper.woke, "unscaled ");
  world.timeScale = 2;
  // At double speed each frame counts a thirtieth of a second, so 0.1 takes three.
  Frames(3);
  EXPECT_EQ(sleeper.woke, "unscaled scaled ");
}

TEST_F(TasksTest, GoesOnWhileInactiveAndEndsWithItsOwner) {
  actor->Outer();
  actor->Object().SetActive(false);
  Frames(60);
  EXPECT_EQ(lines.back(), "~outer");
  lines.clear();
  actor->Outer();
  std::vector<std::string> seen;
  struct Watcher : Component {
    std::vector<std::string>* from;
    std::vector<std::string>* to;
    // Copies the lines while they can still be read. Without "~outer" among them, the task was
    // alive when this hook ran.
    void OnDestroyed() override { *to = *from; }  // its waits have not ended yet
  };
  auto& watcher = actor->Object().Add<Watcher>();
  watcher.from = &lines;
  watcher.to = &seen;
  // The watcher was added to an inactive object and has to be switched on once, or it would not
  // hear of its end.
  actor->Object().SetActive(true);
  Destroy(actor->Object());
  EXPECT_TRUE(actor) << "the running handler goes on";
  Frames(1);
  EXPECT_FALSE(actor);
  EXPECT_EQ(seen, Lines{"a"});
  EXPECT_EQ(Outcome::CountLive(), 0);
}

TEST_F(TasksTest, CancellingEndsTheStepAndWhoeverAwaitsItInsideTheCall) {
  const auto outer = actor->AwaitsCancellable();
  actor->Told();
  Frames(3);
  actor->source.Cancel();
  // No frame has passed since the call. The task that awaited the cancelled one is cancelled with
  // it, so neither "never" is written.
  EXPECT_EQ(lines, Lines{"cancelled"});
  EXPECT_TRUE(outer.IsCancelled());
  actor->Cancellable();  // the token is spent: ends at its first wait
  EXPECT_EQ(lines, Lines{"cancelled"});
  EXPECT_EQ(Outcome::CountLive(), 0);
}

TEST_F(TasksTest, AnErrorReachesWhoAwaitsOrTheLog) {
  Lines errors;
  LogListener listener([&](LogLevel, const std::string& line) { errors.push_back(line); });
  // Nobody awaits this task, so its error goes to the log together with the name of its owner.
  actor->Fails();
  Frames(2);
  EXPECT_EQ(errors, Lines{"a task of actor (Actor) ended with an error: lost the ball"});
  struct Catcher : Component {
    std::string caught;
    Task<> Try(Ref<Actor> other) {
      try {
        co_await other->Fails();
      } catch (const std::exception& e) {
        caught = e.what();
      }
      // A caught error leaves the task intact: it can wait again and receive a value.
      EXPECT_EQ(co_await other->Value(), 7);
    }
  };
  auto& catcher = MakeObject("catcher").Add<Catcher>();
  const auto task = catcher.Try(actor);
  Frames(4);
  EXPECT_EQ(catcher.caught, "lost the ball");
  EXPECT_TRUE(task.IsOver());
  // Still the one from before, as an error that was caught is not logged.
  EXPECT_EQ(errors.size(), 1u);
}

TEST_F(TasksTest, AStepThatStandsStillBecauseAnotherOwnerIsGoneIsTold) {
  Lines errors;
  LogListener listener([&](LogLevel, const std::string& line) { errors.push_back(line); });
  struct Waiter : Component {
    // The awaited step belongs to the actor, so it ends with the actor while this one's owner
    // lives on.
    Task<> Wait(Ref<Actor> other) { co_await other->Two(); }
  };
  auto& waiter = MakeObject("waiter").Add<Waiter>();
  waiter.Wait(actor);
  Destroy(actor->Object());
  Frames(1);
  EXPECT_EQ(errors, Lines{"a step of waiter (Waiter) ended because it waited for one of actor (Actor), which is gone"});

  errors.clear();
  auto& stage = MakeObject("stage");
  const Ref<Actor> first = MakeObject("first", stage).Add<Actor>();
  MakeObject("second", stage).Add<Waiter>().Wait(first);
  // Takes both owners in one go, so nobody is left waiting and there is nothing to tell.
  Destroy(stage);
  Frames(1);
  EXPECT_EQ(errors, Lines{}) << "both have ended together";
}

TEST_F(TasksTest, AFreeTaskBelongsToWhoCalledIt) {
  struct Caller : Component {
    // Static, so it has no component of its own to belong to; the owner is whoever is running when
    // it is called.
    static Task<> Move(Ref<Actor> other) {
      co_await Seconds(1);
      other->lines.push_back("moved");
    }
    void Go(Ref<Actor> other) { Move(other); }
  };
  auto& caller = MakeObject("caller").Add<Caller>();
  // Names the caller as the owner of the callback, which makes the task inside count as the
  // caller's.
  const Callback<> go(&caller, [&caller, this] { caller.Go(actor); });
  go();
  EXPECT_EQ(Outcome::CountOf(caller), 1);
  Destroy(caller.Object());
  // Longer than the second that the task waits. The actor is still there, so a task that had lived
  // on would have written its line.
  Frames(70);
  EXPECT_TRUE(lines.empty());
}

TEST_F(TasksTest, RoutinesStartWhenRunAndEndWithActivity) {
  {
    // A routine that is not run does nothing and can be dropped.
    const Routine unused = actor->Steps();
    EXPECT_TRUE(lines.empty());
  }
  actor->Run(actor->RunsOther());
  EXPECT_EQ(lines, Lines{"r1"});
  Frames(2);
  EXPECT_EQ(lines, (Lines{"r1", "r2", "r3", "after"}));
  lines.clear();
  actor->Run(actor->RunsOther());
  // Switching off ends routines for good, and switching on again does not revive them. Tasks go on
  // in the same case.
  actor->Object().SetActive(false);
  actor->Object().SetActive(true);
  Frames(3);
  EXPECT_EQ(lines, Lines{"r1"});
  lines.clear();
  actor->Run(actor->RunsOther());
  actor->StopRoutines();
  Frames(3);
  EXPECT_EQ(lines, Lines{"r1"});
  auto& runner = MakeObject("runner").Add<Actor>();
  // Run by one component but written in another, so the steps depend on both.
  auto handle = runner.Run(actor->Steps());
  handle.Stop();
  runner.Run(actor->Steps());
  Destroy(actor->Object());  // who wrote the steps is gone: so are they, whoever runs them
  Frames(3);
  EXPECT_EQ(Outcome::CountLive(), 0);
}

TEST(TasksAndWorlds, EndTogether) {
  struct Guest : Component {
    static Task<> Stay() { co_await Seconds(9); }
  };
  // Declared outside the world's block, so the handle can still be asked after the world has
  // ended.
  Task<> left;
  {
    World world;
    left = Guest::Stay();  // belongs to nobody
  }
  EXPECT_TRUE(left.IsCancelled());
  EXPECT_EQ(Outcome::CountLive(), 0);
}

TEST_F(TasksTest, ACompletionIsSetOnce) {
  Completion<int> done;
  struct Waiter : Component {
    Task<> Add(Completion<int> what, Ref<Actor> to) { to->lines.push_back(std::to_string(co_await what)); }
  };
  auto& waiter = MakeObject("waiter").Add<Waiter>();
  waiter.Add(done, actor);
  waiter.Add(done, actor);
  // Wakes both waiters inside the call. The second value is refused, so nobody can see a 4.
  EXPECT_TRUE(done.Set(3));
  EXPECT_FALSE(done.Set(4));
  EXPECT_EQ(lines, (Lines{"3", "3"}));
  // The value is already there, so this wait goes through without a frame.
  waiter.Add(done, actor);
  EXPECT_EQ(lines.size(), 3u);
}

TEST_F(TasksTest, ManyAwaitsDoNotGrowTheStack) {
  struct Counter : Component {
    Task<> Nothing() { co_return; }
    Task<int> Many() {
      int count = 0;
      // Each awaited task ends at once. If every resumption were nested in the one before, so many
      // would overflow the stack.
      for (int i = 0; i < 200000; ++i, ++count) co_await Nothing();
      co_return count;
    }
  };
  auto& counter = MakeObject("counter").Add<Counter>();
  // No step waits for a frame, so the whole count is done when the call returns.
  EXPECT_TRUE(counter.Many().IsOver());
}

}  // namespace
}  // namespace engine
