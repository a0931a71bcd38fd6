/*
 * Compares the build number of the running app with the two that a server names, and holds the
 * caller while an update is on offer. The request turns every exception into an empty result, and
 * the comparison turns its own into None, so in both cases the caller simply goes on. Only Soft
 * and Force create the pop-up.
 */
#include "shell/update_app_service.h"

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/scene/web.h"
#include "shell/update_app_popup_service.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/utils/extensions.h"

namespace shell {

using namespace engine;
using toolkit::ReadNumber;

static const Registered<UpdateAppScope> kUpdateAppScope("shell/UpdateAppScope");

// In bytes, 65536; handed to the request as its limit.
constexpr std::int64_t kLargestAnswer = 64 * 1024;

// Throws when the request fails, for GetAppVersionDataAsync to catch. The strings are taken by
// value because the coroutine must own them across its wait.
static Task<Json> PostRequestAsync(std::string url, std::string postData, int timeoutSeconds) {
  Log("[UpdateAppRequestDataService] PostRequest:\n" + postData);
  WebRequest request({.url = url,
                      .post = postData,
                      .headers = {"Content-Type: application/json"},
                      .timeoutSeconds = static_cast<double>(timeoutSeconds),
                      .mostBytes = kLargestAnswer});
  co_await request.Done();
  if (request.Result() != WebResult::Success) throw std::runtime_error(request.Error());
  Log("[UpdateAppRequestDataService] Response:\n" + request.Text());
  co_return Json::Parse(request.Text(), "the answer");
}

Task<std::optional<UpdateAppRequestModel>> UpdateAppRequestDataService::GetAppVersionDataAsync(
    std::shared_ptr<const UpdateAppData> data, std::string appID, std::string platform) {
  const auto version = [](const Json& json) {
    return VersionModel{.Display = json.TextOr("display", ""), .Build = json["build"].Text()};
  };
  // The reading of the fields stands inside the try as well, so a badly formed answer ends like a
  // failed request: a warning and no value.
  try {
    const std::string question = Json(Json::Object{{"platform", platform}, {"app_id", appID}}).Write();
    const Json answer = co_await PostRequestAsync(data->_url, question, data->_requestTimeoutSeconds);
    co_return UpdateAppRequestModel{.MinimumRequired = version(answer["minimum_required"]),
                                    .Latest = version(answer["latest"])};
  } catch (const std::exception& error) {
    LogWarning(std::string("[UpdateAppRequestDataService] Error: ") + error.what());
  }
  co_return std::nullopt;
}

// An answer without numbers counts as none.
static UpdateType UpdateTypeOf(const UpdateAppRequestModel& versions) try {
  // The app's own build number is read within the same try, so a missing config file also ends in
  // None.
  const int current = ReadNumber(toolkit::MyNativeBindings::GetBuildNumber()),
            minimum = ReadNumber(versions.MinimumRequired.Build), latest = ReadNumber(versions.Latest.Build);
  // The minimum is tested first, as a build below it is usually below the latest too. With minimum
  // 12 and latest 15, build 10 gives Force, 12 gives Soft and 15 gives None.
  return current < minimum ? UpdateType::Force : current < latest ? UpdateType::Soft : UpdateType::None;
} catch (const std::exception& error) {
  LogWarning(std::string("[UpdateAppService] ") + error.what());
  return UpdateType::None;
}

Task<> UpdateAppService::ValidateAppVersionAsync(std::shared_ptr<const UpdateAppData> data) {
  if (data->_url.empty()) co_return;
  const auto versions = co_await UpdateAppRequestDataService::GetAppVersionDataAsync(
      data, Device().appIdentifier, UpdateAppExtensions::GetPlatformName(UpdateAppExtensions::CurrentStoreType()));
  if (!versions) co_return;
  const UpdateType type = UpdateTypeOf(*versions);
  // Indexed by the enum's value, so the order has to match that of UpdateType.
  constexpr const char* kNames[] = {"None", "Soft", "Force"};
  Log(std::string("[UpdateAppService] Update status: ") + kNames[static_cast<int>(type)]);
  if (type == UpdateType::None) co_return;

  const auto popup = Copy(*data->_updatePopupTemplate).Get<UpdateAppPopupService>();
  // Showing is not awaited here; the wait on the next line is what holds the caller.
  popup->ShowAsync(type, data);
  co_await popup->WaitForPopupHideAsync();
}

}  // namespace shell
