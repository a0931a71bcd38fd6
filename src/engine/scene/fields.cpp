#include "engine/scene/fields.h"

#include <cxxabi.h>
#include <cctype>
#include <cstdlib>
#include <map>

#include "engine/machine/content.h"
#include "engine/scene/scene.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

std::string PlainName(const std::type_info& type) {
  int status = 0;
  char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string plain = status == 0 ? name : type.name();
  std::free(name);
  return plain.substr(plain.rfind(':') + 1);
}

}  // namespace

std::vector<float> ReadNumbers(const Json& json, std::initializer_list<std::size_t> counts, const char* form) {
  std::vector<float> numbers;
  if (json.IsNumber()) numbers = {static_cast<float>(json.Number())};
  if (json.IsList())
    for (const Json& item : json.Items()) numbers.push_back(static_cast<float>(item.Number()));
  if (std::ranges::find(counts, numbers.size()) == counts.end())
    throw JsonError(std::string("expected ") + form + ", found " + json.Write());
  return numbers;
}

void FieldOf<Vec2>::Read(Vec2& v, const Json& j, const ReadPlace&) {
  const auto n = ReadNumbers(j, {2}, "[x, y]");
  v = {n[0], n[1]};
}

void FieldOf<Vec3>::Read(Vec3& v, const Json& j, const ReadPlace&) {
  const auto n = ReadNumbers(j, {2, 3}, "[x, y] or [x, y, depth]");
  v = {n[0], n[1], n.size() > 2 ? n[2] : 0};
}

void FieldOf<Colour>::Read(Colour& v, const Json& j, const ReadPlace&) {
  if (j.IsText()) {
    const std::string& text = j.Text();
    const bool isHex = text.starts_with('#') && (text.size() == 7 || text.size() == 9) &&
                       text.find_first_not_of("0123456789abcdefABCDEF", 1) == text.npos;
    if (!isHex) throw JsonError("expected a colour such as \"#ffc93c\", found \"" + text + "\"");
    const auto channel = [&](std::size_t i) {
      return text.size() > i ? static_cast<float>(std::stoi(text.substr(i, 2), nullptr, 16)) / 255 : 1;
    };
    v = {channel(1), channel(3), channel(5), channel(7)};
    return;
  }
  const auto n = ReadNumbers(j, {3, 4}, "\"#rrggbb\" or [r, g, b, a]");
  v = {n[0], n[1], n[2], n.size() > 3 ? n[3] : 1};
}

int EnumNumber(const Json& json, const char* const* names, int count) {
  if (json.IsNumber()) {
    if (json.Whole() < 0 || json.Whole() >= count)
      throw JsonError("expected a number below " + std::to_string(count) + ", found " + std::to_string(json.Whole()));
    return static_cast<int>(json.Whole());
  }
  std::string all;
  for (int i = 0; i < count; ++i) {
    if (json.Text() == names[i]) return i;
    all += std::string(i ? ", " : "") + names[i];
  }
  throw JsonError("expected one of " + all + "; found \"" + json.Text() + "\"");
}

void ReadFields(FieldList& list, const Json& object, const ReadPlace& place) {
  for (const auto& [name, value] : object.Members()) {
    const Field* field = nullptr;
    for (const Field& one : list.fields)
      if (one.name == name) field = &one;
    if (!field) {
      std::string known;
      for (const Field& one : list.fields) known += (known.empty() ? "" : ", ") + one.name;
      throw JsonError("there is no field \"" + name + "\" (there are: " + known + ")");
    }
    try {
      field->kind->Read(field->value, value, place);
    } catch (const std::exception& e) {
      throw JsonError(name + ": " + e.what());
    }
  }
  for (const Field& field : list.fields)
    if (field.isChild && !object.Has(field.name)) {
      if (!place.object || !place.object->Child(field.name))
        throw JsonError("there is no child \"" + field.name + "\"");
      field.kind->Read(field.value, Json(field.name), place);
    }
}

void CopyFields(FieldList& to, FieldList& from, const ObjectCopy& copy) {
  for (std::size_t i = 0; i < to.fields.size() && i < from.fields.size(); ++i)
    to.fields[i].kind->Copy(to.fields[i].value, from.fields[i].value, copy);
}

// ---- paths

