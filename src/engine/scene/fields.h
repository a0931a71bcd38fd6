// One list of fields for each component, record or data asset (reflection). Scene files are read through it, templates
// copied, operations called by name:
//
//   void LitterRow::Fields(FieldList& f) {
//     f("intro", intro)("task", task);          // "intro": "./voices/intro" in the scene file
//     f.Child("items", items);                  // the child of that name; missing is a load error
//     f.Does("FinishRound", &LitterRow::FinishRound);   // wired events may call it
//   }
//
// What can be a field: numbers, flags, texts, enumerations, Vec2, Vec3, Colour, references to objects and components
// (by path), assets (by content path), records with a Fields of their own, events, and lists of all these.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/events.h"
#include "engine/base/json.h"
#include "engine/base/math.h"
#include "engine/base/ref.h"

namespace engine {

class SceneObject;
class Component;
class FieldList;
struct ObjectCopy;

// Where a value is read: whose it is, and where its file lies.
struct ReadPlace {
  SceneObject* object = nullptr;  // paths such as "../slots" start here; none in a data asset
  std::string folder;             // "./voices/intro" starts here
  std::string Resolve(const std::string& path) const { return path.starts_with("./") ? folder + path.substr(1) : path; }
};

// How values of one type are read and copied.
class FieldKind {
 public:
  virtual ~FieldKind() = default;
  virtual void Read(void* value, const Json& json, const ReadPlace& place) const = 0;
  virtual void Copy(void* to, const void* from, const ObjectCopy& copy) const = 0;
};
template <class T>
const FieldKind& KindOf();

struct Field {
  std::string name;
  void* value;
  const FieldKind* kind;
  bool isChild = false;  // found by its name when nothing else is said
};

struct Operation {
  std::string name;
  std::function<void(Component&, const Json& argument)> call;
};

class FieldList {
 public:
  template <class T>
  FieldList& operator()(const char* name, T& value) {
    fields.push_back({name, &value, &KindOf<T>()});
    return *this;
  }
  template <class T>
  FieldList& Child(const char* name, Ref<T>& child) {
    fields.push_back({name, &child, &KindOf<Ref<T>>(), true});
    return *this;
  }
  template <class C, class R, class... A>
  FieldList& Does(const char* name, R (C::*method)(A...));

  std::vector<Field> fields;
  std::vector<Operation> operations;
};

// An operation of a component in the scene, named by the scene file: "../round:FinishRound", "menu:GoTo(MainMenu)".
// Without a value in brackets the operation gets what the event tells.
struct WiredCall {
  Ref<Component> target;
  std::string operation;
  std::optional<Json> argument;

  static WiredCall Read(const std::string& text, const ReadPlace& place);
  void operator()(const Json& told) const;
};

// An event that scene files can wire. What they wired is called first, then who listens by code.
template <class... A>
class WiredEvent : public Event<A...> {
 public:
  void operator()(A... arguments) {
    const auto now = wired;
    for (const WiredCall& call : now) call(Told(arguments...));
    Event<A...>::operator()(arguments...);
  }
  std::vector<WiredCall> wired;

