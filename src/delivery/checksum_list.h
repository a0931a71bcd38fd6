// A list of bundles with their checksums, and what has changed since an earlier one.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/base/json.h"

namespace delivery {

class ChecksumList {
 public:
  // [{"name": "ants_2", "hash": "5f1c"}]; null is an empty list. Throws a JsonError for anything else and for a name that
  // is there twice.
  static ChecksumList Read(const engine::Json& json, const std::string& hashKey = "hash");

  std::vector<std::string> Names() const;
  const std::string* HashOf(const std::string& name) const;  // none when it is not listed
  // What the device should not keep: its checksum differs now, or it is not listed any more.
  std::vector<std::string> OutdatedBy(const ChecksumList& now) const;

 private:
  std::vector<std::pair<std::string, std::string>> hashes_;
};

}  // namespace delivery
