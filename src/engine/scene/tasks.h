// Tasks (coroutines): steps that take time, written from top to bottom.
//
//   Task<> LitterRow::Introduction() {
//     co_await PlayVoiceOver(intro);
//     PlayVoiceOver(task);               // started, not awaited
//     co_await Seconds(0.5f);
//     hint.Start();
//   }
//
// - Calling a task runs it at once, up to its first wait, inside the caller's line.
// - It belongs to its first parameter if that is a component (for a method: its own component), otherwise to the
//   component whose code called it. When its owner is destroyed its waits end, the locals unwind, nothing more runs.
//   It does go on while its owner is inactive.
// - Parameters are values: text as std::string, objects as Ref. References and pointers do not compile.
// - An error in a task that nobody awaits is logged.
// - Two traps. A list that grows while a step awaits inside a loop over it: walk a copy. And co_await does not stand
//   in a catch block: note the error, wait after it.
//
// Routines are the same steps, with three differences: calling one does nothing yet, a component Run()s it, and it
// ends when that component's object is switched off.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/events.h"
#include "engine/scene/scene.h"

namespace engine {

class Wait;

// ---- cancelling. The waits that were given the token end, and what follows them runs, before Cancel() returns.
class CancelToken {
 public:
  CancelToken() = default;  // can't be cancelled
  bool IsCancelled() const { return state_ && state_->cancelled; }
  void OnCancel(Callback<> callback);

 private:
  friend class CancelSource;
  friend class Wait;
  struct State {
    bool cancelled = false;
    struct Entry {
      Wait* wait;
      Callback<> callback;
    };
    std::vector<Entry> entries;
  };
  std::shared_ptr<State> state_;
};

class CancelSource {
 public:
  CancelSource() { token_.state_ = std::make_shared<CancelToken::State>(); }
  const CancelToken& Token() const { return token_; }
  bool IsCancelled() const { return token_.IsCancelled(); }
  void Cancel();
  void Renew() { *this = CancelSource(); }  // waits with the old token go on, uncancelled

 private:
  CancelToken token_;
};

// ---- something that ends once: a task, a routine, a completion. Counted by whoever holds it.
class Outcome {
 public:
  enum class End { Open, Done, Failed, Cancelled };

  virtual ~Outcome();
  void Hold() { ++holders_; }
  void Release() {
    if (--holders_ == 0) delete this;
  }
  bool IsOver() const { return end_ != End::Open; }
  End How() const { return end_; }

  bool Finish(End end);  // the first one counts; whoever waits goes on inside this call
  void Fail(std::exception_ptr error);
  void Rethrow() {
    errorSeen_ = true;
    std::rethrow_exception(error_);
  }

  // Ends the steps of a task: now if it waits, else at its next wait. Whoever awaits it ends as well, and so does what it
  // awaits itself, when nobody else holds that.
  void Stop(bool ownerIsGone = false);
  void StopUnlessKept() {
    if (frame_ && holders_ == 2) Stop();  // held by its own steps and by whoever asks
  }
  static void StopAllOf(Component& owner, bool routinesOnly);
  static void StopAll();  // with the world: also what belongs to nobody
  static int CountOf(const Component& owner) { return owner.tasks_; }
  static int CountLive();
  static std::string LiveOwners();  // "items/banana (Draggable), nobody": for whoever finds too many
  static void TellErrors();         // of all that have failed and that nobody awaits; at the end of a frame

 private:
  friend class Wait;
  template <class T>
  friend class OutcomeWait;
  friend class PromiseBase;
  template <class T>
  friend class TaskPromise;
  friend class Routine;
  void Begin(std::coroutine_handle<> frame, Ref<Component> owner, Ref<Component> author, bool routine);
  void EnterFirstRun();
  void LeaveFirstRun();
  void LeaveLive();
  void Resume();
  void TellError();

