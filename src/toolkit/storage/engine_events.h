// Events that a scene file can wire to operations with an argument.
#pragma once

#include <string>

#include "engine/pictures/pictures.h"
#include "engine/scene/fields.h"

namespace toolkit {

using CustomEngineEvent = engine::WiredEvent<>;
using StringEngineEvent = engine::WiredEvent<std::string>;
using TextureEngineEvent = engine::WiredEvent<std::string, engine::PictureRef>;

}  // namespace toolkit
