#pragma once

#include "engine/scene/world.h"

namespace toolkit::Collections {
using engine::Shuffle;
}
