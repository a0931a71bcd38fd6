// Loads a data asset by its address and tells whoever the scene has wired.
//
// Instead of this the app uses LoadData: engine/scene/fields.h.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"
#include "toolkit/storage/engine_events.h"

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
using AssetEngineEvent = engine::WiredEvent<std::shared_ptr<const DataAsset>>;

}  // namespace toolkit

namespace workshop {

class DataLoader : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void LoadAsset();  // returns at once; the answer comes in a later frame

  toolkit::AssetEngineEvent _onLoadSuccess;
  toolkit::CustomEngineEvent _onLoadFail;
  std::string _path = "Assets/Settings/";
  std::string _assetName;

 private:
  engine::Task<> Load(std::string address);
};

}  // namespace workshop
