#pragma once

#include <string>
#include <typeinfo>

namespace toolkit {

std::string FullNameOf(const std::type_info& type);  // "game.Progress", with its namespaces

}  // namespace toolkit
