// A component of which there is one for the whole run:
//
//   class UpdateAppScope : public toolkit::PersistentSingleton<UpdateAppScope> {
//     void OnStarted() override { ... }
//   };
//   if (const auto scope = UpdateAppScope::Instance()) ...
//
// The first one survives scene changes; a later one loses its component, not its object. Once the first one has been
// destroyed there is none until the app starts again.
#pragma once

#include "engine/scene/world.h"
#include "toolkit/utils/type_name.h"

namespace toolkit {

// For components whose object goes as well when there is one already:
//
//   void SkipPopUp::OnCreated() {
//     if (!toolkit::StaysForTheRun(*this, Instance)) return;
template <class T>
bool StaysForTheRun(T& one, engine::PerRun<engine::Ref<T>>& instance) {
  if (*instance) {
    Destroy(one.Object());
    return false;
  }
  *instance = &one;
  Survive(one.Object());
  return true;
}

template <class T>
class PersistentSingleton : public engine::Component {
 public:
  static engine::Ref<T> Instance();  // makes one when no scene has brought it

  static inline engine::PerRun<bool> IsAwakened{false}, IsStarted{false}, IsDestroyed{false};

  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override;

 protected:
  // Each is called once in a run.
  virtual void OnAwakened() {}
  virtual void OnStarted() {}
  // Of the recorded one. Has another name than the hook of every component.
  virtual void OnInstanceDestroyed() {}

 private:
  static inline engine::PerRun<engine::Ref<T>> instance;
};

template <class T>
engine::Ref<T> PersistentSingleton<T>::Instance() {
  if (*instance || *IsDestroyed) return *instance;
  *instance = engine::FirstInScene<T>();
  if (!*instance) {
    const std::string name = toolkit::FullNameOf(typeid(T));
    engine::MakeObject("__" + name.substr(name.rfind('.') + 1) + " (Singleton)").template Add<T>();  // records itself
  }
  return *instance;
}

template <class T>
void PersistentSingleton<T>::OnCreated() {
  if (!*instance) {
    *instance = static_cast<T*>(this);
    Survive(Object());
  }
  if (instance->Get() != this) return Destroy(engine::Ref<engine::Component>(this));
  if (!std::exchange(*IsAwakened, true)) OnAwakened();
}

template <class T>
void PersistentSingleton<T>::OnStart() {
  if (!std::exchange(*IsStarted, true)) OnStarted();
}

template <class T>
void PersistentSingleton<T>::OnDestroyed() {
  if (instance->Get() != this) return;
  *IsDestroyed = true;
  OnInstanceDestroyed();
}

}  // namespace toolkit
