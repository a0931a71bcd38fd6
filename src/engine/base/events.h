// Callback: a function that belongs to a component, and is silent once that is gone.
// Event: a list of callbacks, called in the order in which they came.
#pragma once

#include <algorithm>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/ref.h"

namespace engine {

class Component;

// Whose code runs now: new tasks, callbacks and tweens belong to it. Hooks, callbacks and resumed tasks set it.
Ref<Component> CurrentComponent();
void SetCurrentComponent(Ref<Component> component);
class Running {
 public:
  explicit Running(Ref<Component> component);
  ~Running();
  Running(const Running&) = delete;

 private:
  Ref<Component> before_;
};

template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  // A method of a component. Two callbacks for the same method of the same component are equal.
  template <class C, class M, class R, class... B>
    requires(std::is_base_of_v<M, C> && std::is_invocable_v<R (M::*)(B...), C*, A...>)
  Callback(C* component, R (M::*method)(B...)) : Callback(component, Wrap(Ref<C>(component), method)) {
    static_assert(sizeof(method) <= sizeof(body_->method));
    std::memcpy(body_->method, &method, sizeof(method));
  }
  // Any function, for a component that is named...
  template <class F>
  Callback(Component* component, F function)
      : owner_(component), owned_(component != nullptr), body_(std::make_shared<Body>(Body{std::move(function), {}})) {}
  // ...or for the one whose code runs now. Outside of any component it belongs to the whole run.
  template <class F>
    requires(std::is_invocable_v<F&, A...> && !std::is_same_v<std::remove_cvref_t<F>, Callback>)
  Callback(F function) : Callback(CurrentComponent().Get(), std::move(function)) {}

  explicit operator bool() const { return body_ && (!owned_ || owner_); }

  void operator()(A... arguments) const {
    if (!*this) return;
    const auto body = body_;  // the function may replace this callback
    Running running(owner_);
    body->function(arguments...);
  }

  friend bool operator==(const Callback& a, const Callback& b) {
    if (a.body_ == b.body_) return true;
    static constexpr char kNone[16] = {};
    return a.body_ && b.body_ && a.owner_ == b.owner_ && std::memcmp(a.body_->method, kNone, sizeof(kNone)) != 0 &&
           std::memcmp(a.body_->method, b.body_->method, sizeof(kNone)) == 0;
  }

 private:
  struct Body {
    std::function<void(A...)> function;
    char method[16] = {};  // which method this calls; all zero for other functions
  };
  template <class C, class M, class R, class... B>
  static std::function<void(A...)> Wrap(Ref<C> component, R (M::*method)(B...)) {
    return [component, method](A... arguments) { static_cast<void>(((*component).*method)(arguments...)); };
  }

  Ref<Component> owner_;
  bool owned_ = false;
  std::shared_ptr<Body> body_;
};

template <class... A>
class Event {
 public:
  void Add(Callback<A...> callback) {
    if (callbacks_.size() >= looksAgainAt_) {  // an event that is never called would keep the callbacks of all times
      DropDead();
      looksAgainAt_ = std::max<std::size_t>(16, callbacks_.size() * 2);
    }
    callbacks_.push_back(std::move(callback));
  }
  template <class C, class M, class R, class... B>
  void Add(C* component, R (M::*method)(B...)) {
    Add(Callback<A...>(component, method));
  }

  // Takes away the one that came last among equal ones; an unknown one changes nothing.
  void Remove(const Callback<A...>& callback) {
    for (auto i = callbacks_.size(); i-- > 0;)
      if (callbacks_[i] == callback) {
        callbacks_.erase(callbacks_.begin() + static_cast<std::ptrdiff_t>(i));
        return;
      }
  }
  template <class C, class M, class R, class... B>
  void Remove(C* component, R (M::*method)(B...)) {
    Remove(Callback<A...>(component, method));
  }

  void Clear() { callbacks_.clear(); }
  bool IsEmpty() const {
    for (const auto& callback : callbacks_)
      if (callback) return false;
    return true;
  }

  // Calls everybody who listens at this moment. An error in one ends the round and reaches the caller.
  void operator()(A... arguments) {
    DropDead();
    const auto now = callbacks_;
    for (const auto& callback : now) callback(arguments...);
  }

 private:
  void DropDead() {
    std::erase_if(callbacks_, [](const auto& callback) { return !callback; });
  }
  std::vector<Callback<A...>> callbacks_;
  std::size_t looksAgainAt_ = 16;
};

}  // namespace engine
