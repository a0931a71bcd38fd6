/*
 * Checks that the jobs of one queue run singly and in the order they came, even when one throws or
 * hands back a task of another queue, and that disposing an object cancels the waits on its token.
 * The queue tests share plain variables with their jobs and use no lock: they rely on jobs not
 * overlapping, and on Get returning after the job is done.
 */
#include "workshop/task_queue.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "app/toolkit/await.h"
#include "workshop/disposable.h"

using namespace engine;
using namespace workshop;

namespace {

void Sleep(int ms) { std::this_thread::sleep_for(std::chrono::milliseconds(ms)); }

TEST(TaskQueue, RunsOneAfterTheOtherWhateverHappens) {
  World world;
  TaskQueue queue, other;
  std::string order;  // written by one job at a time: the sanitizers would tell
  queue.Enqueue([&] { Sleep(20), order += "1"; });
  const auto broken = queue.Enqueue([&]() -> int {
    order += "2";
    throw std::runtime_error("broken");
  });
  const auto outer = queue.Enqueue([&] {  // over only when the inner one is
    return other.Enqueue([&] {
      Sleep(20), order += "3";
      return 7;
    });
  });
  const auto last = queue.Enqueue([&] { order += "4"; });
  EXPECT_THROW(broken.Get(), std::runtime_error);
  EXPECT_EQ(Await(OnMainLoop(outer)), 7);
  last.Get();
  EXPECT_EQ(order, "1234");

  const auto here = std::this_thread::get_id();  // the last one is over and still known: no other thread is needed
  EXPECT_EQ(queue.Enqueue([] { return std::this_thread::get_id(); }).Get(), here);
  // An empty function is refused by Enqueue itself and not through the result: nothing calls Get
  // here.
  EXPECT_THROW(queue.Enqueue(std::function<int()>()), std::invalid_argument);
}

TEST(TaskQueue, TakesManyJobsFromManyThreads) {
  TaskQueue queue;
  int count = 0;
  // Holds the queue until the threads have finished, so that 4 x 10000 jobs pile up behind the
  // first one. The last job is added after the joins and therefore sees all of them counted.
  std::atomic<bool> begin = false;
  queue.Enqueue([&] {
    while (!begin) Sleep(1);
  });
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&] {
      for (int n = 0; n < 10000; ++n) queue.Enqueue([&] { ++count; });
    });
  for (auto& thread : threads) thread.join();
  const auto last = queue.Enqueue([&] { return count; });
  begin = true;
  EXPECT_EQ(last.Get(), 40000);
}

struct Sleeper : DisposableWithCts {};

TEST(Disposable, EndsOnceAndItsWaitsWithIt) {
  World world;
  struct Waiter : Component {
    Task<> Wait(CancelToken token) { wasCancelled = co_await Seconds(5, token).OrCancelled(); }
    bool wasCancelled = false;
  };
  auto& waiter = MakeObject("waiter").Add<Waiter>();
  Sleeper sleeper;
  waiter.Wait(sleeper.Token());
  sleeper.Dispose();
  // No step of the world lies in between: Dispose itself resumes the wait with its cancelled
  // result.
  EXPECT_TRUE(waiter.wasCancelled);
  EXPECT_TRUE(sleeper.IsDisposed());
  try {
    sleeper.Dispose();
    FAIL();
  } catch (const ObjectDisposedError& e) {
    EXPECT_NE(std::string(e.what()).find("Sleeper"), std::string::npos);
  }
}

}  // namespace
