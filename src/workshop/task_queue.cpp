/*
 * Chains jobs so that each starts when the one before it is over. `Start` hangs a step on the last
 * job, or gives it a new thread when that job is gone. `End` moves the steps hung on a job to the
 * list that `Steps::Run` is working through.
 */
#include "workshop/task_queue.h"

#include <thread>

namespace workshop {
namespace {

// The program does not end before these have: what a job writes is written.
class Threads {
 public:
  ~Threads() {
    std::unique_lock lock(lock_);
    ended_.wait(lock, [this] { return running_ == 0; });
  }
  void Run(Steps::Step step) {
    {
      std::lock_guard lock(lock_);
      // Counted before the thread exists, so the destructor cannot miss one that is about to
      // start.
      ++running_;
    }
    std::thread([this, step = std::move(step)]() mutable {
      Steps::Run(std::move(step));
      std::lock_guard lock(lock_);
      --running_;
      ended_.notify_all();
    }).detach();
  }

 private:
  std::mutex lock_;
  std::condition_variable ended_;
  int running_ = 0;
};

}  // namespace

void Steps::Run(Step first) {
  Steps steps;
  steps.waiting.push_back(std::move(first));
  while (!steps.waiting.empty()) {
    const Step next = std::move(steps.waiting.front());
    steps.waiting.pop_front();
    next(steps);
  }
}

bool JobState::IsOver() const {
  std::lock_guard lock(lock_);
  return over_;
}

void JobState::Wait() const {
  std::unique_lock lock(lock_);
  ended_.wait(lock, [this] { return over_; });
}

void JobState::Rethrow() const {
  if (error_) std::rethrow_exception(error_);
}

void JobState::Then(Steps::Step step) {
  {
    std::lock_guard lock(lock_);
    if (!over_) return then_.push_back(std::move(step));
  }
  // Runs outside the lock, because the step may take long or come back to this job.
  Steps::Run(std::move(step));
}

void JobState::End(std::exception_ptr error, Steps& steps) {
  std::lock_guard lock(lock_);
  error_ = std::move(error);
  over_ = true;
  std::ranges::move(then_, std::back_inserter(steps.waiting));
  then_.clear();
  ended_.notify_all();
}

void TaskQueue::Start(std::shared_ptr<JobState> job, Steps::Step step) {
  std::shared_ptr<JobState> before;
  {
    std::lock_guard lock(lock_);
    // Only a weak reference is kept, so the queue does not keep finished jobs and their results
    // alive.
    before = lastJob_.lock();
    lastJob_ = job;
  }
  if (before) return before->Then(std::move(step));
  static Threads threads;
  threads.Run(std::move(step));
}

}  // namespace workshop
