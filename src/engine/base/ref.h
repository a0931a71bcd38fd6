// Ref<T> (a weak reference) points to a scene object or a component, and reads as none once that is gone.
// Copying one is free: it is a numbered place in one table. Keep a Ref, never a pointer, beyond a statement.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <vector>

namespace engine {

struct GoneError : std::logic_error {
  using std::logic_error::logic_error;
};

// Everything that a Ref can point to.
class Tracked {
 public:
  Tracked();
  virtual ~Tracked();
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;

  std::uint32_t Place() const { return place_; }

 protected:
  void LetGo();  // from now on every reference to this reads as none

 private:
  template <class T>
  friend class Ref;
  friend class World;
  struct Entry {
    Tracked* thing = nullptr;
    std::uint32_t turn = 0;  // counts up whenever the place changes its tenant
  };
  static std::vector<Entry>& Table();

  std::uint32_t place_;
  bool letGo_ = false;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* thing) {
    if (!thing) return;
    place_ = thing->Place();
    turn_ = Tracked::Table()[place_].turn;
    if (Tracked::Table()[place_].thing != thing) turn_ = 0;  // already gone
  }
  Ref(T& thing) : Ref(&thing) {}
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Ref(const Ref<U>& other) : place_(other.place_), turn_(other.turn_) {}

  // For this statement only: whoever keeps the pointer has lost the protection.
  T* Get() const {
    if (turn_ == 0) return nullptr;
    const auto& entry = Tracked::Table()[place_];
    return entry.turn == turn_ ? static_cast<T*>(entry.thing) : nullptr;
  }
  explicit operator bool() const { return Id() != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* thing = Get();
    if (!thing) throw GoneError(turn_ ? "used after it was destroyed" : "used without being set");
    return *thing;
  }

  template <class U>
  bool operator==(const Ref<U>& other) const {
    const void* mine = Id();
    return mine == other.Id();
  }
  bool operator==(std::nullptr_t) const { return Id() == nullptr; }

  // The same for every Ref to one thing, whatever its type; none when it is gone.
  const Tracked* Id() const {
    if (turn_ == 0) return nullptr;
    const auto& entry = Tracked::Table()[place_];
    return entry.turn == turn_ ? entry.thing : nullptr;
  }

 private:
  template <class U>
  friend class Ref;
  std::uint32_t place_ = 0;
  std::uint32_t turn_ = 0;
};

}  // namespace engine
