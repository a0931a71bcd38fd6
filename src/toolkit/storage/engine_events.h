// Events that a scene file can wire to operations with an argument.
#pragma once

#include <memory>
#include <string>

#include "engine/pictures/pictures.h"
#include "engine/scene/fields.h"

namespace toolkit {

// A data asset of any kind, as whoever loads it by address gets it.
struct DataAsset {
  std::string name;
  std::string path;

  template <class D>
  std::shared_ptr<D> As() const {  // the one object that everybody shares
    return engine::LoadData<D>(path);
  }
};

using CustomEngineEvent = engine::WiredEvent<>;
using StringEngineEvent = engine::WiredEvent<std::string>;
using TextureEngineEvent = engine::WiredEvent<std::string, engine::PictureRef>;
using AssetEngineEvent = engine::WiredEvent<std::shared_ptr<const DataAsset>>;

}  // namespace toolkit
