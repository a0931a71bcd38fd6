// The world runs everything: one clock, one frame after the other, one tree of scenes.
//
//   World world;
//   world.LoadScene("MainMenu");             // at the end of this frame
//   while (!done) world.Step(1.0 / 60);      // run.h does this for a window, play tests by themselves
//
// A frame, in this order: input read; physics steps and the routines that wait for them; components that start;
// fingers; component steps; tweens; tasks that are due; routines that are due; components that were switched on
// meanwhile start; late steps; layout; drawing; end-of-frame waits; destruction and scene loads.
#pragma once

#include <functional>
#include <memory>
#include <random>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"

namespace engine {

enum class Phase { Input, Physics, Fingers, Tweens, Sound, Layout, Draw, FrameEnd };

class World {
 public:
  explicit World(std::uint64_t seed = 1);
  ~World();  // everything ends: hooks, waits, memory
  World(const World&) = delete;
  static World& Now();
  static bool Exists();
  static std::uint64_t Serial();  // counts the worlds of this process

  void Step(double seconds = 1.0 / 60);
  bool draws = true;  // tests that only look at behaviour leave the Draw phase out

  std::uint64_t Frame() const { return frame_; }
  double Time() const { return time_; }  // game time, in seconds
  double UnscaledTime() const { return unscaledTime_; }
  float FrameSeconds() const { return frameSeconds_; }  // how far game time went in this frame
  float UnscaledFrameSeconds() const { return unscaledFrameSeconds_; }
  double timeScale = 1;

  // Everything random comes from here, so that a test can play the same game twice.
  std::mt19937_64& Random() { return random_; }

  // ---- scenes
  // Loads at the end of this frame. Single: all that does not survive is destroyed before anything of the new scene is
  // created. A scene that is not there or has an error in it is logged; the old one stays, and the answer is false.
  Completion<bool> LoadScene(std::string nameOrPath, bool additive = false);
  Completion<bool> UnloadScene(std::string name);
  const std::string& ActiveScene() const;          // its name, such as "MainMenu" or "Game1"; loads it anew, too
  Event<> onSceneLeft;                             // all of the old scene has ended, nothing of the new one begun
  Event<std::string, std::string> onSceneChanged;  // the name before, the name now
  std::vector<Ref<SceneObject>> Roots() const;     // of all scenes, survivors last

  // ---- from the app's surroundings
  void TellPause(bool paused);
  void TellFocus(bool focused);
  void TellQuit();
  bool HasFocus() const { return focused_; }

  // ---- for the modules of the layer: something to do in each frame, and one object for the life of this world
  void At(Phase phase, std::function<void(float seconds)> act);
  template <class T>
  T& Service() {
    auto& place = services_[typeid(T)];
    if (!place) {
      Running nobody(nullptr);  // what it listens to it hears as long as this world lives, whoever asked first
      auto made = std::make_shared<T>();  // may ask for other services
      services_[typeid(T)] = made;
      serviceOrder_.push_back(made);
      return *made;
    }
    return *static_cast<T*>(place.get());
  }
  WaitList& Waits(WaitFor what, bool routine);
  int LiveObjects() const;
  // Counts up whenever objects or components come, go, change their place in the tree or their activity.
  std::uint32_t TreeChanges() const { return treeChanges_; }

  SceneObject& Make(std::string name, Ref<SceneObject> parent);
  Ref<SceneObject> Find(std::string_view name) const;

  // For the scene loader.
  SceneObject& Adopt(std::unique_ptr<SceneObject> made, Ref<SceneObject> parent);
  std::vector<Ref<SceneObject>> RootsBeside(const SceneObject& object);

 private:
  friend class SceneObject;
  friend class Component;
  friend void Destroy(Ref<SceneObject>);
  friend void Destroy(Ref<Component>);
  friend void DestroyNow(Ref<SceneObject>);
  friend void Survive(Ref<SceneObject>);
  friend class SceneBuilder;

