// Scene files and templates: JSON, one object a line, parents before children.
//
//   {"objects": [
//   {"name": "items"},
//   {"name": "items/banana", "at": [-3.1, -2.4], "tag": "fruit",
//    "Sprite": {"picture": "things/banana", "order": 20}, "BoxCollider": {}},
//   {"name": "game", "night.game1/GameController": {"items": "../items", "intro": "./voices/intro"}}
//   ]}
//
// An object takes: name (with the path of its parent), at [x, y] or [x, y, depth], angle, scale, tag, active,
// physicsLayer, copy (a template, whose parts a later line may change with {"change": "cloud/left", ...}), and its
// components by name with their fields. A component that is there twice stands in a list.
// Paths of references start at the object itself: "picture" is its child, "../items" its neighbour, "/items" a root. In
// a list of objects "items/*" stands for all children of "items".
#pragma once

#include <string>

#include "engine/scene/scene.h"

namespace engine {

struct Template {
  std::string path;
  std::string folder;  // "./pictures/leaf" starts here
  Json json;
};
template <>
std::shared_ptr<const Template> LoadAsset<Template>(const std::string& path);

// A new object from a template. Throws a JsonError when there is a mistake in it.
SceneObject& Copy(const Template& original, Ref<SceneObject> parent = nullptr);

// "MainMenu" is the scene "scenes/MainMenu"; a name with a slash is a path already. Many episodes have a "Game1": the one
// meant is "episodes/ants/game1/scene" after LookForScenesIn("episodes/ants").
std::string FindScene(const std::string& nameOrPath);
void LookForScenesIn(const std::string& folder);
std::string SceneName(const std::string& path);  // the other way round: "Game1", "MainMenu"

class SceneBuilder {
 public:
  using Roots = std::vector<std::unique_ptr<SceneObject>>;
  // Makes the objects with their components, then reads all fields, so that any path resolves. No hook runs yet.
  // All mistakes are told in one JsonError, a line each.
  static void Build(const Template& file, Roots& roots);
  // Why that scene could not be opened; empty when it can. Takes as long as reading it in earnest.
  static std::string FaultIn(const std::string& scenePath);
  static std::unique_ptr<SceneObject> Twin(const SceneObject& original);

 private:
  struct Written {
    SceneObject* object;
    const Json* json;
    std::string folder, file;
    std::shared_ptr<const Template> source;  // whose line it is
  };
  static SceneObject& Make(Roots& roots, const std::string& path);
  struct Chain;
  static void Read(Roots& roots, const Chain& chain, std::vector<Written>& written,
                   std::shared_ptr<const Template> kept);
  static void Place(SceneObject& object, const Json& json);
  static void PlaceLike(SceneObject& object, const SceneObject& other);
  static void AddComponents(const Written& one, std::vector<std::string>& mistakes);
  static void ReadComponents(const Written& one, std::vector<std::string>& mistakes);
};

}  // namespace engine
