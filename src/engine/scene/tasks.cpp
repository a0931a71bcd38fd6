/*
 * Runs tasks and routines: starts them, lets them wait, wakes them and ends them. A co_await
 * enters Wait::Begin, which registers the wait with a WaitList or another Outcome, and with its
 * token if it has one. Whoever ends the wait calls Wake, which resumes the coroutine inside that
 * call, or WakeCancelled, which may stop it. Resumed code can destroy the wait, the task or its
 * owner, so the functions here hold outcomes, copy pointers and unregister before they pass
 * control on.
 */
#include "engine/scene/tasks.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

// All tasks and routines that have not ended, in no order.
std::vector<Outcome*> g_live;
// Gives the order of starting, which g_live loses when LeaveLive fills gaps; StopAllOf sorts by
// it.
std::uint64_t g_lastTask = 0;

std::string WhatOf(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "unknown error";
  }
}

std::string NameOf(const Ref<Component>& component) { return component ? component->Describe() : "nobody"; }

}  // namespace

// ---- tokens

void CancelToken::OnCancel(Callback<> callback) {
  // Without a state the token can never be cancelled, so the callback is dropped.
  if (!state_) return;
  if (state_->cancelled) return callback();
  state_->entries.push_back({nullptr, std::move(callback)});
}

void CancelSource::Cancel() {
  const auto state = token_.state_;  // the source may be gone before the end
  // Set before the walk: a second Cancel() from inside returns at once, and nothing is added to
  // the entries any more.
  if (std::exchange(state->cancelled, true)) return;
  for (std::size_t i = 0; i < state->entries.size(); ++i) {
    if (Wait* wait = state->entries[i].wait) wait->WakeCancelled();
    else Callback<>(state->entries[i].callback)();
  }
  state->entries.clear();
}

// ---- outcomes

// Steps that have failed and that nobody has awaited yet. Whoever keeps one may look at it minutes later.
static std::vector<Outcome*> g_failed;

Outcome::~Outcome() {
  // Otherwise TellErrors would follow a dead pointer. An error nobody has seen is logged now at
  // the latest.
  std::erase(g_failed, this);
  TellError();
}

void Outcome::Fail(std::exception_ptr error) {
  error_ = std::move(error);
  ownerName_ = NameOf(owner_);
  // Listed before Finish, because waiters run inside it. One that rethrows the error marks it as
  // seen, and TellErrors then stays silent about it.
  g_failed.push_back(this);
  Finish(End::Failed);
}

void Outcome::TellError() {
  if (error_ && !std::exchange(errorSeen_, true))
    LogError("a task of " + ownerName_ + " ended with an error: " + WhatOf(error_));
}

void Outcome::TellErrors() {
  for (Outcome* one : std::exchange(g_failed, {})) one->TellError();
}

void Outcome::Begin(std::coroutine_handle<> frame, Ref<Component> owner, Ref<Component> author, bool routine) {
  frame_ = frame;
  owner_ = owner;
  author_ = author;
  routine_ = routine;
  if (owner_) ++owner_->tasks_;
  if (author_ && author_ != owner_) ++author_->tasks_;
  serial_ = ++g_lastTask;
  livePlace_ = g_live.size();
  g_live.push_back(this);
}

void Outcome::LeaveLive() {
  // SIZE_MAX means not listed, which makes a second call harmless: Stop and Finish both come here.
  if (livePlace_ == SIZE_MAX) return;
  if (owner_) --owner_->tasks_;
  if (author_ && author_ != owner_) --author_->tasks_;
  // The last one fills the gap: [A, B, C] without B becomes [A, C], with C at place 1. livePlace_
  // is reset last, as this may itself be the last one.
  g_live[livePlace_] = g_live.back();
  g_live[livePlace_]->livePlace_ = livePlace_;
  g_live.pop_back();
  livePlace_ = SIZE_MAX;
}

// The first steps run inside the caller's line: what they start belongs to this task's owner all the same.
void Outcome::EnterFirstRun() {
  firstRun_ = true;
  callerBefore_ = CurrentComponent();
  SetCurrentComponent(owner_);
}
void Outcome::LeaveFirstRun() {
  if (std::exchange(firstRun_, false)) SetCurrentComponent(callerBefore_);
}

void Outcome::Resume() {
  waits_ = false;
  Running running(owner_);
  // Nothing here may be touched after this call: the steps may have ended and released this
  // outcome.
  frame_.resume();
}

