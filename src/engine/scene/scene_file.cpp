/*
 * Turns the JSON of scenes and templates into trees of SceneObjects, and duplicates trees that
 * already live. A build makes three passes: Read makes the objects, templates included, and notes
 * in a Written list which line speaks of which object; AddComponents then makes the components of
 * those lines, and ReadComponents fills in their fields. The order of that list matters, because a
 * later line overrides an earlier one. A mistake in an object's own line throws at once, while
 * mistakes in components are gathered and thrown together.
 */
#include "engine/scene/scene_file.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

#include "engine/base/words.h"
#include "engine/machine/content.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

// Every other key of a line is taken for a component's type name, so a key that Read or Place
// learns must be added here too, or AddComponents reports it as an unknown component.
const std::set<std::string, std::less<>> kObjectKeys = {"name",  "change", "copy",   "at",           "angle",
                                                        "scale", "tag",    "active", "physicsLayer", "note"};

// Calls `tell` with each component entry: its type's name, its fields, and which one of its kind it is.
template <class F>
void EachComponent(const Json& json, F tell) {
  for (const auto& [key, value] : json.Members()) {
    if (kObjectKeys.contains(key)) continue;
    // A component that is there once counts as number 0; a list of two gives the numbers 0 and 1.
    if (!value.IsList()) {
      tell(key, value, 0);
      continue;
    }
    for (std::size_t i = 0; i < value.Items().size(); ++i) tell(key, value.Items()[i], static_cast<int>(i));
  }
}

Ref<Component> NthOfType(SceneObject& object, const std::type_info& type, int n) {
  for (const auto& component : object.Components()) {
    const Component& one = *component;
    // n counts down only at components of exactly this type, since && skips the decrement
    // otherwise. With Sprite, BoxCollider, Sprite and n = 1 the third is returned; a derived class
    // doesn't count.
    if (typeid(one) == type && n-- == 0) return component;
  }
  return nullptr;
}

const std::type_info& TypeMadeBy(const ComponentType& type) {
  static std::map<std::unique_ptr<Component> (*)(), const std::type_info*> known;
  auto& info = known[type.make];
  // The C++ type shows only in a made component, so one sample is made per make function and
  // dropped again. The type_info outlives it, so the pointer stays good.
  if (!info) {
    const auto sample = type.make();
    const Component& one = *sample;
    info = &typeid(one);
  }
  return *info;
}

}  // namespace

template <>
std::shared_ptr<const Template> LoadAsset<Template>(const std::string& path) {
  return std::make_shared<Template>(Template{path, path.substr(0, path.rfind('/')), ReadContentAsJson(path + ".json")});
}

static PerRun<std::string> g_sceneFolder;
void LookForScenesIn(const std::string& folder) { *g_sceneFolder = folder; }

std::string FindScene(const std::string& nameOrPath) {
  if (nameOrPath.empty() || nameOrPath.find('/') != std::string::npos) return nameOrPath;
  std::string ownFolder = nameOrPath;
  ownFolder[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(ownFolder[0])));
  // Only the first letter is lowered: "MainMenu" is looked for in the folder "mainMenu". The path
  // under "scenes/" is returned without a look whether it exists.
  const std::string path = *g_sceneFolder + "/" + ownFolder + "/scene";
  return HasContent(path + ".json") ? path : "scenes/" + nameOrPath;
}

std::string SceneName(const std::string& path) {
  std::string name = LastPart(path);
  // "episodes/ants/game1/scene" is named after its folder, "Game1". A bare "scene" has no folder
  // to be named after and stays as it is.
  if (name != "scene" || name == path) return name;
  name = LastPart(path.substr(0, path.rfind('/')));
  if (!name.empty()) name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
  return name;
}

// The reference stays good while siblings are added, because the list holds pointers and the
// object itself doesn't move.
SceneObject& SceneBuilder::Make(Roots& roots, const std::string& path) {
  const auto slash = path.rfind('/');
  SceneObject* parent = nullptr;
  if (slash != path.npos) {
    // The newest of that name: parents stand right before their children.
    const std::string above = path.substr(0, slash);
    // No break, so a later root overrides an earlier one. The added "/" keeps a root "item" from
    // answering for "items/fruit"; the root "items" is asked for its child "fruit".
    for (const auto& root : roots) {
      if (above == root->name) parent = root.get();
      if (above.starts_with(root->name + "/"))
        if (auto found = root->Child(above.substr(root->name.size() + 1))) parent = found.Get();
    }
    if (!parent) throw JsonError(path + ": there is no \"" + above + "\" before it");
  }
  std::unique_ptr<SceneObject> made(new SceneObject);
  made->name = slash == path.npos ? path : path.substr(slash + 1);
  made->parent_ = parent;
  auto& siblings = parent ? parent->children_ : roots;
  siblings.push_back(std::move(made));
  return *siblings.back();
}

