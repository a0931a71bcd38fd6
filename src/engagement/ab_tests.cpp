/*
 * Asks a server which experiments this installation takes part in, keeps each answer under its own
 * preference key and later reports a success. One status in the preferences steers both
 * components: the requester moves it from NotRequested to Launched or Fail, the poster from there
 * to Success or SuccessFail. Requests leave through the WebContentRequester on the same object,
 * and its replies arrive in OnSuccess or OnFail. The requester's OnCreated has to run first, since
 * until then no platform counts as having tests and nothing is sent.
 */
#include "engagement/ab_tests.h"

#include <algorithm>
#include <iterator>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "toolkit/device/platform.h"
#include "toolkit/storage/web_content_requester.h"

namespace engagement {

using namespace engine;
using toolkit::AppPlatform;
using toolkit::AppSection;
namespace AppPreferences = toolkit::AppPreferences;

static const Registered<ABTestRequester> kABTestRequester("engagement/ABTestRequester");
static const Registered<ABTestResultPoster> kABTestResultPoster("engagement/ABTestResultPoster");

// What has become of this installation's experiments. It is kept by name.
enum class ABTestStatus {
  NotRequested,
  Launched,
  Success,
  Fail,         // there are none
  SuccessFail,  // the server has not yet heard of the success
};
// In the order of the enum, because the status is used as an index when written and the index is
// cast back when read. A renamed entry would no longer match what installations have stored.
constexpr const char* kStatusNames[] = {"NotRequested", "Launched", "Success", "Fail", "SuccessFail"};

using enum ABTestStatus;

// A missing or unknown name gives the caller's own default, so each caller decides what an
// installation without a status counts as.
static ABTestStatus MainStatus(ABTestStatus otherwise) {
  const std::string name = AppPreferences::GetString(AppSection::ABTest, AppStorageKey::MainABTestStatus, "");
  const auto found = std::ranges::find(kStatusNames, name);
  return found == std::end(kStatusNames) ? otherwise : static_cast<ABTestStatus>(found - kStatusNames);
}
static void SetMainStatus(ABTestStatus status) {
  AppPreferences::SetString(AppSection::ABTest, AppStorageKey::MainABTestStatus,
                            kStatusNames[static_cast<int>(status)]);
}

static void Post(const Component& from, const std::string& url, const Json& body) {
  from.Object().Get<toolkit::WebContentRequester>()->SendPostRequest(url, body.Write());
}

std::vector<std::string> ActiveABTestList::GetExperimentKeys() const {
  std::vector<std::string> keys;
  for (const ABTestPair& test : _thisAppActiveTests) keys.push_back(test.ExperimentKey);
  return keys;
}

AppStorageKey ActiveABTestList::GetStorageKey(const std::string& experimentKey) const {
  // When a key is listed twice, the first entry wins.
  for (const ABTestPair& test : _thisAppActiveTests)
    if (test.ExperimentKey == experimentKey) return test.TestType;
  return AppStorageKey::UnknownExperiment;
}

// ---- which variants

void ABTestRequester::Fields(FieldList& f) {
  f("requestUrl", _requestUrl)("activeTests", _activeTests)("requestTestOnAwake", _requestTestOnAwake);
  f("testOnlyNewInstalls", _testOnlyNewInstalls)("currentABTestType", _currentABTestType)("poster", _poster);
  f("android", _android)("ios", _ios)("amazon", _amazon);
  // The wiring of the web requester finds these methods by the quoted names, so they must stay as
  // they are there.
  f.Does("OnSuccess", &ABTestRequester::OnSuccess).Does("OnFail", &ABTestRequester::OnFail);
}

void ABTestRequester::OnCreated() {
  *s_appPreviouslyInstalled = preferences::Has("shelf-hash");  // kept since the first news of the maker's other apps
  const struct {
    AppPlatform platform;
    const char* name;
    bool isOn;
  } testingPlatforms[] = {{AppPlatform::Android, "Android", _android},
                          {AppPlatform::IOS, "IOS", _ios},
                          {AppPlatform::Amazon, "Amazon", _amazon}};
  for (const auto& [platform, name, isOn] : testingPlatforms) {
    Log(std::string("AB Testing Platforms === [") + name + "]: " + (isOn ? "ON" : "OFF"));
    // Only the entry of the running platform sets the flag. On a platform outside the table it
    // stays false, which stops both components.
    if (platform == toolkit::Utils::GetPlatform()) *s_isTestingHere = isOn;
  }
  if (!HasTestOnThisPlatform()) return;
  if (_requestTestOnAwake) RequestABTest();
  // A success whose report failed in an earlier run is sent again. The request above does not get
  // in its way, as it returns early for any stored status.
  if (_poster && MainStatus(Fail) == SuccessFail) _poster->PostABTestSuccess(_currentABTestType);
}

void ABTestRequester::RequestABTest() {
  if (!HasTestOnThisPlatform() || _requestUrl.empty()) return;  // the answer would be kept for good
  // Any stored status ends it here, even Fail. If the app closes before an answer has come,
  // nothing is stored and the next run asks again.
  if (MainStatus(NotRequested) != NotRequested) return;
  // Fail is stored without asking the server, so this installation stays out of later requests
  // too.
  if (_testOnlyNewInstalls && *s_appPreviouslyInstalled) return SetMainStatus(Fail);

  const std::string platform = toolkit::Utils::GetPlatformString();
  Log("request.BundleId: " + Device().appIdentifier + " request.Platform: " + platform);
  Json::List keys;
  for (const std::string& key : _activeTests->GetExperimentKeys()) keys.emplace_back(key);
  Post(*this, _requestUrl,
       Json::Object{{"bundle_id", Device().appIdentifier},
                    {"platform", platform},
                    {"experiment_key", keys},
                    {"environment", "production"}});
}

void ABTestRequester::OnSuccess(std::string response) try {
  const Json tests = Json::Parse(response, "the list of experiments");
  if (tests.Items().empty()) {
    SetMainStatus(Fail);
    return Log("ABTestRequester Response: FAIL Empty Array");
  }
  // Set before the entries are looked at, so it holds even when each of them turns out to be
  // unknown here.
  SetMainStatus(Launched);
  // A copy, because the environment is added to it below.
  for (Json test : tests.Items()) {
    const AppStorageKey key = _activeTests->GetStorageKey(test["experiment_key"].Text());
    if (key == AppStorageKey::UnknownExperiment) {
      Log("ABTestRequester Response: FAIL UnknownExperiment");
      continue;
    }
    // Stored with the rest because the poster later reads experiment, variant and environment back
    // from this text.
    test.Set("environment", "production");
    AppPreferences::SetString(AppSection::ABTest, key, test.Write());
    Log(std::string("ABTestRequester Response: TEST FOR [") + toolkit::NameOf(key) + "] IS REQUESTED SUCCESSFULLY");
  }
} catch (const JsonError& error) {
  Log(error.what());
  // An unreadable answer is treated like a failed request.
  OnFail();
}

void ABTestRequester::OnFail() {
  Log("ABTestRequester OnFail");
  SetMainStatus(Fail);
}

// ---- what became of them

void ABTestResultPoster::Fields(FieldList& f) {
  f("successUrl", _successUrl);
  f.Does("OnSuccess", &ABTestResultPoster::OnSuccess).Does("OnFail", &ABTestResultPoster::OnFail);
}

void ABTestResultPoster::PostABTestSuccess(AppStorageKey storageKey) {
  if (!ABTestRequester::HasTestOnThisPlatform() || _successUrl.empty()) return;
  const ABTestStatus status = MainStatus(Launched);
  // After Success there is nothing left to tell, and after Fail there is no experiment to tell
  // about.
  if (status != Launched && status != SuccessFail) return;
  // The default text parses to a JSON null, which the check below takes for no stored experiment.
  const Json test = Json::Parse(AppPreferences::GetString(AppSection::ABTest, storageKey, "null"));
  Json body;
  if (!test.IsNull())
    for (const char* key : {"experiment_key", "variant_key", "environment"}) body.Set(key, test[key]);
  Post(*this, _successUrl, body);
}

void ABTestResultPoster::OnSuccess(std::string response) try {
  const Json answer = Json::Parse(response, "the answer about an experiment");
  // An answer with another code leaves the status alone, so the success can still be posted later.
  if (answer["error"]["code"] != Json(0)) return;
  SetMainStatus(Success);
  Log("ABTestResultPoster Response: SUCCESS");
} catch (const JsonError& error) {
  Log(error.what());
}

void ABTestResultPoster::OnFail() {
  Log("ABTestResultPoster OnFail");
  // Kept in the preferences, so the requester can find it in the next run and have the success
  // posted again.
  SetMainStatus(SuccessFail);
}

}  // namespace engagement