  int holders_ = 1;
  End end_ = End::Open;
  std::exception_ptr error_;
  bool errorSeen_ = false;
  std::vector<Wait*> waiters_;
  Wait* wait_ = nullptr;  // what it waits for now

  // For tasks and routines:
  std::coroutine_handle<> frame_;
  Ref<Component> owner_, author_;  // ends with either: a routine may be run by another component than wrote it
  std::string ownerName_;          // for the log, once it is gone
  Ref<Component> callerBefore_;    // who ran when the first steps began
  bool routine_ = false, waits_ = false, firstRun_ = false, stopAtNextWait_ = false, ownerIsGone_ = false;
  std::size_t livePlace_ = SIZE_MAX;
  std::uint64_t serial_ = 0;
};

template <class T>
class OutcomeOf : public Outcome {
 public:
  std::optional<T> value;
};
template <>
class OutcomeOf<void> : public Outcome {};

template <class O>
class Held {  // keeps an outcome alive
 public:
  Held() = default;
  explicit Held(O* outcome) : outcome_(outcome) {}  // takes over the count that new gave it
  Held(const Held& o) : outcome_(o.outcome_) {
    if (outcome_) outcome_->Hold();
  }
  Held(Held&& o) noexcept : outcome_(std::exchange(o.outcome_, nullptr)) {}
  Held& operator=(Held o) noexcept {
    std::swap(outcome_, o.outcome_);
    return *this;
  }
  ~Held() {
    if (outcome_) outcome_->Release();
  }
  O* operator->() const { return outcome_; }
  O* Get() const { return outcome_; }
  explicit operator bool() const { return outcome_ != nullptr; }

 private:
  O* outcome_ = nullptr;
};

// ---- waits. Each is awaited where it is made: co_await Seconds(1).
// Given a token, a cancelled wait ends the whole step quietly, and everything that awaits it.
// co_await Seconds(1, token).OrCancelled() lets the step go on instead, and says whether it was cancelled.
class Wait {
 public:
  Wait(const Wait&) = delete;
  virtual ~Wait() = default;  // who is registered somewhere leaves that place in a destructor of its own

  bool await_ready() { return false; }
  template <class P>
  bool await_suspend(std::coroutine_handle<P> frame) {
    return Begin(frame.promise().Self());  // this may be gone afterwards
  }

 protected:
  explicit Wait(CancelToken token = {}) : token_(std::move(token)) {}
  friend class Outcome;
  friend class CancelSource;
  friend class WaitList;
  friend class World;

  virtual void Register() = 0;  // where it will be woken
  virtual void Unregister() = 0;
  virtual bool IsDue() { return true; }
  virtual bool IsBrokenOff() { return false; }  // what is awaited has been cancelled already
  virtual void Cancelled() {}                   // what else has to end with it
  virtual Outcome* Awaited() const { return nullptr; }
  bool Begin(Outcome& step);
  void Wake();  // the step goes on, inside this call
  void WakeCancelled();
  void Leave();
  bool StepIsRoutine() const { return step_->routine_; }

  Outcome* step_ = nullptr;  // the step that waits
  CancelToken token_;
  bool tells_ = false, wasCancelled_ = false, registered_ = false;
  std::size_t place_ = 0;
};

// Waits that are looked at once a frame, in the order in which they began.
class WaitList {
 public:
  void Add(Wait& wait);
  void Remove(Wait& wait);
  void WakeDue();
  bool Has(const Wait& wait, std::size_t place) const { return place < waits_.size() && waits_[place] == &wait; }

 private:
  std::vector<Wait*> waits_;
};

enum class WaitFor { Step, PhysicsStep, EndOfFrame };

// Ends when this moment of a frame comes; never in the frame in which it began, if that is the tasks' own step.
class FrameWait : public Wait {
 public:
  FrameWait(WaitFor what, CancelToken token);
  ~FrameWait() override { Leave(); }
  FrameWait&& OrCancelled() && { return tells_ = true, std::move(*this); }
  bool await_resume() {
    if (error_) std::rethrow_exception(error_);
    return wasCancelled_;
  }

