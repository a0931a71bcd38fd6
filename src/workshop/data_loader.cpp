/*
 * Checks in the next frame whether a data asset exists and fires the wired success or failure
 * event.
 */
#include "workshop/data_loader.h"

#include "engine/base/log.h"
#include "engine/machine/content.h"

namespace workshop {

static const engine::Registered<DataLoader> kDataLoader("workshop/DataLoader");

void DataLoader::Fields(engine::FieldList& f) {
  f("onLoadSuccess", _onLoadSuccess)("onLoadFail", _onLoadFail)("path", _path)("assetName", _assetName);
  f.Does("LoadAsset", &DataLoader::LoadAsset);
}

void DataLoader::LoadAsset() { Load(_path + _assetName + ".asset"); }

engine::Task<> DataLoader::Load(std::string address) {
  // Copied before the wait, as the field may be changed for another load meanwhile.
  const std::string name = _assetName;
  co_await engine::NextFrame();
  // The content lies under the address with ".json" added, such as
  // "Assets/Settings/Shop.asset.json".
  if (engine::HasContent(address + ".json")) {
    engine::Log("Asset has been loaded: [" + name + "]");
    // Only name and address are handed on; the data is read when a listener calls As.
    _onLoadSuccess(std::make_shared<const toolkit::DataAsset>(toolkit::DataAsset{name, address}));
  } else {
    engine::Log("Asset load has failed!");
    _onLoadFail();
  }
}

}  // namespace workshop
