/*
 * Takes a link from the system, waits a moment and raises s_isDeeplinkActivated if its query is
 * "main". A link that comes before OnStart has recorded the component is kept in waitingLink_,
 * where a newer one replaces it.
 */
#include "toolkit/scene/deep_link.h"

#include <utility>

#include "engine/base/log.h"

namespace toolkit {
namespace {

const engine::Registered<ProcessDeepLinkMngr> kProcessDeepLinkMngr("toolkit/ProcessDeepLinkMngr");

constexpr double kDelaySeconds = 0.75;

// What stands between the first "?" and the next one.
std::string QueryOf(const std::string& url) {
  const auto begin = url.find('?');
  if (begin == std::string::npos) return "";
  return url.substr(begin + 1, url.find('?', begin + 1) - begin - 1);
}

}  // namespace

void ProcessDeepLinkMngr::Fields(engine::FieldList& f) {
  f.Does("OnDeepLinkActivated", &ProcessDeepLinkMngr::OnDeepLinkActivated);
}

void ProcessDeepLinkMngr::LinkOpened(const std::string& url) {
  if (*instance_) (*instance_)->OnDeepLinkActivated(url);
  else *waitingLink_ = url;
}

void ProcessDeepLinkMngr::OnStart() {
  *instance_ = this;
  if (!waitingLink_->empty()) OnDeepLinkActivated(std::exchange(*waitingLink_, ""));
}

void ProcessDeepLinkMngr::OnDeepLinkActivated(std::string url) { Run(DelayCall(std::move(url))); }

engine::Routine ProcessDeepLinkMngr::DelayCall(std::string url) {
  co_await engine::Seconds(kDelaySeconds);
  engine::Log("!!!url: " + url);
  if (QueryOf(url) == "main") {
    engine::Log("[DeepLink] Opening main page");
    *s_isDeeplinkActivated = true;
  }
}

}  // namespace toolkit
