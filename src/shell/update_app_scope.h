// Brings the settings of the version check into the first scene, for the whole run.
//
//   co_await UpdateAppScope::Instance()->ValidateAppVersionAsync();   // from here on the app may go on
#pragma once

#include "shell/update_app_service.h"
#include "toolkit/scene/persistent_singleton.h"

namespace shell {

class UpdateAppScope : public toolkit::PersistentSingleton<UpdateAppScope> {
 public:
  void Fields(engine::FieldList& f) override { f("_updateAppData", _updateAppData); }

  bool HasService() const { return !_updateAppData->_url.empty(); }
  engine::Task<> ValidateAppVersionAsync() { return UpdateAppService::ValidateAppVersionAsync(_updateAppData); }

 private:
  std::shared_ptr<UpdateAppData> _updateAppData = std::make_shared<UpdateAppData>();
};

}  // namespace shell
