// Asks the maker's version service whether this version of the app may still be used, and offers the newer one. A service
// that can't be reached, or answers nonsense, holds nobody up.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/tasks.h"
#include "shell/update_app_data.h"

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

}  // namespace shell
