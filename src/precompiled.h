// Compiled once for all of the app and the games: what most of them build on. It makes each file compile more than twice
// as fast, but a change in one of these headers compiles everything anew. Files include what they need all the same.
#pragma once

#include "engine/precompiled.h"

#include "engine/base/events.h"
#include "engine/machine/device.h"
#include "engine/pictures/pictures.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"
#include "engine/scene/tweens.h"
#include "engine/scene/world.h"
#include "engine/screen/canvas.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
