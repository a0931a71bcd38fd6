// Proves that the internet answers, by fetching a page that is always there; and can wait until it does.
//
//   if (!co_await checker.CheckConnectionAsync()) ...
//   co_await checker.AwaitConnectionAsync();
//
// Instead of this the app uses toolkit/device/internet_manager.h.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/tasks.h"
#include "engine/scene/web.h"

namespace workshop {

class InternetChecker {
 public:
  static constexpr double RequestTimeOut = 1;  // seconds; a slower answer counts as none

  InternetChecker();
  explicit InternetChecker(std::string url);

  bool IsNetworkReachable() const;  // asks no server
  std::unique_ptr<engine::WebRequest> CreateWebRequest() const;
  static bool HasConnection(const engine::WebRequest& request);

  engine::Task<bool> CheckConnectionAsync() const;

  // Ends with the first answer; asked again every ten seconds until then. All who wait are released together.
  engine::Task<> AwaitConnectionAsync();

 private:
  struct Wait {  // lives on while somebody waits, also without this checker
    std::optional<engine::Completion<>> completion;
  };
  static engine::Task<bool> Probe(InternetChecker checker);
  static engine::Task<> ProbeUntilItAnswers(InternetChecker checker);

  std::string _checkUrl;
  std::shared_ptr<Wait> wait_ = std::make_shared<Wait>();
};

}  // namespace workshop
