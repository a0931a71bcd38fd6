#include "toolkit/sound/savable_value.h"

#include <openssl/evp.h>

namespace toolkit {

std::string WriteRecord(const std::string& type, const std::string& bytes) {
  const std::string record = type + ":" + bytes;
  std::string text(4 * ((record.size() + 2) / 3) + 1, '\0');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(record.data()),
                  static_cast<int>(record.size()));
  text.pop_back();  // the zero behind it
  return text;
}

std::optional<std::string> ReadRecord(const std::string& type, const std::string& text) {
  std::string record(text.size(), '\0');
  const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(record.data()),
                                   reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  if (size < 0) return std::nullopt;
  record.resize(static_cast<std::size_t>(size));
  for (auto i = text.size(); i-- > 0 && text[i] == '=' && !record.empty();) record.pop_back();  // filled up with zeros
  if (!record.starts_with(type + ":")) return std::nullopt;
  return record.substr(type.size() + 1);
}

}  // namespace toolkit
