#include "toolkit/sound/savable_value.h"

#include "toolkit/utils/base64.h"

namespace toolkit {

std::string WriteRecord(const std::string& type, const std::string& bytes) { return ToBase64(type + ":" + bytes); }

std::optional<std::string> ReadRecord(const std::string& type, const std::string& text) {
  const auto record = FromBase64(text);
  if (!record || !record->starts_with(type + ":")) return std::nullopt;
  return record->substr(type.size() + 1);
}

}  // namespace toolkit
