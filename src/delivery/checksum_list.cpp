#include "delivery/checksum_list.h"

#include <algorithm>

namespace delivery {

using engine::Json;
using engine::JsonError;

ChecksumList ChecksumList::Read(const Json& json, const std::string& hashKey) {
  ChecksumList list;
  if (json.IsNull()) return list;
  for (const Json& bundle : json.Items()) {
    const std::string& name = bundle["name"].Text();
    if (list.HashOf(name)) throw JsonError("\"" + name + "\" is listed twice");
    list.hashes_.emplace_back(name, bundle[hashKey].Text());
  }
  return list;
}

std::vector<std::string> ChecksumList::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, hash] : hashes_) names.push_back(name);
  return names;
}

const std::string* ChecksumList::HashOf(const std::string& name) const {
  const auto found = std::ranges::find(hashes_, name, &std::pair<std::string, std::string>::first);
  return found == hashes_.end() ? nullptr : &found->second;
}

std::vector<std::string> ChecksumList::OutdatedBy(const ChecksumList& now) const {
  std::vector<std::string> outdated;
  for (const auto& [name, hash] : hashes_)
    if (const std::string* same = now.HashOf(name); !same || *same != hash) outdated.push_back(name);
  return outdated;
}

}  // namespace delivery
