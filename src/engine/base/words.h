// Small changes of texts.
#pragma once

#include <string>

namespace engine {

// Of A to Z only: what names, addresses and codes are made of.
inline std::string LowerCase(std::string text) {
  for (char& c : text)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return text;
}

inline std::string ReplaceAll(std::string text, const std::string& what, const std::string& by) {
  if (what.empty()) return text;
  for (auto at = text.find(what); at != std::string::npos; at = text.find(what, at + by.size()))
    text.replace(at, what.size(), by);
  return text;
}

// "picture.png" of "https://.../picture.png"
inline std::string LastPart(const std::string& address) { return address.substr(address.rfind('/') + 1); }

}  // namespace engine