// Which template is read inside which.
struct SceneBuilder::Chain {
  // A linked list on the stack, from the innermost open template outwards. If a copies b and b
  // copies a, ExpectNew throws with "a > b > a" where Read would otherwise recurse without end.
  // Copying one template twice side by side is fine, as the first is no longer in the chain.
  const Template& file;
  const Chain* above = nullptr;

  void ExpectNew(const std::string& path) const {
    std::string names = path;
    for (const Chain* one = this; one; one = one->above) {
      names = one->file.path + " > " + names;
      if (one->file.path == path) throw JsonError("a template copies itself: " + names);
    }
  }
};

// `kept` goes into each Written entry, whose json points into that template's document: it must
// stay alive until ReadComponents is done.
void SceneBuilder::Read(Roots& roots, const Chain& chain, std::vector<Written>& written,
                        std::shared_ptr<const Template> kept) {
  const Template& file = chain.file;
  for (const Json& line : file.json["objects"].Items()) {
    const std::string path = line.TextOr("name", line.TextOr("change", ""));
    if (path.empty()) throw JsonError("an object without a name: " + line.Write());
    SceneObject* object = nullptr;
    // A change finds only objects in the roots of this very call: those of earlier lines and what
    // their copies brought along. A template can't reach into the file that copies it.
    if (line.Has("change")) {
      for (const auto& root : roots) {
        if (path == root->name) object = root.get();
        if (path.starts_with(root->name + "/")) object = root->Child(path.substr(root->name.size() + 1)).Get();
        if (object) break;
      }
      if (!object) throw JsonError(path + ": there is nothing to change");
    } else {
      object = &Make(roots, path);
    }
    if (const Json* copied = line.Find("copy")) {
      const auto original = LoadAsset<Template>(ReadPlace{nullptr, file.folder}.Resolve(copied->Text()));
      chain.ExpectNew(original->path);
      Roots parts;
      const std::size_t before = written.size();
      Read(parts, {*original, &chain}, written, original);
      if (parts.size() != 1) throw JsonError(path + ": " + original->path + " must have one root");
      // The template's root becomes this object.
      SceneObject& root = *parts.front();
      // The entries from `before` on came from the template. Those of its root must be turned to
      // this object, since the root dies with `parts`. Entries of the children stay right, because
      // moving a unique_ptr leaves the object where it is.
      for (std::size_t i = before; i < written.size(); ++i)
        if (written[i].object == &root) written[i].object = object;
      // The template's placement comes first, so that Place below overrides just what this line
      // names. The name remains that of the line.
      PlaceLike(*object, root);
      for (auto& child : root.children_) {
        child->parent_ = object;
        object->children_.push_back(std::move(child));
      }
    }
    try {
      Place(*object, line);
    } catch (const JsonError& e) {
      throw JsonError(path + ": " + e.what());
    }
    // Added after the template's own lines, so this line's fields are read later: an "order" of 5
    // here wins over 20 in the template.
    written.push_back({object, &line, file.folder, file.path, kept});
  }
}

// Each value falls back to what the object has already, which lets a "change" or "copy" line leave
// out whatever should stay.
void SceneBuilder::Place(SceneObject& object, const Json& json) {
  const ReadPlace nowhere;
  if (const Json* at = json.Find("at")) FieldOf<Vec3>::Read(object.position_, *at, nowhere);
  object.angle_ = static_cast<float>(json.NumberOr("angle", object.angle_));
  if (const Json* scale = json.Find("scale")) {
    if (scale->IsNumber()) object.scale_.x = object.scale_.y = static_cast<float>(scale->Number());
    else FieldOf<Vec2>::Read(object.scale_, *scale, nowhere);
  }
  object.tag = json.TextOr("tag", object.tag);
  object.active_ = json.FlagOr("active", object.active_);
  object.physicsLayer = static_cast<int>(json.NumberOr("physicsLayer", object.physicsLayer));
}

// Serves both Read and Twin. A placement field missing here would be lost in every copy; name and
// parent are left to the caller.
void SceneBuilder::PlaceLike(SceneObject& object, const SceneObject& other) {
  object.tag = other.tag;
  object.physicsLayer = other.physicsLayer;
  object.position_ = other.position_;
  object.angle_ = other.angle_;
  object.cardTurn_ = other.cardTurn_;
  object.scale_ = other.scale_;
  object.active_ = other.active_;
}

