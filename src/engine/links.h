#pragma once

#include <functional>
#include <string>

namespace engine {

// Told of each link (see OpenLink in device.h) for which this machine has no program. It may turn out some frames later.
void WhenNothingOpens(std::function<void(const std::string& link)> tell);

}  // namespace engine
