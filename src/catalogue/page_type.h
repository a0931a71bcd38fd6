/*
 * Lists the pages, with names that must keep the enum's order.
 */
#pragma once

#include "engine/scene/fields.h"

namespace catalogue {
enum class PageType { Videos, Games, Stories, None };
}

template <>
struct engine::EnumNames<catalogue::PageType> {
  static constexpr const char* kNames[] = {"Videos", "Games", "Stories", "None"};
};
