#pragma once

#include <string>

#include "engine/scene/fields.h"

namespace delivery {

// "settings/BundlesController": what this product's own bundle is called.
struct BundlesController {
  std::string productName;
  void Fields(engine::FieldList& f) { f("productName", productName); }
};

}  // namespace delivery
