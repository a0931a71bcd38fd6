/*
 * Keeps the preferences in memory as whole numbers, floats and texts by key, and in one JSON file.
 * The file is read at the first access or by an explicit Open; setters change only the map and
 * mark it, and nothing reaches the disk until Flush is called. Each write first keeps the present
 * file under a second name, which Open falls back on when the main file is missing or damaged. The
 * one global store has no lock, so its callers must not run at the same time.
 */
#include "engine/machine/store.h"

#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <optional>
#include <utility>
#include <variant>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"

namespace engine::preferences {
namespace {

using Value = std::variant<int, float, std::string>;
using Values = std::map<std::string, Value>;

constexpr int kFramesUntilNextTry = 300;  // a full disk must not cost every frame a write

struct Store {
  std::string path;  // empty until opened
  Values values;
  bool changed = false;
  int framesToWait = 0;
};
Store g_store;

std::string DefaultPath() {
  const char* config = std::getenv("XDG_CONFIG_HOME");
  const char* home = std::getenv("HOME");
  // XDG_CONFIG_HOME counts only as an absolute path. With HOME=/home/me alone, the folder is
  // /home/me/.config.
  const std::string folder =
      config && *config == '/' ? config : std::string(home && *home ? home : "/tmp") + "/.config";
  return folder + "/" + Device().appIdentifier + "/preferences.json";
}

Store& Opened() {
  // The default path contains the app's identifier, so the device must know it before the first
  // preference is touched, unless Open was called.
  if (g_store.path.empty()) Open(DefaultPath());
  return g_store;
}

// None when it is no value that this version writes.
std::optional<Value> FromJson(const Json& json) {
  if (json.IsText()) return json.Text();
  if (!json.IsNumber()) return std::nullopt;
  if (json.IsWhole()) {
    const auto whole = json.Whole();
    // 3000000000 doesn't fit an int and is refused rather than cut down to another number.
    return std::in_range<int>(whole) ? std::optional<Value>(static_cast<int>(whole)) : std::nullopt;
  }
  const auto number = static_cast<float>(json.Number());
  return std::isfinite(number) ? std::optional<Value>(number) : std::nullopt;
}

Values Parse(const std::string& text, const std::string& path) {
  const Json object = Json::Parse(text, path);
  Values values;
  for (const auto& [key, json] : object.Members())
    if (auto value = FromJson(json)) values[key] = std::move(*value);
    else LogWarning("Preference \"" + key + "\" is left out: " + json.Write() + " can't be one");  // a later version's
  return values;
}

std::string Write(const Values& values) {
  Json::Object object;
  object.reserve(values.size());
  for (const auto& [key, value] : values)
    object.emplace_back(key, std::visit([](const auto& v) { return Json(v); }, value));
  return Json(std::move(object)).Write(0);  // one value a line
}

// A second name for the present file, which keeps its bytes when the new file takes the first one.
void KeepEarlier(const std::string& path) {
  // A link can't be made over an existing name, so a leftover is removed first. There can be one
  // after a failed write: then both names mean the same file, and rename leaves them as they are.
  const std::string beside = path + ".earlier.tmp";
  ::unlink(beside.c_str());
  if (::link(path.c_str(), beside.c_str()) == 0) std::rename(beside.c_str(), (path + ".earlier").c_str());
}

// The state before the last change. It can be missing or damaged as well.
Values Earlier(const std::string& path) {
  try {
    if (const auto text = ReadWholeFile(path + ".earlier")) return Parse(*text, path);
  } catch (const JsonError&) {}
  return {};
}

template <class T>
T Get(const std::string& key, T otherwise) {
  const Values& values = Opened().values;
  const auto found = values.find(key);
  if (found == values.end()) return otherwise;
  // The type must be the one it was stored with: a text asked for as an int gives otherwise.
  const T* value = std::get_if<T>(&found->second);
  return value ? *value : std::move(otherwise);
}

void Set(const std::string& key, Value value) {
  Store& store = Opened();
  // Setting the same value again marks nothing, so a game may do it every frame without causing a
  // write.
  const auto [place, isNew] = store.values.try_emplace(key, value);
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  store.changed = true;
}

}  // namespace

int Int(const std::string& key, int otherwise) { return Get(key, otherwise); }
float Float(const std::string& key, float otherwise) { return Get(key, otherwise); }
std::string Text(const std::string& key, std::string otherwise) { return Get(key, std::move(otherwise)); }

void SetInt(const std::string& key, int value) { Set(key, value); }
void SetText(const std::string& key, std::string value) { Set(key, std::move(value)); }

void SetFloat(const std::string& key, float value) {
  // NaN differs even from itself, so Set would take it for a change every time.
  if (std::isfinite(value)) return Set(key, value);
  LogError("Preference \"" + key + "\" was to become a number that is none; it stays as it was");
}

bool Has(const std::string& key) { return Opened().values.contains(key); }

void Delete(const std::string& key) {
  Store& store = Opened();
  if (store.values.erase(key)) store.changed = true;
}

void DeleteAll() {
  Store& store = Opened();
  if (!store.values.empty()) store.changed = true;
  store.values.clear();
}

bool Flush() {
  Store& store = g_store;
  if (!store.changed) return true;
  // Counts calls, so call it once a frame. After a failed write the next 300 calls return false
  // without touching the disk, and the one after them tries again.
  if (store.framesToWait > 0) return --store.framesToWait, false;
  KeepEarlier(store.path);
  store.changed = !ReplaceFile(store.path, Write(store.values));
  if (store.changed) store.framesToWait = kFramesUntilNextTry;
  return !store.changed;
}

void Open(const std::string& path) {
  // Replaces everything, so changes for an earlier path must be flushed before.
  g_store = Store{.path = path, .values = {}};
  const auto text = ReadWholeFile(path);
  if (!text) {  // a first start, or the end came before a damaged file was replaced
    g_store.values = Earlier(path);
    return;
  }
  try {
    g_store.values = Parse(*text, path);
  } catch (const JsonError& error) {
    // Moved out of the way, so that the next Flush finds no file to link and doesn't put the
    // damaged one in place of the good earlier state.
    std::rename(path.c_str(), (path + ".damaged").c_str());
    g_store.values = Earlier(path);
    // Marks recovered values for writing, so that the next Flush makes a main file again.
    g_store.changed = !g_store.values.empty();
    LogError("Preferences are damaged, going on with " +
             std::string(g_store.changed ? "those before the last change" : "none") + " (" + error.what() + ")");
  }
}

}  // namespace engine::preferences
