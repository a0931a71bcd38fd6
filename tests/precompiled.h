// Compiled once for all tests.
#pragma once

#include <gtest/gtest.h>

#include "../src/precompiled.h"
