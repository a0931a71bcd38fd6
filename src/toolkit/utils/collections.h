#pragma once

#include "engine/world.h"

namespace toolkit::Collections {
using engine::Shuffle;
}
