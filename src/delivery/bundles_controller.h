#pragma once

#include <string>

#include "engine/scene/fields.h"

namespace delivery {

// "settings/BundlesController": what this product's own bundle is called.
struct BundlesController {
  std::string productName;
  bool scenesAsSeperateBundles = true;  // how the bundles are packed; nobody asks here
  void Fields(engine::FieldList& f) {
    f("productName", productName)("scenesAsSeperateBundles", scenesAsSeperateBundles);
  }
};

}  // namespace delivery
