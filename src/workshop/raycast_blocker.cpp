/*
 * Registers the component by name; its behaviour is in the header.
 */
#include "workshop/raycast_blocker.h"

static const engine::Registered<workshop::RaycastBlocker> kRaycastBlocker("workshop/RaycastBlocker");
