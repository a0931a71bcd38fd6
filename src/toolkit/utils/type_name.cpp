/*
 * Makes a readable, dotted name from a C++ type, so that game::Progress becomes "game.Progress".
 */
#include "toolkit/utils/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "engine/base/words.h"

std::string toolkit::FullNameOf(const std::type_info& type) {
  // The demangler allocates with malloc, hence free. It gives null when it fails, and then the raw
  // name serves.
  const std::unique_ptr<char, decltype(&std::free)> readable(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  return engine::ReplaceAll(readable ? readable.get() : type.name(), "::", ".");
}
