/*
 * Registers RaycastBlocker with the engine under the name "toolkit/RaycastBlocker".
 */
#include "toolkit/utils/raycast_blocker.h"

static const engine::Registered<toolkit::RaycastBlocker> kRaycastBlocker("toolkit/RaycastBlocker");