 private:
  static Json Told() { return {}; }
  template <class First, class... Rest>
  static Json Told(const First& first, const Rest&...) {
    if constexpr (std::is_constructible_v<Json, First>) return Json(first);
    return {};
  }
};

// Reads the members of an object into the fields. A member that no field has is an error.
void ReadFields(FieldList& list, const Json& object, const ReadPlace& place);
void CopyFields(FieldList& to, FieldList& from, const ObjectCopy& copy);

// An asset by its content path, one shared object each. Each kind of asset says how it is loaded:
//   template <> std::shared_ptr<const Picture> LoadAsset<Picture>(const std::string& path);
template <class A>
std::shared_ptr<const A> LoadAsset(const std::string& path);

// A data asset (a class with Fields, such as the settings of a game): one object for the run, which code may change.
template <class D>
std::shared_ptr<D> LoadData(const std::string& path);
void ForgetData(const std::string& folder);  // what lies there is replaced: whoever asks next reads it anew

// Enumerations are read by number, or by name where names are given:
//   template <> struct EnumNames<Ease> { static constexpr const char* kNames[] = {"Linear", ...}; };
template <class E>
struct EnumNames;

// ---------------------------------------------------------------------------------------------------------------
// How each type does it.

template <class T>
concept HasFields = requires(T& t, FieldList& f) { t.Fields(f); };

// Each part of a template and its twin in the copy, which refers to its own parts where the original referred to its own.
struct ObjectCopy : std::map<const Tracked*, Tracked*> {};

SceneObject& FindObject(const ReadPlace& place, const std::string& path);                    // throws a JsonError
std::vector<Ref<SceneObject>> FindObjects(const ReadPlace& place, const std::string& path);  // "items/*": all children
Component* FirstComponent(SceneObject& object, bool (*isIt)(Component&));
[[noreturn]] void MissingComponent(SceneObject& object, const std::type_info& type);
std::shared_ptr<void> SharedData(const std::string& path, const std::type_info& type,
                                 const std::function<std::shared_ptr<void>(const Json&, const ReadPlace&)>& make);
int EnumNumber(const Json& json, const char* const* names, int count);
// A list of one of these lengths (a single number counts as a list of one), or a JsonError that tells the `form`.
std::vector<float> ReadNumbers(const Json& json, std::initializer_list<std::size_t> counts, const char* form);

// static void Read(T&, const Json&, const ReadPlace&); static void Copy(T&, const T&, const ObjectCopy&)
template <class T>
struct FieldOf;

struct PlainCopy {
  template <class T>
  static void Copy(T& to, const T& from, const ObjectCopy&) {
    to = from;
  }
};

template <>
struct FieldOf<bool> : PlainCopy {
  static void Read(bool& v, const Json& j, const ReadPlace&) { v = j.Flag(); }
};
template <class T>
  requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
struct FieldOf<T> : PlainCopy {
  static void Read(T& v, const Json& j, const ReadPlace&) { v = static_cast<T>(j.Whole()); }
};
template <class T>
  requires std::is_floating_point_v<T>
struct FieldOf<T> : PlainCopy {
  static void Read(T& v, const Json& j, const ReadPlace&) { v = static_cast<T>(j.Number()); }
};
template <>
struct FieldOf<std::string> : PlainCopy {
  static void Read(std::string& v, const Json& j, const ReadPlace&) { v = j.Text(); }
};
template <>
struct FieldOf<Vec2> : PlainCopy {
  static void Read(Vec2& v, const Json& j, const ReadPlace&);
};
template <>
struct FieldOf<Vec3> : PlainCopy {
  static void Read(Vec3& v, const Json& j, const ReadPlace&);
};
template <>
struct FieldOf<Colour> : PlainCopy {  // "#ffc93c", "#ffc93c80" or [r, g, b, a]
  static void Read(Colour& v, const Json& j, const ReadPlace&);
};

template <class E>
  requires std::is_enum_v<E>
struct FieldOf<E> : PlainCopy {
  static void Read(E& v, const Json& j, const ReadPlace&) {
    if constexpr (requires { EnumNames<E>::kNames; })
      v = static_cast<E>(EnumNumber(j, EnumNames<E>::kNames, static_cast<int>(std::size(EnumNames<E>::kNames))));
    else v = static_cast<E>(j.Whole());
  }
};

template <class T>
struct FieldOf<Ref<T>> {
  static T& From(SceneObject& object) {
    if constexpr (std::is_same_v<T, SceneObject>) {
      return object;
    } else {
      Component* found = FirstComponent(object, [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; });
      if (!found) MissingComponent(object, typeid(T));
      return *dynamic_cast<T*>(found);
    }
  }
  static void Read(Ref<T>& v, const Json& j, const ReadPlace& place) {
    v = j.IsNull() ? Ref<T>() : Ref<T>(From(FindObject(place, j.Text())));
  }
  static void Copy(Ref<T>& to, const Ref<T>& from, const ObjectCopy& copy) {
    const auto twin = copy.find(from.Id());
    to = twin == copy.end() ? from : Ref<T>(static_cast<T*>(twin->second));
  }
};

template <class A>
struct FieldOf<std::shared_ptr<const A>> : PlainCopy {
  static void Read(std::shared_ptr<const A>& v, const Json& j, const ReadPlace& place) {
    v = j.IsNull() ? nullptr : LoadAsset<A>(place.Resolve(j.Text()));
  }
};
template <HasFields D>
struct FieldOf<std::shared_ptr<D>> : PlainCopy {  // by path, or written out in place
  static std::shared_ptr<D> Make(const Json& j, const ReadPlace& place) {
    auto made = std::make_shared<D>();
    FieldList list;
    made->Fields(list);
    ReadFields(list, j, place);
    return made;
  }
  static void Read(std::shared_ptr<D>& v, const Json& j, const ReadPlace& place) {
    v = j.IsNull() ? nullptr : j.IsObject() ? Make(j, place) : LoadData<D>(place.Resolve(j.Text()));
  }
};
template <class D>
std::shared_ptr<D> LoadData(const std::string& path) {
  return std::static_pointer_cast<D>(SharedData(path, typeid(D), &FieldOf<std::shared_ptr<D>>::Make));
}

template <class T>
struct FieldOf<std::vector<T>> {
  static void Read(std::vector<T>& v, const Json& j, const ReadPlace& place) {
    v.clear();
    if constexpr (requires(T t, SceneObject& o) { FieldOf<T>::From(o); })
      if (j.IsText()) {
        for (const auto& object : FindObjects(place, j.Text())) v.push_back(FieldOf<T>::From(*object));
        return;
      }
    for (std::size_t i = 0; i < j.Items().size(); ++i) try {
        T item{};
        FieldOf<T>::Read(item, j.Items()[i], place);
        v.push_back(std::move(item));
      } catch (const JsonError& e) {
        throw JsonError("[" + std::to_string(i) + "] " + e.what());
      }
  }
  static void Copy(std::vector<T>& to, const std::vector<T>& from, const ObjectCopy& copy) {
    to.clear();
    for (const T& item : from) {
      T twin{};
      FieldOf<T>::Copy(twin, item, copy);
      to.push_back(std::move(twin));
    }
  }
};

template <class T>
struct FieldOf<std::optional<T>> {
  static void Read(std::optional<T>& v, const Json& j, const ReadPlace& place) {
    if (j.IsNull()) return v.reset();
    FieldOf<T>::Read(v.emplace(), j, place);
  }
  static void Copy(std::optional<T>& to, const std::optional<T>& from, const ObjectCopy& copy) {
    if (!from) return to.reset();
    FieldOf<T>::Copy(to.emplace(), *from, copy);
  }
};

template <class... A>
struct FieldOf<WiredEvent<A...>> {  // one wired call or a list of them
  static void Read(WiredEvent<A...>& v, const Json& j, const ReadPlace& place) {
    v.wired.clear();
    if (!j.IsList()) return v.wired.push_back(WiredCall::Read(j.Text(), place));
    for (const Json& one : j.Items()) v.wired.push_back(WiredCall::Read(one.Text(), place));
  }
  // Who listens by code to one does not hear its copy.
  static void Copy(WiredEvent<A...>& to, const WiredEvent<A...>& from, const ObjectCopy& copy) {
    to.wired = from.wired;
    for (auto& call : to.wired) FieldOf<Ref<Component>>::Copy(call.target, Ref<Component>(call.target), copy);
  }
};

template <HasFields R>
struct FieldOf<R> {
  static void Read(R& v, const Json& j, const ReadPlace& place) {
    FieldList list;
    v.Fields(list);
    ReadFields(list, j, place);
  }
  static void Copy(R& to, const R& from, const ObjectCopy& copy) {
    FieldList target, source;
    to.Fields(target);
    const_cast<R&>(from).Fields(source);
    CopyFields(target, source, copy);
  }
};

template <class T>
const FieldKind& KindOf() {
  struct Kind final : FieldKind {
    void Read(void* value, const Json& json, const ReadPlace& place) const override {
      FieldOf<T>::Read(*static_cast<T*>(value), json, place);
    }
    void Copy(void* to, const void* from, const ObjectCopy& copy) const override {
      FieldOf<T>::Copy(*static_cast<T*>(to), *static_cast<const T*>(from), copy);
    }
  };
  static const Kind kind;
  return kind;
}

template <class C, class R, class... A>
FieldList& FieldList::Does(const char* name, R (C::*method)(A...)) {
  static_assert(sizeof...(A) <= 1, "a wired call hands over one value at the most");
  operations.push_back({name, [method](Component& component, const Json& argument) {
                          auto& me = dynamic_cast<C&>(component);
                          if constexpr (sizeof...(A) == 0) {
                            static_cast<void>((me.*method)());
                          } else {
                            std::tuple<std::remove_cvref_t<A>...> values;
                            std::apply(
                                [&](auto&... v) {
                                  (FieldOf<std::remove_cvref_t<A>>::Read(v, argument, {}), ...);
                                  static_cast<void>((me.*method)(v...));
                                },
                                values);
                          }
                        }});
  return *this;
}

}  // namespace engine
