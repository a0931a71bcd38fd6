// Asks the maker's version service whether this version of the app may still be used, and offers the newer one. A service
// that can't be reached, or answers nonsense, holds nobody up.
//
//   co_await UpdateAppScope::Instance()->ValidateAppVersionAsync();   // from here on the app may go on
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/tasks.h"
#include "shell/update_app_data.h"
#include "toolkit/scene/persistent_singleton.h"

namespace shell {

struct VersionModel {
  std::string Display, Build;  // for people, and as a whole number
};
struct UpdateAppRequestModel {
  VersionModel MinimumRequired, Latest;
};

namespace UpdateAppRequestDataService {
engine::Task<std::optional<UpdateAppRequestModel>> GetAppVersionDataAsync(std::shared_ptr<const UpdateAppData> data,
                                                                          std::string appID, std::string platform);
}

namespace UpdateAppService {
// Ends when the person has put a newer version off. With a version that is not allowed any more it never ends.
engine::Task<> ValidateAppVersionAsync(std::shared_ptr<const UpdateAppData> data);
}  // namespace UpdateAppService

// Brings the settings of the check into the first scene, for the whole run.
class UpdateAppScope : public toolkit::PersistentSingleton<UpdateAppScope> {
 public:
  void Fields(engine::FieldList& f) override { f("_updateAppData", _updateAppData); }

  bool HasService() const { return !_updateAppData->_url.empty(); }
  engine::Task<> ValidateAppVersionAsync() { return UpdateAppService::ValidateAppVersionAsync(_updateAppData); }

 private:
  std::shared_ptr<UpdateAppData> _updateAppData = std::make_shared<UpdateAppData>();
};

}  // namespace shell