 protected:
  void Register() override;
  void Unregister() override;
  bool IsDue() override;

  WaitList* list_ = nullptr;
  std::exception_ptr error_;

 private:
  WaitFor what_;
  std::uint64_t frame_;
};

class TimeWait : public FrameWait {
 public:
  TimeWait(double seconds, bool scaled, CancelToken token);

 protected:
  bool IsDue() override;

 private:
  double due_;
  bool scaled_;
};

class ConditionWait : public FrameWait {
 public:
  ConditionWait(std::function<bool()> condition, CancelToken token, std::function<void()> onCancel = {})
      : FrameWait(WaitFor::Step, std::move(token)),
        condition_(std::make_shared<std::function<bool()>>(std::move(condition))),
        onCancel_(std::move(onCancel)) {}

 protected:
  bool IsDue() override;
  void Cancelled() override {
    if (onCancel_) onCancel_();
  }

 private:
  std::shared_ptr<std::function<bool()>> condition_;
  std::function<void()> onCancel_;
};

inline FrameWait NextFrame(CancelToken token = {}) { return {WaitFor::Step, std::move(token)}; }
inline FrameWait PhysicsStep(CancelToken token = {}) { return {WaitFor::PhysicsStep, std::move(token)}; }
// After drawing.
inline FrameWait EndOfFrame(CancelToken token = {}) { return {WaitFor::EndOfFrame, std::move(token)}; }
// Ends in the first frame at or past its time, never in the frame in which it began. Game time.
inline TimeWait Seconds(double seconds, CancelToken token = {}) { return {seconds, true, std::move(token)}; }
inline TimeWait Milliseconds(double ms, CancelToken token = {}) {  // whole ones count
  return {static_cast<double>(static_cast<std::int64_t>(ms)) / 1000, true, std::move(token)};
}
inline TimeWait UnscaledSeconds(double seconds, CancelToken token = {}) { return {seconds, false, std::move(token)}; }
// The condition is asked once a frame. An error in it ends the step.
inline ConditionWait Until(std::function<bool()> condition, CancelToken token = {}) {
  return {std::move(condition), std::move(token)};
}

// ---- awaiting a task, a routine or a completion
template <class T>
class OutcomeWait : public Wait {
 public:
  OutcomeWait(Held<OutcomeOf<T>> outcome, CancelToken token, bool tells = false)
      : Wait(std::move(token)), outcome_(std::move(outcome)) {
    tells_ = tells;
  }
  ~OutcomeWait() override { Leave(); }
  bool await_ready() { return outcome_->IsOver() && (outcome_->How() != Outcome::End::Cancelled || tells_); }
  T await_resume() {
    if (outcome_->How() == Outcome::End::Failed) outcome_->Rethrow();
    if constexpr (!std::is_void_v<T>) return *outcome_->value;
  }

 protected:
  void Register() override;
  void Unregister() override;
  bool IsBrokenOff() override { return outcome_->How() == Outcome::End::Cancelled; }
  Outcome* Awaited() const override { return outcome_.Get(); }
  Held<OutcomeOf<T>> outcome_;
};

// Says whether the awaited step was cancelled, and lets this one go on.
template <class T>
class TellingWait : public OutcomeWait<T> {
 public:
  TellingWait(Held<OutcomeOf<T>> outcome, CancelToken token)
      : OutcomeWait<T>(std::move(outcome), std::move(token), true) {}
  bool await_resume() {
    if (this->outcome_->How() == Outcome::End::Failed) this->outcome_->Rethrow();
    return this->wasCancelled_ || this->outcome_->How() == Outcome::End::Cancelled;
  }
};

template <class T = void>
class Task;
template <class T>
class TaskPromise;

template <class T>
class Task {
 public:
  using promise_type = TaskPromise<T>;
  Task() = default;
  explicit Task(Held<OutcomeOf<T>> outcome) : outcome_(std::move(outcome)) {}

