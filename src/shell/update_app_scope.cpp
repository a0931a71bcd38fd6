#include "shell/update_app_scope.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/scene/web.h"
#include "shell/update_app_popup_view.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/device/platform.h"
#include "toolkit/utils/extensions.h"

namespace shell {

using namespace engine;
using toolkit::ReadNumber;

static const Registered<UpdateAppScope> kUpdateAppScope("shell/UpdateAppScope");

constexpr std::int64_t kLargestAnswer = 64 * 1024;

Task<> UpdateAppScope::ValidateAppVersionAsync() {
  if (!HasService()) co_return;
  const auto versions = co_await GetAppVersionDataAsync();
  if (!versions) co_return;

  const UpdateType type = versions->current < versions->minimumRequired ? UpdateType::Force
                          : versions->current < versions->latest        ? UpdateType::Soft
                                                                        : UpdateType::None;
  constexpr const char* kNames[] = {"None", "Soft", "Force"};
  Log(std::string("[UpdateAppService] Update status: ") + kNames[static_cast<int>(type)]);
  if (type == UpdateType::None) co_return;

  const auto popup = Copy(*_updateAppData->_updatePopupTemplate).Get<UpdateAppPopupView>();
  popup->ShowAsync(type, _updateAppData);
  co_await popup->WaitForPopupHideAsync();
}

Task<std::optional<UpdateAppScope::Versions>> UpdateAppScope::GetAppVersionDataAsync() {
  const std::string question =
      Json(Json::Object{{"platform", toolkit::Utils::GetServicePlatform()}, {"app_id", Device().appIdentifier}})
          .Write();
  Log("[UpdateAppRequestDataService] PostRequest:\n" + question);
  WebRequest request({.url = _updateAppData->_url,
                      .post = question,
                      .headers = {"Content-Type: application/json"},
                      .timeoutSeconds = static_cast<double>(_updateAppData->_requestTimeoutSeconds),
                      .mostBytes = kLargestAnswer});
  co_await request.Done();
  try {
    if (request.Result() != WebResult::Success) throw std::runtime_error(request.Error());
    Log("[UpdateAppRequestDataService] Response:\n" + request.Text());
    const Json answer = Json::Parse(request.Text(), "the answer");
    co_return Versions{.current = ReadNumber(toolkit::MyNativeBindings::GetBuildNumber()),
                       .minimumRequired = ReadNumber(answer["minimum_required"]["build"].Text()),
                       .latest = ReadNumber(answer["latest"]["build"].Text())};
  } catch (const std::exception& error) {
    LogWarning(std::string("[UpdateAppRequestDataService] Error: ") + error.what());
  }
  co_return std::nullopt;
}

std::string UpdateAppData::GetStoreLink() const {
  const std::string platform = toolkit::Utils::GetServicePlatform();
  const auto link = std::ranges::find(_updateDataLinks, platform, &UpdateDataLink::_storePlatform);
  if (link != _updateDataLinks.end()) return link->_storeUrl;
  LogError("[UpdateAppData] Platform not found, return empty link");
  return "";
}

}  // namespace shell
