/*
 * Checks for an asset's content one frame after the request and reports the outcome through one of
 * two events.
 */
#include "toolkit/data_loader.h"

#include "engine/content.h"
#include "engine/log.h"

namespace toolkit {

static const engine::Registered<DataLoader> kDataLoader("toolkit/DataLoader");

void DataLoader::Fields(engine::FieldList& f) {
  f("onLoadSuccess", onLoadSuccess)("onLoadFail", onLoadFail)("path", path)("assetName", assetName);
  f.Does("LoadAsset", &DataLoader::LoadAsset);
}

void DataLoader::LoadAsset() { Load(path + assetName + ".asset"); }

engine::Task<> DataLoader::Load(std::string address) {
  // Copied before the wait, so a later change of assetName can't alter this load.
  const std::string name = assetName;
  co_await engine::NextFrame();
  // The suffix is added to the full address: "a/" and "b" look for "a/b.asset.json".
  if (engine::HasContent(address + ".json")) {
    engine::Log("Asset has been loaded: [" + name + "]");
    onLoadSuccess(std::make_shared<const DataAsset>(DataAsset{name, address}));
  } else {
    engine::Log("Asset load has failed!");
    onLoadFail();
  }
}

}  // namespace toolkit