  bool IsOver() const { return !outcome_ || outcome_->IsOver(); }
  bool IsCancelled() const { return outcome_ && outcome_->How() == Outcome::End::Cancelled; }
  void Stop() {  // quietly; whoever awaits it ends as well, and what it awaits if nobody else holds that
    if (outcome_) outcome_->Stop();
  }
  void StopUnlessKept() {  // by somebody else
    if (outcome_) outcome_->StopUnlessKept();
  }
  OutcomeWait<T> operator co_await() const { return {outcome_, {}}; }
  OutcomeWait<T> With(CancelToken token) const { return {outcome_, std::move(token)}; }
  TellingWait<T> OrCancelled(CancelToken token = {}) const { return {outcome_, std::move(token)}; }

 private:
  Held<OutcomeOf<T>> outcome_;
};

// "Tell me when you are done": can be copied, awaited by many, and set once. A second time does nothing.
template <class T = void>
class Completion {
 public:
  Completion() : outcome_(new OutcomeOf<T>) {}
  bool IsOver() const { return outcome_->IsOver(); }
  bool IsCancelled() const { return outcome_->How() == Outcome::End::Cancelled; }
  template <class... V>
  bool Set(V&&... value) const {  // true for the first one
    if (outcome_->IsOver()) return false;
    if constexpr (!std::is_void_v<T>) outcome_->value.emplace(std::forward<V>(value)...);
    return outcome_->Finish(Outcome::End::Done);
  }
  bool Cancel() const { return outcome_->Finish(Outcome::End::Cancelled); }
  OutcomeWait<T> operator co_await() const { return {outcome_, {}}; }
  OutcomeWait<T> With(CancelToken token) const { return {outcome_, std::move(token)}; }
  TellingWait<T> OrCancelled(CancelToken token = {}) const { return {outcome_, std::move(token)}; }

 private:
  Held<OutcomeOf<T>> outcome_;
};

// Runs something that must outlive whoever asks for it, such as a launch that changes the scene.
template <class F>
auto Detached(F start) {
  Running nobody(nullptr);
  return start();
}

// ---- how a coroutine becomes a task
class PromiseBase {
 public:
  Outcome& Self() { return *outcome_; }

  struct Last {  // the frame goes first, then whoever waits goes on by a plain call: the stack does not grow
    bool await_ready() noexcept { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> frame) noexcept {
      Leave(frame, frame.promise().outcome_, frame.promise().error_);
    }
    void await_resume() noexcept {}
  };
  Last final_suspend() noexcept { return {}; }
  void unhandled_exception() { error_ = std::current_exception(); }

 protected:
  static void Leave(std::coroutine_handle<> frame, Outcome* outcome, std::exception_ptr error) noexcept;

  // The owner by the first parameter.
  template <class First, class... Rest>
  static Component* FirstOwner(First& first, Rest&...) {
    if constexpr (std::is_base_of_v<Component, std::remove_cvref_t<First>>)
      return const_cast<std::remove_cvref_t<First>*>(&first);
    return nullptr;
  }
  static Component* FirstOwner() { return nullptr; }

  Outcome* outcome_ = nullptr;
  std::exception_ptr error_;
};

template <class T>
class TaskPromiseOf : public PromiseBase {
 public:
  void return_value(T value) { static_cast<OutcomeOf<T>*>(outcome_)->value.emplace(std::move(value)); }
};
template <>
class TaskPromiseOf<void> : public PromiseBase {
 public:
  void return_void() {}
};

template <class T>
class TaskPromise : public TaskPromiseOf<T> {
 public:
  template <class... A>
  explicit TaskPromise(A&... arguments) : owner_(PromiseBase::FirstOwner(arguments...)) {}
  Task<T> get_return_object() {
    auto* outcome = new OutcomeOf<T>;
    Held<OutcomeOf<T>> held(outcome);
    outcome->Hold();  // the running steps hold it too
    this->outcome_ = outcome;
    outcome->Begin(std::coroutine_handle<TaskPromise>::from_promise(*this), owner_ ? owner_ : CurrentComponent(), {},
                   false);
    outcome->EnterFirstRun();
    return Task<T>(std::move(held));
  }
  std::suspend_never initial_suspend() noexcept { return {}; }