bool Outcome::Finish(End end) {
  if (end_ != End::Open) return false;
  Hold();
  end_ = end;
  LeaveLive();
  // Each waiter unregisters itself while it is woken, so the front is a new one every time. After
  // a failure they are woken normally and the error is rethrown in their await_resume.
  while (!waiters_.empty()) {
    Wait* waiter = waiters_.front();
    if (end != End::Cancelled) {
      waiter->Wake();
      continue;
    }
    Outcome* step = waiter->step_;
    // Whoever doesn't work any more mostly ends together with it, as when a scene is left: no mistake.
    if (ownerIsGone_ && !waiter->tells_ && step->owner_ && step->owner_ != owner_ && step->owner_->IsWorking())
      LogError("a step of " + NameOf(step->owner_) + " ended because it waited for one of " + ownerName_ +
               ", which is gone");
    waiter->WakeCancelled();
  }
  Release();
  return true;
}

void Outcome::Stop(bool ownerIsGone) {
  if (end_ != End::Open) return;
  ownerIsGone_ |= ownerIsGone;
  // A frame can't be destroyed while its code runs, so Wait::Begin stops it at the next co_await.
  if (frame_ && !waits_) {  // its own code called this
    stopAtNextWait_ = true;
    return;
  }
  Hold();
  if (ownerIsGone) ownerName_ = NameOf(owner_);
  // Asked before the frame is destroyed, since the wait lives in that frame.
  Outcome* awaited = wait_ ? wait_->Awaited() : nullptr;
  if (awaited) awaited->Hold();
  if (auto frame = std::exchange(frame_, nullptr)) {
    LeaveLive();
    frame.destroy();
    Release();  // the steps held it
  }
  Finish(End::Cancelled);
  if (awaited) {
    // Only its own steps and this line hold it: it was done for nobody else. What another component does goes on when
    // the owner of this step is gone.
    const bool isAlone = awaited->frame_ && awaited->holders_ == 2 && !(ownerIsGone && awaited->owner_ != owner_);
    if (isAlone) awaited->Stop();
    awaited->Release();
  }
  Release();
}

void Outcome::StopAllOf(Component& owner, bool routinesOnly) {
  if (owner.tasks_ == 0) return;
  // Collected and held first, since every Stop changes g_live and may release others of the list.
  std::vector<Held<Outcome>> theirs;
  for (Outcome* one : g_live) {
    // When only routines are meant, just those this component runs count, not those it wrote for
    // another runner.
    if ((one->owner_ != Ref<Component>(owner) && one->author_ != Ref<Component>(owner)) ||
        (routinesOnly && (!one->routine_ || one->owner_ != Ref<Component>(owner))))
      continue;
    one->Hold();
    theirs.emplace_back(one);
  }
  std::ranges::sort(theirs, {}, [](const auto& one) { return one->serial_; });
  for (const auto& one : theirs) one->Stop(!routinesOnly);
}

void Outcome::StopAll() {
  std::vector<Held<Outcome>> all;
  for (Outcome* one : g_live) {
    one->Hold();
    all.emplace_back(one);
  }
  for (const auto& one : all) one->Stop();
}

std::string Outcome::LiveOwners() {
  std::string names;
  for (const Outcome* one : g_live) names += (names.empty() ? "" : ", ") + NameOf(one->owner_);
  return names;
}

int Outcome::CountLive() { return static_cast<int>(g_live.size()); }

// ---- coroutines

void PromiseBase::Leave(std::coroutine_handle<> frame, Outcome* outcome, std::exception_ptr error) noexcept {
  // The error comes as a value because the promise that held it dies with the frame. Locals and
  // parameters are gone before any waiter goes on in Finish.
  outcome->frame_ = nullptr;
  outcome->LeaveFirstRun();
  frame.destroy();
  error ? outcome->Fail(std::move(error)) : static_cast<void>(outcome->Finish(Outcome::End::Done));
  outcome->Release();
}

Task<void> Routine::RunBy(Ref<Component> runner) && {
  auto* outcome = new OutcomeOf<void>;
  Held<OutcomeOf<void>> held(outcome);
  outcome->Hold();
  // Taken out, so that the Routine's destructor doesn't destroy a frame that now belongs to the
  // outcome.
  const auto frame = std::exchange(frame_, nullptr);
  frame.promise().Belong(*outcome);
  outcome->Begin(frame, runner, author_, true);
  if (runner && !runner->Object().IsActive()) {
    LogError(runner->Describe() + ": an inactive object cannot run a routine");
    // Counts as waiting, so that Stop destroys the frame at once instead of putting it off to a
    // next wait.
    outcome->waits_ = true;
    outcome->Stop();
  } else {
    outcome->Resume();
  }
  return Task<void>(std::move(held));
}

