// A JSON value, small enough to include anywhere. Objects keep the order of their keys.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// What went wrong, with the file and the place in it.
struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Json {
 public:
  using List = std::vector<Json>;
  using Object = std::vector<std::pair<std::string, Json>>;

  Json() = default;  // null
  Json(bool value) : value_(value) {}
  Json(int value) : value_(static_cast<std::int64_t>(value)) {}
  Json(std::int64_t value) : value_(value) {}
  Json(double value) : value_(value) {}
  Json(float value) : value_(static_cast<double>(value)) {}
  Json(const char* text) : value_(std::string(text)) {}
  Json(std::string text) : value_(std::move(text)) {}
  Json(List list) : value_(std::move(list)) {}
  Json(Object object) : value_(std::move(object)) {}

  // `name` says in errors whose text this is.
  static Json Parse(std::string_view text, const std::string& name = "text");
  static Json ReadFile(const std::string& path);
  std::string Write(int indent = -1) const;  // text that is not UTF-8 gets replacement marks

  bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
  bool IsFlag() const { return std::holds_alternative<bool>(value_); }
  bool IsNumber() const { return IsWhole() || std::holds_alternative<double>(value_); }
  bool IsWhole() const { return std::holds_alternative<std::int64_t>(value_); }
  bool IsText() const { return std::holds_alternative<std::string>(value_); }
  bool IsList() const { return std::holds_alternative<List>(value_); }
  bool IsObject() const { return std::holds_alternative<Object>(value_); }
  const char* Kind() const;  // "a number", "a text": for errors

  // Each throws a JsonError that says what is there instead.
  bool Flag() const;
  double Number() const;
  std::int64_t Whole() const;
  const std::string& Text() const;
  const List& Items() const;
  const Object& Members() const;

  // null for a key that is not there, or when this is no object.
  const Json& operator[](std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const Json* Find(std::string_view key) const;
  bool FlagOr(std::string_view key, bool otherwise) const;
  double NumberOr(std::string_view key, double otherwise) const;
  std::string TextOr(std::string_view key, std::string otherwise) const;

  void Set(std::string_view key, Json value);  // turns null into an object
  void Add(Json value);                        // turns null into a list

  friend bool operator==(const Json&, const Json&) = default;

 private:
  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Object> value_;
};

}  // namespace engine