 private:
  Ref<Component> owner_;
};

class Routine {
 public:
  class promise_type : public TaskPromiseOf<void> {
   public:
    template <class... A>
    explicit promise_type(A&... arguments) : author_(FirstOwner(arguments...)) {}
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this), author_); }
    std::suspend_always initial_suspend() noexcept { return {}; }

   private:
    friend class Routine;
    void Belong(Outcome& outcome) { outcome_ = &outcome; }
    Ref<Component> author_;
  };

  Routine(Routine&& o) noexcept : frame_(std::exchange(o.frame_, nullptr)), author_(o.author_) {}
  Routine(const Routine&) = delete;
  ~Routine() {
    if (frame_) frame_.destroy();
  }
  Task<void> RunBy(Ref<Component> runner) &&;
  // Inside another routine or task: run this one to its end.
  OutcomeWait<void> operator co_await() && { return std::move(*this).RunBy(CurrentComponent()).operator co_await(); }

 private:
  Routine(std::coroutine_handle<promise_type> frame, Ref<Component> author) : frame_(frame), author_(author) {}
  std::coroutine_handle<promise_type> frame_;
  Ref<Component> author_;
};

template <class... T>
class EndsWith {
 public:
  explicit EndsWith(Task<T>&... tasks) : stop_([&tasks...] { (tasks.StopUnlessKept(), ...); }) {}
  ~EndsWith() {
    if (std::uncaught_exceptions() == exceptions_) stop_();  // after an error in one the others go on
  }

 private:
  std::function<void()> stop_;
  int exceptions_ = std::uncaught_exceptions();
};

// All of them, one after the other in any order; an error in one reaches the caller.
// When the step that awaits them is stopped, so are they, unless somebody else keeps them.
template <class... T>
Task<> All(Task<T>... tasks) {
  const EndsWith<T...> together(tasks...);
  (static_cast<void>(co_await tasks), ...);
}
Task<> All(std::vector<Task<>> tasks);

// ---------------------------------------------------------------------------------------------------------------

template <class T>
void OutcomeWait<T>::Register() {
  outcome_->waiters_.push_back(this);
}
template <class T>
void OutcomeWait<T>::Unregister() {
  std::erase(outcome_->waiters_, this);
}

// What a coroutine may take. Whoever breaks this reads of it here instead of in a crash report.
template <class First, class... Rest>
constexpr bool SafeParameters() {
  constexpr bool first = std::is_reference_v<First>
                             ? std::is_base_of_v<Component, std::remove_cvref_t<First>>  // "incomplete type": a lambda
                             : !std::is_pointer_v<First>;
  return first && ((!std::is_reference_v<Rest> && !std::is_pointer_v<Rest>) && ...);
}
template <class... A>
constexpr bool kSafeParameters = SafeParameters<A...>();
template <>
inline constexpr bool kSafeParameters<> = true;

}  // namespace engine

template <class T, class... A>
struct std::coroutine_traits<engine::Task<T>, A...> {
  static_assert(engine::kSafeParameters<A...>,
                "a task takes values (text as std::string, objects as Ref); only its own component may be a reference");
  using promise_type = engine::TaskPromise<T>;
};
template <class... A>
struct std::coroutine_traits<engine::Routine, A...> {
  static_assert(
      engine::kSafeParameters<A...>,
      "a routine takes values (text as std::string, objects as Ref); only its own component may be a reference");
  using promise_type = engine::Routine::promise_type;
};
