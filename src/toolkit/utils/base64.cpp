/*
 * Wraps OpenSSL's block coder for Base64 in strings that are sized beforehand and trimmed
 * afterwards.
 */
#include "toolkit/utils/base64.h"

#include <openssl/evp.h>

namespace toolkit {
namespace {
const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
}  // namespace

std::string ToBase64(std::string_view bytes) {
  // Four letters for every three bytes begun, plus the zero that EVP_EncodeBlock puts at the end:
  // 4 bytes need 8 + 1. The resize below drops that zero.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(static_cast<std::size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string bytes(text.size() / 4 * 3, '\0');
  const int length = EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
  if (length < 0) return std::nullopt;
  bytes.resize(static_cast<std::size_t>(length));
  // EVP_DecodeBlock counts padding as data: "QQ==" gives 3 bytes, and the two signs take two off,
  // which leaves "A".
  for (int i = 0; i < 2 && text.ends_with('='); ++i, text.remove_suffix(1)) bytes.pop_back();  // padding, read as zeros
  return bytes;
}

}  // namespace toolkit
