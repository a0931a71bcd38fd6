#include "delivery/bundle_cache_checker.h"

#include <map>

namespace delivery::BundleCacheCheker {

using engine::Json;
using engine::JsonError;

BundleHashes ReadHashes(const Json& json, const std::string& hashKey) {
  BundleHashes list;
  for (const Json& bundle : json.Items()) list.push_back({bundle["name"].Text(), bundle[hashKey].Text()});
  return list;
}

std::vector<std::string> NamesIn(const BundleHashes& list) {
  std::vector<std::string> names;
  for (const BundleHashElement& bundle : list) names.push_back(bundle.name);
  return names;
}

static std::map<std::string, std::string> ByName(const BundleHashes& list) {
  std::map<std::string, std::string> hashes;
  for (const auto& [name, hash] : list)
    if (!hashes.emplace(name, hash).second) throw JsonError("\"" + name + "\" is listed twice");
  return hashes;
}

std::vector<std::string> ChangedSince(const BundleHashes& before, const BundleHashes& now) {
  const auto hashes = ByName(now);
  std::vector<std::string> changed;
  for (const auto& [name, hash] : ByName(before))
    if (const auto same = hashes.find(name); same == hashes.end() || same->second != hash) changed.push_back(name);
  return changed;
}

}  // namespace delivery::BundleCacheCheker
