// Compiled once for all of the app and the games: what most of them build on. It makes each file compile more than twice
// as fast, but a change in one of these headers compiles everything anew. Files include what they need all the same.
#pragma once

#include "engine/precompiled.h"

#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/canvas_items.h"
#include "engine/controls.h"
#include "engine/device.h"
#include "engine/events.h"
#include "engine/fields.h"
#include "engine/input.h"
#include "engine/pictures.h"
#include "engine/scene.h"
#include "engine/sprite.h"
#include "engine/tasks.h"
#include "engine/tweens.h"
#include "engine/world.h"