void SceneBuilder::AddComponents(const Written& one, std::vector<std::string>& mistakes) {
  EachComponent(*one.json, [&](const std::string& name, const Json&, int n) {
    const ComponentType* type = FindComponentType(name);
    if (!type) return mistakes.push_back(one.object->Path() + ": there is no component \"" + name + "\"");
    // Makes just what is missing. If a template brought one Sprite and the line lists two, number
    // 0 is found and number 1 is made.
    if (!NthOfType(*one.object, TypeMadeBy(*type), n)) one.object->AddMade(*type);
  });
}

void SceneBuilder::ReadComponents(const Written& one, std::vector<std::string>& mistakes) {
  EachComponent(*one.json, [&](const std::string& name, const Json& values, int n) {
    const ComponentType* type = FindComponentType(name);
    // AddComponents has reported this one already.
    if (!type) return;
    const Ref<Component> component = NthOfType(*one.object, TypeMadeBy(*type), n);
    try {
      Json fields = values;
      // "on" belongs to every component rather than to its field list, so it is taken out before
      // ReadFields. That happens in a copy, as the document is const and shared.
      if (const Json* on = values.Find("on")) {
        component->on_ = on->Flag();
        Json::Object others = values.Members();
        std::erase_if(others, [](const auto& member) { return member.first == "on"; });
        fields = Json(std::move(others));
      }
      FieldList list;
      component->Fields(list);
      ReadFields(list, fields, {one.object, one.folder});
    } catch (const std::exception& e) {
      mistakes.push_back(one.object->Path() + ": " + name + ": " + e.what());
    }
  });
}

void SceneBuilder::Build(const Template& file, Roots& roots) {
  std::vector<Written> written;
  std::vector<std::string> mistakes;
  Read(roots, {file}, written, nullptr);  // the caller keeps this one
  // Two separate loops: a field of the first line may refer to a component of the last, which has
  // to exist by then.
  for (const Written& one : written) AddComponents(one, mistakes);
  for (const Written& one : written) ReadComponents(one, mistakes);
  if (mistakes.empty()) return;
  std::string all = file.path + ".json:";
  for (const std::string& mistake : mistakes) all += (mistakes.size() > 1 ? "\n  " : " ") + mistake;
  throw JsonError(all);
}

std::string SceneBuilder::FaultIn(const std::string& scenePath) try {
  World::Scene scene;
  // Makes the local scene the one being built, and puts the former back on a throw as well. Being
  // declared after `scene`, it is destroyed first, so building_ never points to a dead scene.
  struct Building {
    World::Scene*& now;
    World::Scene* before;
    ~Building() { now = before; }
  } building{World::Now().building_, std::exchange(World::Now().building_, &scene)};
  Build(*LoadAsset<Template>(scenePath), scene.roots);
  return "";
} catch (const std::exception& error) {
  ForgetData(scenePath.substr(0, scenePath.rfind('/')));  // of a scene that can't be played
  return error.what();
}

SceneObject& Copy(const Template& original, Ref<SceneObject> parent) {
  SceneBuilder::Roots roots;
  SceneBuilder::Build(original, roots);
  if (roots.size() != 1) throw JsonError(original.path + ".json: a template has one root");
  // Reached only when the whole template was read; until then `roots` owns the object and drops it
  // on an error.
  return World::Now().Adopt(std::move(roots.front()), parent);
}

// ---- copies of living objects

std::unique_ptr<SceneObject> SceneBuilder::Twin(const SceneObject& original) {
  // Leads from each original object and component to its twin; CopyFields needs it for references
  // within the tree.
  ObjectCopy twins;
  std::vector<std::pair<Component*, Component*>> components;  // original, twin
  const auto twin = [&](const auto& self, const SceneObject& one) -> std::unique_ptr<SceneObject> {
    std::unique_ptr<SceneObject> made(new SceneObject);
    twins[&one] = made.get();
    made->name = one.name;
    PlaceLike(*made, one);
    for (const auto& component : one.Components()) {
      Component& copy = made->AddMade(component->type_);
      copy.on_ = component->on_;
      twins[component.Get()] = &copy;
      components.emplace_back(component.Get(), &copy);
    }
    for (const auto& child : one.Children()) {
      made->children_.push_back(self(self, *child));
      made->children_.back()->parent_ = made.get();
    }
    return made;
  };
  auto root = twin(twin, original);
  // Fields follow when the whole tree stands, since a field of the root may refer to a child whose
  // twin is made later.
  for (const auto& [from, to] : components) {
    FieldList source, target;
    from->Fields(source);
    to->Fields(target);
    CopyFields(target, source, twins);
  }
  return root;
}

SceneObject& Copy(Ref<SceneObject> original, Ref<SceneObject> parent) {
  return World::Now().Adopt(SceneBuilder::Twin(*original), parent);
}

}  // namespace engine
