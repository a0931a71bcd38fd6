// Asks the maker's version service whether this version of the app may still be used, and offers the newer one.
//
//   co_await UpdateAppScope::Instance()->ValidateAppVersionAsync();   // from here on the app may go on
//
// A service that can't be reached, or answers nonsense, holds nobody up.
#pragma once

#include <optional>

#include "engine/scene/tasks.h"
#include "shell/update_app_data.h"
#include "toolkit/scene/persistent_singleton.h"

namespace shell {

class UpdateAppScope : public toolkit::PersistentSingleton<UpdateAppScope> {
 public:
  void Fields(engine::FieldList& f) override { f("_updateAppData", _updateAppData); }

  bool HasService() const { return !_updateAppData->_url.empty(); }

  // Ends when the person has put a newer version off. With a version that is not allowed any more it never ends.
  engine::Task<> ValidateAppVersionAsync();

 private:
  struct Versions {  // build numbers
    int current, minimumRequired, latest;
  };
  engine::Task<std::optional<Versions>> GetAppVersionDataAsync();

  std::shared_ptr<UpdateAppData> _updateAppData = std::make_shared<UpdateAppData>();
};

}  // namespace shell
