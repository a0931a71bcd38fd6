// Values as JSON and back: flags, numbers, texts, optional values, lists, and records that name their parts:
//
//   struct Progress {
//     int stars = 0;
//     template <class Visitor>
//     void Members(Visitor&& v) { v("stars", stars); }
//   };
//
// Instead of this the app uses Fields: engine/scene/fields.h.
#pragma once

#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/json.h"

namespace workshop {

template <class T>
struct StoredForm {
  static engine::Json Write(const T& value) {
    if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
      return static_cast<std::int64_t>(value);
    } else if constexpr (std::is_constructible_v<engine::Json, const T&>) {
      return engine::Json(value);
    } else {
      engine::Json record = engine::Json::Object{};
      const_cast<T&>(value).Members(Writer{record});
      return record;
    }
  }

  // Throws a JsonError when it does not fit. Parts that are not there keep their value.
  static void Read(T& value, const engine::Json& json) {
    if constexpr (std::is_same_v<T, engine::Json>) {
      value = json;
    } else if constexpr (std::is_same_v<T, bool>) {
      value = json.Flag();
    } else if constexpr (std::is_integral_v<T>) {
      value = static_cast<T>(json.Whole());
    } else if constexpr (std::is_floating_point_v<T>) {
      value = static_cast<T>(json.Number());
    } else if constexpr (std::is_same_v<T, std::string>) {
      value = json.Text();
    } else {
      static_cast<void>(json.Members());
      value.Members(Reader{json});
    }
  }

 private:
  struct Writer {
    engine::Json& record;
    template <class M>
    const Writer& operator()(const char* name, M& member) const {
      record.Set(name, StoredForm<M>::Write(member));
      return *this;
    }
  };
  struct Reader {
    const engine::Json& record;
    template <class M>
    const Reader& operator()(const char* name, M& member) const {
      if (const auto* found = record.Find(name)) StoredForm<M>::Read(member, *found);
      return *this;
    }
  };
};

template <class T>
struct StoredForm<std::optional<T>> {
  static engine::Json Write(const std::optional<T>& value) {
    return value ? StoredForm<T>::Write(*value) : engine::Json();
  }
  static void Read(std::optional<T>& value, const engine::Json& json) {
    if (json.IsNull()) return value.reset();
    StoredForm<T>::Read(value.emplace(), json);
  }
};

template <class T>
struct StoredForm<std::vector<T>> {
  static engine::Json Write(const std::vector<T>& list) {
    engine::Json::List items;
    for (const T& item : list) items.push_back(StoredForm<T>::Write(item));
    return items;
  }
  static void Read(std::vector<T>& list, const engine::Json& json) {
    list.clear();
    for (const auto& item : json.Items()) StoredForm<T>::Read(list.emplace_back(), item);
  }
};

}  // namespace workshop