SceneObject& FindObject(const ReadPlace& place, const std::string& path) {
  if (!place.object) throw JsonError("a data asset cannot refer to \"" + path + "\" in a scene");
  Ref<SceneObject> at = *place.object;
  bool atRoots = path.starts_with('/');
  std::string_view rest = path;
  if (atRoots) rest.remove_prefix(1);
  while (!rest.empty()) {
    const auto slash = rest.find('/');
    const std::string_view step = rest.substr(0, slash);
    rest = slash == rest.npos ? std::string_view() : rest.substr(slash + 1);
    if (step == ".") continue;
    if (step == "..") {
      if (atRoots) throw JsonError("\"" + path + "\" leads out of the scene");
      atRoots = !at->Parent();
      if (!atRoots) at = at->Parent();
      continue;
    }
    Ref<SceneObject> next;
    if (atRoots) {
      for (const auto& root : World::Now().RootsBeside(*place.object))
        if (!next && root->name == step) next = root;
    } else {
      next = at->Child(step);
    }
    if (!next) throw JsonError("\"" + path + "\": there is no \"" + std::string(step) + "\"");
    at = next;
    atRoots = false;
  }
  if (atRoots) throw JsonError("\"" + path + "\" is no object");
  return *at;
}

std::vector<Ref<SceneObject>> FindObjects(const ReadPlace& place, const std::string& path) {
  if (path.ends_with("/*")) return FindObject(place, path.substr(0, path.size() - 2)).Children();
  return {FindObject(place, path)};
}

Component* FirstComponent(SceneObject& object, bool (*isIt)(Component&)) {
  for (const auto& component : object.Components())
    if (isIt(*component)) return component.Get();
  return nullptr;
}

void MissingComponent(SceneObject& object, const std::type_info& type) {
  throw JsonError("\"" + object.Path() + "\" has no " + PlainName(type));
}

// ---- wired calls

static Ref<Component> WhoDoes(SceneObject& object, const std::string& operation) {
  for (const auto& component : object.Components()) {
    FieldList list;
    component->Fields(list);
    for (const Operation& one : list.operations)
      if (one.name == operation) return component;
  }
  return nullptr;
}

WiredCall WiredCall::Read(const std::string& text, const ReadPlace& place) {
  const auto colon = text.find(':');
  if (colon == text.npos) throw JsonError("expected \"path:Operation\", found \"" + text + "\"");
  WiredCall call;
  call.operation = text.substr(colon + 1);
  if (const auto bracket = call.operation.find('('); bracket != std::string::npos && call.operation.ends_with(')')) {
    const std::string value = call.operation.substr(bracket + 1, call.operation.size() - bracket - 2);
    call.operation.resize(bracket);
    const bool isPlain = value.empty() || (!std::isdigit(static_cast<unsigned char>(value[0])) && value[0] != '-' &&
                                           value != "true" && value != "false");
    call.argument = isPlain ? Json(value) : Json::Parse(value, text);
  }
  SceneObject& object = FindObject(place, text.substr(0, colon));
  call.target = WhoDoes(object, call.operation);
  if (!call.target) throw JsonError("\"" + text + "\": no component there does \"" + call.operation + "\"");
  return call;
}

void WiredCall::operator()(const Json& told) const {
  if (!target) return;
  FieldList list;
  target->Fields(list);
  for (const Operation& one : list.operations)
    if (one.name == operation) {
      Running running(target);
      return one.call(*target, argument ? *argument : told);
    }
}

// ---- data assets

static PerRun<std::map<std::pair<std::string, std::string>, std::shared_ptr<void>>> g_data;  // by path and type

std::shared_ptr<void> SharedData(const std::string& path, const std::type_info& type,
                                 const std::function<std::shared_ptr<void>(const Json&, const ReadPlace&)>& make) {
  auto& one = (*g_data)[{path, type.name()}];
  if (!one) {
    const Json data = ReadContentAsJson(path + ".json");
    try {
      one = make(data, {nullptr, path.substr(0, path.rfind('/'))});
    } catch (const JsonError& e) {
      throw JsonError(path + ".json: " + e.what());
    }
  }
  return one;
}

void ForgetData(const std::string& folder) {
  std::erase_if(*g_data, [&](const auto& one) { return one.first.first.starts_with(folder + "/"); });
}

}  // namespace engine
