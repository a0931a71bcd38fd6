/*
 * Translates between JSON text and the engine's own Json values, with nlohmann::ordered_json as
 * the parser and writer. Parse checks the nesting, lets the library read, then copies the result
 * over; Write goes the opposite way. Reading a value as the wrong kind throws a JsonError, and
 * Parse turns the library's exceptions into the same type. Lookups by key are milder: an absent
 * key gives null, an empty value or the caller's default.
 */
#include "engine/base/json.h"

#include <fstream>
#include <iterator>
#include <nlohmann/json.hpp>

namespace engine {
namespace {

using Reader = nlohmann::ordered_json;

// Calls itself for every nested value, which is why Parse limits the depth beforehand. Whole
// numbers and fractions stay apart: 3 becomes an int64, 3.0 a double.
Json FromReader(const Reader& r) {
  switch (r.type()) {
    case Reader::value_t::boolean: return Json(r.get<bool>());
    case Reader::value_t::number_integer: return Json(r.get<std::int64_t>());
    case Reader::value_t::number_unsigned: {
      const auto value = r.get<std::uint64_t>();
      // The library reads whole numbers without a minus sign as unsigned. Those above INT64_MAX
      // would turn negative in the cast below, so they go on as doubles and lose their last
      // digits.
      if (value > static_cast<std::uint64_t>(INT64_MAX)) return Json(static_cast<double>(value));
      return Json(static_cast<std::int64_t>(value));
    }
    case Reader::value_t::number_float: return Json(r.get<double>());
    case Reader::value_t::string: return Json(r.get<std::string>());
    case Reader::value_t::array: {
      Json::List list;
      list.reserve(r.size());
      for (const auto& item : r) list.push_back(FromReader(item));
      return Json(std::move(list));
    }
    case Reader::value_t::object: {
      Json::Object object;
      object.reserve(r.size());
      for (const auto& [key, value] : r.items()) object.emplace_back(key, FromReader(value));
      return Json(std::move(object));
    }
    // JSON's null ends here.
    default: return Json();
  }
}

Reader ToReader(const Json& j) {
  if (j.IsFlag()) return j.Flag();
  // A whole number leaves by Whole(), so 3 is written as 3. By Number() it would become 3.0, and
  // large ones would lose digits beyond 2^53.
  if (j.IsWhole()) return j.Whole();
  if (j.IsNumber()) return j.Number();
  if (j.IsText()) return j.Text();
  if (j.IsList()) {
    Reader list = Reader::array();
    for (const auto& item : j.Items()) list.push_back(ToReader(item));
    return list;
  }
  if (j.IsObject()) {
    Reader object = Reader::object();
    for (const auto& [key, value] : j.Members()) object[key] = ToReader(value);
    return object;
  }
  return nullptr;
}

// All that is done with nested lists and objects goes as deep as they do, and the stack has an end.
constexpr int kDeepest = 200;

// Counts open brackets in a plain loop, so the check itself needs no deep stack. 200 levels pass,
// the 201st bracket ends it. Whether brackets match is left to the parser.
bool IsTooDeep(std::string_view text) {
  int depth = 0;
  bool isInText = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    // Brackets inside a text do not count. A backslash there skips the character after it, so an
    // escaped quote does not end the text.
    if (c == '"') isInText = !isInText;
    else if (isInText) i += c == '\\';
    else if (c == '[' || c == '{') {
      if (++depth > kDeepest) return true;
    } else if (c == ']' || c == '}') --depth;
  }
  return false;
}

// Never returns, so the getters can read the value right after their check. The message reads like
// "expected a list, found a text".
[[noreturn]] void Wrong(const char* expected, const Json& found) {
  throw JsonError(std::string("expected ") + expected + ", found " + found.Kind());
}

}  // namespace

// The name serves only the error messages; ReadFile gives the path.
Json Json::Parse(std::string_view text, const std::string& name) {
  if (IsTooDeep(text)) throw JsonError(name + ": nested deeper than " + std::to_string(kDeepest) + " levels");
  try {
    return FromReader(Reader::parse(text));
  } catch (const Reader::exception& e) {
    throw JsonError(name + ": " + e.what());
  }
}