Task<> All(std::vector<Task<>> tasks) {
  struct Together {
    std::vector<Task<>>& tasks;
    // A higher number in the destructor means an error is unwinding this step, and then the other
    // tasks go on. At a stop the number is unchanged.
    int exceptions = std::uncaught_exceptions();
    ~Together() {
      if (std::uncaught_exceptions() == exceptions)
        for (auto& task : tasks) task.StopUnlessKept();
    }
  } const together{tasks};
  // They all run already, so tasks of 1 and 3 seconds take 3 together, in either order.
  for (const auto& task : tasks) co_await task;
}

// ---- waits

bool Wait::Begin(Outcome& step) {
  step_ = &step;
  step.wait_ = this;
  const bool ends = step.stopAtNextWait_ || (!tells_ && (token_.IsCancelled() || IsBrokenOff()));
  // With OrCancelled() the step doesn't suspend at all: false lets it go straight on to
  // await_resume, which reports the cancelling.
  if (!ends && token_.IsCancelled()) {
    wasCancelled_ = true;
    Cancelled();
    return false;
  }
  step.LeaveFirstRun();
  // Must come before Stop, which would otherwise only set stopAtNextWait_ again.
  step.waits_ = true;
  if (ends) {
    if (token_.IsCancelled()) Cancelled();
    step.Stop(step.ownerIsGone_);  // this wait goes with it
    return true;
  }
  registered_ = true;
  if (token_.state_) token_.state_->entries.push_back({this, {}});
  Register();
  return true;
}

void Wait::Leave() {
  // Can be called repeatedly: waking calls it, and so does the wait's destructor later.
  if (step_ && step_->wait_ == this) step_->wait_ = nullptr;
  if (!std::exchange(registered_, false)) return;
  Unregister();
  if (!token_.state_) return;
  auto& entries = token_.state_->entries;
  const auto mine = std::ranges::find(entries, this, &CancelToken::State::Entry::wait);
  if (token_.IsCancelled())
    mine->wait = nullptr;  // the list is being walked; an empty callback is left, which does nothing
  else entries.erase(mine);
}

void Wait::Wake() {
  // Copied because resuming usually destroys this wait; leaving first keeps it from being woken
  // twice.
  Outcome* step = step_;
  Leave();
  step->Resume();
}

void Wait::WakeCancelled() {
  Cancelled();
  wasCancelled_ = true;
  if (tells_) return Wake();
  Outcome* step = step_;
  Leave();
  step->Stop();
}

void WaitList::Add(Wait& wait) {
  wait.place_ = waits_.size();
  waits_.push_back(&wait);
}

// The slot is only emptied, so the places of the others hold until WakeDue closes the gaps.
void WaitList::Remove(Wait& wait) { waits_[wait.place_] = nullptr; }

void WaitList::WakeDue() {
  const std::size_t count = waits_.size();  // what begins during the walk waits for the next one
  for (std::size_t i = 0; i < count; ++i)
    if (Wait* wait = waits_[i]; wait && wait->IsDue() && waits_[i] == wait) wait->Wake();  // asking may have ended it
  std::erase(waits_, nullptr);
  for (std::size_t i = 0; i < waits_.size(); ++i) waits_[i]->place_ = i;
}

FrameWait::FrameWait(WaitFor what, CancelToken token)
    : Wait(std::move(token)), what_(what), frame_(World::Now().Frame()) {}
void FrameWait::Register() { (list_ = &World::Now().Waits(what_, StepIsRoutine()))->Add(*this); }
void FrameWait::Unregister() { list_->Remove(*this); }
// Begun in frame 10, the tasks' own step is due from frame 11. The other moments are due whenever
// their list is walked.
bool FrameWait::IsDue() { return what_ != WaitFor::Step || World::Now().Frame() > frame_; }

static double TimeNow(bool scaled) { return scaled ? World::Now().Time() : World::Now().UnscaledTime(); }
TimeWait::TimeWait(double seconds, bool scaled, CancelToken token)
    : FrameWait(WaitFor::Step, std::move(token)),
      due_(TimeNow(scaled) + (std::isnan(seconds) ? 0 : seconds) - 1e-6),
      scaled_(scaled) {}
bool TimeWait::IsDue() { return FrameWait::IsDue() && TimeNow(scaled_) >= due_; }

bool ConditionWait::IsDue() {
  // List and place are copied too, so that after a throw Has() can tell whether this wait still
  // stands there before error_ is touched. await_resume then throws the error inside the step.
  const auto condition = condition_;  // it may end this very wait, and goes on all the same
  const WaitList* list = list_;
  const std::size_t place = place_;
  try {
    return (*condition)();
  } catch (...) {
    if (!list->Has(*this, place)) return false;
    error_ = std::current_exception();
    return true;
  }
}

}  // namespace engine
