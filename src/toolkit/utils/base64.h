// Bytes as a text of letters and digits, and back.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace toolkit {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // none when it is no such text

}  // namespace toolkit