Json Json::ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw JsonError(path + ": cannot be read");
  return Parse(std::string(std::istreambuf_iterator<char>(file), {}), path);
}

std::string Json::Write(int indent) const {
  // Bytes that are not valid UTF-8 are written as the replacement character; with the library's
  // default handler dump would throw. A negative indent puts everything on one line.
  return ToReader(*this).dump(indent, ' ', false, Reader::error_handler_t::replace);
}

const char* Json::Kind() const {
  // Looked up by the position of the type in value_, so the table has to follow the order of the
  // variant's types.
  constexpr const char* kKinds[] = {"nothing", "true or false", "a number", "a number",
                                    "a text",  "a list",        "an object"};
  return kKinds[value_.index()];
}

// The comma only gives both branches the type bool; Wrong throws before the false is reached.
bool Json::Flag() const { return IsFlag() ? std::get<bool>(value_) : (Wrong("true or false", *this), false); }

double Json::Number() const {
  if (IsWhole()) return static_cast<double>(std::get<std::int64_t>(value_));
  if (!IsNumber()) Wrong("a number", *this);
  return std::get<double>(value_);
}

std::int64_t Json::Whole() const {
  if (IsWhole()) return std::get<std::int64_t>(value_);
  if (!IsNumber()) Wrong("a whole number", *this);
  const double value = std::get<double>(value_);
  // Takes 5.0 as 5 and refuses 5.5. The range comes first, because casting a double that does not
  // fit an int64 is undefined; 9.2e18 lies just below that limit. Written as a negation it refuses
  // NaN too, for which both comparisons are false.
  if (!(value > -9.2e18 && value < 9.2e18) || value != static_cast<double>(static_cast<std::int64_t>(value)))
    throw JsonError("expected a whole number, found " + std::to_string(value));
  return static_cast<std::int64_t>(value);
}

const std::string& Json::Text() const {
  if (!IsText()) Wrong("a text", *this);
  return std::get<std::string>(value_);
}

const Json::List& Json::Items() const {
  if (!IsList()) Wrong("a list", *this);
  return std::get<List>(value_);
}

const Json::Object& Json::Members() const {
  if (!IsObject()) Wrong("an object", *this);
  return std::get<Object>(value_);
}

// Goes through the members in order and takes the first match. Null means an absent key or a value
// that is no object. The pointer leads into this object, so don't keep it across changes.
const Json* Json::Find(std::string_view key) const {
  if (!IsObject()) return nullptr;
  for (const auto& [name, value] : std::get<Object>(value_))
    if (name == key) return &value;
  return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
  // One shared empty value answers for all absent keys, so a reference can be returned and
  // j["a"]["b"] works without an "a".
  static const Json kNothing;
  const Json* found = Find(key);
  return found ? *found : kNothing;
}

// The default stands in only for an absent key. A key that is there with another kind of value,
// null included, throws; the next two do the same.
bool Json::FlagOr(std::string_view key, bool otherwise) const {
  const Json* found = Find(key);
  return found ? found->Flag() : otherwise;
}

double Json::NumberOr(std::string_view key, double otherwise) const {
  const Json* found = Find(key);
  return found ? found->Number() : otherwise;
}

std::string Json::TextOr(std::string_view key, std::string otherwise) const {
  const Json* found = Find(key);
  return found ? found->Text() : otherwise;
}

void Json::Set(std::string_view key, Json value) {
  // An empty value becomes an object with its first member. A known key keeps its place and gets
  // the new value, a new one goes to the end.
  if (IsNull()) value_ = Object{};
  if (!IsObject()) Wrong("an object", *this);
  for (auto& [name, old] : std::get<Object>(value_))
    if (name == key) {
      old = std::move(value);
      return;
    }
  std::get<Object>(value_).emplace_back(std::string(key), std::move(value));
}

void Json::Add(Json value) {
  // An empty value becomes a list in the same way; any other kind throws and stays as it was.
  if (IsNull()) value_ = List{};
  if (!IsList()) Wrong("a list", *this);
  std::get<List>(value_).push_back(std::move(value));
}

}  // namespace engine
