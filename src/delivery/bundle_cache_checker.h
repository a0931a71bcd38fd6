// The lists by which a content server tells what its bundles hold, and what has changed since an earlier one.
#pragma once

#include <string>
#include <vector>

#include "engine/base/json.h"

namespace delivery::BundleCacheCheker {

struct BundleHashElement {
  std::string name, hash;  // "ants_2", "5f1c"
};
using BundleHashes = std::vector<BundleHashElement>;

struct BundleHashData {
  std::string id;  // the episode
  BundleHashes scenes, videos;
};

// [{"name": "ants_2", "hash": "5f1c"}]. Throws a JsonError for anything else.
BundleHashes ReadHashes(const engine::Json& json, const std::string& hashKey = "hash");

std::vector<std::string> NamesIn(const BundleHashes& list);
// What the device should not keep: its hash is another one now, or it is not listed any more. Throws a JsonError when a
// name is there twice.
std::vector<std::string> ChangedSince(const BundleHashes& before, const BundleHashes& now);

}  // namespace delivery::BundleCacheCheker
