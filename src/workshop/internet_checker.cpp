/*
 * Tests the connection by fetching a page, once or again and again until it answers. A probe runs
 * on its own copy of the checker, and the copies share one Wait. Through it the first caller of
 * AwaitConnectionAsync starts the probing, later callers join, and a single Set releases them.
 */
#include "workshop/internet_checker.h"

#include "engine/base/log.h"
#include "engine/machine/device.h"

using engine::Task;

namespace workshop {
namespace {

constexpr const char* kProbePage = "https://www.example.com/";
// Counted from the end of a failed probe: one that runs into its 1 second limit is followed by the
// next about 11 seconds after it began.
constexpr double kSecondsBetweenProbes = 10;

Task<> WaitFor(engine::Completion<> completion) { co_await completion; }

}  // namespace

InternetChecker::InternetChecker() : InternetChecker(kProbePage) {}
InternetChecker::InternetChecker(std::string url) : _checkUrl(std::move(url)) {}

bool InternetChecker::IsNetworkReachable() const { return engine::ReachableNetwork() != engine::Network::None; }

std::unique_ptr<engine::WebRequest> InternetChecker::CreateWebRequest() const {
  return std::make_unique<engine::WebRequest>(engine::WebAsk{.url = _checkUrl, .timeoutSeconds = RequestTimeOut});
}

// Another code than 200 counts as no connection, even when the request itself succeeded.
bool InternetChecker::HasConnection(const engine::WebRequest& request) {
  return request.Result() == engine::WebResult::Success && request.Code() == 200;
}

Task<bool> InternetChecker::CheckConnectionAsync() const { return Probe(*this); }

// Takes the checker by value, so the probe can finish after the caller's checker is gone.
Task<bool> InternetChecker::Probe(InternetChecker checker) {
  if (!checker.IsNetworkReachable()) co_return false;
  try {
    const auto request = checker.CreateWebRequest();
    co_await request->Done();
    co_return HasConnection(*request);
  } catch (const std::exception& e) {
    engine::LogWarning(std::string("InternetChecker - message ") + e.what());
    co_return false;
  }
}

Task<> InternetChecker::AwaitConnectionAsync() {
  if (!wait_->completion) {
    wait_->completion.emplace();
    // A copy of its own, since the probing resets the shared one when it ends.
    const auto completion = *wait_->completion;
    // Nobody's task: whoever waited first may be gone while others still wait.
    engine::Detached([&] { return ProbeUntilItAnswers(*this); });
    return WaitFor(completion);
  }
  return WaitFor(*wait_->completion);
}

Task<> InternetChecker::ProbeUntilItAnswers(InternetChecker checker) {
  while (!co_await Probe(checker)) co_await engine::Seconds(kSecondsBetweenProbes);
  const auto completion = *checker.wait_->completion;
  // Cleared before Set, so that a waiter who wakes and asks again starts a new round and doesn't
  // join the finished one.
  checker.wait_->completion.reset();
  completion.Set();
}

}  // namespace workshop