  struct Scene {
    std::string name, path;
    std::vector<std::unique_ptr<SceneObject>> roots;
  };
  struct Load {
    std::string name;
    bool additive, unload;
    Completion<bool> done;
  };
  void StartComponents();
  void StepAll(std::vector<Ref<Component>>& steppers, bool Component::* joined, void (Component::*step)());
  void JoinSteps(Component& component);
  void Act(Phase phase, float seconds);
  void EndFrame();
  bool Carry(const Load& load);
  void EndLife(std::vector<std::unique_ptr<SceneObject>> roots);
  void EndLife(std::unique_ptr<Component> component);
  std::unique_ptr<SceneObject> TakeOut(SceneObject& object);
  std::vector<std::unique_ptr<SceneObject>>& SiblingsOf(const SceneObject& object);
  std::vector<std::unique_ptr<SceneObject>>& HomeOfNew();  // where a new root goes
  template <class F>
  void TellAll(Hook hook, F tell);

  std::mt19937_64 random_;
  std::uint64_t frame_ = 0;
  double time_ = 0, unscaledTime_ = 0;
  float frameSeconds_ = 0, unscaledFrameSeconds_ = 0;
  double physicsRest_ = 0;
  std::uint32_t treeChanges_ = 0;
  bool focused_ = true;
  std::vector<std::unique_ptr<Scene>> scenes_;  // the first one is the active one
  Scene survivors_;
  Scene* building_ = nullptr;  // being read from its file: nobody else sees it yet
  std::vector<Ref<Component>> toStart_;
  std::vector<Ref<Component>> updates_, lateUpdates_;
  WaitList taskWaits_, routineWaits_, physicsWaits_, frameEndWaits_;
  std::vector<Ref<SceneObject>> dyingObjects_;
  std::vector<Ref<Component>> dyingComponents_;
  std::vector<Load> loads_;
  std::vector<std::unique_ptr<SceneObject>> deadObjects_;  // memory goes when no code of theirs can be running
  std::vector<std::unique_ptr<Component>> deadComponents_;
  std::vector<std::pair<Phase, std::function<void(float)>>> acts_;
  std::unordered_map<std::type_index, std::shared_ptr<void>> services_;
  std::vector<std::shared_ptr<void>> serviceOrder_;
  World* outer_ = nullptr;
};

constexpr double kPhysicsStep = 1.0 / 60;

// ---- what games write most often
inline double Time() { return World::Now().Time(); }
inline float FrameSeconds() { return World::Now().FrameSeconds(); }

inline SceneObject& MakeObject(std::string name, Ref<SceneObject> parent = nullptr) {
  return World::Now().Make(std::move(name), parent);
}
// A copy with children and components, under a parent (none: at the root). Its local place is the original's.
SceneObject& Copy(Ref<SceneObject> original, Ref<SceneObject> parent = nullptr);
void Destroy(Ref<SceneObject> object);  // at the end of this frame; none is fine
void Destroy(Ref<Component> component);
void DestroyNow(Ref<SceneObject> object);  // its life ends inside this call
void Survive(Ref<SceneObject> root);       // the next scenes too

// An active object of any scene, survivors included.
inline Ref<SceneObject> FindByName(std::string_view name) { return World::Now().Find(name); }
template <class T>
Ref<T> FirstInScene() {  // the first active one
  for (const auto& root : World::Now().Roots())
    if (auto all = root->template GetBelow<T>(); !all.empty()) return all.front();
  return nullptr;
}

// Both ends can come out.
int RandomInt(int from, int to);
float RandomFloat(float from, float to);
template <class L>
void Shuffle(L& list) {  // every order is equally likely
  for (std::size_t i = 0; i + 1 < list.size(); ++i)
    std::swap(list[i],
              list[static_cast<std::size_t>(RandomInt(static_cast<int>(i), static_cast<int>(list.size()) - 1))]);
}

// A static value that starts afresh with each world, so that one test does not see what another left.
//   inline PerRun<int> s_lastPlayingVoiceId{-1};
template <class T>
class PerRun {
 public:
  PerRun() = default;
  explicit PerRun(T first) : first_(std::move(first)) {}
  T& operator*() {
    if (const auto now = World::Serial(); world_ != now) {
      world_ = now;
      value_ = first_;
    }
    return value_;
  }
  T* operator->() { return &**this; }

 private:
  T first_{}, value_{};
  std::uint64_t world_ = 0;
};

}  // namespace engine
