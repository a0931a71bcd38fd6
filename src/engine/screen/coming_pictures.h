// Most games switch their later parts on while a child plays. The pictures of these parts are drawn beforehand, one in
// each frame, so that none of them holds up the game when it comes.
#pragma once

namespace engine {

// From now on, for each scene that this world opens. A world without a window has no use for it.
void PrepareComingPictures();

}  // namespace engine
